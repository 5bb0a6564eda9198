#pragma once
#include "core/Engine.h"
#include "engine/physics/ContactListener.h"
#include "engine/scene/SceneObject.h"

namespace Mokura::Interactions {

// Jumps outwards when it leaves the volume named "BoundingBox".
class BoundingBox final : public Component, public ContactListener {
 public:
  void OnTriggerExit(Collider& other) override;
};

}  // namespace Mokura::Interactions
