#pragma once
#include "assets/resting/MaterialPanel.h"
#include "core/Engine.h"

namespace Mokura {

// Swipes that begin on an element with the tag "material" open the panel of materials upwards and close it
// downwards.
class SwipeDetector final : public Component {
 public:
  Wired<MaterialPanel> materialManager{"materialManager"};
  float minSwipeDist = 60;  // points
  float comfortZone = 30;   // points up or down, from which on a pause doesn't count
  float maxSwipeTime = 0.5f;

  void OnUpdate() override;

 private:
  bool couldBeSwipe_ = false;
};

}  // namespace Mokura
