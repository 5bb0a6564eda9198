/*
 * Keeps the process-wide list of placed objects. The flag `isListed_` on each object mirrors its
 * place in the list, so a second Add or Remove ends at once, and Find passes over objects that
 * aren't listed.
 */
#include "core/project/PlacedObject.h"

#include <algorithm>
#include <utility>

#include "core/events/BuildModeEvents.h"
#include "core/events/EventManager.h"
#include "core/project/ComponentMetaData.h"

namespace Mokura {

// A cast across the class hierarchy: the live class must also derive from Component, or this
// throws std::bad_cast.
SceneObject& PlacedObject::GetSceneObject() { return dynamic_cast<Component&>(*this).Owner(); }

void PlacedObjects::Add(PlacedObject& object) {
  if (std::exchange(*object.isListed_, true)) return;
  all_.emplace_back(object);
}

void PlacedObjects::Remove(PlacedObject& object) {
  if (std::exchange(*object.isListed_, false)) std::erase(all_, &object);
}

void PlacedObjects::Clear() {
  for (auto& object : all_) {
    // An entry can outlast its object, so the reference is tested first.
    if (object) *object->isListed_ = false;
  }
  all_.clear();
}

PlacedObject* PlacedObjects::Find(const std::string& projectId, const std::string& uid) {
  for (auto* data : ComponentMetaData::WithUID(uid)) {
    auto* object = data->Owner().GetComponent<PlacedObject>();
    if (object && *object->isListed_ && object->ProjectId == projectId) return object;
  }
  return nullptr;
}

void PlacedObjects::AddToScene(PlacedObject& object, const SceneInfoDataPtr& scene) {
  if (scene) {
    auto& owners = object.SceneOwnerFileIds;
    const std::string fileId = scene->SceneInfo ? scene->SceneInfo->fileId : "";
    bool isNew = !fileId.empty() && std::find(owners.begin(), owners.end(), fileId) == owners.end();
    if (isNew) owners.push_back(fileId);
    object.ProjectId = scene->ProjectId;
    if (scene->SceneInfo) {
      // Raised also when the scene already was an owner. Handlers see the new owner and project,
      // but a new object is listed only afterwards.
      Raise(BuildModeEvents::AddCreationToSceneEvent(&object, fileId));
    }
  }
  Add(object);
}

}  // namespace Mokura
