/*
 * Turns one press into one of several effects, chosen by defaultType and fed from the parameter
 * fields. Animator effects go to the base class, sounds and objects are handled here through the
 * lists of references, and steps are passed to an information menu that is looked up on demand.
 * The two toggles keep their own state between presses, and that state starts from parameterBool
 * in the first frame.
 */
#include "interactions/library_objects/AnimationTriggerCollider.h"

#include "engine/scene/App.h"
#include "interactions/library_objects/LiveReferences.h"

namespace Mokura::Interactions {

void AnimationTriggerCollider::Press() {
  switch (defaultType) {
    case SetTrigger:
      return SetAnimationTrigger(parameterString);
    case SetBool:
      return SetAnimationBool(parameterString, parameterBool);
    case SetFloat:
      return SetAnimationFloat(parameterFloat);
    case SetInteger:
      return SetAnimationInt(parameterInt);
    case PlayState:
      return PlayAnimation(parameterString);
    case SetObjects:
      return SetAllActive(objectEdit, parameterBool);
    case ToggleObjects:
      // The exchange hands over the stored value and keeps its opposite for the next press. With
      // parameterBool true, the first press activates the objects, the second deactivates them and
      // the third activates them again.
      return SetAllActive(objectEdit, std::exchange(boolActive, !boolActive));
    case SetSounds:
      return PlayAudio(parameterBool);
    case ToggleSounds:
      return PlayAudioOnOff();
    case NextStep:
      return NextAnimation();
    case PreviousStep:
      return PrevAnimation();
    case Nothing:
    case Unused:
      return;
  }
}

void AnimationTriggerCollider::PlayAudio(bool playType) {
  ForEachLiving(audio, [&](AudioSource& source) { playType ? source.Play() : source.Stop(); });
}

// Works like the object toggle but with its own flag, so the two never disturb each other. Calling
// PlayAudio directly leaves this flag as it was.
void AnimationTriggerCollider::PlayAudioOnOff() { PlayAudio(std::exchange(boolAudio, !boolAudio)); }

IObjectInformationMenu* AnimationTriggerCollider::FindInformationMenu() {
  // The lookup is repeated on each call until a menu is found, so a menu that appears later is
  // still picked up. Callers must expect null.
  if (!ObjectInfoController) ObjectInfoController = GetApp().FindComponent<IObjectInformationMenu>();
  return ObjectInfoController.Get();
}

void AnimationTriggerCollider::NextAnimation() {
  if (auto* menu = FindInformationMenu()) menu->TriggerNextAction();
}

void AnimationTriggerCollider::PrevAnimation() {
  if (auto* menu = FindInformationMenu()) menu->TriggerPreviousAction();
}

void AnimationTriggerCollider::DescribeOperations(OperationTable& table) {
  using Self = AnimationTriggerCollider;
  // The base's operations have to be added by hand, because this static function hides the one in
  // the base.
  AnimatorsOwner::DescribeOperations(table);
  table.Add("SetAnimationFloat", &Self::SetAnimationFloat);
  table.Add("SetAnimationInt", &Self::SetAnimationInt);
  table.Add("PlayAudio", &Self::PlayAudio);
  table.Add("PlayAudioOnOff", &Self::PlayAudioOnOff);
  table.Add("NextAnimation", &Self::NextAnimation);
  table.Add("PrevAnimation", &Self::PrevAnimation);
}

}  // namespace Mokura::Interactions
