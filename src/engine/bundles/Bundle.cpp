/*
 * Reads and writes bundles: zip archives whose contents.json lists the assets, while models and
 * pictures lie in entries of their own. Opening parses just that list; objects, materials and
 * textures are decoded when first asked for and kept for later calls. BundleWriter goes the other
 * way and collects records and files in memory until Write packs them. Both sides have to agree on
 * the keys of the records.
 */
#include "engine/bundles/Bundle.h"

#include "engine/base/Logger.h"
#include "engine/bundles/BundleComponents.h"
#include "engine/models/MaterialRecord.h"
#include "engine/models/ModelBuilder.h"
#include "engine/models/ModelFiles.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/App.h"

namespace Engine {
namespace {

constexpr std::string_view ContentsEntry = "contents.json";

// A model keeps what its root shows in a child; see CaptureModel.
void LiftOwnMesh(SceneObject& root) {
  SceneObject* child = root.Child(0);
  auto* shown = child ? child->GetComponent<MeshRenderer>() : nullptr;
  if (!shown) return;
  root.AddComponent<MeshRenderer>([&](MeshRenderer& renderer) {
    renderer.mesh = shown->mesh;
    renderer.materials = shown->materials;
  });
  Destroy(*child);
}

}  // namespace

Result<std::shared_ptr<Bundle>> Bundle::Open(Bytes file) {
  auto bundle = std::shared_ptr<Bundle>(new Bundle);
  // The bytes move into the bundle before the reader is opened on them, because it goes on reading
  // from there for as long as the bundle lives.
  bundle->file_ = std::move(file);
  return Fill(bundle, ZipReader::Open(bundle->file_));
}

Result<std::shared_ptr<Bundle>> Bundle::OpenFile(const std::string& path) {
  return Fill(std::shared_ptr<Bundle>(new Bundle), ZipReader::OpenFile(path));
}

Result<std::shared_ptr<Bundle>> Bundle::Fill(std::shared_ptr<Bundle> bundle, Result<ZipReader> archive) {
  if (!archive) return archive.AsFailure();
  bundle->archive_ = std::make_unique<ZipReader>(archive.Take());
  Result<Bytes> contents = bundle->archive_->Read(ContentsEntry);
  if (!contents) return Failure{"not a bundle: " + contents.Error()};
  Result<Json> json = Json::Parse(AsText(*contents));
  if (!json) return Failure{"a damaged bundle: " + json.Error()};
  for (const Json& asset : (*json)["assets"].Elements()) {
    std::string name = asset["name"].AsText();
    // The first asset of a name wins, even over one of another kind: after a texture "Door", an
    // object "Door" can't be found. Names() has no duplicates for the same reason.
    if (bundle->assets_.try_emplace(name, asset).second) bundle->names_.push_back(name);
  }
  return bundle;
}

const Json* Bundle::Find(std::string_view name) const {
  auto found = assets_.find(name);
  return found == assets_.end() ? nullptr : &found->second;
}

const Json* Bundle::Find(std::string_view name, std::string_view kind) const {
  const Json* asset = Find(name);
  return asset && (*asset)["kind"].AsText() == kind ? asset : nullptr;
}

SceneObject* Bundle::LoadObject(const std::string& name) {
  const Json* asset = Find(name, "object");
  if (!asset) return nullptr;
  // The entry stays empty when loading fails, so the next call for this name reads the model again
  // and logs again.
  Ref<SceneObject>& known = objects_[name];
  if (known) return known.Get();

  Result<Bytes> file = archive_->Read((*asset)["model"].AsText());
  Result<ModelData> model = file ? ReadModel(*file, "glb", TextureUse::IfReadable) : file.AsFailure();
  if (!model) {
    Logger::Error("The bundle's object \"" + name + "\" can't be loaded: " + model.Error());
    return nullptr;
  }
  // Templates live with the app, under paths that no other bundle uses.
  static int count = 0;
  // The number counts loaded objects, not bundles: "Door" may get "bundle 1/Door" and the next
  // object "bundle 2/Lamp", so equal names in two bundles don't clash.
  std::string path = "bundle " + std::to_string(++count) + "/" + name;
  App& app = App::Current();
  // The function borrows the model and the asset by reference, so it has to run before LoadObject
  // returns.
  app.RegisterTemplate(path, [&](SceneObject& root) {
    root.SetName(name);
    root.SetTag((*asset)["tag"].AsText(root.Tag()));
    root.SetLayer((*asset)["layer"].AsInt());
    // The model comes first, as it brings the children that component records name by path.
    // LiftOwnMesh comes before the components so that a MeshCollider on the root finds a renderer
    // beside it.
    BuildModelInto(*model, root);
    if ((*asset)["showsItself"].AsBool()) LiftOwnMesh(root);
    LoadComponents(root, (*asset)["components"]);
  });
  known = app.LoadTemplate(path);
  return known.Get();
}

TexturePtr Bundle::ReadTexture(const std::string& entry) {
  // The entry is made, as null, before the picture is read. A picture that fails therefore stays
  // null and is logged once, and assets that name the same entry share one texture.
  auto [place, isNew] = textures_.try_emplace(entry);
  if (!isNew) return place->second;
  Result<Bytes> file = archive_->Read(entry);
  Result<Picture> picture = file ? DecodePicture(*file) : file.AsFailure();
  if (picture) {
    place->second = std::make_shared<Texture>(picture.Take(), entry);
  } else {
    Logger::Error("The bundle's picture \"" + entry + "\" can't be loaded: " + picture.Error());
  }
  return place->second;
}

TexturePtr Bundle::LoadTexture(const std::string& name) {
  const Json* asset = Find(name, "texture");
  return asset ? ReadTexture((*asset)["picture"].AsText()) : nullptr;
}

MaterialPtr Bundle::LoadMaterial(const std::string& name) {
  const Json* asset = Find(name, "material");
  if (!asset) return nullptr;
  MaterialPtr& material = materials_[name];
  if (!material) {
    material = FromMaterialRecord((*asset)["material"],
                                  [this](const Json& entry) { return ReadTexture(entry.AsText()); });
  }
  return material;
}

std::string Bundle::LoadText(const std::string& name) const {
  const Json* asset = Find(name, "text");
  // A missing text and an empty one look the same to the caller; Has() tells whether the name is
  // there at all.
  return asset ? (*asset)["text"].AsText() : "";
}

// The returned record lies in the growing list, so callers fill it in before they add another
// asset.
Json& BundleWriter::AddAsset(std::string name, std::string_view kind) {
  Json& asset = assets_.Add(Json::Object());
  asset.Set("name", std::move(name));
  asset.Set("kind", kind);
  return asset;
}

std::string BundleWriter::AddFile(std::string_view ending, Bytes content) {
  // Files are numbered as they come, which keeps entries apart whatever the assets are called: the
  // fourth file, a picture, becomes "3.png".
  std::string name = std::to_string(files_.size()) + std::string(ending);
  files_.emplace_back(name, std::move(content));
  return name;
}

void BundleWriter::AddObject(const SceneObject& object) {
  std::string model = AddFile(".glb", WriteGlb(CaptureModel(object)));
  Json& asset = AddAsset(object.Name(), "object");
  asset.Set("model", std::move(model));
  asset.Set("tag", object.Tag());
  asset.Set("layer", object.GetLayer());
  // The captured model holds the root's own mesh in a child. This mark tells LoadObject to lift it
  // back to the root.
  if (object.GetComponent<MeshRenderer>()) asset.Set("showsItself", true);
  asset.Set("components", SaveComponents(object));
}

void BundleWriter::AddMaterial(const Material& material) {
  Json record = ToMaterialRecord(material, [this](const TexturePtr& texture) {
    // Textures are told apart by address, so materials that share one store its picture once. They
    // must stay alive while materials are added, or a new texture at an old address would get the
    // wrong picture.
    std::string& entry = textures_[texture.get()];
    if (entry.empty()) entry = AddFile(".png", EncodePng(texture->Pixels()));
    return Json(entry);
  });
  AddAsset(material.name, "material").Set("material", std::move(record));
}

void BundleWriter::AddTexture(std::string name, const Texture& texture) {
  std::string picture = AddFile(".png", EncodePng(texture.Pixels()));
  AddAsset(std::move(name), "texture").Set("picture", std::move(picture));
}

void BundleWriter::AddText(std::string name, std::string text) {
  AddAsset(std::move(name), "text").Set("text", std::move(text));
}

Result<Bytes> BundleWriter::Write() const {
  Json contents;
  contents.Set("assets", assets_);
  ZipWriter archive;
  archive.Add(std::string(ContentsEntry), contents.WriteIndented());
  for (auto& [name, content] : files_) archive.Add(name, content);
  return archive.Write();
}

}  // namespace Engine
