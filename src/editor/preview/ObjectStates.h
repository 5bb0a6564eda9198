#pragma once
#include <vector>

#include "core/Engine.h"
#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/scene/SceneObject.h"
#include "interactions/library_objects/ActionTouch.h"

namespace Mokura::Editor {

// What objects that do something by themselves are like inside before somebody plays with them: what can be
// seen of them, which sounds, and what a tap does next. The objects' own places are those of the records.
class ObjectStates {
 public:
  void Remember(const SceneObject& holder);  // all that it holds
  void Restore();                            // and forget them

 private:
  struct Part {
    Ref<SceneObject> object;
    Vec3 position;
    Quaternion rotation;
    Vec3 scale;
    bool isActive;
    bool isSwitchedByScenes;
  };
  struct Touch {
    Ref<Interactions::ActionTouch> touch;
    int nextAction;
  };
  void RememberParts(const SceneObject& object, bool isPlacedObject);

  std::vector<Part> parts_;
  std::vector<Ref<Animator>> animators_;
  std::vector<Ref<AudioSource>> silent_;
  std::vector<Touch> touches_;
};

}  // namespace Mokura::Editor
