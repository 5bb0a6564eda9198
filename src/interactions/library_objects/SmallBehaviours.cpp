/*
 * Holds the longer methods of the small components: reactions to a place in AR, steady motion,
 * gravity and the jump out of a volume.
 */
#include "interactions/library_objects/SmallBehaviours.h"

#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/render/Camera.h"
#include "engine/scene/App.h"
#include "interactions/library_objects/LiveReferences.h"

namespace Mokura::Interactions {

void ShowObjectOnPlaceAR::OnPlaced(const AREvents::ARPlaceObjectEvent&) {
  SetAllActive(activeObject, activeObj);
}

void ViewCameraPlaceAR::OnPlaced(const AREvents::ARPlaceObjectEvent&) {
  if (Camera* camera = Camera::Main(GetApp())) Owner().LookAt(camera->Owner().Position());
}

void SimpleRotation::OnUpdate() {
  float angle = angularVelocity * GetApp().Time().Delta();
  // The new turn stands on the left, so it is about the parent's axis, however the object is
  // tilted. At 10 degrees per second, a frame of 0.02 seconds adds 0.2 degrees.
  Owner().SetLocalRotation(FromEuler({0, angle, 0}) * Owner().LocalRotation());
}

void ConstantMoving::Move() {
  Vec3 target =
      targetPosition + randomOffset * Vec3(RandomBetween(0, 1), RandomBetween(0, 1), RandomBetween(0, 1));
  moveTween =
      Tween::LocalPosition(Owner(), target, duration).SetEase(tweenEase).OnComplete([self = Ref(*this)] {
        if (self) self->Move();
      });
}

// Sets the gravity of the whole physics world, not of one object; an `up` of (0, 1, 0) gives (0,
// -9.81, 0).
void GravityDirection::Pull(Vec3 up) {
  constexpr float acceleration = 9.81f;
  GetApp().Service<PhysicsWorld>().SetGravity(up * -acceleration);
}

void BoundingBox::OnTriggerExit(Collider& other) {
  if (other.Owner().Name() == "BoundingBox") Owner().SetPosition(Owner().Position() * 5.0f);
}

}  // namespace Mokura::Interactions
