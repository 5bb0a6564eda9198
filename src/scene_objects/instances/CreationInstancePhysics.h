#pragma once
#include "engine/physics/Collider.h"
#include "engine/physics/ContactListener.h"
#include "scene_objects/instances/CreationInstance.h"

namespace _scripts::BuildMode {

// A body that an interaction script made. It tells the script what it touches; projects keep no record of it.
class CreationInstancePhysics : public Mokura::BuildMode::CreationInstance, public ContactListener {
 public:
  void EnableCollider(bool value);
  void OnCollisionEnter(const Contact& contact) override;

 private:
  Ref<Collider> colliderComponent;
};

}  // namespace _scripts::BuildMode
