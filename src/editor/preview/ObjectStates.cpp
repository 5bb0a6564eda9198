#include "editor/preview/ObjectStates.h"

#include <utility>

namespace Mokura::Editor {

void ObjectStates::Remember(const SceneObject& holder) {
  *this = {};
  for (const SceneObject* object : holder.Children()) RememberParts(*object, true);
  for (auto* animator : holder.GetComponentsInChildren<Animator>(true)) animators_.emplace_back(*animator);
  for (auto* source : holder.GetComponentsInChildren<AudioSource>(true)) {
    if (!source->IsPlaying()) silent_.emplace_back(*source);
  }
  for (auto* touch : holder.GetComponentsInChildren<Interactions::ActionTouch>(true)) {
    touches_.push_back({*touch, touch->currentEventIndex});
  }
}

void ObjectStates::RememberParts(const SceneObject& object, bool isPlacedObject) {
  for (SceneObject* part : object.Children()) {
    bool isSwitchedByScenes = isPlacedObject && part == object.Child(0);
    parts_.push_back({*part, part->LocalPosition(), part->LocalRotation(), part->LocalScale(),
                      part->IsActiveSelf(), isSwitchedByScenes});
    RememberParts(*part, false);
  }
}

void ObjectStates::Restore() {
  ObjectStates before = std::exchange(*this, {});
  for (auto& animator : before.animators_) {
    if (animator) animator->Rebind();
  }
  for (auto& source : before.silent_) {
    if (source) source->Stop();
  }
  for (auto& [touch, nextAction] : before.touches_) {
    if (touch) touch->currentEventIndex = nextAction;
  }
  for (const Part& part : before.parts_) {
    if (!part.object) continue;
    part.object->SetLocalPosition(part.position);
    part.object->SetLocalRotation(part.rotation);
    part.object->SetLocalScale(part.scale);
    if (!part.isSwitchedByScenes) part.object->SetActive(part.isActive);
  }
}

}  // namespace Mokura::Editor
