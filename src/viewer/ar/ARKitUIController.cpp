/*
 * Builds the panel that people see while a place for the project is looked for, and keeps it in
 * step with one number, the fill of the progress bar. SetProgress moves the fill with a tween,
 * whose steps go through ShowFill to SetTipsText, and there the fill decides the text, the visible
 * parts and whether the button can be pressed. The start of a scan resets and shows the panel;
 * placing the project or finishing the scan hides it. AddScanUI creates the objects and fills the
 * controller's references, which the methods then use mostly without a check.
 */
#include "viewer/ar/ARKitUIController.h"

#include <algorithm>
#include <cmath>

#include "core/events/EventManager.h"
#include "engine/ar/ARSession.h"
#include "engine/base/ReplaceAll.h"
#include "engine/scene/App.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/Widgets.h"
#include "ui/panels/FloatingControls.h"
#include "ui/screen/ScreenShape.h"
#include "viewer/ar/AnchorPictures.h"
#include "viewer/ar/CameraNote.h"

namespace Mokura::Viewer {

void ARKitUIController::OnFirstFrame() {
  // Hidden before it listens: a Rescan made before the first frame would be undone here.
  HideUI();
  Listen(*this, &ARKitUIController::OnStartScan);
  Listen(*this, &ARKitUIController::OnPlaceARObject);
  Listen(*this, &ARKitUIController::OnFinishScan);
}

// The old tween has to stop first, or two of them would write the fill in turn. The new one starts
// at the fill now shown, so a change of target halfway doesn't make the bar jump.
void ARKitUIController::SetProgress(float percentProgress, float tweenTime) {
  progressTween_->Kill();
  progressTween_ =
      Tween::Between(*this, progressImage->fillAmount, percentProgress, tweenTime, [this](float fill) {
        progressImage->fillAmount = fill;
        ShowFill();
      });
}

// Derives colour and percentage from the clamped fill: 0.456 becomes "46 %", and 1.2 would still
// read "100 %". SetTipsText reads the fill again by itself, unclamped.
void ARKitUIController::ShowFill() {
  float fill = std::clamp(progressImage->fillAmount, 0.0f, 1.0f);
  progressImage->color = Lerp(zeroColor, targetColor, fill);
  progressPercent->text = std::to_string(int(std::lround(fill * 100))) + " %";
  SetTipsText();
}

// Needs both the tutorial object and the setting. Without the object it is false whatever the
// setting says, so SetTipsText can use the object unchecked once this is true.
bool ARKitUIController::IsByAnchor() const {
  return ScanAnchorMarkerTutorial && GetApp().Service<Preferences>().GetInt("slamsetting") == 2;
}

// Both limits are exclusive. A fill of 0.5 still gives the initial text, 0.7 the progressing one,
// and 0.95 the final one, centred, without sign and bar. With an anchor, 0.95 hides the tips
// altogether and shows the tutorial in their place.
void ARKitUIController::SetTipsText() {
  float fill = progressImage->fillAmount;
  bool isReady = fill > 0.9f, isAnchorNext = isReady && IsByAnchor();
  // This only switches the tutorial on; HideUI is what switches it off again.
  if (isAnchorNext) ScanAnchorMarkerTutorial->SetActive(true);
  if (isAnchorNext && SetPositionMarkerTutorial) SetPositionMarkerTutorial->SetActive(false);
  tipsParent->SetActive(!isAnchorNext);
  tipsObject->SetActive(!isReady);
  progressObject->SetActive(!isReady);
  // It is there from the beginning: what lies above it would move into its place, below a finger.
  positioningButton->Owner().SetActive(!IsByAnchor());
  positioningButton->interactable = isReady;
  SetText(isReady ? finishText : fill > 0.5f ? progressingText : initialText, isReady);
}

void ARKitUIController::SetText(const std::string& text, bool isCentred) {
  tipsLabel->text = ReplaceAll(text, "<br/>", "\n");
  tipsLabel->alignment = isCentred ? TextAlignment::Center : TextAlignment::Left;
}

void ARKitUIController::Rescan() {
  // This also stops the tween, which could otherwise write its old fill over the zero below.
  // ShowFill then brings tips and button back by way of SetTipsText.
  HideUI();
  progressImage->fillAmount = 0;
  ShowFill();
  if (roomNote) roomNote->SetActive(GetApp().Service<ARSession>().Room() != nullptr);
}

void ARKitUIController::HideUI() {
  // Each step of the tween ends in SetTipsText, which activates the tips again, so one left
  // running would undo the hiding.
  progressTween_->Kill();
  tipsParent->SetActive(false);
  positioningButton->Owner().SetActive(false);
  for (auto& part : {ScanAnchorMarkerTutorial, SetPositionMarkerTutorial, roomNote}) {
    if (part) part->SetActive(false);
  }
}

// --- Its look

namespace {

constexpr float widest = 400, edge = 12;

// At the middle, or beside it on a screen so low that they would cover the place for the project.
void PlaceColumn(UIRect& column, Vec2 screen) {
  bool isLow = IsLow(screen);
  // The narrowest limit wins. A screen 375 wide that isn't low gives 351, the width less both
  // edges; a low one 700 wide gives 210, half of it less 140.
  float width = std::min({widest, screen.x - 2 * edge, isLow ? screen.x / 2 - 140 : widest});
  column.Pin(isLow ? Anchor::BottomRight : Anchor::Bottom, {width, column.Size().y}, {isLow ? -edge : 0, 14});
}

void AddTips(ARKitUIController& ui, VerticalLayout& column) {
  VerticalLayout& panel = AddPanel(column, "Tips");
  panel.padding = {18, 14};
  panel.spacing = 10;
  ui.tipsParent = panel.Owner();
  HorizontalLayout& row = AddRow(panel);
  row.spacing = 14;
  Image& sign = AddIcon(row, Icon::Target, 28);
  sign.color = CurrentTheme().accent;
  ui.tipsObject = sign.Owner();
  ui.tipsLabel = AddLabel(row, "");
  ui.tipsLabel->Frame().Grow();

  HorizontalLayout& progress = AddRow(panel, "Progress");
  ui.progressObject = progress.Owner();
  Image& bar = AddProgressBar(progress);
  ui.progressImage = bar;
  // The fill image's parent takes the width that the row has left, beside the fixed 44 of the
  // percentage.
  bar.Owner().Parent()->GetComponent<UIRect>()->Grow();
  ui.progressPercent = AddLabel(progress, "", TextLook::Small);
  ui.progressPercent->alignment = TextAlignment::Right;
  ui.progressPercent->Frame().Prefer({44, -1});
}

// For projects that find their place by the app's own picture alone.
SceneObject& AddAnchorTutorial(VerticalLayout& column) {
  VerticalLayout& panel = AddPanel(column, "AnchorTutorial");
  panel.padding = {18, 14};
  panel.Frame().Prefer({widest, -1});
  HorizontalLayout& row = AddRow(panel);
  row.spacing = 14;
  for (const ImageTarget& anchor : AnchorPictures()) {
    constexpr float height = 60;
    // Keeps the picture's proportions at a height of 60: one of 300 by 200 pixels becomes 90 wide.
    // The same value as minimum width keeps the text beside it from squeezing it.
    float width = height * float(anchor.picture->width) / float(anchor.picture->height);
    auto& picture = AddPicture(row, MakeSprite(std::make_shared<Texture>(*anchor.picture, anchor.name)), 6);
    picture.Frame().Prefer({width, height}).GetComponent<LayoutElement>()->minWidth = width;
  }
  AddLabel(row, "Point your camera at this picture, and your project stands on it.").Frame().Grow();
  return panel.Owner();
}

}  // namespace

SceneObject& AddRoomNote(SceneObject& parent) {
  const char* help = "Simulated room: drag to look around, W A S D to walk";
  return AddFloatingNote(parent, help, TextLook::Small).frame.Owner();
}

ARKitUIController& AddScanUI(SceneObject& parent) {
  VerticalLayout& column = AddColumn(parent, "ScanUI");
  column.spacing = 12;
  column.alignment = Anchor::Bottom;
  column.expandWidth = false;
  column.Frame().FitContent(false, true).StayInParent(edge);
  auto& ui = column.Owner().AddComponent<ARKitUIController>();
  // The parent must have a UIRect; it is used without a check.
  UIRect& screen = *parent.GetComponent<UIRect>();
  screen.Resized.Subscribe(ui, [&screen, &column] { PlaceColumn(column.Frame(), screen.Size()); });
  // The subscription serves later changes of size, this call the present one.
  PlaceColumn(column.Frame(), screen.Size());
  AddTips(ui, column);
  // Read once, while the UI is built. If the setting becomes 2 later, there is still no tutorial
  // object, and IsByAnchor stays false until the UI is built anew.
  bool needsAnchor = parent.GetApp().Service<Preferences>().GetInt("slamsetting") == 2;
  if (needsAnchor) ui.ScanAnchorMarkerTutorial = AddAnchorTutorial(column);
  ui.tipsParent->GetComponent<UIRect>()->Prefer({widest, -1});
  Button& place = AddButton(column, "Place here", ButtonLook::Primary, Icon::Pin);
  place.Owner().SetName("PlaceButton");
  place.Frame().Prefer({200, 52});
  place.GetComponent<RoundedRect>()->radius = 26;
  ui.positioningButton = place;
  ui.roomNote = AddRoomNote(column.Owner());
  ui.initialText = "Look at the floor or at a table,<br/>and move around slowly.";
  ui.progressingText = "Good. A little more …";
  ui.finishText = "The ring shows where your project will stand.";
  AddCameraNote(parent);
  return ui;
}

}  // namespace Mokura::Viewer
