/*
 * Merges the meshes of an object and its children into one, which the object then draws and
 * collides with. CombineMesh removes the old collider, has Append gather each part in the object's
 * own space, hides the children it took them from and finally destroys the given block. The result
 * has a single submesh and so a single material, the first one found.
 */
#include "interactions/machines/MeshCombiner.h"

#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/App.h"

namespace Mokura::Interactions {

namespace {

void Append(Mesh& whole, const Mesh& part, const Matrix4& place) {
  // A part's indices count from 0, so they are shifted by the vertices already there: after 24
  // vertices, index 3 becomes 27.
  uint32_t first = static_cast<uint32_t>(whole.positions.size());
  for (Vec3 position : part.positions) whole.positions.push_back(TransformPoint(place, position));
  whole.uvs.insert(whole.uvs.end(), part.uvs.begin(), part.uvs.end());
  // Fills up the UVs of a part that has too few, or those of the next part would land on the wrong
  // vertices.
  whole.uvs.resize(whole.positions.size());
  // A negative determinant means that the place mirrors the part, which reverses the winding of
  // its triangles. Swapping two corners of each turns the faces outwards again.
  bool isMirrored = glm::determinant(place) < 0;
  for (const SubMesh& subMesh : part.subMeshes) {
    std::vector<uint32_t>& indices = whole.subMeshes[0].indices;
    size_t start = indices.size();
    for (uint32_t index : subMesh.indices) indices.push_back(first + index);
    for (size_t i = start; isMirrored && i + 2 < indices.size(); i += 3)
      std::swap(indices[i], indices[i + 1]);
  }
}

}  // namespace

void MeshCombiner::CombineMesh(SceneObject* block) {
  SceneObject& object = Owner();
  if (auto* collider = object.GetComponent<MeshCollider>()) Destroy(*collider);
  auto whole = std::make_shared<Mesh>();
  whole->name = object.Name();
  whole->subMeshes.resize(1);
  MaterialPtr material;
  // Part vertices go from their own space to the world and from there into the object's, so the
  // mesh fits wherever the object stands.
  Matrix4 toObject = object.WorldToLocal();
  for (MeshRenderer* renderer : object.GetComponentsInChildren<MeshRenderer>()) {
    if (!renderer->mesh) continue;
    Append(*whole, *renderer->mesh, toObject * renderer->Owner().LocalToWorld());
    if (!material && !renderer->materials.empty()) material = renderer->materials[0];
    if (&renderer->Owner() != &object) renderer->Owner().SetActive(false);
  }
  whole->RecalculateNormals();
  whole->MarkChanged();

  auto& looks = object.GetOrAddComponent<MeshRenderer>();
  looks.mesh = whole;
  looks.materials = {material};
  object.AddComponent<MeshCollider>().mesh = whole;
  if (!object.GetComponent<RigidBody>()) object.AddComponent<RigidBody>().isKinematic = true;
  // Each call adds 1, so the body grows heavier with every block that is merged in.
  object.GetComponent<RigidBody>()->mass += 1;
  object.SetActive(true);
  // Comes last, because the block's meshes are read above; the comparison keeps the object from
  // destroying itself.
  if (block && block != &object) Destroy(*block);
}

}  // namespace Mokura::Interactions
