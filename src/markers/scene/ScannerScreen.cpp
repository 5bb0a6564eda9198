/*
 * Builds the scanner's user interface on two canvases, one with the controls and one with the
 * loading panel. AddScannerScreen makes the objects from back to front, and the helpers hand the
 * labels, panels and buttons that they create to the loader and the queue, which fill and switch
 * them later. So this has to run before the loader's first frame, which writes to those labels
 * without checking them. The camera must be bound under "ARCamera" by then too.
 */
#include "markers/scene/ScannerScreen.h"

#include "engine/ar/ARSession.h"
#include "engine/scene/App.h"
#include "engine/ui/Widgets.h"
#include "interactions/CustomInteractionUIVisibility.h"
#include "loading/LoadingLook.h"
#include "markers/content/ContentControls.h"
#include "markers/content/TrackerUIController.h"
#include "markers/scene/MarkerLayoutPanel.h"
#include "markers/scene/SlideShowARTargetDetector.h"
#include "markers/users/CustomMarkerMenus.h"
#include "ui/menus/MenuController.h"
#include "ui/menus/MenuManager.h"
#include "ui/panels/FloatingControls.h"
#include "ui/screen/SafeAreaController.h"
#include "ui/screen/ScreenShape.h"
#include "viewer/AddInteractions.h"
#include "viewer/ar/ARKitUIController.h"
#include "viewer/ar/CameraNote.h"
#include "viewer/capture/CapturePanel.h"
#include "viewer/scenes/SceneStrip.h"

