/*
 * Decides what the user meets on coming home, and builds it. A pending start action goes first,
 * then a host app, then the studio page, and each of these ends the build early. Otherwise a
 * controller for the web page is added, along with the logo, loading and error states that can
 * show when no page covers them. These are built up front and handed to the controller, with
 * loading and error switched off.
 */
#include "app/ProjectOpener.h"
#include "app/scenes/AppScenes.h"
#include "backend/analytics/UIAnalytics.h"
#include "core/state/AppScenes.h"
#include "core/state/NativeBridge.h"
#include "core/state/Settings.h"
#include "engine/scene/App.h"
#include "loading/LoadingLook.h"
#include "markers/qr/QRMarkerController.h"
#include "ui/menus/BackKey.h"
#include "web/IHostApp.h"
#include "web/PlaceARFramework.h"
#include "web/WebInterfaceSceneController.h"

namespace Mokura {

namespace {

// One of the things that the screen can say while there is no page over it.
std::pair<SceneObject&, VerticalLayout&> AddState(Canvas& canvas, const char* name, const char* title,
                                                  LoadingMark mark = LoadingMark::App) {
  SceneObject& state = AddElement(canvas, name).Fill().Owner();
  VerticalLayout& column = AddLoadingLook(state, mark).column;
  AddCentredLabel(column, title, TextLook::Title);
  // Both are references: the state is what gets switched on and off, the column takes further rows
  // below the title.
  return {state, column};
}

// As on the splash screen, which goes over into it. Above the ground of the page, which fades in over both.
void AddLogo(AppScene& scene, Web::WebInterfaceSceneController& controller) {
  auto [logo, column] = AddState(AddCanvas(scene.CreateObject("LogoCanvas"), 2), "Logo", "Mokura");
  controller.AppLogo = *logo.GetComponent<UIRect>();
  controller.AppVersionText = AddCentredLabel(column, "", TextLook::Small);
  controller.AppVersionText->color = CurrentTheme().quietText;
}

void AddLoading(Canvas& canvas, Web::WebInterfaceSceneController& controller) {
  auto [loading, column] = AddState(canvas, "Loading", "Opening your project", LoadingMark::Project);
  AddLoadingRing(column);
  loading.SetActive(false);
  controller._loadingAnimatorParent = loading;
}

Button& AddReportedButton(VerticalLayout& column, const char* text, ButtonLook look, Icon icon,
                          const char* action) {
  // Each button brings its own gap, so callers need not space them.
  AddElement(column, "Space").Prefer({-1, 4});
  Button& button = AddButton(column, text, look, icon);
  auto& report = button.Owner().AddComponent<UIAButton>();
  // The action tells the buttons apart within one category: "Try again" is reported as "home" with
  // "reload", "Open a file" as "home" with "open_file".
  report.eventCategory = "home";
  report.eventAction = action;
  return button;
}

void AddError(Canvas& canvas, Web::WebInterfaceSceneController& controller) {
  App& app = canvas.GetApp();
  auto [error, column] = AddState(canvas, "Error", "Your projects can't be shown");
  AddCentredLabel(column, "The page that lists them doesn't answer.", TextLook::Body).color =
      CurrentTheme().quietText;
  controller._reloadButton =
      AddReportedButton(column, "Try again", ButtonLook::Primary, Icon::Refresh, "reload");
  Button& file = AddReportedButton(column, "Open a file", ButtonLook::Quiet, Icon::Folder, "open_file");
  // Choosing a file doesn't need the page, so this way to a project remains when the page doesn't
  // answer.
  file.Clicked.Subscribe(file, [&app] { app.Service<ProjectOpener>().ChooseFile(); });
  // Without a scanner scene there is nothing to lead to, so the button is left out and the
  // controller isn't given one.
  if (app.HasScene(AppScenes::Scanner)) {
    controller.scanMarkerButton =
        AddReportedButton(column, "Scan a marker", ButtonLook::Quiet, Icon::QrCode, "scan_marker");
  }
  error.SetActive(false);
  controller.ErrorPanel = error;
}

}  // namespace

void BuildHomeScene(AppScene& scene) {
  App& app = scene.GetApp();
  Canvas& canvas = AddCanvas(scene.CreateObject("Canvas"));
  SceneObject& background = AddElement(canvas, "Background").Fill().Owner();
  background.AddComponent<Image>().color = CurrentTheme().background;
  background.AddComponent<Web::GroundOutsideAR>();
  // Taken out before it is called, so it runs once: started with a file, the first visit opens
  // that file, and the next finds nothing here and builds the usual screen.
  if (auto open = std::exchange(app.Service<ProjectOpener>().atStart, nullptr)) return open();
  // Has to come after the start action. For a host app main sets both: the first visit loads the
  // host app's scene, and later visits get here.
  if (app.Bindings().Find<Web::IHostApp>()) return NativeBridge::BackToNativeBridge();  // that is home, then
  scene.CreateObject("Keys").AddComponent<BackKey>();  // for what lies over the page; the way back ends here
  if (Settings::Text("home") == "studio") {
    background.SetActive(false);
    return AddStudio(scene, canvas);
  }

  auto& controller = canvas.Owner().AddComponent<Web::WebInterfaceSceneController>();
  controller.qrMarkerGenerator = Markers::QRMarkerGenerator::Build(scene.CreateObject("QR markers"));
  AddLogo(scene, controller);
  AddLoading(canvas, controller);
  AddError(canvas, controller);
}

}  // namespace Mokura
