#pragma once
#include <string>
#include <vector>

#include "engine/animation/AnimationClip.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"

namespace Engine {

// One place in a model's tree; see SceneObject for the meaning of its placement.
struct ModelNode {
  std::string name;  // no two nodes of a model have the same
  int parent = -1;   // -1: the model's root. Parents come before their children.
  Vec3 position{0};
  Quaternion rotation = Identity;
  Vec3 scale{1};
  int mesh = -1;
  int skin = -1;
  std::vector<float> shapeWeights;  // see SkinnedMeshRenderer
};

struct ModelMesh {
  MeshPtr mesh;
  std::vector<int> materials;  // for each sub-mesh; -1: none given
};

struct ModelSkin {
  std::vector<int> bones;  // nodes, in the order of the mesh's bind poses
};

// What a model file holds, in the engine's frame. No part of a scene yet: made, read and changed on any
// thread.
struct ModelData {
  std::string name;
  std::vector<ModelNode> nodes;
  std::vector<ModelMesh> meshes;
  std::vector<ModelSkin> skins;
  std::vector<MaterialPtr> materials;
  std::vector<ClipPtr> clips;  // paths start below the model's root
  // Of FBX documents: the centimetres of one unit, already applied to the nodes. 0 for other files.
  float unitScaleFactor = 0;
};

}  // namespace Engine
