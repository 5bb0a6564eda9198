#pragma once
#include "core/Engine.h"
#include "engine/math/Geometry.h"
#include "engine/scene/SceneObject.h"

namespace Mokura {

// What counts for whoever asks what lies under a finger.
struct TouchRule {
  enum Surface {
    Mesh,           // the placed object whose mesh is nearest, unless it is hidden
    BoxedMesh,      // what has a box around the nearest mesh
    Collider,       // whose collider is nearest
    SolidCollider,  // the same, through triggers
  };
  Surface surface = Mesh;
  uint32_t layers = Layer::All;  // of the surface and of the object
};

// The answer, for all who ask; null when it isn't for them. What isn't in the open scene is in nobody's way,
// nor is the ground.
SceneObject* PlacedObjectAt(const Ray& ray, TouchRule rule);

// The placed object that a mesh or a collider belongs to; null when it is hidden or on another layer.
SceneObject* PlacedObjectOf(SceneObject& part, uint32_t layers);

}  // namespace Mokura
