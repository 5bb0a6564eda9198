/*
 * Keeps UI clear of a notch. The checker takes an orientation, moves each canvas's content into a
 * child with a margin, and hands the margin's height to a hook that NotchChecker uses for its
 * bars. NotchChecker also stores it in the static NotchHeight, which the adjusters read once, in
 * their first frame, and apply if NotchActive is set. A height stored later does not reach them.
 * Apart from this, Notch shows and hides a coloured bar on events.
 */
#include "ui/resting/Notch.h"

#include "core/events/EventManager.h"
#include "engine/scene/App.h"

namespace Mokura {

void Notch::OnComponentCreated() {
  Listen(*this, &Notch::Show);
  Listen(*this, &Notch::Hide);
}

void Notch::Show(const UIEvents::ShowNotchEvent& event) {
  // A colour of all zeros leaves the image as it is.
  if (event.NotchColor.AsVec4() != Vec4(0)) notchImage->color = event.NotchColor;
  notchPanel->Show(false);
}

namespace {

float ReferenceHeight(const UIRect& element) {
  const auto* scaler = element.Owner().GetComponentInParent<CanvasScaler>();
  // Without a scaler above the element, the default of a new CanvasScaler counts.
  return scaler ? scaler->referenceResolution.y : CanvasScaler().referenceResolution.y;
}

// The canvas's content moves into a child that leaves the margin free.
void Inset(SceneObject& canvas, Insets margin) {
  SceneObject* holder = canvas.Child(0);
  // The holder is known by its name and by being the first child. A second call therefore just
  // changes the margin and does not nest the content again.
  if (!holder || holder->Name() != "SafeArea") {
    std::vector<SceneObject*> content;
    // Copied first, because SetParent below takes children out of the list that is walked here.
    for (SceneObject* child : canvas.Children()) content.push_back(child);
    holder = &CreateObject("SafeArea", &canvas);
    holder->SetLayer(Layer::UI);
    holder->AddComponent<UIRect>().Fill();
    for (SceneObject* child : content) child->SetParent(holder, false);
  }
  holder->GetComponent<UIRect>()->Fill(margin);
}

void ShowBar(const Ref<UIRect>& bar, bool isShown, Vec2 size) {
  if (!bar) return;
  if (isShown) bar->SetSizeDelta(size);
  bar->Owner().SetActive(isShown);
}

}  // namespace

bool NotchCheckerInitializedObject::IsLandscape() const {
  return currentOrientation == ScreenOrientation::LandscapeLeft ||
         currentOrientation == ScreenOrientation::LandscapeRight;
}

void NotchCheckerInitializedObject::MyOrientationChangeCode(ScreenOrientation orientation) {
  currentOrientation = orientation;
  SetCanvasSize();
}

void NotchCheckerInitializedObject::SetCanvasSize() {
  float notch = 0;
  for (auto& canvas : canvases) {
    if (!canvas) return;
    // Converts to the canvas's own units: with the default fields, a reference height of 1440
    // gives 1440 / 720 * 60 = 120.
    notch = ReferenceHeight(canvas->Frame()) / screenHeightReference * magicNumber;
    // Upright, the top margin can be waived but the bottom one stays. A change of keepsTopFree_
    // takes effect when this runs next.
    Inset(canvas->Owner(), IsLandscape() ? Insets(notch, 0) : Insets(0, 0, keepsTopFree_ ? notch : 0, notch));
  }
  // With several canvases, the height of the last one counts.
  ShowBlockers(notch);
}

void NotchCheckerInitializedObject::ApplyIpadProSafeArea(UIRect& selectedCanvas) {
  // A quarter of 75 units at a height of 720, so a reference height of 1440 gives 37.5.
  float height = ReferenceHeight(selectedCanvas) / 720 * 75 * 0.25f;
  if (selectedCanvas.GetComponent<Canvas>()) {
    Inset(selectedCanvas.Owner(), {0, 0, 0, height});
  } else {
    selectedCanvas.SetOffsetMin({0, height});
    selectedCanvas.SetOffsetMax({0, 0});
  }
  ShowBottomBlocker(height);
}

void NotchChecker::ShowBlockers(float notch) {
  // Without canvases the height is still 0 and must not replace the shared value.
  if (!canvases.empty()) NotchHeight = notch;
  bool isWide = IsLandscape();
  for (auto& bar : {portraitLeftBlocker, portraitRightBlocker}) ShowBar(bar, !isWide, {0, notch});
  for (auto& bar : {leftBlocker, rightBlocker}) ShowBar(bar, isWide, {notch, 0});
}

void NotchChecker::ShowBottomBlocker(float height) { ShowBar(BottomBlocker, true, {0, height}); }

namespace {

Vec2 Towards(Edge edge) {
  switch (edge) {
    case Edge::Top:
      return {0, 1};
    case Edge::Bottom:
      return {0, -1};
    case Edge::Left:
      return {-1, 0};
    case Edge::Right:
      return {1, 0};
  }
  return {};
}

}  // namespace

void IgnoreNotch::CheckNotch(float notchSize) {
  if (!NotchChecker::NotchActive) return;
  if (layoutType == LayoutType::Normal) {
    // At Top with 60 the element goes up by 60. ExtraNotch passes -60, which takes it down.
    Frame().SetAnchoredPosition(Frame().AnchoredPosition() + Towards(layoutPosition) * notchSize);
  } else {
    // Both corners move outwards, so the element grows on all four sides, or shrinks if the size
    // is negative.
    Frame().SetOffsetMin(Frame().OffsetMin() - notchSize);
    Frame().SetOffsetMax(Frame().OffsetMax() + notchSize);
  }
}

void UIPanelAdjuster::OnFirstFrame() {
  auto* panel = GetComponent<UIPanel>();
  if (!panel || !NotchChecker::NotchActive) return;
  panel->SetHidePosition(panel->hideData.position + Towards(panelPosition) * NotchChecker::NotchHeight);
  // A panel that is already hidden still stands at the former hide position and has to follow.
  if (!panel->IsShow()) panel->Frame().SetAnchoredPosition(panel->hideData.position);
}

}  // namespace Mokura
