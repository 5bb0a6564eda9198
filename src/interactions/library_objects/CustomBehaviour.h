/*
 * Offers operations that take only one argument, so that they can be called by name with a number,
 * a text or an object. Pairs of methods differ just in the on or off value they pass to a shared
 * helper. Variants for children look up their target on each call, while the others use the
 * references stored here.
 */
#pragma once
#include <string>
#include <vector>

#include "core/Engine.h"
#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"

namespace Mokura::Interactions {

// Shows, sounds and moves for those who call operations by name. "Child" means a child of its object; sounds
// and animators are those of the first one.
class CustomBehaviour final : public Component {
 public:
  // The number given to the sound operations is a position in this list, for the source set here
  // and for the child's source alike.
  std::vector<AudioClipPtr> audio_clip;
  Ref<AudioSource> audio_source;
  Ref<Animator> anim;

  void ActiveSceneObject(SceneObject* object);
  void DeactiveSceneObject(SceneObject* object);
  // Here the number selects the child, unlike in the sound operations below. A child that is not
  // there comes back as null, which the called method ignores.
  void ActiveChildSceneObject(int posObject) { ActiveSceneObject(Child(posObject)); }
  void DeactiveChildSceneObject(int posObject) { DeactiveSceneObject(Child(posObject)); }
  void PlayAudio(int posObject) { Sound(audio_source.Get(), posObject, true); }
  void StopAudio(int posObject) { Sound(audio_source.Get(), posObject, false); }
  // The number is the clip and not the child, so PlayChildAudio(2) plays the third clip on the
  // first child's source.
  void PlayChildAudio(int posObject) { Sound(OfChild<AudioSource>(), posObject, true); }
  void StopChildAudio(int posObject) { Sound(OfChild<AudioSource>(), posObject, false); }
  void SetBoolAnimTrue(const std::string& state) { SetBool(anim.Get(), state, true); }
  void SetBoolAnimFalse(const std::string& state) { SetBool(anim.Get(), state, false); }
  void SetBoolChildAnimTrue(const std::string& state) { SetBool(OfChild<Animator>(), state, true); }
  void SetBoolChildAnimFalse(const std::string& state) { SetBool(OfChild<Animator>(), state, false); }

  static void DescribeOperations(OperationTable& table);

 private:
  SceneObject* Child(int position) const;
  template <class T>
  T* OfChild() const {
    // Looked up anew each time, so a change in the order of the children changes the target. The
    // result is null when there is no child.
    SceneObject* child = Child(0);
    return child ? child->GetComponent<T>() : nullptr;
  }
  void Sound(AudioSource* source, int clip, bool plays) const;
  // Needs no state of the component, as the animator comes from the caller and may be null.
  static void SetBool(Animator* animator, const std::string& state, bool value);
};

}  // namespace Mokura::Interactions
