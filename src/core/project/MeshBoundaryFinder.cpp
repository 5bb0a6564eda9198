/*
 * Measures objects from their meshes or box colliders and fits colliders around them. Points are
 * brought into world space first and then gathered, so rotation and scale are already in the
 * results. BoundaryData keeps whole points, not just the extreme coordinates.
 */
#include "core/project/MeshBoundaryFinder.h"

#include "engine/render/MeshRenderer.h"
#include "engine/render/SkinnedMeshRenderer.h"

namespace Mokura {

void MeshBoundaryFinder::BoundaryData::Add(Vec3 point) {
  // The first point fills all six places, so zeros never take part in the comparisons. With
  // (1,0,0) and then (1,5,0), `left` stays the first point and `right` becomes the second.
  if (isEmpty_) left = bottom = front = point;
  if (isEmpty_) right = top = back = point;
  isEmpty_ = false;
  if (point.x < left.x) left = point;
  if (point.y < bottom.y) bottom = point;
  if (point.z < front.z) front = point;
  if (point.x >= right.x) right = point;
  if (point.y >= top.y) top = point;
  if (point.z >= back.z) back = point;
}

// On an empty one the zeros move too, but the next Add still overwrites them.
void MeshBoundaryFinder::BoundaryData::Translate(Vec3 movement) {
  for (Vec3* point : {&left, &right, &top, &bottom, &front, &back}) *point += movement;
}

std::optional<MeshBoundaryFinder::BoundaryData> MeshBoundaryFinder::CalculateBoundaries(
    const SceneObject* object, Pose pose) {
  if (!object) return std::nullopt;
  BoundaryData boundaries;
  auto add = [&](const Renderer& renderer, const Mesh* mesh) {
    if (!mesh) return;
    const Matrix4& toWorld = renderer.Owner().LocalToWorld();
    for (Vec3 point : mesh->positions) boundaries.Add(TransformPoint(toWorld, point));
  };
  for (auto* still : object->GetComponentsInChildren<MeshRenderer>()) add(*still, still->mesh.get());
  for (auto* skin : object->GetComponentsInChildren<SkinnedMeshRenderer>()) {
    // The mesh is checked before PosedMesh is asked for, so a skin without one is passed over by
    // `add`.
    add(*skin, pose == Pose::Present && skin->mesh ? &skin->PosedMesh() : skin->mesh.get());
  }
  return boundaries;
}

MeshBoundaryFinder::BoundaryData MeshBoundaryFinder::CalculateColliderBoundaries(const SceneObject& object) {
  constexpr Vec3 corners[] = {{-1, -1, -1}, {1, -1, -1}, {-1, 1, -1}, {-1, -1, 1},
                              {1, 1, -1},   {1, -1, 1},  {-1, 1, 1},  {1, 1, 1}};
  BoundaryData boundaries;
  for (BoxCollider* box : object.GetComponents<BoxCollider>()) {
    // Half the size leads from the center to a corner: size (2,4,6) and corner (1,-1,1) give the
    // offset (1,-2,3).
    for (Vec3 corner : corners) boundaries.Add(object.ToWorld(box->center + corner * box->size * 0.5f));
  }
  return boundaries;
}

void MeshBoundaryFinder::AddCollidersToChildMeshes(SceneObject& object, BoxCollider* collider) {
  Bounds bounds;
  // Without renderers this single point leaves a box of size zero at the object.
  bounds.Add(object.Position());
  for (Renderer* renderer : object.GetComponentsInChildren<Renderer>()) bounds.Add(renderer->WorldBounds());
  BoxCollider& fitted = collider ? *collider : object.GetOrAddComponent<BoxCollider>();
  fitted.center = bounds.Center() - object.Position();
  fitted.size = bounds.Size();
}

std::vector<Vec3> MeshBoundaryFinder::GetVertices(const SceneObject& object) {
  constexpr size_t most = 2000;
  std::vector<Vec3> vertices;
  for (SkinnedMeshRenderer* skin : object.GetComponentsInChildren<SkinnedMeshRenderer>()) {
    for (Vec3 point : skin->PosedMesh().positions) {
      // The limit is for all skins together, so the first ones can use it up.
      if (vertices.size() == most) return vertices;
      vertices.push_back(skin->Owner().ToWorld(point));
    }
  }
  return vertices;
}

}  // namespace Mokura
