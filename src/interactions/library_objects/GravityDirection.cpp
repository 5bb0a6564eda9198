/*
 * Points the gravity of the whole physics world against the given direction: an up of (0, 1, 0)
 * gives (0, -9.81, 0). It is set again on each update, so turning the object turns the fall.
 */
#include "interactions/library_objects/GravityDirection.h"

#include "engine/physics/PhysicsWorld.h"
#include "engine/scene/App.h"

namespace Mokura::Interactions {

void GravityDirection::Pull(Vec3 up) {
  constexpr float acceleration = 9.81f;
  GetApp().Service<PhysicsWorld>().SetGravity(up * -acceleration);
}

}  // namespace Mokura::Interactions
