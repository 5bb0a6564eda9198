#include "viewer/scenes/SceneListSnapSelected.h"

#include "engine/ui/Layout.h"

namespace Mokura::Viewer {

void SceneListSnapSelected::OnFirstFrame() {
  sceneScrollRect->OnCurrentButtonSelected.Subscribe(
      *this, [this](SceneObject& button) { OnCurrentButtonSelected(button); });
  scrollRect->Frame().Resized.Subscribe(*this, [this] { LeaveRoomAtTheEnds(); });
  LeaveRoomAtTheEnds();
}

// So that the first and the last button can lie in the middle, too.
void SceneListSnapSelected::LeaveRoomAtTheEnds() {
  auto* row = content->GetComponent<HorizontalLayout>();
  if (!row) return;
  row->padding.left = row->padding.right = scrollRect->Viewport().Size().x / 2;
  if (currentTargetCenter_) OnCurrentButtonSelected(*currentTargetCenter_);
}

void SceneListSnapSelected::OnCurrentButtonSelected(SceneObject& button) {
  currentTargetCenter_ = button;
  scrollRect->StopMovement();
  move_->Kill();
  float start = content->AnchoredPosition().x;
  move_ = Tween::Between(*this, 0.0f, 1.0f, 0.5f, [this, start](float share) { MoveContent(start, share); });
}

// The way is measured anew at each step: buttons grow and shrink meanwhile.
void SceneListSnapSelected::MoveContent(float start, float share) {
  auto* button = currentTargetCenter_ ? currentTargetCenter_->GetComponent<UIRect>() : nullptr;
  if (!button || scrollRect->IsDragging()) return move_->Kill();
  float pixels = targetCenterPosition->ScreenArea().Center().x - button->ScreenArea().Center().x;
  Vec2 place = content->AnchoredPosition();
  float end = place.x + pixels / content->FindCanvas()->Root().PixelsPerUnit();
  content->SetAnchoredPosition({start + (end - start) * share, place.y});
}

}  // namespace Mokura::Viewer
