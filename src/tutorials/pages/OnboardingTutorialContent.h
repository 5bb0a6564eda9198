/*
 * Declares a pager whose index ties together the page shown, the lit bullet and the limits for
 * going on or back. Swipes, taps and operations called by name end in the same methods, which
 * keeps these in step.
 */
#pragma once
#include <vector>

#include "core/Engine.h"
#include "engine/ui/Canvas.h"
#include "tutorials/pages/ScreenGestureDetector.h"
#include "ui/panels/UIPanel.h"
#include "ui/slides/CustomBulletIndicator.h"

namespace Mokura::Tutorials {

// A short tutorial of a few pages in a panel, which come in from the side by swipes and taps.
class OnboardingTutorialContent final : public UIComponent {
 public:
  Wired<UIPanel> panel{"panel"};
  Wired<ScreenGestureDetector> gestureDetector{"gestureDetector"};
  // The finger's way: pushing to the left brings the page that waits on the right.
  SwipeDirection nextSwipe = SwipeDirection::Left, prevSwipe = SwipeDirection::Right;
  // In the order of showing; a page's index is also that of its bullet.
  std::vector<Ref<CanvasGroup>> content;
  Wired<CustomBulletIndicator> bulletIndicator{"bulletIndicator"};

  int CurrentContent() const { return currentContent_; }  // -1 until it is shown
  void ShowOnboardingTutorial();
  void HideOnboardingTutorial();
  void ShowNextContent();
  void ShowPreviousContent();

  void OnFirstFrame() override;
  static void DescribeOperations(OperationTable& table) {
    table.Add("ShowOnboardingTutorial", &OnboardingTutorialContent::ShowOnboardingTutorial);
    table.Add("HideOnboardingTutorial", &OnboardingTutorialContent::HideOnboardingTutorial);
    table.Add("ShowNextContent", &OnboardingTutorialContent::ShowNextContent);
    table.Add("ShowPreviousContent", &OnboardingTutorialContent::ShowPreviousContent);
  }

 private:
  void TakeSwipe(SwipeDirection direction);
  void GoTo(int page);
  void MoveContent(CanvasGroup& page, float targetX, float targetAlpha, bool isImmediate);
  void PutPagesAside();

  // While it is below 0, no old page has to leave when one comes.
  int currentContent_ = -1;
};

}  // namespace Mokura::Tutorials
