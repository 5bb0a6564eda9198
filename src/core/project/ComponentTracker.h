#pragma once
#include <cstdint>
#include <string>
#include <unordered_map>
#include <vector>

#include "core/Engine.h"
#include "core/events/BuildModeEvents.h"
#include "engine/events/Signal.h"
#include "engine/scene/SceneObject.h"

namespace Mokura {

// Knows the objects that were placed in its app scene and finds them by uid, as undo records and scripts name
// them.
class ComponentTracker : public Component {
 public:
  Signal<SceneObject&> OnCreate, OnDelete;

  SceneObject* GetObjectByUID(const std::string& uid) const;  // the one that was announced first
  // All that were announced, also those without metadata; some may have gone.
  const std::vector<Ref<SceneObject>>& CreatedComponents() const { return createdComponents_; }

  void OnComponentCreated() override;

 private:
  void OnObjectCreated(const BuildModeEvents::CreateObjectEvent& event);
  void OnObjectDeleted(const BuildModeEvents::DeleteObjectEvent& event);
  void OnObjectsReady(const BuildModeEvents::ObjectReadyToShow& event);

  std::vector<Ref<SceneObject>> createdComponents_;
  std::unordered_map<uint64_t, int> metaDataDict_;  // instance id of each object with metadata: its turn
  int nextTurn_ = 0;
};

}  // namespace Mokura
