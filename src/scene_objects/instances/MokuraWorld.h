#pragma once
#include "core/Engine.h"
#include "engine/scene/SceneObject.h"

// The root under which a project's objects live.
class MokuraWorld : public Component {
 public:
  Ref<SceneObject> CreationHolder;  // the parent of the placed objects

  void SetRendererActive(bool active);  // of all below it, also of what is inactive now
  void OnCheckWiring(WiringCheck& check) const override { check.Need("CreationHolder", CreationHolder); }
};
