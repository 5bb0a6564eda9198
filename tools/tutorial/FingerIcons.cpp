/*
 * Draws four white pictograms in memory with cairo and returns each with its file name. Every icon
 * gets a fresh Drawing, which a small function fills with dots, lines and arrows, placed on a grid
 * of 24 by 24 units. Take then copies the coverage that cairo has computed into the alpha of an
 * all-white picture, so the shape lives in the transparency alone.
 */
#include "FingerIcons.h"

#include <cairo.h>

#include <cmath>
#include <functional>
#include <memory>

#include "engine/math/Math.h"

using namespace Engine;

namespace Mokura {

namespace {

constexpr int pixels = 128;
constexpr double unit = pixels / 24.0;  // y grows downwards, as in the interface's symbols

class Drawing {
 public:
  Drawing()
      : surface_(cairo_image_surface_create(CAIRO_FORMAT_A8, pixels, pixels), cairo_surface_destroy),
        cairo_(cairo_create(surface_.get()), cairo_destroy) {
    cairo_scale(cairo_.get(), unit, unit);
    cairo_set_line_width(cairo_.get(), 1.6);
    cairo_set_line_cap(cairo_.get(), CAIRO_LINE_CAP_ROUND);
    cairo_set_line_join(cairo_.get(), CAIRO_LINE_JOIN_ROUND);
  }

  void Finger(Vec2 at) {
    // Without a new sub-path, cairo would join the arc to a point left over in the path.
    cairo_new_sub_path(cairo_.get());
    cairo_arc(cairo_.get(), at.x, at.y, 2.4, 0, 2 * Pi);
    cairo_fill(cairo_.get());
  }
  void Line(const std::vector<Vec2>& points) {
    // On an empty path the first call only sets the starting point; the stroke below empties the
    // path again for the next line.
    for (Vec2 point : points) cairo_line_to(cairo_.get(), point.x, point.y);
    cairo_stroke(cairo_.get());
  }
  void Arrow(Vec2 from, Vec2 to) {
    constexpr float head = 2.8f;
    // The two points must differ, as a zero length can't be normalized. From (12, 11) to (12, 3),
    // along is (0, -2.8), and the barbs end at (14.24, 5.8) and (9.76, 5.8).
    Vec2 along = glm::normalize(to - from) * head, across(-along.y, along.x);
    Line({from, to});
    Line({to - along + across * 0.8f, to, to - along - across * 0.8f});
  }

  Picture Take() {
    // Cairo may still hold back drawing; the flush has to come before the pixels are read.
    cairo_surface_flush(surface_.get());
    Picture picture(pixels, pixels, Color::White);
    const uint8_t* alpha = cairo_image_surface_get_data(surface_.get());
    int stride = cairo_image_surface_get_stride(surface_.get());
    for (int y = 0; y < pixels; ++y) {
      // Rows are turned over: row 0 of the picture is cairo's last, 127. The stride can be wider
      // than the 128 pixels, so it gives the step between rows.
      for (int x = 0; x < pixels; ++x) picture.Row(y)[x * 4 + 3] = alpha[(pixels - 1 - y) * stride + x];
    }
    return picture;
  }

 private:
  // Declared before the context, so it is created first, as the context needs it, and released
  // last.
  std::unique_ptr<cairo_surface_t, void (*)(cairo_surface_t*)> surface_;
  std::unique_ptr<cairo_t, void (*)(cairo_t*)> cairo_;
};

FingerIcon Draw(const char* file, const std::function<void(Drawing&)>& draw) {
  Drawing drawing;
  draw(drawing);
  return {file, drawing.Take()};
}

}  // namespace

std::vector<FingerIcon> DrawFingerIcons() {
  return {
      Draw("pinch_icon.png",
           [](Drawing& drawing) {
             drawing.Finger({19, 5});
             drawing.Arrow({16.6f, 7.4f}, {13.2f, 10.8f});
             drawing.Finger({5, 19});
             drawing.Arrow({7.4f, 16.6f}, {10.8f, 13.2f});
           }),
      Draw("tap_icon.png",
           [](Drawing& drawing) {
             drawing.Finger({12, 12});
             drawing.Arrow({8, 12}, {2.4f, 12});
             drawing.Arrow({16, 12}, {21.6f, 12});
           }),
      Draw("pan_icon.png",
           [](Drawing& drawing) {
             drawing.Finger({9, 12});
             drawing.Finger({15, 12});
             drawing.Arrow({5.2f, 12}, {1.4f, 12});
             drawing.Arrow({18.8f, 12}, {22.6f, 12});
           }),
      Draw("lift_icon.png",
           [](Drawing& drawing) {
             drawing.Arrow({12, 11}, {12, 3});
             // The first corner is repeated to close the box.
             drawing.Line({{5, 15}, {19, 15}, {19, 21}, {5, 21}, {5, 15}});
           }),
  };
}

}  // namespace Mokura
