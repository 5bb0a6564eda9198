/*
 * Sends one animator command to the animators in the list. The public methods pass their name on
 * as it is, while the two protected overloads for numbers first check that there is a name. A
 * derived class calls those with its own parameter name.
 */
#include "interactions/library_objects/AnimatorsOwner.h"

#include "interactions/library_objects/LiveReferences.h"

namespace Mokura::Interactions {

void AnimatorsOwner::SetAnimationTrigger(const std::string& triggerName) {
  ForEachLiving(anim, [&](Animator& animator) { animator.SetTrigger(triggerName); });
}

void AnimatorsOwner::SetAnimationBool(const std::string& booleanName, bool value) {
  ForEachLiving(anim, [&](Animator& animator) { animator.SetBool(booleanName, value); });
}

void AnimatorsOwner::PlayAnimation(const std::string& animationName) {
  ForEachLiving(anim, [&](Animator& animator) { animator.Play(animationName); });
}

void AnimatorsOwner::SetParameter(const std::string& name, float value) {
  // A derived class may hold a parameter name that was never filled in; the call then ends before
  // it reaches an animator.
  if (name.empty()) return;
  ForEachLiving(anim, [&](Animator& animator) { animator.SetFloat(name, value); });
}

// The type of the value picks the overload: an int ends in SetInteger and a float in SetFloat, so
// changing a caller's type also changes the kind of animator parameter that is written.
void AnimatorsOwner::SetParameter(const std::string& name, int value) {
  if (name.empty()) return;
  ForEachLiving(anim, [&](Animator& animator) { animator.SetInteger(name, value); });
}

void AnimatorsOwner::DescribeOperations(OperationTable& table) {
  table.Add("SetAnimationTrigger", &AnimatorsOwner::SetAnimationTrigger);
  table.Add("PlayAnimation", &AnimatorsOwner::PlayAnimation);
}

}  // namespace Mokura::Interactions
