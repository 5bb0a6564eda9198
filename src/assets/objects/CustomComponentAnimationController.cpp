/*
 * Plays the clips of one object through a ClipPlayer in its hierarchy. SetAnimationData brings the
 * list that leads from purposes to clip names, and both forms of PlayAnimation look there.
 * isChosen_ says that a certain animation was asked for, which keeps the play mode event from
 * starting the default one. currentPlayingAnimationName_ remembers the clip that
 * StopCurrentAnimation has to rewind.
 */
#include "assets/objects/CustomComponentAnimationController.h"

#include "core/events/BuildModeEvents.h"
#include "core/events/EventManager.h"
#include "core/events/InteractionEvents.h"
#include "engine/scene/SceneObject.h"

namespace Mokura {

using IMEvents::MachineStartEvent;

void CustomComponentAnimationController::OnFirstFrame() {
  Own(Listen<BuildModeEvents::PlayModeEvent>([this](const BuildModeEvents::PlayModeEvent& e) {
    if (!e.IsPlaying || isChosen_) return;
    PlayAnimation("play");
    PlayAnimation("default");
    // Both calls above have set the flag if there was a list and a player. This start is no choice
    // of a scene or script, so the next play mode event may do the same again.
    isChosen_ = false;
  }));
  Own(Listen<MachineStartEvent>([this](const MachineStartEvent&) { PlayStartAnimation(); }));
  Initialize();
}

// Looks again at each call as long as no player has been found, so the clips may arrive after this
// component.
ClipPlayer* CustomComponentAnimationController::Player() {
  if (!customAnimation_) customAnimation_ = Owner().GetComponentInChildren<ClipPlayer>(true);
  return customAnimation_.Get();
}

void CustomComponentAnimationController::Initialize() {
  ClipPlayer* player = Player();
  // initialized_ stays false here, so that PlayStartAnimation can try again at the end of a frame.
  if (!player) return;
  player->playAutomatically = !player->defaultClip.empty();
  initialized_ = true;
}

void CustomComponentAnimationController::PlayStartAnimation() {
  if (Owner().IsActive()) StartRoutine(InitializeAtEndOfFrame());
}

Routine CustomComponentAnimationController::InitializeAtEndOfFrame() {
  co_await EndOfFrame();
  if (!initialized_) Initialize();
}

void CustomComponentAnimationController::SetAnimationData(const Mokura::AnimationData& animations) {
  animationData_ = animations;
  if (animations.Get("animation_1")) return;
  // Walks the argument and appends to the copy, because appending to the list being walked could
  // invalidate the loop. An entry {"default", "Walk"} adds {"animation_1", "Walk"}.
  for (const AnimationModel& entry : animations.list) {
    if (entry.animationPurpose == "default")
      animationData_->list.push_back({"animation_1", entry.animationName});
  }
}

void CustomComponentAnimationController::PlayAnimation(std::string animationPurpose, WrapMode wrapMode,
                                                       float speed) {
  ClipPlayer* player = Player();
  if (!player) return;
  if (!HasList()) {
    if (!player->IsPlaying() && !player->defaultClip.empty()) player->Play();
    return;
  }
  // An empty purpose takes the choice back and loops the default clip, whatever mode was passed.
  // The speed still counts.
  isChosen_ = !animationPurpose.empty();
  if (!isChosen_) {
    animationPurpose = "default";
    wrapMode = WrapMode::Loop;
  }
  const AnimationModel* entry = animationData_->Get(animationPurpose);
  if (entry && entry->animationName.empty()) return Rest();

  // Noted before the fallbacks below fill in the entry: a clip found by its purpose fades in over
  // 0.3, one found by a fallback starts without a fade.
  bool isPurpose = entry != nullptr;
  for (const AnimationModel& other : animationData_->list) {
    if (!entry && other.animationName == animationPurpose) entry = &other;
  }
  // The list has a first entry, since HasList was true above.
  if (!entry) entry = &animationData_->list.front();

  player->wrapMode = wrapMode;
  if (ClipPlayer::State* state = player->Find(entry->animationName)) {
    state->time = 0;
    state->speed = speed;
    player->CrossFade(entry->animationName, isPurpose ? 0.3f : 0);
  }
  // Set even when the player lacks the clip. StopCurrentAnimation then finds no state and leaves
  // everything as it is.
  currentPlayingAnimationName_ = entry->animationName;
}

// Doesn't look for a clip of that name: a purpose that isn't in the list leads straight to the
// first entry, provided that the player has its clip. Without a list nothing plays.
void CustomComponentAnimationController::PlayAnimation(const std::string& targetAnimationName) {
  if (!animationData_ || !Player()) return;
  isChosen_ = true;
  const AnimationModel* entry = animationData_->Get(targetAnimationName);
  if (entry && entry->animationName.empty()) return Rest();
  if (entry) {
    PlayNow(entry->animationName);
  } else if (!animationData_->list.empty() && Player()->Find(animationData_->list.front().animationName)) {
    PlayNow(animationData_->list.front().animationName);
  }
}

void CustomComponentAnimationController::PlayNow(const std::string& clip) {
  Player()->Play(clip);
  currentPlayingAnimationName_ = clip;
}

void CustomComponentAnimationController::DelayPlayAnimation(std::string animationPurpose, WrapMode wrapMode,
                                                            float speed, float delayTime) {
  // The lambda holds copies of the arguments, because this call is over long before the delay is.
  After(delayTime, [=, this] { PlayAnimation(animationPurpose, wrapMode, speed); });
}

bool CustomComponentAnimationController::CheckIsPlayingAnimation() {
  return Player() && Player()->IsPlaying();
}

void CustomComponentAnimationController::StopAnimation() {
  if (Player()) Player()->Stop();
}

void CustomComponentAnimationController::StopAnim() {
  if (Player()) Player()->Sample();
}

void CustomComponentAnimationController::StopCurrentAnimation() {
  ClipPlayer::State* state = Player() ? Player()->Find(currentPlayingAnimationName_) : nullptr;
  if (!state) return;
  // The time goes back before Sample, which shows the pose of that moment; the state is switched
  // off last.
  state->time = 0;
  Player()->Sample();
  state->isEnabled = false;
}

// An entry without a clip: the object stands still in the first pose of what it did.
void CustomComponentAnimationController::Rest() {
  StopCurrentAnimation();
  StopAnimation();
}

void CustomComponentAnimationController::DescribeOperations(OperationTable& table) {
  table.Add("PlayAnimation", &CustomComponentAnimationController::PlayAnimation);
  table.Add("StopAnimation", &CustomComponentAnimationController::StopAnimation);
}

}  // namespace Mokura
