/*
 * Puts together the scene that shows a project in 3D or AR. BuildViewerScene makes the camera, the
 * world and the managers first, then the canvas with controls and menus, and at last the loading
 * panel above them. The parts find each other through scene bindings and through references set
 * here, so the order matters: later steps read what earlier ones have stored. The controls that a
 * script may hide lie under one object, apart from the scan UI and the interactions.
 */
#include "app/ProjectOpener.h"
#include "app/scenes/AppScenes.h"
#include "app/scenes/ProjectScreen.h"
#include "core/device/DeviceChange.h"
#include "interactions/CustomInteractionUIVisibility.h"
#include "markers/flat/ImageTargetManager.h"
#include "project/composition/Installers.h"
#include "ui/menus/BackKey.h"
#include "ui/menus/MenuIds.h"
#include "ui/menus/MenuManager.h"
#include "ui/panels/FloatingControls.h"
#include "ui/screen/SafeAreaController.h"
#include "ui/texts/CustomFontUpdater.h"
#include "viewer/AddInteractions.h"
#include "viewer/ar/ARKitUIController.h"
#include "viewer/ar/ARSystemLoader.h"
#include "viewer/capture/CapturePanel.h"
#include "viewer/environment/Surroundings.h"
#include "viewer/gestures/GesturesManager.h"
#include "viewer/loader/CreationViewerManager.h"
#include "viewer/menus/ObjectInformationMenuController.h"
#include "viewer/menus/WatermarkController.h"
#include "viewer/modes/ARHUDController.h"
#include "viewer/modes/PhysicsPopupMenu.h"
#include "viewer/modes/ViewModeMenuController.h"
#include "viewer/modes/ViewModeToggle.h"
#include "viewer/modes/VisualPopupMenu.h"
#include "viewer/scenes/SceneStrip.h"

