#include "viewer/scenes/SceneListSnapSelected.h"

namespace Mokura::Viewer {

void SceneListSnapSelected::OnFirstFrame() {
  sceneScrollRect->OnCurrentButtonSelected.Subscribe(
      *this, [this](SceneObject& button) { OnCurrentButtonSelected(button); });
  for (UIRect* part : {&scrollRect->Frame(), &*content}) {  // also without the button for a new scene
    part->Resized.Subscribe(*this, [this] {
      if (currentTargetCenter_) OnCurrentButtonSelected(*currentTargetCenter_);
    });
  }
}

void SceneListSnapSelected::OnCurrentButtonSelected(SceneObject& button) {
  currentTargetCenter_ = button;
  scrollRect->StopMovement();
  move_->Kill();
  float start = content->AnchoredPosition().x;
  move_ = Tween::Between(*this, 0.0f, 1.0f, 0.5f, [this, start](float share) { MoveContent(start, share); });
}

// The way is measured anew at each step: buttons grow and shrink meanwhile. It ends where there would be room
// at one end while buttons at the other one are cut off.
void SceneListSnapSelected::MoveContent(float start, float share) {
  auto* button = currentTargetCenter_ ? currentTargetCenter_->GetComponent<UIRect>() : nullptr;
  if (!button || scrollRect->IsDragging()) return move_->Kill();
  float pixels = targetCenterPosition->ScreenArea().Center().x - button->ScreenArea().Center().x;
  Vec2 place = content->AnchoredPosition();
  float end = place.x + pixels / content->FindCanvas()->Root().PixelsPerUnit();
  content->SetAnchoredPosition({start + (end - start) * share, place.y});
  scrollRect->SetHorizontalPosition(Clamp01(scrollRect->HorizontalPosition()));
}

}  // namespace Mokura::Viewer
