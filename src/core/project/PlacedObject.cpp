#include "core/project/PlacedObject.h"

#include <algorithm>

namespace Mokura::BuildMode {

void PlacedObjects::Add(PlacedObject& object) {
  Ref<PlacedObject> added(object);
  if (std::find(all_.begin(), all_.end(), added) == all_.end()) all_.push_back(added);
}

void PlacedObjects::Remove(const PlacedObject& object) {
  std::erase_if(all_, [&](auto& other) { return other == &object; });
}

void PlacedObjects::AddToScene(PlacedObject& object, const SimpleBuildMode::SceneInfoDataPtr& scene) {
  if (scene) {
    auto& owners = object.SceneOwnerFileIds;
    const std::string fileId = scene->SceneInfo ? scene->SceneInfo->fileId : "";
    if (!fileId.empty() && std::find(owners.begin(), owners.end(), fileId) == owners.end())
      owners.push_back(fileId);
    object.ProjectId = scene->ProjectId;
  }
  Add(object);
}

PlacedObject* PlacedObjects::Find(const std::string& uid) {
  for (auto& object : all_) {
    if (object && object->GetUID() == uid) return object.Get();
  }
  return nullptr;
}

}  // namespace Mokura::BuildMode
