/*
 * Plays a list of videos in order. ShowPanel fades the overlay in and then starts video 0; when
 * the player reports an end or a failure, NextVideo moves on through ChangeVideo, which sets the
 * description and the address. While the overlay is active, OnLateUpdate passes the player's
 * picture to the screen and places the marker.
 */
#include "ui/resting/TutorialVideoController.h"

#include "engine/scene/App.h"
#include "ui/motion/RectTweens.h"

namespace Mokura {

void TutorialVideoController::OnFirstFrame() {
  Player->Finished.Subscribe(*this, [this] { NextVideo(); });
  // A file that can't be played is passed over as if it had ended.
  Player->Failed.Subscribe(*this, [this](const std::string&) { NextVideo(); });
  for (Tutorial& tutorial : Tutorials) {
    if (!tutorial.entry) continue;
    if (auto* label = tutorial.entry->Owner().GetComponentInChildren<Label>(true))
      label->text = tutorial.Title;
  }
}

void TutorialVideoController::OnLateUpdate() {
  if (!Overlay->Owner().IsActive()) return;
  Screen->texture = Player->GetTexture();
  if (currentTutorialIndex_ >= int(Tutorials.size())) return;
  if (auto& entry = Tutorials[currentTutorialIndex_].entry) {
    // Set again in each frame, so that the marker stays with an entry that moves.
    CurrentTutorial->Owner().SetPosition(entry->Owner().Position());
  }
}

void TutorialVideoController::ShowPanel(bool isImmediate) {
  Overlay->color = Color::Black.WithAlpha(0);
  Overlay->Owner().SetActive(true);
  overlayTween_->Kill();
  overlayTween_ =
      TweenAlphaOf(*Overlay, 1, 0.35f).SetEase(Ease::OutQuart).OnComplete([this] { ChangeVideo(0); });
  tutorialPanel->Show(isImmediate);
}

void TutorialVideoController::HidePanel(bool isImmediate) {
  tutorialPanel->Hide(isImmediate);
  Player->SetAddress("");  // also ends a video that is still being loaded
  // A fade still running would otherwise end in ChangeVideo(0) after the panel was hidden.
  overlayTween_->Kill();
  Overlay->Owner().SetActive(false);
}

void TutorialVideoController::ChangeVideo(int index) {
  if (index < 0 || index >= int(Tutorials.size())) return;
  currentTutorialIndex_ = index;
  const Tutorial& tutorial = Tutorials[index];
  Description->text = tutorial.Description;
  Player->SetAddress(tutorial.URL);
  Player->Play();
}

void TutorialVideoController::NextVideo() {
  if (currentTutorialIndex_ >= int(Tutorials.size())) return;
  // With 3 videos the index goes 0, 1, 2, 3 and rests there; the check above keeps further signals
  // from raising it.
  if (++currentTutorialIndex_ < int(Tutorials.size())) ChangeVideo(currentTutorialIndex_);
}

}  // namespace Mokura
