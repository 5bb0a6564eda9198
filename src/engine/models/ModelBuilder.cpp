/*
 * Turns model data into scene objects and back. Building makes an object for each node in list
 * order, then adds the renderers, whose bones are looked up by node number among the finished
 * objects, and last a clip player. Capturing walks the tree below a root, numbers the objects it
 * takes, gathers meshes and materials without duplicates, and resolves bones to numbers once the
 * walk is over.
 */
#include "engine/models/ModelBuilder.h"

#include <algorithm>
#include <set>

#include "engine/animation/ClipPlayer.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/SkinnedMeshRenderer.h"
#include "engine/scene/App.h"

namespace Engine {
namespace {

std::vector<MaterialPtr> MaterialsOf(const ModelData& model, const ModelMesh& mesh) {
  std::vector<MaterialPtr> materials;
  for (int material : mesh.materials) {
    // Sub-meshes without a material share a plain one.
    static const auto plain = std::make_shared<Material>("Standard", "Default");
    // The plain material is made on first use and then shared between models too, so a change to
    // it shows in all that use it.
    materials.push_back(material >= 0 ? model.materials[material] : plain);
  }
  return materials;
}

void AddRenderer(const ModelData& model, const ModelNode& node, const std::vector<SceneObject*>& objects,
                 SceneObject& object) {
  const ModelMesh& shown = model.meshes[node.mesh];
  auto setUp = [&](auto& renderer) {
    renderer.mesh = shown.mesh;
    renderer.materials = MaterialsOf(model, shown);
  };
  // Shapes need the skinned renderer even without a skin; only a mesh with neither gets the simple
  // one.
  if (node.skin < 0 && shown.mesh->shapes.empty()) {
    object.AddComponent<MeshRenderer>(setUp);
    return;
  }
  object.AddComponent<SkinnedMeshRenderer>([&](SkinnedMeshRenderer& renderer) {
    setUp(renderer);
    renderer.shapeWeights = node.shapeWeights;
    if (node.skin < 0) return;
    // A bone may come after the mesh's node in the list, so all objects must exist before this
    // runs.
    for (int bone : model.skins[node.skin].bones) renderer.bones.push_back(objects[bone]);
    if (!renderer.bones.empty()) renderer.rootBone = renderer.bones[0];
  });
}

// Collects the parts of a model from a tree of objects.
class Capture {
 public:
  explicit Capture(const SceneObject& root) { model_.name = root.Name(); }

  void AddTree(const SceneObject& root) {
    // What the root itself shows moves to a child, which also stands for it as a bone.
    if (ShowsMesh(root)) AddObject(root, {.name = root.Name()});
    AddChildren(root, -1);
  }

  ModelData Finish() {
    for (auto& [node, renderer] : skinned_) {
      ModelSkin skin;
      for (const Ref<SceneObject>& bone : renderer->bones) {
        auto known = numbers_.find(bone.Get());
        if (known != numbers_.end()) skin.bones.push_back(known->second);
      }
      // A skin with gaps would shift the later bones: of three bones with the second unknown, the
      // third would land at index 1 and meet the wrong bind pose. So the node keeps skin -1
      // instead.
      if (skin.bones.size() != renderer->bones.size()) continue;  // its skeleton is elsewhere: a rigid mesh
      model_.nodes[node].skin = static_cast<int>(model_.skins.size());
      model_.skins.push_back(std::move(skin));
    }
    return std::move(model_);
  }

  ModelData& Model() { return model_; }

 private:
  static bool ShowsMesh(const SceneObject& object) {
    return object.GetComponent<MeshRenderer>() || object.GetComponent<SkinnedMeshRenderer>();
  }

  int AddObject(const SceneObject& object, ModelNode node) {
    int number = static_cast<int>(model_.nodes.size());
    if (auto* renderer = object.GetComponent<MeshRenderer>()) {
      node.mesh = AddMesh(renderer->mesh, renderer->materials);
    } else if (auto* skinned = object.GetComponent<SkinnedMeshRenderer>()) {
      node.mesh = AddMesh(skinned->mesh, skinned->materials);
      // Bones wait for Finish(), as some may not have a number yet.
      skinned_.push_back({number, skinned});
    }
    numbers_[&object] = number;
    model_.nodes.push_back(std::move(node));
    return number;
  }

  void AddChildren(const SceneObject& object, int parent) {
    for (SceneObject* child : object.Children()) {
      // Skips the whole branch, active objects further down included.
      if (!child->IsActiveSelf()) continue;
      int number = AddObject(*child, {.name = child->Name(),
                                      .parent = parent,
                                      .position = child->LocalPosition(),
                                      .rotation = child->LocalRotation(),
                                      .scale = child->LocalScale()});
      AddChildren(*child, number);
    }
  }

  int AddMesh(const MeshPtr& mesh, const std::vector<MaterialPtr>& materials) {
    if (!mesh) return -1;
    ModelMesh shown{mesh, {}};
    // One number for each sub-mesh: a short list repeats its last material, so three sub-meshes
    // with materials 4 and 7 get 4, 7, 7. Materials beyond the sub-meshes are dropped, and without
    // any the list stays empty.
    for (size_t i = 0; i < mesh->subMeshes.size() && !materials.empty(); ++i) {
      shown.materials.push_back(NumberOf(materials[std::min(i, materials.size() - 1)]));
    }
    auto known = std::find_if(model_.meshes.begin(), model_.meshes.end(), [&](const ModelMesh& other) {
      return other.mesh == mesh && other.materials == shown.materials;
    });
    // The iterator is end() here, so insert appends and the numbers given out earlier stay valid.
    if (known == model_.meshes.end()) known = model_.meshes.insert(known, std::move(shown));
    return static_cast<int>(known - model_.meshes.begin());
  }
  int NumberOf(const MaterialPtr& material) {
    if (!material) return -1;
    auto known = std::find(model_.materials.begin(), model_.materials.end(), material);
    if (known == model_.materials.end()) known = model_.materials.insert(known, material);
    return static_cast<int>(known - model_.materials.begin());
  }

  ModelData model_;
  std::map<const SceneObject*, int> numbers_;
  std::vector<std::pair<int, const SkinnedMeshRenderer*>> skinned_;
};

}  // namespace

SceneObject& BuildModel(const ModelData& model, SceneObject* parent) {
  SceneObject& root = CreateObject(model.name, parent);
  BuildModelInto(model, root);
  return root;
}

void BuildModelInto(const ModelData& model, SceneObject& root) {
  std::vector<SceneObject*> objects;
  for (const ModelNode& node : model.nodes) {
    // Works only because parents come before their children: the list holds just the objects made
    // so far.
    SceneObject& object = CreateObject(node.name, node.parent < 0 ? &root : objects[node.parent]);
    object.SetLocalPosition(node.position);
    object.SetLocalRotation(node.rotation);
    object.SetLocalScale(node.scale);
    objects.push_back(&object);
  }
  for (size_t i = 0; i < objects.size(); ++i) {
    if (model.nodes[i].mesh >= 0) AddRenderer(model, model.nodes[i], objects, *objects[i]);
  }
  if (!model.clips.empty()) {
    root.AddComponent<ClipPlayer>([&](ClipPlayer& player) {
      for (const ClipPtr& clip : model.clips) player.AddClip(clip);
    });
  }
}

ModelData CaptureModel(const SceneObject& root) {
  Capture capture(root);
  capture.AddTree(root);
  if (auto* player = root.GetComponent<ClipPlayer>()) {
    for (ClipPlayer::State& state : player->States()) capture.Model().clips.push_back(state.clip);
  }
  return capture.Finish();
}

}  // namespace Engine
