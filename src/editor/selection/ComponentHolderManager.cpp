/*
 * Moves the active objects of all holders into one inactive object and back, remembering where
 * each came from. The order of use is EncapsulateCreation, then temporary objects in the holders,
 * then ClearCreationHolder, then DecapsulateCreation.
 */
#include "editor/selection/ComponentHolderManager.h"

#include "engine/base/Logger.h"
#include "engine/scene/App.h"

namespace Mokura::Editor {

namespace {

// Returns a copy, because the callers reparent or destroy children while they loop. Reversing on
// both ways keeps the order, provided SetParent puts a child last: A, B, C are put away as C, B, A
// and return as A, B, C.
std::vector<SceneObject*> LastFirst(const SceneObject& holder) {
  auto children = holder.Children();
  std::vector<SceneObject*> objects(children.begin(), children.end());
  return {objects.rbegin(), objects.rend()};
}

}  // namespace

void ComponentHolderManager::OnComponentCreated() {
  componentHolders_.clear();
  for (SceneObject* holder : Owner().Children()) componentHolders_.emplace_back(holder);
}

void ComponentHolderManager::EncapsulateCreation() {
  if (!tempCreationHolder_) {
    tempCreationHolder_ = CreateObject("tempCreationHolder");
    tempCreationHolder_->SetActive(false);
  }
  // Forgets the origins of whatever is still put away, so a second call has to wait for
  // DecapsulateCreation.
  childToOrigin_.clear();
  for (auto& holder : componentHolders_) {
    if (!holder) continue;
    for (SceneObject* child : LastFirst(*holder)) {
      if (!child->IsActiveSelf()) continue;
      Logger::Info(child->Name() + " -> " + holder->Name());
      childToOrigin_[child] = holder;
      child->SetParent(tempCreationHolder_.Get());
    }
  }
}

void ComponentHolderManager::DecapsulateCreation() {
  if (!tempCreationHolder_) return;
  for (SceneObject* child : LastFirst(*tempCreationHolder_)) {
    auto origin = childToOrigin_.find(child);
    // A child whose holder is gone, or that has no recorded origin, stays in the inactive object.
    if (origin != childToOrigin_.end() && origin->second) child->SetParent(origin->second.Get());
  }
  childToOrigin_.clear();
}

// Works on the holders and not on what is put away. Called before EncapsulateCreation or after
// DecapsulateCreation, it would destroy the project's own active objects.
void ComponentHolderManager::ClearCreationHolder() {
  for (auto& holder : componentHolders_) {
    if (!holder) continue;
    for (SceneObject* child : LastFirst(*holder)) {
      if (child->IsActiveSelf()) Destroy(*child);
    }
  }
}

// Includes inactive children, but not what is put away at the moment.
std::vector<SceneObject*> ComponentHolderManager::GetObjectsInHolder() const {
  std::vector<SceneObject*> objects;
  for (auto& holder : componentHolders_) {
    if (!holder) continue;
    auto children = LastFirst(*holder);
    objects.insert(objects.end(), children.begin(), children.end());
  }
  return objects;
}

}  // namespace Mokura::Editor
