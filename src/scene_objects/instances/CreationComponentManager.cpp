/*
 * Does the work that all kinds of placed objects share. `CreateFrom` makes a single new object: it
 * places, sets up, measures, records and announces it. For records, the loop asks `FindLoaded`
 * first, passes a newly built object to `AddLoaded`, and ends with `JoinScene`.
 * `loadDataUniqueObjects` ties the scenes together: what one has added, the next finds by its uid,
 * until the map is cleared for another project.
 */
#include "scene_objects/instances/CreationComponentManager.h"

#include <cstdio>

#include "core/events/BuildModeEvents.h"
#include "core/events/ProjectEvents.h"
#include "core/project/MeshBoundaryFinder.h"
#include "engine/scene/App.h"
#include "scene_objects/instances/Placement.h"

namespace Mokura {

SceneObject& CreationComponentManager::CreateFrom(const SceneObject& objectTemplate, SceneObject* parent,
                                                  const ImportSettings& settings) {
  SceneObject& object = Instantiate(objectTemplate, parent);
  object.SetActive(true);
  object.SetLayerRecursively(Layer::Default);  // packages wait on a layer that nobody sees
  object.SetPosition(settings.Position);
  object.SetEulerAngles(object.EulerAngles() + Up * settings.Turn);
  SetUpNew(object);
  if (settings.CalculateColliderBoundaries && standsOnGround && object.GetComponent<BoxCollider>()) {
    // Measured after `SetUpNew`, which may change the object. With `Position.y` at 2 and the foot
    // at 1.5, it rises by 0.5.
    float foot = MeshBoundaryFinder::CalculateColliderBoundaries(object).bottom.y;
    object.Translate(Up * (settings.Position.y - foot), true);
  }
  if (!settings.SceneFileId.empty()) {
    auto& data = object.GetOrAddComponent<ComponentMetaData>();
    if (settings.MetaData) {
      data.SetMetaData(*settings.MetaData);
    } else {
      data.metaData.aliasName = object.Name();
      data.GenerateNewUID();
    }
    SceneInfoDataPtr scene = dataManager->GetSceneByFileId(settings.SceneFileId);
    AddInstance(object, scene).OnUpdateTargetScene(scene);
  }
  AnnounceNew(object);
  return object;
}

SceneObject* CreationComponentManager::FindLoaded(const Instantiable& record,
                                                  const LoadSettings& settings) const {
  // Records without a uid can't be matched, so each of them gets its own object.
  if (!settings.loadUniqueData || record.uid.empty()) return nullptr;
  auto found = loadDataUniqueObjects.find(record.uid);
  return found == loadDataUniqueObjects.end() ? nullptr : found->second.Get();
}

void CreationComponentManager::AddLoaded(SceneObject& object, const Instantiable& record,
                                         const LoadSettings& settings) {
  // The layer comes before the activation, so that the object isn't seen in between.
  object.SetLayerRecursively(Layer::TempLayer);
  object.SetActive(true);
  Place(object, record);
  auto& data = object.GetOrAddComponent<ComponentMetaData>();
  data.metaData.aliasName = record.aliasName;
  data.metaData.uid = record.uid;
  if (settings.loadUniqueData) loadDataUniqueObjects[record.uid] = object;
}

void CreationComponentManager::Place(SceneObject& object, const Instantiable& record) {
  Placement(record).ApplyTo(object);
}

void CreationComponentManager::JoinScene(SceneObject& object, bool isNew, const LoadSettings& settings) {
  if (settings.scene) {
    CreationInstance& instance = AddInstance(object, settings.scene);
    // An object found by its uid joins a further scene with another `AddInstance`, but only a new
    // one has to wait.
    if (isNew) instance.WaitForScene();
  }
  AnnounceLoaded(object);
}

void CreationComponentManager::AnnounceLoaded(SceneObject& object) {
  Raise(BuildModeEvents::CreateObjectEvent(&object));
}

void CreationComponentManager::ReportProgress(size_t index, size_t count) const {
  if (progressShare > 0) {
    // Stays below the share, as the index starts at 0: with 0.7 and ten records the last report is
    // 0.63.
    Raise(ProjectEvents::PlacingObjectFinished(progressShare * index / count));
  }
}

std::string CreationComponentManager::Numbered(const std::string& name, size_t number) {
  char digits[24];
  // Three digits at least, not at most: 1234 stays 1234.
  std::snprintf(digits, sizeof digits, "%03zu", number);
  return name + digits;
}

}  // namespace Mokura
