#include "app/ProjectOpener.h"
#include "app/scenes/AppScenes.h"
#include "core/device/DeviceChange.h"
#include "engine/scene/App.h"
#include "interactions/CustomInteractionUIVisibility.h"
#include "interactions/IMRaycaster.h"
#include "loading/LoadingLook.h"
#include "loading/LoadingProject.h"
#include "project/composition/Installers.h"
#include "scene_objects/annotations/AnnotationController.h"
#include "scene_objects/instances/MokuraWorld.h"
#include "ui/menus/BackKey.h"
#include "ui/menus/MenuIds.h"
#include "ui/menus/MenuManager.h"
#include "ui/screen/SafeAreaController.h"
#include "viewer/environment/Surroundings.h"
#include "viewer/gestures/GesturesManager.h"
#include "viewer/loader/CreationViewerManager.h"
#include "viewer/menus/AnnotationViewerMenuController.h"
#include "viewer/menus/FloatingControls.h"
#include "viewer/menus/ObjectInformationMenuController.h"
#include "viewer/modes/ViewModeMenuController.h"
#include "viewer/modes/ViewModeToggle.h"
#include "viewer/scenes/SceneStrip.h"

namespace Mokura {

namespace {

constexpr float edge = 12;  // between the controls and the screen's edge

template <class T>
T& AddService(AppScene& scene, const char* name) {
  T& service = scene.CreateObject(name).AddComponent<T>();
  scene.Bindings().Bind<T>().ToInstance(service);
  return service;
}

// The root under which projects are placed, and what runs them.
SceneObject& BuildWorld(AppScene& scene) {
  SceneObject& world = scene.CreateObject("TheWorld");
  world.SetTag("theWorld");
  CreationViewerInstaller::InstallBindings(scene, world);
  auto& root = world.AddComponent<MokuraWorld>();
  root.CreationHolder = world.FindChild("Creations");

  auto& editor = AddService<Viewer::EditorManager>(scene, "EditorManager");
  editor.TheWorld = world;
  editor.creationHolder = root.CreationHolder;
  return world;
}

void AddInteractions(AppScene& scene, Camera& camera) {
  auto& machine = AddService<Interactions::InteractionMachine>(scene, "InteractionMachine");
  auto& taps = machine.Owner().AddComponent<Interactions::IMRaycaster>();
  taps.targetCamera = camera;
  taps.interactionMachine = machine;
}

// The switch between 3D and AR, in the middle of the upper edge.
void AddModeToggle(SceneObject& parent) {
  SceneObject& place = AddElement(parent, "ViewModeToggle").Pin(Anchor::Top, {160, 44}, {0, -edge}).Owner();
  ToggleGroup& tabs = AddTabs(place, {"3D", "AR"});
  auto& toggle = place.AddComponent<Viewer::ViewModeToggle>();
  toggle.toggleParent = tabs.Owner();
  toggle.View3DToggle = tabs.Toggles()[0];
  toggle.ViewARToggle = tabs.Toggles()[1];
}

void AddControls(SceneObject& parent, Viewer::CreationViewerManager& manager) {
  SceneObject& object = AddElement(parent, "ViewModeMenu").Fill().Owner();
  auto& menu = object.AddComponent<Viewer::ViewModeMenuController>();
  menu.MenuId = MenuIds::ViewModeMenu;
  menu.contentObject = object.AddComponent<CanvasGroup>();
  SceneObject& controls = AddElement(object, "Controls").Fill().Owner();
  menu.mainUIContent = controls;

  Button& back = Viewer::AddRoundButton(controls, Icon::Back);
  back.Owner().SetName("Back");
  back.Frame().Pin(Anchor::TopLeft, back.Frame().Size(), {edge, -edge});
  back.OnClick.Add(manager, "GoBack");
  AddModeToggle(controls);
}

void AddMenus(SceneObject& canvas, Viewer::CreationViewerManager& manager) {
  SceneObject& safeArea = AddElement(canvas, "SafeArea").Fill().Owner();
  safeArea.AddComponent<SafeAreaController>();
  // What a project's script may hide; the texts of annotations are the project's own.
  SceneObject& controls = AddElement(safeArea, "ViewerControls").Fill().Owner();
  controls.AddComponent<CanvasGroup>();
  controls.AddComponent<Interactions::CustomInteractionUIVisibility>().targetObjects = {controls};
  Viewer::AddSceneStrip(controls);
  AddControls(controls, manager);
  Viewer::AddObjectInformationMenu(controls);
  Viewer::AddAnnotationViewerMenu(safeArea);
  auto& menus = canvas.AddComponent<MenuManager>();
  menus.initialOpenedMenus = {*safeArea.GetComponentInChildren<Viewer::ViewModeMenuController>()};
}

// Covers everything until the project can be seen.
void AddLoadingPanel(AppScene& scene, Viewer::CreationViewerManager& manager) {
  Canvas& canvas = AddCanvas(scene.CreateObject("LoadingCanvas"), 10);
  SceneObject& panel = AddElement(canvas, "LoadingPanel").Fill().Owner();
  auto [safeArea, column] = AddLoadingLook(panel);
  AddWayBack(safeArea).OnClick.Add(manager, "GoBack");
  AddCentredLabel(column, "Opening your project", TextLook::Title);
  AddLoadingRing(column);
  auto& loading = canvas.Owner().AddComponent<LoadingProject>();
  loading.loadingPanel = panel;
  loading._progressPlacingObject = AddCentredLabel(column, "", TextLook::Body);
  loading._nameObject = AddCentredLabel(column, "", TextLook::Small);
}

}  // namespace

void BuildViewerScene(AppScene& scene) {
  Camera& camera = Viewer::BuildViewerCamera(scene);
  SceneObject& world = BuildWorld(scene);
  Viewer::BuildSurroundings(scene, camera);
  AddInteractions(scene, camera);
  scene.CreateObject("AnnotationController").AddComponent<AnnotationController>();

  auto& modes = AddService<Viewer::ARManager>(scene, "ARManager");
  modes.mokuraWorldGO = world;
  modes.mainCamera = camera;

  auto& manager = scene.CreateObject("CreationViewerManager").AddComponent<Viewer::CreationViewerManager>();
  manager.project = scene.GetApp().Service<ProjectOpener>().TakeProject();
  manager.Owner().AddComponent<BackKey>().OnBack.Add(manager, "GoBack");
  manager.Owner().AddComponent<DeviceChange>();
  AddMenus(AddCanvas(scene.CreateObject("Canvas")).Owner(), manager);
  AddLoadingPanel(scene, manager);
}

}  // namespace Mokura
