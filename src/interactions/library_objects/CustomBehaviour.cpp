/*
 * Carries out simple commands on objects, sounds and animators, each given directly or reached
 * through the owner's children. The public one-line methods choose the target and the on or off
 * value, and the few shared helpers here do the checks and the work. A missing target ends a
 * command quietly.
 */
#include "interactions/library_objects/CustomBehaviour.h"

namespace Mokura::Interactions {

SceneObject* CustomBehaviour::Child(int position) const {
  // A negative position must be caught before the cast, since -1 as size_t would become a huge
  // index.
  return position < 0 ? nullptr : Owner().Child(size_t(position));
}

void CustomBehaviour::ActiveSceneObject(SceneObject* object) {
  if (object) object->SetActive(true);
}

void CustomBehaviour::DeactiveSceneObject(SceneObject* object) {
  if (object) object->SetActive(false);
}

void CustomBehaviour::Sound(AudioSource* source, int clip, bool plays) const {
  // The sign is tested before the cast for the same reason. With two clips only 0 and 1 pass, and
  // any other number leaves the source untouched.
  if (!source || clip < 0 || size_t(clip) >= audio_clip.size()) return;
  // The clip is set for stopping as well, so a stop with another number also changes which clip
  // the source holds.
  source->SetClip(audio_clip[size_t(clip)]);
  plays ? source->Play() : source->Stop();
}

void CustomBehaviour::SetBool(Animator* animator, const std::string& state, bool value) {
  if (animator) animator->SetBool(state, value);
}

void CustomBehaviour::DescribeOperations(OperationTable& table) {
  using Self = CustomBehaviour;
  table.Add("ActiveSceneObject", &Self::ActiveSceneObject);
  table.Add("DeactiveSceneObject", &Self::DeactiveSceneObject);
  table.Add("ActiveChildSceneObject", &Self::ActiveChildSceneObject);
  table.Add("DeactiveChildSceneObject", &Self::DeactiveChildSceneObject);
  table.Add("PlayAudio", &Self::PlayAudio);
  table.Add("StopAudio", &Self::StopAudio);
  table.Add("PlayChildAudio", &Self::PlayChildAudio);
  table.Add("StopChildAudio", &Self::StopChildAudio);
  table.Add("SetBoolAnimTrue", &Self::SetBoolAnimTrue);
  table.Add("SetBoolAnimFalse", &Self::SetBoolAnimFalse);
  table.Add("SetBoolChildAnimTrue", &Self::SetBoolChildAnimTrue);
  table.Add("SetBoolChildAnimFalse", &Self::SetBoolChildAnimFalse);
}

}  // namespace Mokura::Interactions
