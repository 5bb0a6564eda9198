#include "markers/scene/ScannerScreen.h"

#include "engine/scene/App.h"
#include "engine/ui/Widgets.h"
#include "interactions/CustomInteractionUIVisibility.h"
#include "loading/LoadingLook.h"
#include "markers/content/ContentControls.h"
#include "markers/content/ContentControls.h"
#include "markers/scene/MarkerLayoutPanel.h"
#include "markers/scene/SlideShowARTargetDetector.h"
#include "markers/users/CustomMarkerMenus.h"
#include "ui/menus/MenuManager.h"
#include "ui/screen/SafeAreaController.h"
#include "viewer/capture/CapturePanel.h"
#include "viewer/menus/FloatingControls.h"
#include "viewer/scenes/SceneStrip.h"

namespace Mokura::Markers {

namespace {

constexpr float edge = 12;  // between the controls and the screen's edge

// Covers the screen until the first markers are known.
void AddLoadingPanel(AppScene& scene, TrackerMarkerLoader& loader) {
  Canvas& canvas = AddCanvas(scene.CreateObject("LoadingCanvas"), 10);
  SceneObject& panel = AddElement(canvas, "LoadingPanel").Fill().Owner();
  auto [safeArea, column] = AddLoadingLook(panel);
  AddWayBack(safeArea).OnClick.Add(loader, "StopAR");
  loader.loadingPanel = panel;
  loader.initializeProgressText = AddCentredLabel(column, "", TextLook::Title);
  loader.initialProgressBar = AddProgressBar(column);
}

// A line of text on a dark ground, for over the camera's picture.
Label& AddNote(SceneObject& parent, const char* name, float fromTop) {
  HorizontalLayout& note = AddRow(parent, name);
  note.padding = {16, 8};
  note.Frame().Pin(Anchor::Top, {0, 0}, {0, -fromTop}).FitContent(true, true);
  auto& ground = note.Owner().AddComponent<RoundedRect>();
  ground.color = Color(0.06f, 0.08f, 0.14f, 0.62f);
  ground.radius = 18;
  ground.catchesTouches = false;
  Label& text = AddLabel(note, "");
  text.color = Color::White;
  text.alignment = TextAlignment::Center;
  return text;
}

SceneObject& NoteOf(Label& text) { return *text.Owner().Parent(); }

// What to do, and how far the projects are that load.
void AddHints(SceneObject& controls, AssetLoaderQueue& queue) {
  Label& hint = AddNote(controls, "Hint", edge + 4);
  hint.text = "Point your camera at a marker";
  queue.menuScan = NoteOf(hint);
  Label& status = AddNote(controls, "Status", edge + 52);
  queue.statusDownload = status;
  NoteOf(status).SetActive(false);
}

void AddControls(SceneObject& controls, TrackerMarkerLoader& loader, AssetLoaderQueue& queue) {
  Button& back = Viewer::AddRoundButton(controls, Icon::Back);
  back.Owner().SetName("Back");
  back.Frame().Pin(Anchor::TopLeft, back.Frame().Size(), {edge, -edge});
  back.OnClick.Add(loader, "StopAR");

  VerticalLayout& column = AddColumn(controls, "Tools");
  column.Frame().Pin(Anchor::TopRight, {48, 0}, {-edge, -edge}).FitContent(false, true);
  MarkerLayoutPanel& layout = AddMarkerLayoutPanel(controls);
  layout.canvasRecord = AddElement(column, "Record").Prefer({48, 48}).Owner().AddComponent<CanvasGroup>();
  queue.captureButton = Viewer::AddCameraButton(layout.canvasRecord->Owner()).Owner();
  layout.resetARButton = Viewer::AddRoundButton(column.Owner(), Icon::Refresh);

  Label& update = AddNote(controls, "Update", edge + 52);
  loader.updateProgressText = update;
  loader.updatePanel = NoteOf(update);
}

}  // namespace

void AddScannerScreen(AppScene& scene, TrackerMarkerLoader& loader, AssetLoaderQueue& queue) {
  SceneObject& canvas = AddCanvas(scene.CreateObject("Canvas")).Owner();
  SceneObject& safeArea = AddElement(canvas, "SafeArea").Fill().Owner();
  safeArea.AddComponent<SafeAreaController>();
  SceneObject& controls = AddElement(safeArea, "ScannerControls").Fill().Owner();
  controls.AddComponent<CanvasGroup>();
  controls.AddComponent<Interactions::CustomInteractionUIVisibility>().targetObjects = {controls};
  SceneObject& menus = AddElement(controls, "CustomMarkers").Fill().Owner();
  queue.canvasGroupCustomMarkerPanel = menus.AddComponent<CanvasGroup>();
  AddCustomMarkerMenus(menus);
  AddContentControls(controls, *scene.Bindings().Find<Camera>("ARCamera"), queue);
  Viewer::AddSceneStrip(controls).Owner().AddComponent<SlideShowARTargetDetector>();
  AddHints(controls, queue);
  AddControls(controls, loader, queue);
  AddContentControls(controls, scene.Bindings().Get<Camera>("ARCamera"), queue);
  Viewer::AddPhotos(canvas, safeArea, controls);
  canvas.AddComponent<MenuManager>();
  AddLoadingPanel(scene, loader);
}

}  // namespace Mokura::Markers
