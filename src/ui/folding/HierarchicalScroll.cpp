/*
 * Passes one drag between two nested scroll views. GiveTo enables one view and disables the other.
 * The two value listeners wait for the edge where the other view takes over, put their own view
 * exactly on it and hand the stored drag on. Letting go or turning the wheel ends in SnapTo, which
 * glides the sheet to 0 or 1; its tween changes the position too, so the listeners ignore changes
 * while it runs.
 */
#include "ui/folding/HierarchicalScroll.h"

#include "engine/scene/SceneObject.h"

namespace Mokura {

namespace {

// Rest is 1, so the sheet must be pulled 0.3 further: let go at 1.25 it snaps back, at 1.35 it
// closes.
constexpr float closingPosition = 1.3f;

}  // namespace

void HierarchicalScroll::OnFirstFrame() {
  parentScrollRect->movement = ScrollMovement::Free;
  parentScrollRect->inertia = false;  // it snaps
  // HandleScroll answers the wheel with a whole snap instead.
  parentScrollRect->wheelStep = 0;
  parentScrollRect->ValueChanged.Subscribe(*this, [this](Vec2) { ParentScroll_OnValueChanged(); });
  childScrollRect->ValueChanged.Subscribe(*this, [this](Vec2) { ChildScroll_OnValueChanged(); });
  auto& listDrags = childScrollRect->Owner().GetOrAddComponent<DragSignals>();
  // A drag that begins on the list is kept here, so that ChildScroll_OnValueChanged has one to
  // hand over.
  listDrags.Began.Subscribe(*this, [this](PointerEvent& event) { data_ = event; });
  if (hideButton) hideButton->Clicked.Subscribe(*this, [this] { ResetState(); });
}

void HierarchicalScroll::OnComponentEnabled() { GiveTo(*parentScrollRect); }

void HierarchicalScroll::OnComponentDisabled() {
  snap_->Kill();
  GiveTo(*childScrollRect);
}

void HierarchicalScroll::SetPositionOf(ScrollView& view, float position) {
  IsVertical() ? view.SetVerticalPosition(position) : view.SetHorizontalPosition(position);
}

void HierarchicalScroll::GiveTo(ScrollView& view) {
  bool isList = &view == childScrollRect.Get();
  parentScrollRect->SetEnabled(!isList);
  childScrollRect->SetEnabled(isList);
  if (childScrollRect->verticalBar) childScrollRect->verticalBar->Owner().SetActive(isList);
  // Else the list's drags wouldn't reach the sheet.
  childScrollRect->Owner().GetOrAddComponent<DragSignals>().SetEnabled(isList);
}

void HierarchicalScroll::ParentScroll_OnValueChanged() {
  if (snap_->IsRunning() || !parentScrollRect->IsEnabled() || PositionOf(*parentScrollRect) > 0) return;
  SetPositionOf(*parentScrollRect, 0);
  GiveTo(*childScrollRect);
  data_.HandDragTo(childScrollRect->Owner());
}

void HierarchicalScroll::ChildScroll_OnValueChanged() {
  // Reaching 1 without a drag leaves the list enabled.
  if (snap_->IsRunning() || !childScrollRect->IsDragging() || PositionOf(*childScrollRect) < 1) return;
  SetPositionOf(*childScrollRect, 1);
  GiveTo(*parentScrollRect);
  data_.HandDragTo(Owner());
}

void HierarchicalScroll::HandleDragBegin(PointerEvent& event) {
  data_ = event;
  snap_->Kill();
  if (parentScrollRect->IsEnabled()) return;
  // It began beside the list, such as on the handle.
  GiveTo(*parentScrollRect);
  // The view was disabled when the drag began, so it is told by hand.
  parentScrollRect->HandleDragBegin(event);
}

void HierarchicalScroll::HandleDragEnd(PointerEvent&) {
  if (!parentScrollRect->IsEnabled()) return;
  float position = PositionOf(*parentScrollRect);
  if (position > closingPosition && IsVertical()) {
    // Raised before the reset; if a listener disables this component, ResetState does nothing.
    OnClosed.Raise();
    ResetState();
  } else {
    SnapTo(position > 0.5f ? 1 : 0);
  }
}

void HierarchicalScroll::HandleScroll(PointerEvent& event) {
  if (event.scroll.y != 0 && !snap_->IsRunning()) SnapTo(event.scroll.y < 0 ? 0 : 1);
}

void HierarchicalScroll::SnapTo(float position) {
  // The views change over before the glide, so IsOpen gives the new answer at once.
  GiveTo(position == 0 ? *childScrollRect : *parentScrollRect);
  auto current = [this] { return PositionOf(*parentScrollRect); };
  auto move = [this](float value) { SetPositionOf(*parentScrollRect, value); };
  snap_->Kill();
  snap_ = Tween::To(*this, current, move, position, 0.3f);
}

void HierarchicalScroll::ResetState() {
  if (!IsEnabled()) return;
  SnapTo(1);
  auto current = [this] { return PositionOf(*childScrollRect); };
  auto move = [this](float value) { SetPositionOf(*childScrollRect, value); };
  Tween::To(*this, current, move, 1.0f, 0.3f);
}

}  // namespace Mokura
