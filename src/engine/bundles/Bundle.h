#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Bytes.h"
#include "engine/base/Result.h"
#include "engine/data/Json.h"
#include "engine/data/Zip.h"
#include "engine/render/Material.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

// A file with ready-made things, each under a name: objects as templates for copies, materials, textures and
// texts. What was loaded stays when the bundle goes. A bundle can come from anywhere; a damaged part fails
// alone.
class Bundle {
 public:
  static Result<std::shared_ptr<Bundle>> Open(Bytes file);
  static Result<std::shared_ptr<Bundle>> OpenFile(const std::string& path);

  const std::vector<std::string>& Names() const { return names_; }  // in the order of the file
  bool Has(std::string_view name) const { return Find(name) != nullptr; }

  // Null when there is no such thing of that kind; a thing that is there but damaged also leaves a line in
  // the log. The same name gives the same thing again.
  SceneObject* LoadObject(const std::string& name);
  MaterialPtr LoadMaterial(const std::string& name);
  TexturePtr LoadTexture(const std::string& name);
  std::string LoadText(const std::string& name) const;

 private:
  Bundle() = default;
  static Result<std::shared_ptr<Bundle>> Fill(std::shared_ptr<Bundle> bundle, Result<ZipReader> archive);
  const Json* Find(std::string_view name) const;
  const Json* Find(std::string_view name, std::string_view kind) const;
  TexturePtr ReadTexture(const std::string& entry);

  Bytes file_;  // when opened from memory: the archive reads from it
  std::unique_ptr<ZipReader> archive_;
  std::map<std::string, Json, std::less<>> assets_;
  std::vector<std::string> names_;

  std::map<std::string, Ref<SceneObject>> objects_;
  std::map<std::string, MaterialPtr> materials_;
  std::map<std::string, TexturePtr> textures_;  // by entry
};

// Puts a bundle together.
class BundleWriter {
 public:
  // The object with all that is active below it, and the components whose kinds are known; see
  // BundleComponents.h.
  void AddObject(const SceneObject& object);
  void AddMaterial(const Material& material);  // under its own name
  void AddTexture(std::string name, const Texture& texture);
  void AddText(std::string name, std::string text);

  Result<Bytes> Write() const;

 private:
  Json& AddAsset(std::string name, std::string_view kind);
  std::string AddFile(std::string_view ending, Bytes content);

  Json assets_ = Json::Array();
  std::vector<std::pair<std::string, Bytes>> files_;
  std::map<const Texture*, std::string> textures_;
};

}  // namespace Engine
