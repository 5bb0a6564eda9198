/*
 * Fits menus to the device: keeps the canvas for phone or tablet, moves content in from the
 * screen's edges, and slides between full-screen pages. MenuCanvasSelector makes its choice when
 * the component is created; its two safe-area methods work on the object they are given, not on
 * the selectedCanvas field. BaseMenuController is independent of it. Its first frame measures a
 * page and lays the pages out, and ChangeMenu moves their common frame by multiples of that
 * length, so it needs the first frame to have run.
 */
#include "scene_menus/resting/MenuCanvases.h"

#include "core/device/TabletDetector.h"
#include "engine/device/Screen.h"
#include "engine/scene/App.h"
#include "engine/ui/Widgets.h"
#include "ui/motion/RectTweens.h"

namespace Mokura::SceneMenus {

namespace {

// What the insets are measured by: a part of the height for which the canvas is made.
float InsetFor(const SceneObject& object) {
  auto* scaler = object.GetComponentInParent<CanvasScaler>();
  // In proportion to the reference height: 720 gives 75, 1440 gives 150. Without a scaler 720 is
  // assumed.
  return (scaler ? scaler->referenceResolution.y : 720) / 720 * 75;
}

// The element itself, or all that is on the canvas.
void Inset(SceneObject& object, Insets insets) {
  if (!object.GetComponent<Canvas>()) {
    UIRect& frame = *object.GetComponent<UIRect>();
    frame.SetOffsetMin({insets.left, insets.bottom});
    // Measured from the upper right corner, so inwards is negative here.
    frame.SetOffsetMax({-insets.right, -insets.top});
    return;
  }
  // Copied before SafeArea is added: otherwise the new element would be among those moved into it,
  // and the list would change during the loop.
  std::vector<SceneObject*> children(object.Children().begin(), object.Children().end());
  UIRect& safeArea = AddElement(object, "SafeArea").Fill(insets);
  for (SceneObject* child : children) child->SetParent(&safeArea.Owner(), false);
}

}  // namespace

// Destroys the canvases made for the other device and switches on the rest. Entries that are null
// or lack CanvasProperties stay as they are. When several fit, all are switched on and the last in
// the list becomes selectedCanvas.
void MenuCanvasSelector::DetectCanvas() {
  MenuDisplay display = TabletDetector::TabletDevice() ? MenuDisplay::Tablet : MenuDisplay::Mobile;
  for (auto& canvas : Canvases) {
    auto* properties = canvas ? canvas->GetComponent<CanvasProperties>() : nullptr;
    if (!properties) continue;
    if (properties->DisplayType != MenuDisplay::Automatic && properties->DisplayType != display) {
      Destroy(*canvas);
    } else {
      canvas->SetActive(true);
      selectedCanvas = canvas;
    }
  }
}

void MenuCanvasSelector::ShowBottomBlocker(float height) {
  if (!BottomBlocker) return;
  BottomBlocker->SetSizeDelta({0, height});
  BottomBlocker->Owner().SetActive(true);
}

void MenuCanvasSelector::ApplySafeArea(SceneObject& selectedCanvas) {
  float inset = InsetFor(selectedCanvas);
  // Full at both sides, none above, half below: 75, 75, 0 and 37.5 at a reference height of 720.
  // The blockers get the same measures as the strips left free.
  Inset(selectedCanvas, {inset, inset, 0, inset / 2});
  ShowBottomBlocker(inset / 2);
  for (auto& blocker : Blocker) {
    blocker->SetSizeDelta({inset, blocker->SizeDelta().y});
    blocker->Owner().SetActive(true);
  }
}

void MenuCanvasSelector::ApplyIpadProSafeArea(SceneObject& selectedCanvas) {
  // A quarter, and below only: 18.75 at a reference height of 720.
  float inset = InsetFor(selectedCanvas) * 0.25f;
  Inset(selectedCanvas, {0, 0, 0, inset});
  ShowBottomBlocker(inset);
}

void BaseMenuController::OnFirstFrame() {
  auto& screen = GetApp().Service<Screen>();
  bool isVertical = MenuDirection == Direction::VERTICAL;
  // In the canvas's units, as the pages are.
  screenSize_ =
      float(isVertical ? screen.Height() : screen.Width()) / Frame().FindCanvas()->Root().PixelsPerUnit();
  // Page i lies i lengths to the right, or downwards with negative y. At 400 units the first three
  // are at 0, 400 and 800; the other coordinate is kept.
  for (int i = 0; i < int(Menu.size()); ++i) {
    Vec2 place = Menu[i]->AnchoredPosition();
    (isVertical ? place.y : place.x) = float(i) * (isVertical ? -screenSize_ : screenSize_);
    Menu[i]->SetAnchoredPosition(place);
  }
  for (int i = 0; i < int(NavigationButton.size()); ++i) {
    NavigationButton[i]->Clicked.Subscribe(*this, [this, i] { ChangeMenu(i); });
  }
  if (!NavigationButton.empty()) NavigationButton[0]->Focus();
}

// The frame moves against the order of the pages: with pages 400 wide, index 2 takes it to x =
// -800, and with vertical ones 400 high to y = 800.
void BaseMenuController::ChangeMenu(int index) {
  Vec2 place = SlidingMenu->AnchoredPosition();
  bool isVertical = MenuDirection == Direction::VERTICAL;
  (isVertical ? place.y : place.x) = float(index) * (isVertical ? screenSize_ : -screenSize_);
  // A slide still under way would go on pulling towards its own page, so it ends before the next
  // begins.
  slide_->Kill();
  slide_ = TweenAnchoredPosition(*SlidingMenu, place, 0.25f).SetEase(Ease::OutCubic);
}

}  // namespace Mokura::SceneMenus
