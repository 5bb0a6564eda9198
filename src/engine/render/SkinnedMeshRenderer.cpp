#include "engine/render/SkinnedMeshRenderer.h"

#include <cmath>

namespace Engine {
namespace {

constexpr float LeastWeight = 1e-5f;

std::vector<Bounds> BoundsOfBones(const Mesh& mesh) {
  std::vector<Bounds> bounds(mesh.bindPoses.size());
  for (size_t i = 0; i < std::min(mesh.positions.size(), mesh.boneWeights.size()); ++i) {
    const BoneWeights& weights = mesh.boneWeights[i];
    for (int k = 0; k < 4; ++k) {
      if (std::abs(weights.weights[k]) > LeastWeight && weights.bones[k] < bounds.size()) {
        bounds[weights.bones[k]].Add(mesh.positions[i]);
      }
    }
  }
  return bounds;
}

Matrix4 Blend(const BoneWeights& weights, const std::vector<Matrix4>& bones) {
  Matrix4 blended(0);
  for (int k = 0; k < 4; ++k) {
    float weight = weights.weights[k];
    if (std::abs(weight) <= LeastWeight || weights.bones[k] >= bones.size()) continue;
    const Matrix4& bone = bones[weights.bones[k]];
    for (int column = 0; column < 4; ++column) blended[column] += bone[column] * weight;
  }
  return blended;
}

void Move(const Mesh& rest, const std::vector<Matrix4>& bones, Mesh& posed) {
  bool hasNormals = rest.normals.size() == rest.positions.size();
  bool hasTangents = rest.tangents.size() == rest.positions.size();
  for (size_t i = 0; i < rest.positions.size(); ++i) {
    Matrix4 matrix = i < rest.boneWeights.size() ? Blend(rest.boneWeights[i], bones) : Matrix4(0);
    posed.positions[i] = Vec3(matrix * Vec4(rest.positions[i], 1));
    if (hasNormals) posed.normals[i] = Vec3(matrix * Vec4(rest.normals[i], 0));
    if (hasTangents)
      posed.tangents[i] = Vec4(Vec3(matrix * Vec4(Vec3(rest.tangents[i]), 0)), rest.tangents[i].w);
  }
  posed.MarkMoved();
}

}  // namespace

std::vector<Matrix4> SkinnedMeshRenderer::BoneMatrices() const {
  Matrix4 toLocal = Owner().WorldToLocal();
  std::vector<Matrix4> matrices;
  matrices.reserve(mesh->bindPoses.size());
  for (size_t i = 0; i < mesh->bindPoses.size(); ++i) {
    const SceneObject* bone = i < bones.size() ? bones[i].Get() : nullptr;
    matrices.push_back(bone ? toLocal * bone->LocalToWorld() * mesh->bindPoses[i] : Matrix4(1));
  }
  return matrices;
}

void SkinnedMeshRenderer::PrepareFor(const Mesh& source) const {
  Pose& pose = *pose_;
  if (pose.source == &source && pose.sourceVersion == source.Version()) return;
  pose = {&source, source.Version(), BoundsOfBones(source), {}, std::make_shared<Mesh>(source)};
  pose.mesh->MarkChanged();
}

const Mesh& SkinnedMeshRenderer::PosedMesh() const {
  static const Mesh nothing;
  if (!mesh) return nothing;
  PrepareFor(*mesh);
  Pose& pose = *pose_;
  auto matrices = BoneMatrices();
  if (matrices != pose.boneMatrices || matrices.empty()) {
    Move(*mesh, matrices, *pose.mesh);
    pose.boneMatrices = std::move(matrices);
  }
  return *pose.mesh;
}

Bounds SkinnedMeshRenderer::WorldBounds() const {
  if (!mesh) return {};
  PrepareFor(*mesh);
  Bounds bounds;
  auto matrices = BoneMatrices();
  for (size_t i = 0; i < matrices.size(); ++i) {
    bounds.Add((*pose_).boneBounds[i].Transformed(matrices[i]));
  }
  return bounds.Transformed(Owner().LocalToWorld());
}

void SkinnedMeshRenderer::Collect(const ViewPoint&, std::vector<DrawItem>& items) {
  if (mesh) CollectMesh(PosedMesh(), Owner().LocalToWorld(), WorldBounds(), items);
}

}  // namespace Engine
