/*
 * Gives the camera a trigger sphere on a kinematic body, so colliders can notice it while physics
 * leaves its movement to others.
 */
#include "viewer/environment/ViewerBody.h"

#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"

namespace Mokura::Viewer {

void AddViewerBody(Camera& camera, float radius) {
  SceneObject& eye = camera.Owner();
  eye.SetLayer(Layer::Tools);
  eye.AddComponent<RigidBody>().isKinematic = true;
  auto& sphere = eye.AddComponent<SphereCollider>();
  sphere.radius = radius;
  sphere.isTrigger = true;
}

}  // namespace Mokura::Viewer
