/*
 * Reads a model in the scene and gathers what a package stores about it: materials with their
 * textures, placement, collider, and mesh sizes. The materials are found by walking down the tree,
 * with an entry for each object that has a renderer and one shared model for each material name.
 * Textures are encoded as image files and referred to by the hash of the file. The other functions
 * are independent of that walk and keep no state between calls.
 */
#include "assets/resting/PackageCapture.h"

#include <set>

#include "engine/base/Logger.h"
#include "engine/data/Crypto.h"
#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/SkinnedMeshRenderer.h"

namespace Mokura {

namespace {

// Expects four bytes to a pixel with alpha last, hence the start at 3. It stops at the first pixel
// that isn't opaque.
bool HasAlpha(const Picture& picture) {
  for (size_t i = 3; i < picture.pixels.size(); i += 4) {
    if (picture.pixels[i] < 255) return true;
  }
  return false;
}

class MaterialCapture {
 public:
  explicit MaterialCapture(const MaterialParsingOptions& options) : options_(options) {}

  // Addresses leave out the root: a "Door" in "Body" becomes "Body/Door". An object without a
  // renderer gets no entry, but its children are still visited.
  void AddChildren(const SceneObject& parent, const std::string& address) {
    for (SceneObject* child : parent.Children()) {
      std::vector<MaterialPtr> materials;
      auto add = [&](const Renderer* renderer) {
        if (renderer)
          materials.insert(materials.end(), renderer->materials.begin(), renderer->materials.end());
        return renderer != nullptr;
      };
      bool isPlain = add(child->GetComponent<MeshRenderer>());
      bool isSkinned = add(child->GetComponent<SkinnedMeshRenderer>());
      if (isPlain || isSkinned) AddObject({child->Name(), address + child->Name(), {}}, materials);
      AddChildren(*child, address + child->Name() + "/");
    }
  }
  // Moves the result out, so it is meant to be called once, at the end.
  MaterialListData Take() { return std::move(captured_); }

 private:
  // An empty material slot is skipped, so positions in materialNames can differ from the
  // renderer's slots. A name used twice is listed twice but its model is stored once; of two
  // materials with the same name, the first one met is kept.
  void AddObject(MaterialData object, const std::vector<MaterialPtr>& materials) {
    for (const MaterialPtr& material : materials) {
      if (!material) continue;
      object.materialNames.push_back(material->name);
      if (!captured_.GetMaterialModelFromList(material->name)) AddMaterial(*material);
    }
    captured_.list.push_back(std::move(object));
  }

  // A property the material lacks is left out of the model rather than stored with a made-up
  // value.
  void AddMaterial(const Material& material) {
    MaterialModel model{.name = material.name, .shader = material.Shader()};
    for (auto& [id, label] : options_.materialFloatIds) {
      if (material.HasProperty(id)) model.SetFloatProperty(id, material.GetFloat(id));
    }
    for (auto& [id, label] : options_.materialColorIds) {
      if (!material.HasProperty(id)) continue;
      Color color = material.GetColor(id);
      model.SetColorProperty(id, {color.r, color.g, color.b, color.a});
    }
    for (auto& [id, label] : options_.materialTexIds) {
      TexturePtr texture = material.HasProperty(id) ? material.GetTexture(id) : nullptr;
      if (texture) AddTexture(*texture, id, model);
    }
    // The mode is a float in the material, so 2.0 is stored as 2.
    if (material.HasProperty("_Mode")) model.blendMode = static_cast<int32_t>(material.GetFloat("_Mode"));
    captured_.materialList.push_back(std::move(model));
  }

  // When the pixels can't be read, the material stays in the list without this texture.
  void AddTexture(const Texture& texture, const std::string& id, MaterialModel& model) {
    const Picture& picture = texture.Pixels();
    if (picture.IsEmpty()) {
      Logger::Error("the pixels of texture \"" + texture.name + "\" can't be read");
      return;
    }
    // JPEG has no alpha channel, so a picture with any transparency must go into a PNG.
    Bytes file = HasAlpha(picture) ? EncodePng(picture) : EncodeJpeg(picture, 75);
    // Has to come before the move below, which takes the bytes away.
    std::string hash = Md5Hex(file);
    captured_.SetImage(hash, std::move(file));
    model.SetTextureProperty(id, {.imageId = hash});
  }

  // A reference, so the options must outlive the capture.
  const MaterialParsingOptions& options_;
  MaterialListData captured_;
};

// Renderers without a mesh add nothing, and a mesh shown by two renderers counts twice.
template <class Shown, class Count>
int Sum(const SceneObject& root, Count count) {
  int sum = 0;
  for (Shown* renderer : root.GetComponentsInChildren<Shown>()) {
    if (renderer->mesh) sum += static_cast<int>(count(*renderer->mesh));
  }
  return sum;
}

// Stops at the first path seen before. "Car/Left/Wheel" and "Car/Right/Wheel" can stand together,
// but two children "Wheel" of "Car" can't. A slash within a name can also make two paths equal.
bool AreChildrenUnique(const SceneObject& parent, const std::string& path, std::set<std::string>& known) {
  for (SceneObject* child : parent.Children()) {
    std::string childPath = path + "/" + child->Name();
    if (!known.insert(childPath).second || !AreChildrenUnique(*child, childPath, known)) return false;
  }
  return true;
}

}  // namespace

MaterialListData SetMaterialImages(const SceneObject& root, const MaterialParsingOptions& options) {
  MaterialCapture capture(options);
  capture.AddChildren(root, "");
  return capture.Take();
}

void SetObject(MokuraMetadata& metadata, const SceneObject& root) {
  const SceneObject& model = *root.Child(0);
  metadata.rotation = model.EulerAngles();
  metadata.scale = model.LocalScale();
  metadata.position = model.LocalPosition();
  // Without a box the collider fields keep what they held.
  if (auto* box = root.GetComponentInChildren<BoxCollider>()) {
    metadata.colliderSize = box->size;
    metadata.colliderCenter = box->center;
  }
}

int CountVertex(const SceneObject* root) {
  return root ? Sum<MeshRenderer>(*root, [](const Mesh& mesh) { return mesh.positions.size(); }) : 0;
}

int CountTris(const SceneObject* root) {
  auto count = [](const Mesh& mesh) { return mesh.TriangleCount(); };
  return root ? Sum<MeshRenderer>(*root, count) + Sum<SkinnedMeshRenderer>(*root, count) : 0;
}

bool CheckObjectChildNamesUnique(const SceneObject& root) {
  std::set<std::string> known;
  return AreChildrenUnique(root, root.Name(), known);
}

}  // namespace Mokura
