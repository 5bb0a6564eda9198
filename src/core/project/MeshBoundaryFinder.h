#pragma once
#include <optional>
#include <vector>

#include "core/Engine.h"
#include "engine/physics/Collider.h"
#include "engine/scene/SceneObject.h"

namespace Mokura {

// Measures placed objects in the world.
class MeshBoundaryFinder {
 public:
  // The outermost points of an object; all zero while there are none.
  struct BoundaryData {
    Vec3 left{0}, right{0};  // smallest and largest x
    Vec3 top{0}, bottom{0};  // largest and smallest y
    Vec3 front{0}, back{0};  // smallest and largest z

    // Among equally far points the first one is left, bottom and front, and the last one right, top and back.
    void Add(Vec3 point);
    void Translate(Vec3 movement);

   private:
    bool isEmpty_ = true;
  };

  enum class Pose { Rest, Present };  // in which skinned meshes are measured

  // Of all active meshes of the object and its children. None for no object.
  static std::optional<BoundaryData> CalculateBoundaries(const SceneObject* object, Pose pose = Pose::Rest);
  // Of the box colliders on the object itself.
  static BoundaryData CalculateColliderBoundaries(const SceneObject& object);
  // Fits a box around the object's position and all its active renderers: the given one, else the object's
  // own, which is added when there is none. The box takes no account of the object's rotation and scale.
  static void AddCollidersToChildMeshes(SceneObject& object, BoxCollider* collider = nullptr);
  // At most 2000 points of the skinned meshes as they stand now.
  static std::vector<Vec3> GetVertices(const SceneObject& object);
};

}  // namespace Mokura
