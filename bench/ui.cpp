// What a popup costs from its call to the end of the frame that shows it, and to be hidden again.
#include <benchmark/benchmark.h>

#include "engine/device/Screen.h"
#include "engine/scene/App.h"
#include "engine/text/Fonts.h"
#include "ui/RegisterWidgets.h"
#include "ui/popups/WidgetProxy.h"

namespace Mokura {

static void ShowAndHidePopup(benchmark::State& state) {
  Fonts::AddFolder(MOKURA_RESOURCES "/fonts");
  App app;
  app.Service<Screen>().Set(1080, 2340, 440);
  RegisterWidgets(app);
  for (auto _ : state) {
    WidgetProxy::Root().ShowPopup("No connection", {PopupButton("Cancel"), PopupButton("Reload")});
    app.Step(1.0f / 60);
    WidgetProxy::Root().HidePopup();
    app.Step(0.2f);
  }
}
BENCHMARK(ShowAndHidePopup)->Unit(benchmark::kMicrosecond);

}  // namespace Mokura
