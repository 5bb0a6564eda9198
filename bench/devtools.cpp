// A report with a long log, and what the closed canvas costs in each frame of an app that is started for
// developers.
#include <benchmark/benchmark.h>

#include "core/state/MokuraRuntimeSettings.h"
#include "devtools/RegisterDevTools.h"
#include "devtools/canvas/DevModeCanvas.h"
#include "devtools/report/LogView.h"
#include "engine/scene/App.h"
#include "engine/text/Fonts.h"
#include "engine/ui/Widgets.h"
#include "support/TemporaryHome.h"
#include "ui/RegisterWidgets.h"

namespace Mokura::DevTools {

static void OpenLogOf100000Lines(benchmark::State& state) {
  Fonts::AddFolder(MOKURA_RESOURCES "/fonts");
  App app;
  LogView& view = AddLogView(AddCanvas(app.CreateObject("Canvas")).Owner());
  view.Frame().Fill();
  // Takes the first frame of the new canvas out of the measurement.
  app.Step(0.02f);
  std::string log;
  for (int i = 0; i < 100000; ++i) {
    log += "[Log] Line " + std::to_string(i) +
           " says which file was read, how large it was, and how long it took : \n";
  }
  for (auto _ : state) {
    // The step belongs to the measurement, as it includes what the view leaves for the next frame
    // after it gets its text.
    view.SetText(log);
    app.Step(0.02f);
  }
}
BENCHMARK(OpenLogOf100000Lines)->Unit(benchmark::kMillisecond);

static void Frame(benchmark::State& state) {
  TemporaryHome home;
  Fonts::AddFolder(MOKURA_RESOURCES "/fonts");
  // Set before the app and its tools are made. It is static and outlives a run, so each run sets
  // it, to 0 as well as to 1.
  MokuraRuntimeSettings::isDevStart = state.range(0);
  App app;
  RegisterWidgets(app);
  RegisterDevTools(app);
  app.Run(0.1);
  // The canvas must exist exactly when it was asked for; otherwise the two results would compare
  // the same thing.
  if (bool(app.FindComponent<DevModeCanvasController>()) != bool(state.range(0)))
    state.SkipWithError("canvas");
  for (auto _ : state) app.Step(1.0f / 60);
}
BENCHMARK(Frame)->ArgName("canvas")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

}  // namespace Mokura::DevTools
