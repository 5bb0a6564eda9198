#pragma once
#include <string>
#include <vector>

#include "engine/base/Logger.h"
#include "scene_objects/instances/CreationInstance.h"

namespace Mokura {

// Gives objects their creation instance and a place in a project's scenes, and knows all that have one.
class SceneObjectCreationExtension {
 public:
  // Without a scene the object is only registered.
  template <class T>
  static T& AddCreationToScene(T& creation, const SceneInfoDataPtr& scene) {
    PlacedObjects::AddToScene(creation, scene);
    return creation;
  }
  // Adds the instance when the object has none of that kind.
  template <class T>
  static T& AddCreationToScene(SceneObject& object, const SceneInfoDataPtr& scene,
                               SceneProjectDataManager& dataManager) {
    T* creation = object.GetComponent<T>();
    if (!creation) {
      creation = &object.AddComponent<T>();
      creation->Init(dataManager);
    }
    return AddCreationToScene(*creation, scene);
  }
  template <class T>
  static T& AddCreationToSceneFileId(T& creation, const std::string& sceneFileId,
                                     const SceneProjectDataManager& dataManager) {
    if (SceneInfoDataPtr scene = dataManager.GetSceneByFileId(sceneFileId)) {
      return AddCreationToScene(creation, scene);
    }
    Logger::Error("No scene with id " + sceneFileId);
    return creation;
  }

  static std::vector<CreationInstance*> GetCreationInstances();  // in the order of registration
  static void RemoveCreationInstance(CreationInstance& instance) { PlacedObjects::Remove(instance); }
  static void ClearCreationInstances() { PlacedObjects::Clear(); }

  // Writes every object's state into the scene that is shown.
  static void UpdateCurrentSceneData(const SceneProjectDataManager& dataManager);

  // Whether an object in the world was made from that catalogue item or package.
  static bool IsObjectUsed(const std::string& originalObjectId);
  static bool IsObjectUsed(const CreationInstance& creation);
};

}  // namespace Mokura
