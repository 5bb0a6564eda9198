/*
 * Hands the builders of the developers' templates and scenes to the app, which are registered by
 * name, and sets up one lasting object for the canvas spawner.
 */
#include "devtools/RegisterDevTools.h"

#include "core/state/AppScenes.h"
#include "devtools/addresses/AddressScene.h"
#include "devtools/bench/BenchScene.h"
#include "devtools/canvas/DevModeCanvas.h"
#include "devtools/report/ReportTool.h"
#include "engine/scene/App.h"

namespace Mokura::DevTools {

void RegisterDevTools(App& app) {
  app.RegisterTemplate("Widgets/ReportTool", BuildReportTool);
  app.RegisterTemplate("DevModeCanvas", BuildDevModeCanvas);
  app.RegisterScene(AppScenes::Bench, BuildBenchScene);
  app.RegisterScene(AppScenes::Addresses, BuildAddressScene);
  // Kept across scenes, so that the spawner on it outlives each scene change.
  SceneObject& services = app.CreateObject("DeveloperServices");
  services.AddComponent<DevModeCanvasSpawner>();
  app.KeepAcrossScenes(services);
}

}  // namespace Mokura::DevTools
