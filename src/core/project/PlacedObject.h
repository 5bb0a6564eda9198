#pragma once
#include <string>
#include <vector>

#include "core/project/SceneInfoData.h"
#include "engine/events/Subscription.h"
#include "engine/scene/SceneObject.h"

namespace Mokura {

// What the project model knows of a live object in the world. Creation instances are the only ones.
class PlacedObject {
 public:
  std::vector<std::string> SceneOwnerFileIds;  // the scenes that hold the object; it ends with the last one
  std::string ProjectId;

  virtual ~PlacedObject() = default;
  SceneObject& GetSceneObject();
  virtual std::string GetUID() = 0;  // of its metadata
  // Writes the object's state into the scene, and what all scenes share into its other scenes.
  virtual void UpdateSceneData(const SceneInfoDataPtr& scene) = 0;
  // Brings the object to the state that `scene` has recorded for it.
  virtual void UpdateObjectProperties(const SceneInfoDataPtr& previousScene, const SceneInfoDataPtr& scene,
                                      bool isImmediate) = 0;
  virtual void FadeObjectVisible(bool isImmediate) = 0;
  // For a picture: the object is seen as in that scene until the handle ends, and nothing is written.
  virtual Subscription PoseFor(const SceneInfoDataPtr& scene) = 0;

 private:
  friend class PlacedObjects;
  PerLife<bool> isListed_;
};

// All placed objects of the process, in the order of registration; each is listed once.
class PlacedObjects {
 public:
  static const std::vector<Ref<PlacedObject>>& All() { return all_; }
  static void Add(PlacedObject& object);
  static void Remove(PlacedObject& object);
  static void Clear();
  // A project and its copy, which may be open too, have the same uids.
  static PlacedObject* Find(const std::string& projectId, const std::string& uid);
  // Registers the object and makes the scene one of its owners. Without a scene it is only registered.
  static void AddToScene(PlacedObject& object, const SceneInfoDataPtr& scene);

 private:
  inline static std::vector<Ref<PlacedObject>> all_;
};

}  // namespace Mokura