namespace Mokura {

namespace {

constexpr float edge = 12;  // between the controls and the screen's edge

// Loads projects into the viewer.
void AddEditorManager(AppScene& scene, SceneObject& world) {
  auto& editor = AddService<Viewer::EditorManager>(scene, "EditorManager");
  editor.TheWorld = world;
  // Looked up among the world's children, so the world's bindings must have been installed before.
  editor.creationHolder = world.FindChild("Creations");
}

// Lies over a tab while its mode is shown: that can't be pressed, but it isn't pale.
SceneObject& AddActiveMark(Toggle& tab, const char* text) {
  auto& mark = AddElement(tab, "Active").Fill().Owner().AddComponent<RoundedRect>();
  mark.color = CurrentTheme().accent;
  mark.radius = CurrentTheme().radius - 3;
  // Leaves touches to the tab beneath the mark.
  mark.catchesTouches = false;
  Label& label = AddLabel(mark, text, TextLook::Heading);
  label.Frame().Fill();
  label.alignment = TextAlignment::Center;
  label.color = CurrentTheme().onAccent;
  tab.colors.disabledAlpha = 1;
  return mark.Owner();
}

// The switch between 3D and AR, in the middle of the upper edge.
void AddModeToggle(SceneObject& parent) {
  // Offsets count upwards, so a negative one moves the element down from the upper edge, by 12
  // here.
  SceneObject& place = AddElement(parent, "ViewModeToggle").Pin(Anchor::Top, {160, 44}, {0, -edge}).Owner();
  ToggleGroup& tabs = AddTabs(place, {"3D", "AR"});
  tabs.Owner().GetComponent<UIRect>()->Fill();
  auto& toggle = place.AddComponent<Viewer::ViewModeToggle>();
  toggle.toggleParent = tabs.Owner();
  // The toggles come in the order of the titles given to AddTabs: 0 is "3D" and 1 is "AR".
  toggle.View3DToggle = tabs.Toggles()[0];
  toggle.ViewARToggle = tabs.Toggles()[1];
  toggle.ActiveMark3D = AddActiveMark(*toggle.View3DToggle, "3D");
  toggle.ActiveMarkAR = AddActiveMark(*toggle.ViewARToggle, "AR");
}

// The round buttons along the right edge.
void AddTools(SceneObject& parent, SceneObject& screen, Viewer::ViewModeMenuController& menu) {
  VerticalLayout& column = AddColumn(parent, "Tools");
  // The width is fixed at 48. The height starts at 0 and follows from the buttons, so that a
  // further button needs no change here.
  column.Frame().Pin(Anchor::TopRight, {48, 0}, {-edge, -edge}).FitContent(false, true);
  menu.VisualToggle = AddRoundToggle(column.Owner(), Icon::Sun, Icon::Sun);
  menu.VisualToggle->Owner().SetName("Surroundings");
  menu.PhysicsToggle = AddRoundToggle(column.Owner(), Icon::Settings, Icon::Settings);
  menu.PhysicsToggle->Owner().SetName("Machines");
  menu.ARHud = Viewer::AddARHud(column.Owner(), screen).Owner();
  menu.captureContent = Viewer::AddCameraButton(column.Owner()).Owner();
}

// Adds the menu object with its controls: the way back at the left, the mode switch in the middle,
// the tools at the right. The controls are a child of the menu object, so the menu can treat them
// apart from the watermark, which is attached to the menu object itself.
void AddControls(SceneObject& parent, Viewer::CreationViewerManager& manager) {
  SceneObject& object = AddElement(parent, "ViewModeMenu").Fill().Owner();
  auto& menu = object.AddComponent<Viewer::ViewModeMenuController>();
  menu.MenuId = MenuIds::ViewModeMenu;
  menu.contentObject = object.AddComponent<CanvasGroup>();
  SceneObject& controls = AddElement(object, "Controls").Fill().Owner();
  menu.mainUIContent = controls;

  Button& back = AddRoundButton(controls, Icon::Back);
  back.Owner().SetName("Back");
  back.Frame().Pin(Anchor::TopLeft, back.Frame().Size(), {edge, -edge});
  // The method is bound by its name as a string, so renaming it means changing the string here, at
  // the back key and at the loading panel.
  back.OnClick.Add(manager, "GoBack");
  AddModeToggle(controls);
  AddTools(controls, object, menu);
  Viewer::AddWatermark(object, *controls.GetComponent<UIRect>());
}

void AddMenus(SceneObject& canvas, Viewer::CreationViewerManager& manager, Viewer::ARManager& modes) {
  SceneObject& safeArea = AddElement(canvas, "SafeArea").Fill().Owner();
  // Keeps what lies beneath clear of notches and rounded corners; the photo UI also gets the whole
  // canvas.
  safeArea.AddComponent<SafeAreaController>();
  // What a project's script may hide; the texts of annotations are the project's own.
  SceneObject& controls = AddElement(safeArea, "ViewerControls").Fill().Owner();
  controls.AddComponent<CanvasGroup>();
  controls.AddComponent<Interactions::CustomInteractionUIVisibility>().targetObjects = {controls};
  Viewer::AddSceneStrip(controls);
  AddControls(controls, manager);
  Viewer::AddVisualPopupMenu(controls);
  // Searches the controls for the menu that AddControls has just made, inactive objects included.
  // The result is dereferenced, so this has to come after AddControls and its AddTools.
  Viewer::AddPhysicsPopupMenu(controls).opener =
      controls.GetComponentInChildren<Viewer::ViewModeMenuController>(true)->PhysicsToggle->Owner();
  Viewer::AddObjectInformationMenu(controls);
  auto& scan = Viewer::AddScanUI(safeArea);
  // Bound in the scene as well as passed on, for those that ask the bindings for it.
  controls.GetScene().Bindings().Bind<Viewer::ARKitUIController>().ToInstance(scan);
  Markers::AddFlatTargets(safeArea, modes, scan);
  // Dereferences the camera, which BuildViewerScene must have set on the manager before it calls
  // AddMenus.
  Viewer::AddInteractions(safeArea, *modes.mainCamera);
  Viewer::AddPhotos(canvas, safeArea, controls);
  auto& menus = canvas.AddComponent<MenuManager>();
  // The menu that is open from the start is the one made in AddControls.
  menus.initialOpenedMenus = {*safeArea.GetComponentInChildren<Viewer::ViewModeMenuController>()};
}

}  // namespace

void BuildViewerScene(AppScene& scene) {
  // Comes first because the surroundings and the AR manager both take this camera.
  Camera& camera = Viewer::BuildViewerCamera(scene);
  SceneObject& world = AddWorld(scene, CreationViewerInstaller::InstallBindings);
  AddEditorManager(scene, world);
  Viewer::BuildSurroundings(scene, camera);

  auto& systems = scene.CreateObject("ARSystems").AddComponent<Viewer::ARSystemLoader>();
  // Bound under the interface, so users of the AR system don't depend on the loader's type.
  scene.Bindings().Bind<Viewer::IARSystem>().ToInstance(systems);
  auto& modes = AddService<Viewer::ARManager>(scene, "ARManager");
  modes.mokuraWorldGO = world;
  modes.mainCamera = camera;

  auto& manager = scene.CreateObject("CreationViewerManager").AddComponent<Viewer::CreationViewerManager>();
  // Takes over the project that ProjectOpener holds for this scene.
  manager.project = scene.GetApp().Service<ProjectOpener>().TakeProject();
  // The back key, the round button and the loading panel's button lead to the same GoBack, so
  // leaving works alike before and after loading.
  manager.Owner().AddComponent<BackKey>().OnBack.Add(manager, "GoBack");
  manager.Owner().AddComponent<DeviceChange>();
  SceneObject& canvas = AddCanvas(scene.CreateObject("Canvas")).Owner();
  AddMenus(canvas, manager, modes);
  CustomFontUpdater::AddTo(canvas);
  AddLoadingPanel(scene).OnClick.Add(manager, "GoBack");
}

}  // namespace Mokura
