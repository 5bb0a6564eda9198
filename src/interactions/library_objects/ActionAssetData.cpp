/*
 * Runs an object's animators, sounds and helper objects in step with play mode, and offers the
 * same actions by name to others. On the first frame it gathers its animators and sources and
 * notes the parameter's resting value. Starting then sets the play value, and stopping puts the
 * resting value back. Scene and menu actions are raised as events for others to carry out.
 * Positions and pointers that lead to nothing are ignored.
 */
#include "interactions/library_objects/ActionAssetData.h"

#include "core/events/EventManager.h"
#include "core/events/ProjectSceneEvents.h"
#include "core/events/UIEvents.h"
#include "core/utilities/MokuraUtility.h"
#include "engine/base/Logger.h"
#include "interactions/library_objects/LiveReferences.h"

namespace Mokura::Interactions {

namespace {

// A list that was filled beforehand is left as it is, so setting even one entry turns the search
// off.
template <class T>
void FillFromChildren(std::vector<Ref<T>>& list, const SceneObject& object) {
  if (!list.empty()) return;
  for (T* found : object.GetComponentsInChildren<T>(true)) list.emplace_back(*found);
}

}  // namespace

// The order matters: the defaults are read from the animators gathered just before, and objects
// are hidden last, after that reading.
void ActionAssetData::OnFirstFrame() {
  Listen(*this, &ActionAssetData::OnPlayMode);
  Listen(*this, &ActionAssetData::OnPhysicsInactive);
  FillFromChildren(anim, Owner());
  FillFromChildren(audios, Owner());
  ReadDefaults();
  SetAllActive(objectsToEnable, false);
}

// --- Play mode

void ActionAssetData::OnPlayMode(const BuildModeEvents::PlayModeEvent& event) {
  Logger::Info(std::string("Play Mode : ") + (event.IsPlaying ? "True" : "False"));
  // Restarting is also the answer to the physics event, so it can run twice in a row or without a
  // start before it, and must stay repeatable.
  event.IsPlaying ? StartAnimation() : RestartAnimation();
}

// There is one stored value for all the animators, so the last living one decides: with floats 1
// and 2 the default becomes 2. For None and Trigger nothing is read.
void ActionAssetData::ReadDefaults() {
  ForEachLiving(anim, [this](Animator& animator) {
    if (defaultType == Boolean) defaultBoolValue = animator.GetBool(defaultParameterName);
    if (defaultType == Float) defaultFloatValue = animator.GetFloat(defaultParameterName);
    if (defaultType == Integer) defaultIntValue = animator.GetInteger(defaultParameterName);
  });
}

// Just the value that fits defaultType is used and the other two are ignored. A trigger has no
// value to set, so StartAnimation fires it separately.
void ActionAssetData::SetPlayParameter(bool boolValue, float floatValue, int intValue) {
  const std::string& name = defaultParameterName;
  if (defaultType == Boolean && !name.empty()) SetAnimationBool(name, boolValue);
  if (defaultType == Float) SetParameter(name, floatValue);
  if (defaultType == Integer) SetParameter(name, intValue);
}

// With an Integer parameter, a start value of 3 and a resting value of 0, this sets 3 and
// RestartAnimation sets 0 again.
void ActionAssetData::StartAnimation() {
  SetPlayParameter(startBoolValue, startFloatValue, startIntValue);
  if (defaultType == Trigger && !defaultParameterName.empty()) SetAnimationTrigger(defaultParameterName);
  PlayAudio();
  SetAllActive(objectsToEnable, true);
}

void ActionAssetData::RestartAnimation() {
  // Rebinding comes before the parameter is set, so that the resting value has the last word.
  ForEachLiving(anim, [](Animator& animator) { animator.Rebind(); });
  SetPlayParameter(defaultBoolValue, defaultFloatValue, defaultIntValue);
  StopAudio();
  // Objects in this list end up hidden even if they were visible before the first frame.
  SetAllActive(objectsToEnable, false);
}

// --- Animation

void ActionAssetData::PlayCustomAnimation(ClipPlayer* animation) {
  if (animation) animation->Play();
}

void ActionAssetData::StopCustomAnimation(ClipPlayer* animation) {
  if (animation) animation->Stop();
}

// --- Sound

void ActionAssetData::PlayAudio() {
  ForEachLiving(audios, [](AudioSource& audio) { audio.Play(); });
}

void ActionAssetData::StopAudio() {
  ForEachLiving(audios, [](AudioSource& audio) { audio.Stop(); });
}

// A position without a living source comes back as null, which the called method ignores.
void ActionAssetData::PlayAudioPos(int pos) { PlayCustomAudio(LivingAt(audios, pos)); }
// The argument's type picks the overload for audio sources, in spite of the name.
void ActionAssetData::StopAudioPos(int pos) { StopCustomAnimation(LivingAt(audios, pos)); }

void ActionAssetData::PlayAudioClip(int posAudioClip) {
  AudioSource* source = LivingAt(audios, 0);
  // With three clips, 0 to 2 are accepted; -1 or 3 returns before the source is touched, so the
  // present sound goes on.
  if (!source || posAudioClip < 0 || size_t(posAudioClip) >= audioClipData.size()) return;
  source->SetClip(audioClipData[posAudioClip]);  // ends what plays
  // An inactive source keeps the new clip without playing it, and a later PlayAudio will use it.
  if (source->IsActiveAndEnabled()) source->Play();
}

void ActionAssetData::PlayCustomAudio(AudioSource* audio) {
  if (audio) audio->Play();
}

void ActionAssetData::StopCustomAnimation(AudioSource* audio) {
  if (audio) audio->Stop();
}

// --- Objects, scenes and menus

void ActionAssetData::ActivateObjPos(int pos) {
  // What this shows is not put back when play mode ends, unless the object is in objectsToEnable
  // too.
  if (SceneObject* object = LivingAt(objectList, pos)) object->SetActive(true);
}

void ActionAssetData::DeactivateObjPos(int pos) {
  if (SceneObject* object = LivingAt(objectList, pos)) object->SetActive(false);
}

void ActionAssetData::OpenLink(const std::string& linkUrl) { MokuraUtility::OpenPage(linkUrl); }

void ActionAssetData::NextSlide() { Raise(TriggerNextScene("")); }
void ActionAssetData::PrevSlide() { Raise(TriggerPrevScene("")); }
void ActionAssetData::ChangeScene(const std::string& sceneName) { Raise(TriggerChangeScene(sceneName, "")); }
void ActionAssetData::ChangeSceneIndex(int posScene) { Raise(TriggerChangeSceneIndex(posScene, "")); }

// Hiding and showing share one event; its flag tells them apart.
void ActionAssetData::HideMenuPanel(const std::string& menu) {
  Raise(UIEvents::ShowHideMenuPanel(false, menu));
}
void ActionAssetData::ShowMenuPanel(const std::string& menu) {
  Raise(UIEvents::ShowHideMenuPanel(true, menu));
}

// The texts are the names by which callers reach the operations, so renaming a method must leave
// its text alone. A new operation can be called by name once it is added here.
void ActionAssetData::DescribeOperations(OperationTable& table) {
  using Self = ActionAssetData;
  AnimatorsOwner::DescribeOperations(table);
  table.Add("StartAnimation", &Self::StartAnimation);
  table.Add("RestartAnimation", &Self::RestartAnimation);
  table.Add("SetAnimationBoolTrue", &Self::SetAnimationBoolTrue);
  table.Add("SetAnimationBoolFalse", &Self::SetAnimationBoolFalse);
  table.Add("SetAnimationFloatParameterName", &Self::SetAnimationFloatParameterName);
  table.Add("SetAnimationIntegerParameterName", &Self::SetAnimationIntegerParameterName);
  // The template arguments choose between overloads, whose address alone would be ambiguous. Both
  // stand under one name, and the argument's type decides: a float goes to floatParameterName, an
  // int to intParameterName.
  table.Add<Self, void, float>("SetAnimationFloat", &Self::SetAnimationFloat);
  table.Add<Self, void, int>("SetAnimationFloat", &Self::SetAnimationFloat);
  table.Add("PlayCustomAnimation", &Self::PlayCustomAnimation);
  // Again one name for two overloads: a clip player or an audio source can be stopped through it.
  table.Add<Self, void, ClipPlayer*>("StopCustomAnimation", &Self::StopCustomAnimation);
  table.Add<Self, void, AudioSource*>("StopCustomAnimation", &Self::StopCustomAnimation);
  table.Add("PlayAudio", &Self::PlayAudio);
  table.Add("StopAudio", &Self::StopAudio);
  table.Add("PlayAudioPos", &Self::PlayAudioPos);
  table.Add("StopAudioPos", &Self::StopAudioPos);
  table.Add("PlayAudioClip", &Self::PlayAudioClip);
  table.Add("PlayCustomAudio", &Self::PlayCustomAudio);
  table.Add("ActivateObjPos", &Self::ActivateObjPos);
  table.Add("DeactivateObjPos", &Self::DeactivateObjPos);
  table.Add("OpenLink", &Self::OpenLink);
  table.Add("NextSlide", &Self::NextSlide);
  table.Add("PrevSlide", &Self::PrevSlide);
  table.Add("ChangeScene", &Self::ChangeScene);
  table.Add("ChangeSceneIndex", &Self::ChangeSceneIndex);
  table.Add("HideMenuPanel", &Self::HideMenuPanel);
  table.Add("ShowMenuPanel", &Self::ShowMenuPanel);
}

}  // namespace Mokura::Interactions
