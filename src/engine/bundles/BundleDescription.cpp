/*
 * Builds the objects of a JSON description in the scene, hands them to a BundleWriter and takes
 * them out again, with materials, textures and texts stored beside them. A Maker holds the state
 * of one bundle: the folder, the writer and the materials by name. Its helpers throw a Mistake as
 * soon as something can't be made, and MakeBundle turns that into a Failure, so there is either a
 * whole bundle or a message.
 */
#include "engine/bundles/BundleDescription.h"

#include <fstream>
#include <iterator>
#include <stdexcept>

#include "engine/bundles/Bundle.h"
#include "engine/bundles/BundleComponents.h"
#include "engine/models/MaterialRecord.h"
#include "engine/models/ModelBuilder.h"
#include "engine/models/ModelFiles.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/App.h"

namespace Engine {
namespace {

// Carries a message for the user out of nested helpers, which can then return plain values instead
// of a Result.
struct Mistake : std::runtime_error {
  using std::runtime_error::runtime_error;
};

MeshPtr ShapeByName(const std::string& name) {
  // Shapes are made when asked for, through plain function pointers. The torus needs a lambda
  // because it takes sizes.
  static const std::map<std::string, MeshPtr (*)()> shapes{
      {"cube", Shapes::Cube},         {"sphere", Shapes::Sphere},
      {"cylinder", Shapes::Cylinder}, {"capsule", Shapes::Capsule},
      {"plane", Shapes::Plane},       {"quad", Shapes::Quad},
      {"cone", Shapes::Cone},         {"torus", [] { return Shapes::Torus(0.5f, 0.15f); }}};
  auto found = shapes.find(name);
  if (found == shapes.end()) throw Mistake("there is no shape \"" + name + "\"");
  return found->second();
}

class Maker {
 public:
  explicit Maker(const std::string& folder) : folder_(folder) {}

  Result<Bytes> Make(const Json& description) {
    // Materials go first, because AddShape looks them up by name while the objects are built.
    for (const Json& record : description["materials"].Elements()) AddMaterial(record);
    for (const Json& object : description["objects"].Elements()) {
      SceneObject& made = MakeObject(object, nullptr);
      // AddObject captures meshes and components into the writer, so the object is needed no
      // longer than this.
      writer_.AddObject(made);
      Destroy(made);
    }
    for (auto& [name, file] : description["textures"].Members()) {
      writer_.AddTexture(name, *ReadTexture(file.AsText()));
    }
    for (auto& [name, text] : description["texts"].Members()) writer_.AddText(name, text.AsText());
    return writer_.Write();
  }

 private:
  TexturePtr ReadTexture(const std::string& file) {
    std::ifstream stream(folder_ + "/" + file, std::ios::binary);
    // A file that can't be opened gives no bytes, which leaves the failure to DecodePicture.
    Bytes bytes{std::istreambuf_iterator<char>(stream), {}};
    Result<Picture> picture = DecodePicture(bytes);
    if (!picture) throw Mistake(file + ": " + picture.Error());
    // Each call makes a new texture, and the writer tells them apart by address, so two calls for
    // one file store two pictures.
    return std::make_shared<Texture>(picture.Take(), file);
  }

  void AddMaterial(const Json& record) {
    MaterialPtr material =
        FromMaterialRecord(record, [this](const Json& file) { return ReadTexture(file.AsText()); });
    writer_.AddMaterial(*material);
    // The name is still there to be read: std::move is a mere cast, and the pointer is emptied
    // only by the assignment itself.
    materials_[material->name] = std::move(material);
  }

  // Goes down through the parts, each made as a child of the object before it. Without fields of
  // its own a part is called "Part" and stands at its parent's origin, unturned and at scale 1.
  SceneObject& MakeObject(const Json& description, SceneObject* parent) {
    SceneObject& object = CreateObject(description["name"].AsText("Part"), parent);
    object.SetTag(description["tag"].AsText(object.Tag()));
    object.SetLocalPosition(PointFromJson(description["position"], Vec3(0)));
    object.SetLocalEulerAngles(PointFromJson(description["rotation"], Vec3(0)));
    object.SetLocalScale(PointFromJson(description["scale"], Vec3(1)));
    if (description.Has("model")) AddModel(object, description["model"].AsText());
    if (description.Has("shape")) AddShape(object, description);
    for (const Json& part : description["parts"].Elements()) MakeObject(part, &object);
    for (const Json& component : description["components"].Elements()) {
      // The component isn't made here but kept as JSON, so kinds that only the app knows can be
      // written too.
      object.AddComponent<ComponentRecord>().json = component;
    }
    return object;
  }

  void AddModel(SceneObject& object, const std::string& file) {
    Result<ModelData> model = ReadModelFile(folder_ + "/" + file);
    if (!model) throw Mistake(file + ": " + model.Error());
    BuildModelInto(*model, object);
  }

  void AddShape(SceneObject& object, const Json& description) {
    auto material = materials_.find(description["material"].AsText());
    // There is no default material: a shape has to name one from the description.
    if (material == materials_.end())
      throw Mistake(object.Name() + ": its material is not in the description");
    object.AddComponent<MeshRenderer>([&](MeshRenderer& renderer) {
      renderer.mesh = ShapeByName(description["shape"].AsText());
      renderer.SetMaterial(material->second);
    });
  }

  std::string folder_;
  BundleWriter writer_;
  std::map<std::string, MaterialPtr> materials_;
};

}  // namespace

Result<Bytes> MakeBundle(const Json& description, const std::string& folder) {
  try {
    return Maker(folder).Make(description);
  } catch (const Mistake& mistake) {
    return Failure{mistake.what()};
  }
}

}  // namespace Engine