namespace Mokura::Markers {

namespace {

constexpr float edge = 12;      // between the controls and the screen's edge
constexpr float belowTop = 72;  // of the round buttons along the upper edge

// Stands before the camera's picture until there is one.
class CameraCover final : public Component {
 public:
  // Asks in each update whether the session's frame has a picture, then switches its own object
  // off. Nothing here switches it on again, so a later gap in the pictures doesn't bring the cover
  // back.
  void OnUpdate() override {
    if (GetApp().Service<ARSession>().Frame().picture) Owner().SetActive(false);
  }
};

// Until the first markers are known.
void AddLoadingPanel(AppScene& scene, TrackerMarkerLoader& loader) {
  Canvas& canvas = AddCanvas(scene.CreateObject("LoadingCanvas"), 10);
  // The cover fills the whole panel, also outside the safe area, while the button and the progress
  // stand inside it. The loader later hides all of them at once through this one object.
  SceneObject& panel = AddElement(canvas, "LoadingPanel").Fill().Owner();
  auto& cover = AddElement(panel, "Cover").Fill().Owner().AddComponent<Image>();
  cover.color = CurrentTheme().background;
  cover.Owner().AddComponent<CameraCover>();
  UIRect& safeArea = AddElement(panel, "SafeArea").Fill();
  safeArea.Owner().AddComponent<SafeAreaController>();
  // This canvas has a back button of its own, in the same place and with the same action as the
  // one in AddControls, so that the user can leave while the first list still loads.
  Button& back = AddRoundButton(safeArea.Owner(), Icon::Back);
  back.Frame().Pin(Anchor::TopLeft, back.Frame().Size(), {edge, -edge});
  back.OnClick.Add(loader, "StopAR");

  VerticalLayout& sheet = AddPanel(safeArea, "Progress");
  // The width is fixed at 300. The height of 0 is only a start, as FitContent takes it from the
  // label and the bar.
  sheet.Frame().Pin(Anchor::Center, {300, 0}).FitContent(false, true);
  loader.loadingPanel = panel;
  loader.initializeProgressText = AddCentredLabel(sheet, "", TextLook::Heading);
  loader.initialProgressBar = AddProgressBar(sheet);
}

void PlaceNote(UIRect& note, float fromTop) {
  // Offsets count upwards, so a distance from the top goes in negated: 72 becomes -72. The size of
  // 0 gives way to that of the content.
  note.Pin(Anchor::Top, {0, 0}, {0, -fromTop}).FitContent(true, true).StayInParent(belowTop);
}

// On phones below the other notes; elsewhere in a corner, away from the menus at the side.
void PlaceRoomNote(SceneObject& controls, UIRect& note) {
  // 72 + 44 = 116 below the upper edge, one row under the notes that stand at 72. This also sets
  // the fitting to the content, which the later calls of `place` rely on.
  PlaceNote(note, belowTop + 44);
  auto place = [area = Ref(*controls.GetComponent<UIRect>()), note = Ref(note)] {
    bool isPhone = IsNarrow(area->Size());
    // Only the anchor and the offset change; the size that the content gave is passed on. A narrow
    // area gives (0, -116) from the top, a wider one (-12, 12) from the lower right corner.
    note->Pin(isPhone ? Anchor::Top : Anchor::BottomRight, note->Size(),
              isPhone ? Vec2(0, -belowTop - 44) : Vec2(-edge, edge));
  };
  controls.GetComponent<UIRect>()->Resized.Subscribe(note, place);
}

// How far the projects are that load, and what the user sees while there is no real camera.
void AddNotes(SceneObject& controls, AssetLoaderQueue& queue) {
  FloatingNote status = AddFloatingNote(controls);
  PlaceNote(status.frame, belowTop);
  queue.statusDownload = status.text;
  status.frame.Owner().SetActive(false);
  Viewer::AddCameraNote(controls);
  // Room() is null with a real camera. The room's note isn't made then, and this function leaves
  // queue.menuScan as it was.
  if (!controls.GetApp().Service<ARSession>().Room()) return;
  SceneObject& room = Viewer::AddRoomNote(controls);
  PlaceRoomNote(controls, *room.GetComponent<UIRect>());
  queue.menuScan = room;
}

void AddControls(SceneObject& controls, TrackerMarkerLoader& loader, AssetLoaderQueue& queue) {
  Button& back = AddRoundButton(controls, Icon::Back);
  back.Owner().SetName("Back");
  back.Frame().Pin(Anchor::TopLeft, back.Frame().Size(), {edge, -edge});
  back.OnClick.Add(loader, "StopAR");

  VerticalLayout& column = AddColumn(controls, "Tools");
  column.Frame().Pin(Anchor::TopRight, {48, 0}, {-edge, -edge}).FitContent(false, true);
  column.Owner().SetSiblingIndex(0);  // the menus lie over it
  MarkerLayoutPanel& layout = AddMarkerLayoutPanel(controls);
  // The camera button gets a 48 by 48 element with its own CanvasGroup around it, so that it can
  // be faded or blocked without the rest of the column.
  layout.canvasRecord = AddElement(column, "Record").Prefer({48, 48}).Owner().AddComponent<CanvasGroup>();
  queue.OnMarkerActivePanel = layout.SetupLayoutMarkerPanel->Parent();
  queue.captureButton = Viewer::AddCameraButton(layout.canvasRecord->Owner()).Owner();
  layout.resetARButton = AddRoundButton(column.Owner(), Icon::Refresh);
  // The layout panel and the TrackerUIController share this one reset button, so a change to its
  // state by either is seen by both.
  controls.AddComponent<TrackerUIController>().ResetARBBtn = layout.resetARButton->Owner();

  FloatingNote update = AddFloatingNote(controls);
  // The same place as the status note from AddNotes. The loader shows this one while it works
  // through a later list and hides it in FinishList.
  PlaceNote(update.frame, belowTop);
  loader.updateProgressText = update.text;
  loader.updatePanel = update.frame.Owner();
}

}  // namespace

// Children made later lie over earlier ones, so the order of the calls below is the order of the
// layers. Moving one changes what covers what and which element gets a touch.
void AddScannerScreen(AppScene& scene, TrackerMarkerLoader& loader, AssetLoaderQueue& queue) {
  SceneObject& canvas = AddCanvas(scene.CreateObject("Canvas")).Owner();
  SceneObject& safeArea = AddElement(canvas, "SafeArea").Fill().Owner();
  safeArea.AddComponent<SafeAreaController>();
  SceneObject& controls = AddElement(safeArea, "ScannerControls").Fill().Owner();
  controls.AddComponent<CanvasGroup>();
  controls.AddComponent<Interactions::CustomInteractionUIVisibility>().targetObjects = {controls};
  AddNotes(controls, queue);  // the menus lie over them
  SceneObject& menus = AddElement(controls, "CustomMarkers").Fill().Owner();
  queue.canvasGroupCustomMarkerPanel = menus.AddComponent<CanvasGroup>();
  AddCustomMarkerMenus(menus);
  // The detector takes its CanvasGroup and SceneScrollRect from its own object and doesn't check
  // for null, so it has to sit on the strip itself and not on a parent.
  Viewer::AddSceneStrip(controls).Owner().AddComponent<SlideShowARTargetDetector>();
  AddControls(controls, loader, queue);
  AddContentControls(controls, scene.Bindings().Get<Camera>("ARCamera"), queue);
  Viewer::AddInteractions(safeArea, scene.Bindings().Get<Camera>("ARCamera"));
  Viewer::AddPhotos(canvas, safeArea, controls);
  auto& nothing = controls.AddComponent<MenuController>();  // the lowest one stays open
  nothing.MenuId = "Scanner";
  canvas.AddComponent<MenuManager>().initialOpenedMenus = {nothing};
  AddLoadingPanel(scene, loader);
}

}  // namespace Mokura::Markers
