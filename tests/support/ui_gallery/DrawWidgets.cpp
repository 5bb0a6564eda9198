// widget_gallery FOLDER WIDTH HEIGHT DPI [SECONDS]: each page of the app's widgets on such a screen, so long
// after it was built.
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <thread>

#include "engine/device/Screen.h"
#include "engine/render/Graphics.h"
#include "engine/render/HeadlessContext.h"
#include "engine/render/OpenGl.h"
#include "engine/text/Fonts.h"
#include "engine/ui/Widgets.h"
#include "support/ui_gallery/WidgetPages.h"

using namespace Mokura;

int main(int count, char** arguments) {
  if (count < 5) return std::fprintf(stderr, "usage: widget_gallery FOLDER WIDTH HEIGHT DPI [SECONDS]\n"), 2;
  auto context = HeadlessContext::Create();
  if (!context) return std::fprintf(stderr, "%s\n", context.Error().c_str()), 1;
  Fonts::AddFolder(MOKURA_RESOURCES "/fonts");
  // Each page gets a new app, so nothing left over from one can show in the next. The graphics
  // context is shared by them.
  for (const WidgetPage& page : WidgetPages()) {
    App app;
    app.Service<Screen>().Set(std::atoi(arguments[2]), std::atoi(arguments[3]),
                              float(std::atof(arguments[4])));
    auto& graphics = app.Service<Graphics>();
    graphics.UseDevice(
        OpenGlDevice::Create(MOKURA_RESOURCES "/shaders", [context = *context] { context->MakeCurrent(); }));
    page.build(AddCanvas(app.CreateObject("Canvas")));
    // SECONDS is the app's time, not the clock's: the default of 1 takes about 60 steps, with a
    // pause of at least 2 ms after each. More seconds also leave more real time for background
    // reading.
    for (double time = 0; time < (count > 5 ? std::atof(arguments[5]) : 1); time += 1.0 / 60) {
      app.Step(1.0f / 60);
      std::this_thread::sleep_for(std::chrono::milliseconds(2));  // for what is read in the background
    }
    Bytes file = EncodePng(graphics.ReadScreen());
    // The page's name becomes the file name. A stream makes no folders, so FOLDER has to exist
    // already.
    std::ofstream(std::string(arguments[1]) + "/" + page.name + ".png", std::ios::binary)
        .write(reinterpret_cast<const char*>(file.data()), long(file.size()));
  }
}
