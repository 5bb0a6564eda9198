/*
 * Puts a tab and a sheet of tools on the screen when the settings name DEV as the environment, and
 * carries out what the rows of the sheet ask for. The spawner instantiates the template; the
 * controller then keeps it across scene loads, subscribes to its buttons and starts the report
 * tool. Rows reach the controller through the operation names registered in DescribeOperations.
 * What leads away from the sheet closes it first, and every change of scene goes through
 * OpenScene.
 */
#include "devtools/canvas/DevModeCanvas.h"

#include "backend/projects/CurrentProject.h"
#include "core/state/AppScenes.h"
#include "core/state/GameStatic.h"
#include "core/state/MokuraRuntimeSettings.h"
#include "devtools/canvas/getallassetbundle.h"
#include "engine/device/Screen.h"
#include "engine/scene/App.h"
#include "engine/web/WebEngine.h"
#include "ui/popups/StudioSettings.h"
#include "ui/popups/WidgetProxy.h"
#include "web/WebInterface.h"

namespace Mokura::DevTools {

namespace {

constexpr float tabWidth = 18;  // of the canvas's units

}  // namespace

void DevModeCanvasSpawner::OnFirstFrame() {
  auto settings = MokuraRuntimeSettings::Load();
  if (!settings || settings->Environment != MokuraRuntimeSettings::EnvironmentType::DEV) return;
  if (SceneObject* canvas = GetApp().LoadTemplate("DevModeCanvas")) Instantiate(*canvas).SetActive(true);
}

// The rows in DevModeSheet.cpp refer to these strings, so a name changed here has to change there
// too.
void DevModeCanvasController::DescribeOperations(OperationTable& table) {
  table.Add("ShowReport", &DevModeCanvasController::ShowReport);
  table.Add("OpenAddresses", &DevModeCanvasController::OpenAddresses);
  table.Add("ShowSettings", &DevModeCanvasController::ShowSettings);
  table.Add("FetchBundles", &DevModeCanvasController::FetchBundles);
  table.Add("OpenBench", &DevModeCanvasController::OpenBench);
  table.Add("FoldScenes", &DevModeCanvasController::FoldScenes);
  table.Add("OpenScene", &DevModeCanvasController::OpenScene);
}

void DevModeCanvasController::OnFirstFrame() {
  GetApp().KeepAcrossScenes(Owner());
  tab->Clicked.Subscribe(*this, [this] { Open(); });
  closeButton->Clicked.Subscribe(*this, [this] { Close(); });
  veil->GetComponent<Button>()->Clicked.Subscribe(*this, [this] { Close(); });
  // The log is to be whole: the tool listens from now on.
  WidgetProxy::Root().ShowReportTool();
  report_ = WidgetProxy::Root().ReportToolSceneObject->GetComponent<ReportTool>();

  auto& pages = GetApp().Service<WebEngine>();
  // The earlier callback is captured before the new one replaces it, so both are asked. The check
  // of self covers the time after the controller is gone.
  pages.HasSomethingAbove = [self = Ref(this), popups = pages.HasSomethingAbove] {
    return (popups && popups()) || (self && self->IsAnythingOpen());
  };
  GetApp().Service<Screen>().Changed.Subscribe(*this, [this] { KeepEdgeFree(); });
  KeepEdgeFree();
}

bool DevModeCanvasController::IsAnythingOpen() const {
  auto& settings = WidgetProxy::Root().StudioSettings;
  return sheet->IsShow() || (report_ && report_->reportWindow->IsActive()) ||
         (settings && settings->GetComponent<StudioSettings>()->container->IsActive());
}

// Web pages lie over everything that the app draws: they leave room for the tab as they do for a notch.
void DevModeCanvasController::KeepEdgeFree() {
  auto& screen = GetApp().Service<Screen>();
  Rect area = screen.SafeArea();
  float edge = std::round(tabWidth * GetComponent<Canvas>()->PixelsPerUnit());
  // An area that already starts at the edge or beyond, as beside a wide notch, stays as it is.
  // Otherwise only its left side moves: with 2 pixels per unit the edge is 36, and an area from 0
  // to 1000 becomes one from 36 with a width of 964.
  if (area.x >= edge) return;
  screen.Set(screen.Width(), screen.Height(), screen.Dpi(), {edge, area.y, area.Max().x - edge, area.height});
}

void DevModeCanvasController::Open() {
  veil->SetActive(true);
  sheet->Show(false);
}

void DevModeCanvasController::Close() {
  veil->SetActive(false);
  sheet->Hide(true);  // at once: a picture may be taken in this frame
}

void DevModeCanvasController::ShowReport() {
  Close();
  report_->ShowReport();
}

void DevModeCanvasController::ShowSettings() {
  Close();
  WidgetProxy::Root().ShowStudioSettings();
  WidgetProxy::Root().StudioSettings->GetComponent<StudioSettings>()->ShowContainer();
}

void DevModeCanvasController::FetchBundles() {
  // The component stays on the row while it fetches and destroys itself at the end, so further
  // taps do nothing until then.
  if (bundles->GetComponent<getallassetbundle>()) return;
  auto& fetching =
      bundles->AddComponent<getallassetbundle>([this](auto& made) { made.txtt = bundleProgress; });
  fetching.Fetched.Subscribe(*this, [this] { OpenBench(); });
}

void DevModeCanvasController::OpenScene(const std::string& name) {
  Close();
  // These three scenes work on the current project. Without its ID a notice is shown instead, and
  // the present scene stays.
  bool needsProject = name == AppScenes::Loading || name == AppScenes::Viewer || name == AppScenes::Editor;
  if (needsProject && CurrentProject().ID.empty()) {
    return WidgetProxy::Root().ShowNotice(
        "This screen shows the project that was opened last. Open one first.");
  }
  Web::WebInterface::Instance().Hide();
  GameStatic::ResetMenuHistory();
  if (name != AppScenes::LandingPage) GameStatic::SetPreviousScene(AppScenes::Home);  // games lead back there
  GetApp().LoadScene(name);
}

}  // namespace Mokura::DevTools
