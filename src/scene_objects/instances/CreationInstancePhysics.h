#pragma once
#include "engine/physics/Collider.h"
#include "engine/physics/ContactListener.h"
#include "scene_objects/instances/CreationInstance.h"

namespace Mokura {

// A body that an interaction script made. It tells the script what it touches; projects keep no record of it.
class CreationInstancePhysics : public CreationInstance, public ContactListener {
 public:
  void EnableCollider(bool value);
  void OnCollisionEnter(const Contact& contact) override;

 private:
  Ref<Collider> colliderComponent;
};

}  // namespace Mokura
