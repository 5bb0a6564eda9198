#include "interactions/library_objects/AnimationTriggerCollider.h"

#include "engine/input/GestureHost.h"
#include "engine/render/Camera.h"
#include "engine/scene/App.h"
#include "interactions/ObjectTap.h"
#include "interactions/library_objects/LiveReferences.h"
#include "scene_objects/PlacedObjectAt.h"

namespace Mokura::Interactions {

void AnimationTriggerCollider::OnFirstFrame() {
  boolActive = boolAudio = parameterBool;
  auto tap = GetApp().Service<GestureHost>().Add<ObjectTap>(*this);
  tap->Updated.Subscribe(*this, [this](GestureRecognizer& gesture) {
    if (!IsActiveAndEnabled()) return;
    if (gesture.State() == GestureState::Began) isTouched_ = IsAt(gesture.StartFocus());
    if (gesture.State() == GestureState::Ended && isTouched_) Press();
  });
}

bool AnimationTriggerCollider::IsAt(Vec2 point) const {
  Camera* camera = Camera::Main(GetApp());
  return camera && PlacedObjectAt(camera->ScreenRay(point), {TouchRule::Collider}) == &Owner();
}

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

void AnimationTriggerCollider::PlayAudioOnOff() { PlayAudio(std::exchange(boolAudio, !boolAudio)); }

IObjectInformationMenu* AnimationTriggerCollider::FindInformationMenu() {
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
  AnimatorsOwner::DescribeOperations(table);
  table.Add("SetAnimationFloat", &Self::SetAnimationFloat);
  table.Add("SetAnimationInt", &Self::SetAnimationInt);
  table.Add("PlayAudio", &Self::PlayAudio);
  table.Add("PlayAudioOnOff", &Self::PlayAudioOnOff);
  table.Add("NextAnimation", &Self::NextAnimation);
  table.Add("PrevAnimation", &Self::PrevAnimation);
}

}  // namespace Mokura::Interactions
