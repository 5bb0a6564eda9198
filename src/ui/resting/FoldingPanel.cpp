/*
 * Moves panels onto one shared point and back to the places they had at creation. Both directions
 * first kill the tweens of the move before, then either set the positions at once or start one
 * delayed tween per panel.
 */
#include "ui/resting/FoldingPanel.h"

#include "ui/motion/RectTweens.h"

namespace Mokura {

void FoldingPanel::OnComponentCreated() {
  unfolded_.clear();
  // Must be read before FoldAtStart moves the panels. Unfold looks places up by panel index, so
  // Panels must not grow later.
  for (auto& panel : Panels) unfolded_.push_back(panel->AnchoredPosition());
  if (FoldAtStart) Fold(true);
}

Tween FoldingPanel::Move(size_t index, Vec2 to, size_t rank) {
  Tween move = TweenAnchoredPosition(*Panels[index], to, 0.3f);
  move.SetEase(Ease::OutQuint).SetDelay(0.05f * float(rank));
  foldingTweens_->push_back(move);
  return move;
}

void FoldingPanel::Fold(bool isImmediate) {
  KillTweens();
  for (size_t i = Panels.size(); i-- > 0;) {
    SceneObject& object = Panels[i]->Owner();
    if (isImmediate) {
      Panels[i]->SetAnchoredPosition(FoldPos);
      object.SetActive(false);
    } else {
      // The last panel leaves first: of three, index 2 has rank 0 and index 0 has rank 2, a delay
      // of 0.1 s.
      Move(i, FoldPos, Panels.size() - 1 - i).OnComplete([&object] { object.SetActive(false); });
    }
  }
}

void FoldingPanel::Unfold(bool isImmediate) {
  KillTweens();
  for (size_t i = 0; i < Panels.size(); ++i) {
    Panels[i]->Owner().SetActive(true);
    if (isImmediate) {
      Panels[i]->SetAnchoredPosition(unfolded_[i]);
    } else {
      Move(i, unfolded_[i], i);
    }
  }
}

void FoldingPanel::KillTweens() {
  // A fold left running would still deactivate its object at the end, even after Unfold had
  // activated it.
  for (Tween& tween : *foldingTweens_) tween.Kill();
  foldingTweens_->clear();
}

}  // namespace Mokura
