/*
 * Draws line icons with cairo and hands them back as square pictures. Each icon is a short text of
 * drawing commands in `shapes`; DrawIcon looks up the one asked for, scales the 24 unit square to
 * the wished number of pixels and lets DrawPath run the commands. The result is only coverage,
 * which is copied into the alpha of a white picture with its rows reversed. Nothing is kept
 * between calls.
 */
#include "engine/ui/Icon.h"

#include <cairo.h>

#include <array>
#include <cmath>
#include <memory>
#include <sstream>
#include <string>

#include "engine/ui/UIAtlas.h"

namespace Engine {

namespace {

// In units of the 24 unit square: at 48 pixels this is 3.6 pixels.
constexpr float LineWidth = 1.8f;

struct IconShape {
  Icon icon;
  // On a square of 24 units, y down: M x y moves, L x y draws a line, C x1 y1 x2 y2 x y a curve, Z closes;
  // O x y r is a circle, A x y r from to an arc (degrees, clockwise from the right), B x y w h r a box with
  // round corners. F fills what comes before it, in place of drawing its outline.
  const char* path;
};

// Neighbouring string pieces join with nothing between them, so a piece that breaks off in
// mid-path needs the space at its end. A line to its own starting point, as in `M 12 8 L 12 8`, is
// a dot: the round caps make it visible.
constexpr IconShape shapes[] = {
    {Icon::Check, "M 5 12.5 L 10 17.5 L 19.5 7"},
    {Icon::Close, "M 6 6 L 18 18 M 18 6 L 6 18"},
    {Icon::Plus, "M 12 5 L 12 19 M 5 12 L 19 12"},
    {Icon::Minus, "M 5 12 L 19 12"},
    {Icon::Menu, "M 4 7 L 20 7 M 4 12 L 20 12 M 4 17 L 20 17"},
    {Icon::More, "O 5 12 1.6 O 12 12 1.6 O 19 12 1.6 F"},
    {Icon::Search, "O 10.5 10.5 6 M 15 15 L 20 20"},
    {Icon::Settings,
     "M 4 7 L 12.5 7 M 17.5 7 L 20 7 O 15 7 2.5 M 4 17 L 6.5 17 M 11.5 17 L 20 17 O 9 17 2.5"},
    {Icon::Home, "M 4 11 L 12 4.5 L 20 11 M 6 9.5 L 6 19 L 18 19 L 18 9.5 M 10 19 L 10 14 L 14 14 L 14 19"},
    {Icon::User, "O 12 8.5 3.8 M 4.5 20 C 5 16 8 14.8 12 14.8 C 16 14.8 19 16 19.5 20"},
    {Icon::Info, "O 12 12 8.5 M 12 11.2 L 12 16.2 M 12 8 L 12 8"},
    {Icon::Warning, "M 12 4.5 L 21 19.5 L 3 19.5 Z M 12 10 L 12 14 M 12 16.6 L 12 16.6"},
    {Icon::Help,
     "O 12 12 8.5 M 9.6 9.8 C 9.6 6.6 14.6 6.8 14.4 10 C 14.3 11.8 12 11.9 12 13.8 M 12 16.6 L 12 16.6"},
    {Icon::ChevronLeft, "M 14.5 6 L 8.5 12 L 14.5 18"},
    {Icon::ChevronRight, "M 9.5 6 L 15.5 12 L 9.5 18"},
    {Icon::ChevronUp, "M 6 14.5 L 12 8.5 L 18 14.5"},
    {Icon::ChevronDown, "M 6 9.5 L 12 15.5 L 18 9.5"},
    {Icon::Back, "M 20 12 L 4.5 12 M 11 5.5 L 4.5 12 L 11 18.5"},
    {Icon::Forward, "M 4 12 L 19.5 12 M 13 5.5 L 19.5 12 L 13 18.5"},
    {Icon::Up, "M 12 20 L 12 4.5 M 5.5 11 L 12 4.5 L 18.5 11"},
    {Icon::Down, "M 12 4 L 12 19.5 M 5.5 13 L 12 19.5 L 18.5 13"},
    {Icon::Edit, "M 4.5 19.5 L 5.5 15.2 L 15.8 4.9 L 19.1 8.2 L 8.8 18.5 Z M 13.3 7.4 L 16.6 10.7"},
    {Icon::Delete,
     "M 4.5 7 L 19.5 7 M 9.5 7 L 9.5 4.5 L 14.5 4.5 L 14.5 7 M 6.5 7 L 7.3 19.5 L 16.7 19.5 L 17.5 7 "
     "M 10.3 10.8 L 10.5 16 M 13.7 10.8 L 13.5 16"},
    {Icon::Copy,
     "B 8.5 8.5 11 11 2 M 15.5 8.5 L 15.5 6.5 C 15.5 5.2 14.8 4.5 13.5 4.5 L 6.5 4.5 C 5.2 4.5 4.5 5.2 "
     "4.5 6.5 L 4.5 13.5 C 4.5 14.8 5.2 15.5 6.5 15.5 L 8.5 15.5"},
    {Icon::Undo, "M 8.5 5 L 4.5 9 L 8.5 13 M 4.5 9 L 14 9 A 14 14 5 -90 90 L 9 19"},
    {Icon::Redo, "M 15.5 5 L 19.5 9 L 15.5 13 M 19.5 9 L 10 9 C 3.5 9 3.5 19 10 19 L 15 19"},
    {Icon::Refresh,
     "M 19.2 8 A 12 12 8.2 -29 150 M 4.8 16 A 12 12 8.2 151 331 M 19.8 3.6 L 19.6 8.2 L 15 8 M 4.2 20.4 L "
     "4.4 15.8 L 9 16"},
    {Icon::Save,
     "M 5 5 L 16 5 L 19.5 8.5 L 19.5 19.5 L 4.5 19.5 L 4.5 5 Z M 8 5 L 8 9.5 L 14.5 9.5 L 14.5 5 "
     "M 7.5 19.5 L 7.5 14 L 16.5 14 L 16.5 19.5"},
    {Icon::Folder, "M 3.5 18.5 L 3.5 5.5 L 9.5 5.5 L 11.5 8 L 20.5 8 L 20.5 18.5 Z"},
    {Icon::Link,
     "M 10 14 L 14 10 M 11 7.5 L 13.5 5 C 17 1.8 22.2 7 19 10.5 L 16.5 13 "
     "M 13 16.5 L 10.5 19 C 7 22.2 1.8 17 5 13.5 L 7.5 11"},
    {Icon::Share, "O 6 12 2.4 O 17.5 5.8 2.4 O 17.5 18.2 2.4 M 8.2 10.9 L 15.3 7 M 8.2 13.1 L 15.3 17"},
    {Icon::Download, "M 12 4 L 12 15 M 7 10.5 L 12 15.5 L 17 10.5 M 4.5 19.5 L 19.5 19.5"},
    {Icon::Upload, "M 12 15.5 L 12 4.5 M 7 9 L 12 4 L 17 9 M 4.5 19.5 L 19.5 19.5"},
    {Icon::Play, "M 8 5.5 L 18.5 12 L 8 18.5 Z F M 8 5.5 L 18.5 12 L 8 18.5 Z"},
    {Icon::Pause, "B 6.5 5 3.8 14 1.2 B 13.7 5 3.8 14 1.2 F"},
    {Icon::Stop, "B 6 6 12 12 2 F"},
    {Icon::Record, "O 12 12 4.5 F O 12 12 8.5"},
    {Icon::Sound,
     "M 4 9.5 L 7.5 9.5 L 12 5.5 L 12 18.5 L 7.5 14.5 L 4 14.5 Z M 15 9.2 C 16.6 10.8 16.6 13.2 15 14.8 M "
     "17.8 6.6 C 21.2 9.6 21.2 14.4 17.8 17.4"},
    {Icon::Muted,
     "M 4 9.5 L 7.5 9.5 L 12 5.5 L 12 18.5 L 7.5 14.5 L 4 14.5 Z M 15.5 9.5 L 20.5 14.5 "
     "M 20.5 9.5 L 15.5 14.5"},
    {Icon::Microphone,
     "B 9 3.5 6 11 3 M 5.5 11.5 C 5.5 20 18.5 20 18.5 11.5 M 12 18 L 12 21 M 8.5 21 L 15.5 21"},
    {Icon::Visible, "M 2.5 12 C 6.5 4.2 17.5 4.2 21.5 12 C 17.5 19.8 6.5 19.8 2.5 12 Z O 12 12 3"},
    {Icon::Hidden, "M 2.5 12 C 6.5 4.2 17.5 4.2 21.5 12 C 17.5 19.8 6.5 19.8 2.5 12 Z M 5 19.5 L 19 4.5"},
    {Icon::Locked, "B 5 10.5 14 9.5 2 M 8 10.5 L 8 8 A 12 8 4 180 360 L 16 10.5 M 12 14 L 12 16.5"},
    {Icon::Unlocked, "B 5 10.5 14 9.5 2 M 8 10.5 L 8 7.5 A 12 7.5 4 180 335 M 12 14 L 12 16.5"},
    {Icon::Star,
     "M 12 3.5 L 14.6 9 L 20.6 9.8 L 16.2 13.9 L 17.3 19.9 L 12 17 L 6.7 19.9 L 7.8 13.9 L 3.4 9.8 "
     "L 9.4 9 Z"},
    {Icon::Heart,
     "M 12 19.8 C 4 14.5 2.8 11 3.5 8.5 C 4.8 4.2 10 3.8 12 7.6 C 14 3.8 19.2 4.2 20.5 8.5 "
     "C 21.2 11 20 14.5 12 19.8 Z"},
    {Icon::Sun,
     "O 12 12 4 M 12 2.5 L 12 4.5 M 12 19.5 L 12 21.5 M 2.5 12 L 4.5 12 M 19.5 12 L 21.5 12 "
     "M 5.3 5.3 L 6.7 6.7 M 17.3 17.3 L 18.7 18.7 M 5.3 18.7 L 6.7 17.3 M 17.3 6.7 L 18.7 5.3"},
    {Icon::Clock, "O 12 12 8.5 M 12 7 L 12 12 L 15.5 14"},
    {Icon::Flag, "M 5.5 21 L 5.5 4 C 9 2.5 12.5 6 18.5 4 L 18.5 13.5 C 12.5 15.5 9 12 5.5 13.5"},
    {Icon::Pin,
     "M 12 21 C 7 15.5 5.5 12.8 5.5 9.8 A 12 9.8 6.5 180 360 C 18.5 12.8 17 15.5 12 21 Z O 12 9.8 2.3"},
    {Icon::QrCode,
     "B 4 4 6 6 1 B 14 4 6 6 1 B 4 14 6 6 1 M 14 14 L 16.5 14 L 16.5 16.5 M 20 14 L 20 16.5 "
     "M 14 20 L 16.5 20 M 20 20 L 20 20"},
    {Icon::Camera,
     "M 3.5 8 L 7.5 8 L 9.2 5.5 L 14.8 5.5 L 16.5 8 L 20.5 8 L 20.5 18.5 L 3.5 18.5 Z O 12 13 3.3"},
    {Icon::Picture, "B 3.5 5 17 14 2 O 8.5 9.8 1.4 M 4 17 L 9.5 12.8 L 12.5 15 L 16 11.5 L 20.3 15"},
    {Icon::Video, "B 3 6.5 12.5 11 2 M 15.5 10.8 L 21 7.5 L 21 16.5 L 15.5 13.2"},
    {Icon::Text, "M 5 7.5 L 5 5 L 19 5 L 19 7.5 M 12 5 L 12 19 M 9 19 L 15 19"},
    {Icon::Comment,
     "M 6 4.5 L 18 4.5 C 19.5 4.5 20.5 5.5 20.5 7 L 20.5 14 C 20.5 15.5 19.5 16.5 18 16.5 L 12 16.5 "
     "L 7.5 20.5 L 7.5 16.5 L 6 16.5 C 4.5 16.5 3.5 15.5 3.5 14 L 3.5 7 C 3.5 5.5 4.5 4.5 6 4.5 Z"},
    {Icon::Cube,
     "M 12 3 L 20 7.4 L 20 16.6 L 12 21 L 4 16.6 L 4 7.4 Z M 4 7.4 L 12 12 L 20 7.4 M 12 12 L 12 21"},
    {Icon::Layers, "M 12 4 L 21 9 L 12 14 L 3 9 Z M 3 14 L 12 19 L 21 14"},
    {Icon::Grid, "B 4 4 6.5 6.5 1.3 B 13.5 4 6.5 6.5 1.3 B 4 13.5 6.5 6.5 1.3 B 13.5 13.5 6.5 6.5 1.3"},
    {Icon::Move,
     "M 12 3 L 12 21 M 3 12 L 21 12 M 9.3 5.7 L 12 3 L 14.7 5.7 M 9.3 18.3 L 12 21 L 14.7 18.3 "
     "M 5.7 9.3 L 3 12 L 5.7 14.7 M 18.3 9.3 L 21 12 L 18.3 14.7"},
    {Icon::Rotate, "A 12 12 8 -130 150 M 6.4 1.8 L 6.6 6 L 10.8 5.8"},
    {Icon::Scale,
     "M 13.5 4.5 L 19.5 4.5 L 19.5 10.5 M 19.5 4.5 L 13 11 M 10.5 19.5 L 4.5 19.5 L 4.5 13.5 "
     "M 4.5 19.5 L 11 13"},
    {Icon::Magnet,
     "M 4.5 4.5 L 9 4.5 L 9 12 C 9 16 15 16 15 12 L 15 4.5 L 19.5 4.5 L 19.5 12 C 19.5 22 4.5 22 4.5 12 Z M "
     "4.5 8.5 L 9 8.5 M 15 8.5 L 19.5 8.5"},
    {Icon::Target, "O 12 12 7 M 12 2.5 L 12 7.5 M 12 16.5 L 12 21.5 M 2.5 12 L 7.5 12 M 16.5 12 L 21.5 12"},
    {Icon::Palette,
     "M 12 3.5 C 6.5 3.5 3.5 7.5 3.5 12 C 3.5 17 7.5 20.5 11.5 20.5 C 14 20.5 13.8 18.5 13.2 17.5 "
     "C 12.3 15.8 13.5 14.5 15 14.5 L 17.5 14.5 C 19.5 14.5 20.5 13 20.5 11.2 C 20.5 6.5 16.5 3.5 12 "
     "3.5 Z M 7.8 11.5 L 7.8 11.5 M 10.5 7.6 L 10.5 7.6 M 15.2 8.2 L 15.2 8.2"},
    {Icon::Lightning, "M 13.5 3 L 5.5 13.5 L 11.5 13.5 L 10.5 21 L 18.5 10.5 L 12.5 10.5 Z"},
    {Icon::Flip,
     "M 12 3.5 L 12 6 M 12 10.8 L 12 13.2 M 12 18 L 12 20.5 M 8.5 7 L 8.5 17 L 3 17 Z M 15.5 7 L 15.5 17 L "
     "21 17 Z"},
    {Icon::Marquee,
     "M 4.5 8 L 4.5 4.5 L 8 4.5 M 16 4.5 L 19.5 4.5 L 19.5 8 M 19.5 16 L 19.5 19.5 L 16 19.5 M 8 19.5 L 4.5 "
     "19.5 "
     "L 4.5 16 M 11 4.5 L 13 4.5 M 11 19.5 L 13 19.5 M 4.5 11 L 4.5 13 M 19.5 11 L 19.5 13"},
    {Icon::SelectAll,
     "M 4.5 8 L 4.5 4.5 L 8 4.5 M 16 4.5 L 19.5 4.5 L 19.5 8 M 19.5 16 L 19.5 19.5 L 16 19.5 M 8 19.5 L 4.5 "
     "19.5 "
     "L 4.5 16 M 8 12.3 L 11 15.2 L 16 9.3"},
    {Icon::SelectNone,
     "M 4.5 8 L 4.5 4.5 L 8 4.5 M 16 4.5 L 19.5 4.5 L 19.5 8 M 19.5 16 L 19.5 19.5 L 16 19.5 M 8 19.5 L 4.5 "
     "19.5 "
     "L 4.5 16 M 9 9 L 15 15 M 15 9 L 9 15"},
    {Icon::SelectMore,
     "B 4 4 10.5 10.5 2 M 18 4 L 20 4 L 20 6 M 4 18 L 4 20 L 6 20 M 17 12.5 L 17 21.5 M 12.5 17 L 21.5 17"},
    {Icon::Axes,
     "M 9 15 L 9 3.5 M 6.3 6.2 L 9 3.5 L 11.7 6.2 M 9 15 L 20.5 15 M 17.8 12.3 L 20.5 15 L 17.8 17.7 M 9 15 "
     "L 3.5 20.5"},
    {Icon::Exit,
     "M 13.5 4.5 L 5.5 4.5 L 5.5 19.5 L 13.5 19.5 M 10.5 12 L 20.5 12 M 16.8 8.2 L 20.5 12 L 16.8 15.8"},
};

// Reads one command word at a time, then the numbers it takes. With too few numbers the stream
// fails on the next letter: the command runs with zeros in the missing places and the loop ends,
// so the rest of the path is lost. Spare numbers are taken for commands, match no case and are
// skipped.
void DrawPath(cairo_t* cairo, const char* path) {
  std::istringstream words(path);
  std::string command;
  while (words >> command) {
    std::array<double, 6> n{};
    // The comma after a call of `read` makes sure that the numbers are in before cairo's arguments
    // are evaluated. Six is the most that a command takes, for the curve.
    auto read = [&](int count) {
      for (int i = 0; i < count; ++i) words >> n[i];
    };
    // cairo counts angles in radians from the x axis towards y; with y down that is clockwise.
    constexpr double degree = M_PI / 180;
    switch (command[0]) {
      case 'M':
        read(2), cairo_move_to(cairo, n[0], n[1]);
        break;
      case 'L':
        read(2), cairo_line_to(cairo, n[0], n[1]);
        break;
      case 'C':
        read(6), cairo_curve_to(cairo, n[0], n[1], n[2], n[3], n[4], n[5]);
        break;
      case 'Z':
        cairo_close_path(cairo);
        break;
      case 'O':
        read(3);
        // Without a new sub-path cairo would draw a line from the current point to the start of
        // the circle.
        cairo_new_sub_path(cairo);
        cairo_arc(cairo, n[0], n[1], n[2], 0, 2 * M_PI);
        cairo_close_path(cairo);
        break;
      case 'A':
        // No new sub-path here: the arc goes on from the current point, joined by a line. Undo
        // uses this: `L 14 9 A 14 14 5 -90 90` starts the half circle at (14, 9), where the line
        // ended, and leaves it at (14, 19).
        read(5), cairo_arc(cairo, n[0], n[1], n[2], n[3] * degree, n[4] * degree);
        break;
      case 'B':
        read(5);
        cairo_new_sub_path(cairo);
        // Four quarter circles, clockwise from the top right corner; cairo adds the straight sides
        // between them. For `B 6 6 12 12 2` the first has its centre at (16, 8) and runs from (16,
        // 6) to (18, 8); the next begins at (18, 16).
        cairo_arc(cairo, n[0] + n[2] - n[4], n[1] + n[4], n[4], -90 * degree, 0);
        cairo_arc(cairo, n[0] + n[2] - n[4], n[1] + n[3] - n[4], n[4], 0, 90 * degree);
        cairo_arc(cairo, n[0] + n[4], n[1] + n[3] - n[4], n[4], 90 * degree, 180 * degree);
        cairo_arc(cairo, n[0] + n[4], n[1] + n[4], n[4], 180 * degree, 270 * degree);
        cairo_close_path(cairo);
        break;
      case 'F':
        // Filling also empties the path, so the outline at the end holds only what follows the
        // last F. Play therefore gives its triangle twice: once to fill it and once for an outline
        // that rounds its corners.
        cairo_fill(cairo);
        break;
    }
  }
  // One stroke for all that is left; after a closing F the path is empty and nothing is drawn.
  cairo_stroke(cairo);
}

}  // namespace

// `pixels` is the side of the square and must be above zero, as it divides below. An icon without
// an entry in `shapes`, such as None, gives a fully transparent picture.
Picture DrawIcon(Icon icon, int pixels) {
  // One byte of coverage for each pixel is enough, as no colour is read back.
  std::unique_ptr<cairo_surface_t, void (*)(cairo_surface_t*)> surface(
      cairo_image_surface_create(CAIRO_FORMAT_A8, pixels, pixels), cairo_surface_destroy);
  // Declared after the surface, so it is destroyed before the surface it draws on.
  std::unique_ptr<cairo_t, void (*)(cairo_t*)> cairo(cairo_create(surface.get()), cairo_destroy);
  cairo_scale(cairo.get(), pixels / 24.0, pixels / 24.0);
  // At least one pixel wide, or small icons would turn faint: at 12 pixels a unit is half a pixel,
  // so the line becomes 2 units wide in place of 1.8. From 14 pixels on 1.8 is the larger.
  cairo_set_line_width(cairo.get(), std::max(LineWidth, 24.0f / float(pixels)));
  cairo_set_line_cap(cairo.get(), CAIRO_LINE_CAP_ROUND);
  cairo_set_line_join(cairo.get(), CAIRO_LINE_JOIN_ROUND);
  for (const IconShape& shape : shapes) {
    if (shape.icon == icon) DrawPath(cairo.get(), shape.path);
  }
  // cairo may still hold back drawing; the bytes are complete only after a flush.
  cairo_surface_flush(surface.get());

  Picture picture(pixels, pixels, Color::White);
  const uint8_t* alpha = cairo_image_surface_get_data(surface.get());
  // cairo may pad its rows, so the step between them can exceed `pixels`.
  int stride = cairo_image_surface_get_stride(surface.get());
  for (int y = 0; y < pixels; ++y) {
    // Only the fourth byte, alpha, is written; the other three stay white. Rows swap ends: at 24
    // pixels, row 0 of the picture takes row 23 of cairo, its lowest.
    for (int x = 0; x < pixels; ++x) picture.Row(y)[x * 4 + 3] = alpha[(pixels - 1 - y) * stride + x];
  }
  return picture;
}

}  // namespace Engine
