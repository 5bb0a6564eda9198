#pragma once
#include <vector>

#include "core/Engine.h"
#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/scene/SceneObject.h"
#include "interactions/library_objects/ActionTouch.h"

namespace Mokura::Editor {

// What objects that do something by themselves are like before somebody plays with them: which of their parts
// are shown, which sound, and what a tap does next. The objects' own places are those of the records.
class ObjectStates {
 public:
  // Those that the scene shows, unless they are known. Others may not have begun yet.
  void Remember(const SceneObject& holder);
  void Restore();  // and forget them

 private:
  struct Part {
    Ref<SceneObject> object;
    bool isActive;
  };
  struct Touch {
    Ref<Interactions::ActionTouch> touch;
    int nextAction;
  };
  void RememberParts(const SceneObject& object);

  std::vector<Ref<SceneObject>> known_;
  std::vector<Part> parts_;
  std::vector<Ref<Animator>> animators_;
  std::vector<Ref<AudioSource>> silent_;
  std::vector<Touch> touches_;
};

}  // namespace Mokura::Editor
