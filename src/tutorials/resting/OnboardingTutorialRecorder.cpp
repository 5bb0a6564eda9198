/*
 * Copies the balloon's text, place, size and anchors, and those of the arrow and mask that a step
 * needs, from the live layout into the controller's series.
 */
#include "tutorials/resting/OnboardingTutorialRecorder.h"

namespace Mokura::Tutorials {

void OnboardingTutorialRecorder::OnUpdate() {
  // The flag is cleared as it is read, so setting it once records one step.
  if (std::exchange(Execute, false)) RecordData();
}

void OnboardingTutorialRecorder::RecordData() {
  OnBoardingController::OnBoardingData step{.Text = TextLabel->text,
                                            .BalloonPosition = BalloonParent->AnchoredPosition(),
                                            .ArrowAnchorMax = Arrow->AnchorMax(),
                                            .ArrowAnchorMin = Arrow->AnchorMin(),
                                            .BalloonSize = BalloonTransform->Size(),
                                            .AnchorMin = BalloonParent->AnchorMin(),
                                            .AnchorMax = BalloonParent->AnchorMax()};
  // The mask is optional; without it the step keeps its defaults.
  if (Mask) {
    step.UseMask = Mask->Owner().IsActive();
    step.MaskPosition = Mask->AnchoredPosition();
    step.MaskSize = Mask->Size();
  }
  // -1 adds a step, 0 replaces the first.
  SelectedIndex < 0 ? Controller->AddData(std::move(step))
                    : Controller->EditData(std::move(step), SelectedIndex);
}

}  // namespace Mokura::Tutorials
