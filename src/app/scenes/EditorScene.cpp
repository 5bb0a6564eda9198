/*
 * Builds the editor's screen by wiring together parts from the editor, viewer, marker and
 * interaction modules. The camera and the world come first, because the surroundings, creation
 * tools, gestures and AR are given them. The canvas follows, with a safe area that takes the menus
 * and panels. Photos and the menu manager search that finished tree for what they need, so their
 * place near the end matters.
 */
#include "editor/EditorScene.h"

#include "app/scenes/AppScenes.h"
#include "app/scenes/ProjectScreen.h"
#include "core/device/DeviceChange.h"
#include "core/state/AppScenes.h"
#include "editor/menus/EditorLook.h"
#include "editor/preview/PreviewMenuController.h"
#include "editor/scenes/SceneListEditing.h"
#include "engine/render/MainCamera.h"
#include "interaction_editor/InteractionPanel.h"
#include "interaction_editor/panel/MarkerSettingMenu.h"
#include "markers/flat/ImageTargetManager.h"
#include "markers/qr/QRMarkerController.h"
#include "project/composition/Installers.h"
#include "project/local/LocalProjectLoader.h"
#include "tutorials/EditorTutorial.h"
#include "ui/menus/BackKey.h"
#include "ui/menus/MenuIds.h"
#include "ui/menus/MenuManager.h"
#include "ui/screen/SafeAreaController.h"
#include "viewer/AddInteractions.h"
#include "viewer/ar/ARKitUIController.h"
#include "viewer/capture/CapturePanel.h"
#include "viewer/environment/Surroundings.h"

namespace Mokura {

namespace {

Camera& AddCamera(AppScene& scene) {
  Camera& camera = AddMainCamera(scene);
  // Stands 8 out on both x and z, about 11.3 from the centre along the ground, and 10 up. The
  // angles fit this spot: change one without the other and the view no longer turns to the centre.
  camera.Owner().SetPosition({8, 10, 8});
  camera.Owner().SetLocalEulerAngles({36, -135, 0});
  return camera;
}

// Puts sky and landscape under one parent, so that AddAR can be handed both as a single object.
SceneObject& AddSurroundings(AppScene& scene, Camera& camera) {
  SceneObject& all = scene.CreateObject("Surroundings");
  auto surroundings = Viewer::BuildSurroundings(scene, camera);
  surroundings.skydome.SetActive(false);  // the project chooses its sky
  surroundings.landscape.ShowGrid(true);
  surroundings.skydome.Owner().SetParent(&all);
  surroundings.landscape.Owner().SetParent(&all);
  return all;
}

// The way out of menus, from the topmost on.
void AddMenuManager(SceneObject& canvas) {
  auto& menus = canvas.AddComponent<MenuManager>();
  // Looks through inactive menus too, and only through those that are there by now: a menu added
  // to the canvas later would not be found as the one to open first.
  for (MenuController* menu : canvas.GetComponentsInChildren<MenuController>(true)) {
    if (menu->MenuId == MenuIds::SimpleBuildMenu) menus.initialOpenedMenus = {*menu};
  }
  canvas.AddComponent<BackKey>().OnBack.Add(menus, "Back");
}

// While a project plays.
void AddPhotos(SceneObject& canvas, SceneObject& safeArea) {
  constexpr float buttonSize = 48;
  // The result is used without a check, so the preview menu has to be under the safe area before
  // this runs.
  auto& preview = *safeArea.GetComponentInChildren<Editor::PreviewMenuController>(true);
  UIRect& panel = AddElement(preview, "RecordPanel").Fill();
  Button& camera = Viewer::AddCameraButton(panel.Owner());
  // Moved in from the right edge and down by the height of the top row, so that the button sits
  // below that row.
  camera.Frame().Pin(Anchor::TopRight, Vec2(buttonSize), {-Editor::edge, -Editor::topRowHeight});
  preview.recordPanel = panel.Owner().AddComponent<UIPanel>();
  Viewer::AddPhotos(canvas, safeArea, safeArea).IsBlockOther = false;  // the project goes on playing
}

}  // namespace

void BuildEditorScene(AppScene& scene) {
  Camera& camera = AddCamera(scene);
  // The installer's bindings have to be in place before the calls to Get below, which ask the
  // scene for its data manager and project manager.
  SceneObject& world = AddWorld(scene, SimpleBuildModeInstaller::InstallBindings);
  SceneObject& surroundings = AddSurroundings(scene, camera);
  scene.Bindings().Get<SceneProjectDataManager>().captureCamera = camera;
  AddService<LocalProjectLoader>(scene, "LocalProjectLoader").projectManager =
      scene.Bindings().Get<ProjectManager>();
  Editor::AddCreationManager(scene, world, camera);
  Editor::AddTransformTool(scene);
  AddService<Markers::QRMarkerController>(scene, "QR markers");
  Editor::AddGestures(scene, camera);
  Viewer::ARSwitch& modes = Editor::AddAR(scene, world, camera, surroundings);

  SceneObject& canvas = AddCanvas(scene.CreateObject("Canvas")).Owner();
  canvas.AddComponent<DeviceChange>();
  SceneObject& safeArea = AddElement(canvas, "SafeArea").Fill().Owner();
  safeArea.AddComponent<SafeAreaController>();
  Editor::AddSceneStrip(safeArea).GetComponent<Editor::SceneListEditing>()->canRename = true;
  Viewer::AddInteractions(safeArea, camera);
  Editor::AddMenus(safeArea);
  Editor::AddObjectLibrary(safeArea);
  InteractionEditor::AddMarkerSettingMenu(safeArea);
  auto& scan = Viewer::AddScanUI(safeArea);
  // Bound here and not by the installer, since the scan UI exists only once there is a safe area
  // to hold it.
  scene.Bindings().Bind<Viewer::ARKitUIController>().ToInstance(scan);
  Markers::AddFlatTargets(safeArea, modes, scan);
  AddPhotos(canvas, safeArea);
  AddMenuManager(canvas);
  InteractionEditor::AddInteractionPanel(scene);
  Tutorials::AddEditorTutorial(scene, safeArea);

  Button& back = AddLoadingPanel(scene);
  back.Clicked.Subscribe(back, [&app = scene.GetApp()] { app.LoadScene(AppScenes::Home); });
}

}  // namespace Mokura
