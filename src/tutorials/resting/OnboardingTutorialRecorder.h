#pragma once
#include "core/Engine.h"
#include "tutorials/balloons/OnBoardingController.h"

namespace Mokura::Tutorials {

// For whoever writes a series: takes down how the balloon lies on the screen now, as a step.
class OnboardingTutorialRecorder final : public Component {
 public:
  Wired<Label> TextLabel{"TextLabel"};
  Wired<UIRect> BalloonTransform{"BalloonTransform"}, BalloonParent{"BalloonParent"}, Arrow{"Arrow"};
  Ref<UIRect> Mask;
  Ref<SceneObject> Masked;
  Wired<OnBoardingController> Controller{"Controller"};
  int SelectedIndex = -1;  // the step that is replaced; below 0: a new one
  bool Execute = false;    // records in the next frame

  void RecordData();
  void OnUpdate() override;
};

}  // namespace Mokura::Tutorials
