#pragma once
#include "core/Engine.h"
#include "devtools/bench/Placement.h"
#include "engine/physics/PhysicsWorld.h"
#include "interactions/library_objects/ColliderSnapData.h"

namespace Mokura::DevTools {

// Builds with blocks: a click on one puts a copy of another one flush on that face, or on the snap point of
// the clicked triangle. A right click takes a block away.
class testraycast final : public Component {
 public:
  Ref<SceneObject> placeTemplate;         // none: clicks do nothing
  Wired<SceneObject> parentt{"parentt"};  // gets the copies; what keys turn
  bool snap = true;                       // in the middle of the face, not where it was clicked

  void OnUpdate() override;

 private:
  struct SnapPoint {  // in the world
    Vec3 position{0};
    Quaternion rotation = Identity;
  };
  void PlaceOn(const PhysicsHit& hit, const Ray& ray);
  PlacementQuestion Ask(const PhysicsHit& hit) const;
  static std::optional<SnapPoint> FindSnapPoint(const SceneObject& block, const Ray& ray);
};

}  // namespace Mokura::DevTools
