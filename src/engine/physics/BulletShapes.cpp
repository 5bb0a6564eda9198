/*
 * Turns a collider's description into a Bullet shape in its object's scale. Boxes, spheres and
 * capsules are made directly; a mesh becomes either a convex hull or a scaled view of a hollow
 * mesh, which colliders share and the result keeps alive. A mesh that yields nothing gives an
 * empty result, so callers have to look before they use the shape.
 */
#include "engine/physics/BulletShapes.h"

#include <BulletCollision/CollisionShapes/btScaledBvhTriangleMeshShape.h>
#include <BulletCollision/CollisionShapes/btShapeHull.h>

#include <algorithm>
#include <map>
#include <vector>

namespace Engine {
namespace {

// Bullet keeps pointers to the triangles; the mesh itself may change or go.
struct HollowMesh {
  std::vector<Vec3> positions;
  std::vector<int> indices;
  btTriangleIndexVertexArray triangles;
  std::unique_ptr<btBvhTriangleMeshShape> shape;

  explicit HollowMesh(const Mesh& mesh) : positions(mesh.positions) {
    for (const SubMesh& part : mesh.subMeshes) {
      if (part.topology != MeshTopology::Triangles) continue;
      indices.insert(indices.end(), part.indices.begin(), part.indices.end());
    }
    // Lines or points alone leave no indices, and then there is no shape.
    if (indices.empty()) return;
    btIndexedMesh all;
    all.m_numTriangles = static_cast<int>(indices.size() / 3);
    // Bullet reads straight from the two vectors, so neither may grow or move from here on.
    all.m_triangleIndexBase = reinterpret_cast<const unsigned char*>(indices.data());
    all.m_triangleIndexStride = 3 * sizeof(int);
    all.m_numVertices = static_cast<int>(positions.size());
    all.m_vertexBase = reinterpret_cast<const unsigned char*>(positions.data());
    all.m_vertexStride = sizeof(Vec3);
    triangles.addIndexedMesh(all);
    shape = std::make_unique<btBvhTriangleMeshShape>(&triangles, true);
  }
};

// The search tree of a large mesh is worth sharing. Main thread only.
std::shared_ptr<HollowMesh> SharedHollowMesh(const MeshPtr& mesh) {
  struct Known {
    std::weak_ptr<const Mesh> mesh;
    uint32_t version;
    std::weak_ptr<HollowMesh> hollow;
  };
  static std::map<const Mesh*, Known> all;
  Known& known = all[mesh.get()];
  auto hollow = known.hollow.lock();
  // A later mesh may get the address of one that has gone, so an entry counts only if it belongs
  // to this mesh in its present version.
  if (hollow && known.mesh.lock() == mesh && known.version == mesh->Version()) return hollow;

  hollow = std::make_shared<HollowMesh>(*mesh);
  known = {mesh, mesh->Version(), hollow};
  // The new entry stays, since `hollow` still holds it.
  std::erase_if(all, [](auto& entry) { return entry.second.hollow.expired(); });
  return hollow;
}

std::unique_ptr<btCollisionShape> ConvexShape(const Mesh& mesh, Vec3 scale) {
  btConvexHullShape all;
  // The scale goes into the points, so the finished hull needs none of its own.
  for (Vec3 position : mesh.positions) all.addPoint(ToBullet(position * scale), false);
  all.recalcLocalAabb();
  all.setMargin(0);
  // Bullet looks at every point in each step: of detailed meshes a hull of a few dozen points does.
  constexpr int ManyPoints = 64;
  if (all.getNumPoints() <= ManyPoints) return std::make_unique<btConvexHullShape>(all);
  btShapeHull hull(&all);
  hull.buildHull(0);
  return std::make_unique<btConvexHullShape>(&hull.getVertexPointer()->x(), hull.numVertices());
}

float Radius(const ColliderShape& shape, Vec3 scale) {
  // Scale along a capsule's axis makes it longer, not thicker. Along y, radius 0.5 at scale (1, 5,
  // 2) becomes 2 * 0.5 = 1.
  if (shape.kind == ColliderShape::Kind::Capsule) scale[shape.axis] = 0;
  return std::max({scale.x, scale.y, scale.z}) * shape.size.x;
}

std::unique_ptr<btCollisionShape> CapsuleShape(const ColliderShape& shape, Vec3 scale) {
  float radius = Radius(shape, scale);
  // Bullet counts the height without the round ends: height 2 at scale 5 with radius 1 leaves 10 -
  // 2 = 8. One that is shorter than wide becomes a ball.
  float middle = std::max(0.0f, shape.size.y * scale[shape.axis] - 2 * radius);
  if (shape.axis == 0) return std::make_unique<btCapsuleShapeX>(radius, middle);
  if (shape.axis == 2) return std::make_unique<btCapsuleShapeZ>(radius, middle);
  return std::make_unique<btCapsuleShape>(radius, middle);
}

BulletShape ShapeOfMesh(const ColliderShape& shape, Vec3 scale, bool mayBeHollow) {
  if (!shape.mesh || shape.mesh->positions.empty()) return {};
  if (shape.isConvex || !mayBeHollow) return {ConvexShape(*shape.mesh, scale), nullptr};
  auto hollow = SharedHollowMesh(shape.mesh);
  if (!hollow->shape) return {};
  return {std::make_unique<btScaledBvhTriangleMeshShape>(hollow->shape.get(), ToBullet(scale)), hollow};
}

}  // namespace

BulletShape MakeBulletShape(const ColliderShape& shape, Vec3 scale, bool mayBeHollow) {
  // A mesh keeps the sign of its scale, as mirroring changes it. The other kinds look the same
  // mirrored.
  if (shape.kind == ColliderShape::Kind::Mesh) return ShapeOfMesh(shape, scale, mayBeHollow);
  constexpr float Thinnest = 1e-4f;
  scale = glm::abs(scale);
  switch (shape.kind) {
    case ColliderShape::Kind::Sphere:
      return {std::make_unique<btSphereShape>(std::max(Thinnest, Radius(shape, scale))), nullptr};
    case ColliderShape::Kind::Capsule:
      return {CapsuleShape(shape, scale), nullptr};
    default:
      break;
  }
  // A flat box still gets some thickness: size (2, 0, 2) at scale 1 becomes halves of (1, 0.0001,
  // 1).
  Vec3 halfSize = glm::max(glm::abs(shape.size) * scale * 0.5f, Vec3(Thinnest));
  return {std::make_unique<btBoxShape>(ToBullet(halfSize)), nullptr};
}

}  // namespace Engine
