/*
 * Turns the pages of a small tutorial by sliding and fading them. One index says which page is in
 * the middle; each change of it moves the old page out, the new one in, and the bullet along.
 * Showing starts again at the first page, and hiding leaves the index as it is.
 */
#include "tutorials/pages/OnboardingTutorialContent.h"

#include "engine/scene/App.h"
#include "engine/tween/Tween.h"

namespace Mokura::Tutorials {

void OnboardingTutorialContent::OnFirstFrame() {
  gestureDetector->OnSwipe.Subscribe(*this, [this](SwipeDirection direction) { TakeSwipe(direction); });
  gestureDetector->OnTap.Subscribe(*this, [this] { ShowNextContent(); });
  bulletIndicator->InitBullet(int(content.size()));
  // Skipped if the tutorial was shown before this frame, or its first page would be pushed out
  // again.
  if (currentContent_ < 0) PutPagesAside();
}

void OnboardingTutorialContent::TakeSwipe(SwipeDirection direction) {
  if (direction == nextSwipe) ShowNextContent();
  if (direction == prevSwipe) ShowPreviousContent();
}

void OnboardingTutorialContent::PutPagesAside() {
  for (auto& page : content) MoveContent(*page, Frame().Size().x, 0, true);
}

void OnboardingTutorialContent::ShowOnboardingTutorial() {
  // Clears away the page left from the last time.
  PutPagesAside();
  panel->Show(false);
  gestureDetector->Activate();
  currentContent_ = 0;
  if (!content.empty()) MoveContent(*content[0], 0, 1, true);
  bulletIndicator->ActivateBullet(0);
}

void OnboardingTutorialContent::HideOnboardingTutorial() {
  panel->Hide(false);
  gestureDetector->Deactivate();
  bulletIndicator->DeactivateBullet(currentContent_);
}

void OnboardingTutorialContent::ShowNextContent() {
  if (currentContent_ + 1 < int(content.size())) GoTo(currentContent_ + 1);
}

void OnboardingTutorialContent::ShowPreviousContent() {
  if (currentContent_ > 0) GoTo(currentContent_ - 1);
}

void OnboardingTutorialContent::GoTo(int page) {
  float width = Frame().Size().x;
  if (currentContent_ >= 0) {
    // Going on, the old page leaves to the left and waits there, so going back brings it in from
    // the left.
    MoveContent(*content[size_t(currentContent_)], page > currentContent_ ? -width : width, 0, false);
    bulletIndicator->DeactivateBullet(currentContent_);
  }
  currentContent_ = page;
  MoveContent(*content[size_t(page)], 0, 1, false);
  bulletIndicator->ActivateBullet(page);
}

void OnboardingTutorialContent::MoveContent(CanvasGroup& page, float targetX, float targetAlpha,
                                            bool isImmediate) {
  // Two movements on one page would fight. The new one starts from wherever the page is now, so
  // quick swipes don't make it jump.
  Tween::KillAllOf(page);
  // Place and opacity travel as one Vec2, x and alpha, so a single tween moves both.
  Vec2 from(page.Frame().AnchoredPosition().x, page.alpha);
  auto show = [&page](Vec2 look) {
    page.Frame().SetAnchoredPosition({look.x, page.Frame().AnchoredPosition().y});
    page.alpha = look.y;
    // A page that has faded out must not take touches from the one shown.
    page.blocksTouches = look.y > 0;
  };
  if (isImmediate) return show({targetX, targetAlpha});
  Tween::Between(page, from, Vec2(targetX, targetAlpha), 0.3f, show).SetEase(Ease::OutQuad);
}

}  // namespace Mokura::Tutorials
