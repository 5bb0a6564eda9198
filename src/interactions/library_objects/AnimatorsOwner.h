#pragma once
#include <string>
#include <vector>

#include "core/Engine.h"
#include "engine/animation/Animator.h"

namespace Mokura::Interactions {

// A component that has animators and tells all of them the same.
class AnimatorsOwner : public Component {
 public:
  std::vector<Ref<Animator>> anim;

  void SetAnimationTrigger(const std::string& triggerName);
  void SetAnimationBool(const std::string& booleanName, bool value);
  void PlayAnimation(const std::string& animationName);

  static void DescribeOperations(OperationTable& table);

 protected:
  // Without a name nothing is set.
  void SetParameter(const std::string& name, float value);
  void SetParameter(const std::string& name, int value);
};

}  // namespace Mokura::Interactions
