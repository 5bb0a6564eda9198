/*
 * Builds the web shell out of scene objects and ties the web module into the app.
 * BuildWebInterface is stored as a recipe: the objects come when WebInterface::Instance() loads
 * the template by its name, so RegisterWeb has to run before that. The web engine gets functions
 * from here by which it can ask about shown popups and about pages that belong to the app.
 */
#include "web/RegisterWeb.h"

#include "core/state/Resources.h"
#include "engine/scene/App.h"
#include "engine/ui/Widgets.h"
#include "engine/web/WebEngine.h"
#include "ui/popups/WidgetProxy.h"
#include "ui/screen/SafeAreaController.h"
#include "web/FileSharing.h"
#include "web/PlaceARFramework.h"
#include "web/WebCore.h"
#include "web/WebInterface.h"
#include "web/WebInterfaceSceneController.h"

namespace Mokura::Web {

namespace {

constexpr float headerHeight = 56;

bool IsPopupShown() {
  auto popups = WidgetProxy::Root().Owner().GetComponentsInChildren<Popup>();
  return std::any_of(popups.begin(), popups.end(), [](auto* popup) { return popup->IsShown(); });
}

// Starts inactive: WebInterface switches the header on and off and changes the page's reference
// area along with it.
SceneObject& AddHeader(UIRect& place, WebInterface& shell) {
  auto& header = AddElement(place, "CustomHeader").Dock(Edge::Top, headerHeight).Owner();
  header.AddComponent<Image>().color = CurrentTheme().panel;
  Button& back = AddButton(header, "Back", ButtonLook::Plain, Icon::Back);
  back.Frame().Pin(Anchor::Left, {100, 44}, {8, 0});
  shell.closeHeaderButton = back;
  header.SetActive(false);
  return header;
}

void BuildWebInterface(SceneObject& root) {
  root.SetName("MokuraWebInterface");
  auto& shell = root.AddComponent<WebInterface>();
  Canvas& canvas = AddCanvas(AddElement(root, "Canvas").Owner(), 1);  // above the home screen's own
  SceneObject& ground = AddElement(canvas, "Ground").Fill().Owner();
  ground.AddComponent<Image>().color = CurrentTheme().background;
  ground.AddComponent<GroundOutsideAR>();
  UIRect& place = AddElement(canvas, "Place").Fill();
  place.Owner().AddComponent<SafeAreaController>().isPanelWebview = true;
  place.Owner().AddComponent<WebRectRefferenceController>();
  shell.defaultReferenceTransformWithHeader = place;
  // Leaves out the same 56 that the header is given, so that the page begins where the header
  // ends.
  shell.customReferenceTransformWithHeader = AddElement(place, "BelowHeader").Fill({0, 0, headerHeight, 0});
  shell.customHeaderWebview = AddHeader(place, shell);
  shell.canvasObject = canvas.Owner();
  canvas.Owner().SetActive(false);
}

}  // namespace

void RegisterWeb(App& app) {
  app.RegisterTemplate("MokuraWebInterface", BuildWebInterface);
  RegisterPlaceARFramework(app);
  // A function, since Instance() instantiates the template when no shell lives; called right here,
  // it would build one during registration.
  app.Bindings().Bind<ISyncProgress>().From([]() -> ISyncProgress& { return WebInterface::Instance(); });
  app.Bindings().Bind<IFileSharing>().To<FileSharing>();
  auto& engine = app.Service<WebEngine>();
  engine.pagesFolder = Resources::Path("Html");
  engine.HasSomethingAbove = IsPopupShown;
  engine.IsOwnPage = IsTrustedPage;
}

}  // namespace Mokura::Web
