/*
 * Poses a mesh by its shapes and bones on the processor and keeps the result until something
 * changes. PrepareFor renews the kept copy and the boxes of the bones when the source mesh or its
 * version differs, so it comes before any use of them. PosedMesh then adds the shapes to the rest
 * pose and moves the vertices by the bone matrices, while WorldBounds only moves the boxes.
 * Collect hands both to CollectMesh, whose items point to the kept copy.
 */
#include "engine/render/SkinnedMeshRenderer.h"

#include <cmath>

namespace Engine {
namespace {

constexpr float LeastWeight = 1e-5f;

// Without bones the whole mesh counts as moved by one.
std::vector<Bounds> BoundsOfBones(const Mesh& mesh) {
  // One box for each bone, around the rest positions of the vertices it has a weight in.
  std::vector<Bounds> bounds(std::max<size_t>(mesh.bindPoses.size(), 1));
  auto add = [&](size_t vertex, Vec3 position) {
    if (mesh.bindPoses.empty()) return bounds[0].Add(position);
    if (vertex >= mesh.boneWeights.size()) return;
    const BoneWeights& weights = mesh.boneWeights[vertex];
    for (int k = 0; k < 4; ++k) {
      if (std::abs(weights.weights[k]) > LeastWeight && weights.bones[k] < bounds.size()) {
        bounds[weights.bones[k]].Add(position);
      }
    }
  };
  for (size_t i = 0; i < mesh.positions.size(); ++i) add(i, mesh.positions[i]);
  // The boxes also take in where each shape alone would put its vertices at weight 1.
  for (const MeshShape& shape : mesh.shapes) {
    for (size_t i = 0; i < shape.vertices.size(); ++i) {
      add(shape.vertices[i], mesh.positions[shape.vertices[i]] + shape.positions[i]);
    }
  }
  return bounds;
}

// The rest pose with its shapes.
void Form(const Mesh& rest, const std::vector<float>& weights, Mesh& posed) {
  // Starts from the rest pose each time, or shapes and bone movements would pile up from one pose
  // to the next.
  posed.positions = rest.positions;
  posed.normals = rest.normals;
  posed.tangents = rest.tangents;
  bool hasNormals = rest.normals.size() == rest.positions.size();
  for (size_t k = 0; k < std::min(weights.size(), rest.shapes.size()); ++k) {
    const MeshShape& shape = rest.shapes[k];
    float weight = weights[k];
    if (std::abs(weight) <= LeastWeight) continue;
    for (size_t i = 0; i < shape.vertices.size(); ++i) {
      posed.positions[shape.vertices[i]] += shape.positions[i] * weight;
      if (hasNormals) posed.normals[shape.vertices[i]] += shape.normals[i] * weight;
    }
  }
}

Matrix4 Blend(const BoneWeights& weights, const std::vector<Matrix4>& bones) {
  // The weights are used as they are, not brought to a sum of 1. With 0.75 and 0.25 the vertex
  // lands a quarter of the way from the first bone's place for it to the second's.
  Matrix4 blended(0);
  for (int k = 0; k < 4; ++k) {
    float weight = weights.weights[k];
    if (std::abs(weight) <= LeastWeight || weights.bones[k] >= bones.size()) continue;
    const Matrix4& bone = bones[weights.bones[k]];
    for (int column = 0; column < 4; ++column) blended[column] += bone[column] * weight;
  }
  return blended;
}

void Move(const std::vector<Matrix4>& bones, Mesh& posed) {
  bool hasNormals = posed.normals.size() == posed.positions.size();
  bool hasTangents = posed.tangents.size() == posed.positions.size();
  for (size_t i = 0; i < posed.positions.size(); ++i) {
    Matrix4 matrix = i < posed.boneWeights.size() ? Blend(posed.boneWeights[i], bones) : Matrix4(0);
    posed.positions[i] = Vec3(matrix * Vec4(posed.positions[i], 1));
    // The 0 leaves out the matrix's translation, as directions only turn and scale. For tangents
    // the fourth number is no direction and is kept.
    if (hasNormals) posed.normals[i] = Vec3(matrix * Vec4(posed.normals[i], 0));
    if (hasTangents)
      posed.tangents[i] = Vec4(Vec3(matrix * Vec4(Vec3(posed.tangents[i]), 0)), posed.tangents[i].w);
  }
}

}  // namespace

std::vector<Matrix4> SkinnedMeshRenderer::BoneMatrices() const {
  Matrix4 toLocal = Owner().WorldToLocal();
  std::vector<Matrix4> matrices;
  matrices.reserve(mesh->bindPoses.size());
  for (size_t i = 0; i < mesh->bindPoses.size(); ++i) {
    const SceneObject* bone = i < bones.size() ? bones[i].Get() : nullptr;
    // Read from the right: from the mesh's rest pose into the bone's space, out to the world, then
    // into this object's space. Vertices of a missing bone stay as in the rest pose.
    matrices.push_back(bone ? toLocal * bone->LocalToWorld() * mesh->bindPoses[i] : Matrix4(1));
  }
  return matrices;
}

void SkinnedMeshRenderer::PrepareFor(const Mesh& source) const {
  Pose& pose = *pose_;
  if (pose.source == &source && pose.sourceVersion == source.Version()) return;
  // The empty matrices and weights make the next PosedMesh pose a mesh with bones anew. Without
  // bones and shape weights the fresh copy is already right.
  pose = {&source, source.Version(), BoundsOfBones(source), {}, {}, std::make_shared<Mesh>(source)};
  // Form reads the shapes from the source, so the copy needs none.
  pose.mesh->shapes.clear();
  pose.mesh->MarkChanged();
}

const Mesh& SkinnedMeshRenderer::PosedMesh() const {
  static const Mesh nothing;
  if (!mesh) return nothing;
  PrepareFor(*mesh);
  Pose& pose = *pose_;
  auto matrices = BoneMatrices();
  // While neither bones nor weights change, further calls return the same mesh without touching a
  // vertex. Moving the object together with its bones hardly matters either, as the matrices are
  // relative to it.
  if (matrices != pose.boneMatrices || shapeWeights != pose.shapeWeights) {
    Form(*mesh, shapeWeights, *pose.mesh);
    if (!matrices.empty()) Move(matrices, *pose.mesh);
    pose.mesh->MarkMoved();
    pose.boneMatrices = std::move(matrices);
    pose.shapeWeights = shapeWeights;
  }
  return *pose.mesh;
}

Bounds SkinnedMeshRenderer::WorldBounds() const {
  if (!mesh) return {};
  PrepareFor(*mesh);
  Bounds bounds;
  auto matrices = BoneMatrices();
  // Stands for the single box that BoundsOfBones makes for a mesh without bones.
  if (matrices.empty()) matrices.emplace_back(1);
  for (size_t i = 0; i < matrices.size(); ++i) {
    // A vertex blended with positive weights that sum to 1 lies between the places its bones give
    // it, so the boxes together hold it. They may be larger than the posed mesh.
    bounds.Add((*pose_).boneBounds[i].Transformed(matrices[i]));
  }
  return bounds.Transformed(Owner().LocalToWorld());
}

void SkinnedMeshRenderer::Collect(const ViewPoint&, std::vector<DrawItem>& items) {
  if (mesh) CollectMesh(PosedMesh(), Owner().LocalToWorld(), WorldBounds(), items);
}

}  // namespace Engine
