/*
 * Takes down the state of shown objects and puts it back once. Remember may run repeatedly as
 * scenes change, and the first state seen of an object stands.
 */
#include "editor/preview/ObjectStates.h"

#include <algorithm>
#include <utility>

#include "engine/ui/UIRect.h"
#include "interactions/machines/BuildingBlocks.h"

namespace Mokura::Editor {

void ObjectStates::Remember(const SceneObject& holder) {
  for (SceneObject* object : holder.Children()) {
    // Hidden objects are not added to known_, so a later call can still take them in.
    if (!Interactions::IsShown(*object) || std::ranges::find(known_, object) != known_.end()) continue;
    known_.emplace_back(*object);
    for (SceneObject* child : object->Children()) RememberParts(*child);  // scenes switch the children
    for (auto* animator : object->GetComponentsInChildren<Animator>(true)) animators_.emplace_back(*animator);
    for (auto* source : object->GetComponentsInChildren<AudioSource>(true)) {
      // Sources already playing are left out, so Restore does not silence them.
      if (!source->IsPlaying()) silent_.emplace_back(*source);
    }
    for (auto* touch : object->GetComponentsInChildren<Interactions::ActionTouch>(true)) {
      touches_.push_back({*touch, touch->currentEventIndex});
    }
  }
}

void ObjectStates::RememberParts(const SceneObject& object) {
  for (SceneObject* part : object.Children()) {
    // Skips the whole branch below it as well.
    if (part->GetComponent<UIRect>()) continue;  // cards show what has arrived of their contents
    parts_.push_back({*part, part->IsActiveSelf()});
    RememberParts(*part);
  }
}

void ObjectStates::Restore() {
  // Empties the members first, so the next Remember starts afresh. Objects may have been destroyed
  // meanwhile, hence the checks.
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
  for (auto& [part, isActive] : before.parts_) {
    if (part) part->SetActive(isActive);
  }
}

}  // namespace Mokura::Editor
