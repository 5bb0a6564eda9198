// ui_gallery_picture FILE.png WIDTH HEIGHT DPI [SCROLL [X Y]]: the gallery on such a screen, scrolled from 0
// to 1 and tapped at a pixel counted from the top left.
#include <cstdio>
#include <cstdlib>
#include <fstream>

#include "engine/device/Screen.h"
#include "engine/render/Graphics.h"
#include "engine/render/HeadlessContext.h"
#include "engine/render/OpenGl.h"
#include "engine/text/Fonts.h"
#include "engine/ui/Widgets.h"
#include "support/ui_gallery/UIGallery.h"

using namespace Engine;

int main(int count, char** arguments) {
  // The count includes the program's own name, so 5 means four arguments. Wrong usage ends with 2,
  // a missing graphics context with 1.
  if (count < 5)
    return std::fprintf(stderr, "usage: ui_gallery_picture FILE.png WIDTH HEIGHT DPI [SCROLL [X Y]]\n"), 2;
  auto context = HeadlessContext::Create();
  if (!context) return std::fprintf(stderr, "%s\n", context.Error().c_str()), 1;
  Fonts::AddFolder(MOKURA_RESOURCES "/fonts");

  App app;
  // Set before the gallery is built, because the number of columns depends on the width of the
  // canvas.
  app.Service<Screen>().Set(std::atoi(arguments[2]), std::atoi(arguments[3]), float(std::atof(arguments[4])));
  auto& graphics = app.Service<Graphics>();
  graphics.UseDevice(
      OpenGlDevice::Create(MOKURA_RESOURCES "/shaders", [context = *context] { context->MakeCurrent(); }));
  Canvas& canvas = AddCanvas(app.CreateObject("Canvas"));
  BuildGallery(canvas);
  app.Run(0.5);
  if (count > 5) {
    // SCROLL counts from the top and the scroll view from the bottom, so 0 becomes 1 and 0.25
    // becomes 0.75.
    canvas.Owner().GetComponentInChildren<ScrollView>()->SetVerticalPosition(1 -
                                                                             float(std::atof(arguments[5])));
    app.Run(0.5);
  }
  // A tap needs both X and Y; X alone is ignored.
  if (count > 7) {
    // Touches count from the bottom: on a screen 800 high, a Y of 100 becomes 700.
    Vec2 point(std::atof(arguments[6]), float(std::atoi(arguments[3])) - float(std::atof(arguments[7])));
    app.Service<Input>().PostTouch(0, TouchPhase::Began, point);
    app.Service<Input>().PostTouch(0, TouchPhase::Ended, point);
    // Handles the tap and lets what it opened settle before the screen is read.
    app.Run(0.4);
  }
  Bytes file = EncodePng(graphics.ReadScreen());
  std::ofstream(arguments[1], std::ios::binary)
      .write(reinterpret_cast<const char*>(file.data()), long(file.size()));
}
