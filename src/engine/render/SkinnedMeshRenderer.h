#pragma once
#include "engine/render/Renderer.h"

namespace Engine {

// Shows a mesh whose vertices follow bones, or that takes other shapes, or both.
class SkinnedMeshRenderer : public Renderer {
 public:
  MeshPtr mesh;
  std::vector<Ref<SceneObject>> bones;  // in the order of the mesh's bind poses
  Ref<SceneObject> rootBone;
  std::vector<float> shapeWeights;  // how much there is of each of the mesh's shapes; 1: all of it

  // The mesh as it stands now, in this object's own space. It changes with the next call.
  const Mesh& PosedMesh() const;
  // A copy of that for the caller.
  MeshPtr BakePose() const { return std::make_shared<Mesh>(PosedMesh()); }

  Bounds WorldBounds() const override;
  void Collect(const ViewPoint& from, std::vector<DrawItem>& items) override;
  const Mesh* PickedMesh() const override { return &PosedMesh(); }

 private:
  struct Pose {
    const Mesh* source = nullptr;
    uint32_t sourceVersion = 0;
    std::vector<Bounds> boneBounds;  // what each bone moves, in the mesh's rest pose and all its shapes
    std::vector<Matrix4> boneMatrices;
    std::vector<float> shapeWeights;
    MeshPtr mesh;
  };
  void PrepareFor(const Mesh& source) const;
  std::vector<Matrix4> BoneMatrices() const;  // rest pose to this object's space

  mutable PerLife<Pose> pose_;
};

}  // namespace Engine
