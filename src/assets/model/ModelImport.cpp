/*
 * Turns an opened package into a model and then into scene objects, in two steps. ImportModel
 * reads the data and can run on any thread; CreateSceneObject builds the hierarchy from its
 * result. The package's version and file type choose between two ways: glTF models keep their own
 * materials, while others get those of the package's records. `isGltf` carries that choice into
 * the second step, where placement, collider and animation differ as well.
 */
#include "assets/model/ModelImport.h"

#include <algorithm>

#include "assets/model/MaterialRebuilding.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/base/Logger.h"
#include "engine/base/LowerCase.h"
#include "engine/models/ModelBuilder.h"
#include "engine/models/ModelFiles.h"
#include "engine/physics/Collider.h"
#include "engine/scene/App.h"

namespace Mokura {

namespace {

// Accepts both spellings: "glb" and ".glb" give ".glb". An empty type stays empty.
std::string ExtensionOf(const LoadedMokData& package) {
  const std::string& type = package.mokuraMetadata.fileType;
  return type.empty() || type.starts_with('.') ? type : "." + type;
}

Result<ImportedModel> ImportGltf(const LoadedMokData& package) {
  Result<ModelData> model = ReadModel(package.data, "glb", TextureUse::IfReadable);
  if (!model) {
    Logger::Error("Loading glTF failed!");
    return model.AsFailure();
  }
  return ImportedModel{.data = model.Take(), .isGltf = true};
}

void Place(SceneObject& model, const LoadedMokData& package, float unitScaleFactor) {
  const MokuraMetadata& metadata = package.mokuraMetadata;
  model.SetLocalPosition(metadata.position);
  model.SetLocalEulerAngles(metadata.rotation);
  // The size of newer FBX models follows from their box; see CustomComponentController.
  model.SetLocalScale(package.mokVersion == 6 ? Vec3(1) : metadata.scale);
  if (package.mokVersion > 3) return;

  // Models of the oldest packages look the other way, and their scale counts the document's units.
  model.SetLocalEulerAngles(model.LocalEulerAngles() + Vec3(0, 180, 0));
  // For example, a factor of 1 enlarges the model 100 times, and 100 leaves it as it is. Zero or
  // less is ignored, which also avoids the division by zero.
  if (LowerCase(metadata.fileType) == ".fbx" && unitScaleFactor > 0)
    model.SetLocalScale(model.LocalScale() * (100 / unitScaleFactor));
}

// Only a clip with the purpose "default" plays by itself.
void ChooseDefaultClip(ClipPlayer& player, const std::optional<AnimationData>& animations) {
  player.wrapMode = WrapMode::Loop;
  for (ClipPlayer::State& state : player.States()) {
    std::string purpose;
    if (animations) {
      for (auto& [itsPurpose, clip] : animations->list) {
        // Without a break, the last entry that names this clip decides its purpose.
        if (clip == state.Name()) purpose = itsPurpose;
      }
    }
    if (purpose == "default") player.defaultClip = state.Name();
  }
  player.playAutomatically = !player.defaultClip.empty();
  // Playing and sampling once puts the model into the clip's first pose; the stop that follows
  // keeps it from running on from here.
  if (player.Play()) player.Sample();  // the first pose
  player.Stop();
}

}  // namespace

Result<ImportedModel> ImportModel(const LoadedMokData& package, int longestTextureEdge) {
  bool isNewest = package.mokVersion >= 6;
  // From version 6 on, whatever isn't FBX is read as glTF. FBX goes on below, and its pictures are
  // marked as being on the server.
  if (isNewest && package.mokuraMetadata.fileType.find("fbx") == std::string::npos)
    return ImportGltf(package);

  std::string extension = ExtensionOf(package);
  // A GLB is first read with its textures as a must, so that a lost one shows up as an error.
  // Other formats are read without.
  TextureUse textures = extension == ".glb" ? TextureUse::Required : TextureUse::None;
  ImportedModel imported{.hasServerTextures = isNewest};
  Result<ModelData> model = ReadModel(package.data, extension, textures);
  if (model.Is(Cause::Missing)) {  // a texture
    imported.lostTextures = true;
    // Second try without textures, so the model still appears; `lostTextures` tells the caller.
    // Other errors skip this and are returned below.
    model = ReadModel(package.data, extension, TextureUse::None);
  }
  if (!model) return model.AsFailure();
  imported.data = model.Take();
  SetMaterial(imported.data, package.materialListData, longestTextureEdge);
  return imported;
}

SceneObject& CreateSceneObject(const std::string& objectName, const LoadedMokData& package,
                               const ImportedModel& model) {
  SceneObject& root = CreateObject(objectName);
  auto isTop = [](const ModelNode& node) { return node.parent < 0; };
  if (model.isGltf) {
    // The placement in the metadata is that of the file's own top object, where it has one.
    const std::vector<ModelNode>& nodes = model.data.nodes;
    bool hasOneTop = std::count_if(nodes.begin(), nodes.end(), isTop) == 1;
    // With one top object the model goes straight under the root, and child 0 is that object. With
    // several, a "Scene" object is put between, so that the placement below moves them together
    // instead of just the first.
    BuildModelInto(model.data, hasOneTop ? root : CreateObject("Scene", &root));
    SceneObject& top = *root.Child(0);
    top.SetLocalPosition(package.mokuraMetadata.position);
    top.SetLocalEulerAngles(package.mokuraMetadata.rotation);
    top.SetLocalScale(package.mokuraMetadata.scale);
    if (auto* player = root.GetComponentInChildren<ClipPlayer>()) {
      // glTF models have no purposes to go by, so the first clip is taken. A player must have at
      // least one clip here.
      player->defaultClip = player->States().front().Name();
      player->wrapMode = WrapMode::Loop;
    }
  } else {
    Place(BuildModel(model.data, &root), package, model.data.unitScaleFactor);
    // Sits on the root, not on the placed model, so the recorded size and centre aren't changed by
    // the model's own scale.
    root.AddComponent<BoxCollider>([&](BoxCollider& box) {
      box.size = package.mokuraMetadata.colliderSize;
      box.center = package.mokuraMetadata.colliderCenter;
    });
    if (auto* player = root.GetComponentInChildren<ClipPlayer>())
      ChooseDefaultClip(*player, package.animationData);
  }
  // Comes last so that it reaches the model's objects, which have to exist by now.
  root.SetLayerRecursively(Layer::TempLayer);
  return root;
}

}  // namespace Mokura
