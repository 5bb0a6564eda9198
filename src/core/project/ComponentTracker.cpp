/*
 * Follows the bus events for created, deleted and ready objects. Every announced object is listed;
 * those with metadata also get a turn, by which a lookup by uid decides between several bearers.
 */
#include "core/project/ComponentTracker.h"

#include <algorithm>

#include "core/events/EventManager.h"
#include "core/project/ComponentMetaData.h"
#include "core/project/PlacedObject.h"

namespace Mokura {

void ComponentTracker::OnComponentCreated() {
  // The event type is deduced from the method's parameter, so changing a signature changes what is
  // heard.
  Listen(*this, &ComponentTracker::OnObjectCreated);
  Listen(*this, &ComponentTracker::OnObjectDeleted);
  Listen(*this, &ComponentTracker::OnObjectsReady);
}

SceneObject* ComponentTracker::GetObjectByUID(const std::string& uid) const {
  SceneObject* first = nullptr;
  int firstTurn = 0;
  for (ComponentMetaData* data : ComponentMetaData::WithUID(uid)) {
    auto known = metaDataDict_.find(data->Owner().InstanceId());
    // The directory is ordered by when the uid was received, not by announcement, so the lowest
    // turn is sought: of turns 4 and 2, the object with 2 wins. Objects that were never announced
    // here are skipped.
    if (known == metaDataDict_.end() || (first && known->second > firstTurn)) continue;
    first = &data->Owner();
    firstTurn = known->second;
  }
  return first;
}

void ComponentTracker::OnObjectCreated(const BuildModeEvents::CreateObjectEvent& event) {
  SceneObject& object = *event.Target;
  createdComponents_.emplace_back(object);
  if (!object.GetComponent<ComponentMetaData>()) return;
  // A repeated announcement keeps the first turn and raises nothing; the number it uses up only
  // leaves a gap.
  if (metaDataDict_.try_emplace(object.InstanceId(), nextTurn_++).second) OnCreate.Raise(object);
}

void ComponentTracker::OnObjectDeleted(const BuildModeEvents::DeleteObjectEvent& event) {
  SceneObject& object = event.Target->GetSceneObject();
  auto listed = std::find(createdComponents_.begin(), createdComponents_.end(), &object);
  if (listed != createdComponents_.end()) createdComponents_.erase(listed);
  // Forgotten before OnDelete is raised, so its subscribers no longer find the object by uid.
  metaDataDict_.erase(object.InstanceId());
  OnDelete.Raise(object);
}

// Objects wait on a layer that no camera shows until their project is complete.
void ComponentTracker::OnObjectsReady(const BuildModeEvents::ObjectReadyToShow&) {
  for (auto& object : createdComponents_) {
    // Listed objects may be gone, so the null test comes first. Objects already on another layer
    // keep it.
    if (!object || object->GetLayer() != Layer::TempLayer || object->Tag() == "hidden") continue;
    bool isAnnotation = object->Name().find("AnnotationPointTemplate") != std::string::npos;
    object->SetLayerRecursively(isAnnotation ? Layer::Annotation : Layer::Default);
  }
}

}  // namespace Mokura
