/*
 * Answers questions about the registered objects by walking the list in PlacedObjects, and has
 * each creation instance write itself into the current scene.
 */
#include "scene_objects/instances/SceneObjectCreationExtension.h"

#include <algorithm>

namespace Mokura {

std::vector<CreationInstance*> SceneObjectCreationExtension::GetCreationInstances() {
  std::vector<CreationInstance*> instances;
  for (auto& object : PlacedObjects::All()) {
    // Registered objects of other kinds are passed over.
    if (auto* instance = dynamic_cast<CreationInstance*>(object.Get())) instances.push_back(instance);
  }
  return instances;
}

void SceneObjectCreationExtension::UpdateCurrentSceneData(const SceneProjectDataManager& dataManager) {
  auto project = dataManager.GetProjectScene();
  SceneInfoDataPtr scene = project ? project->CurrentScene() : nullptr;
  // With no project or no current scene, nothing is written.
  if (!scene) return;
  for (CreationInstance* instance : GetCreationInstances()) instance->UpdateSceneData(scene);
}

bool SceneObjectCreationExtension::IsObjectUsed(const std::string& originalObjectId) {
  auto instances = GetCreationInstances();
  return std::any_of(instances.begin(), instances.end(), [&](CreationInstance* instance) {
    auto* data = instance->GetComponentMetaData();
    return data && data->metaData.originalName == originalObjectId;
  });
}

bool SceneObjectCreationExtension::IsObjectUsed(const CreationInstance& creation) {
  auto& all = PlacedObjects::All();
  // Looks for this very instance by address; the cast to PlacedObject makes the pointer comparable
  // with the list's entries.
  return std::find(all.begin(), all.end(), static_cast<const PlacedObject*>(&creation)) != all.end();
}

}  // namespace Mokura
