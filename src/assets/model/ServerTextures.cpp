/*
 * Swaps the textures of materials for the server's copies in a suitable size. Renew starts a
 * routine that goes through the materials and sends a request for each texture that is set. A
 * request that fails has the copy made and tries again; if that fails too, it falls back to the
 * full size. Until a texture arrives, the old one stays in place.
 */
#include "assets/model/ServerTextures.h"

#include <memory>

#include "backend/Backend.h"
#include "core/project/NameUtility.h"
#include "core/utilities/MokuraUtility.h"

namespace Mokura {

namespace {

constexpr int Quality = 70;

// One texture: the server's copy in the wanted size; else the server is asked to make that copy; else the
// full picture.
struct Request {
  // Weak, because callbacks may still hold a request when the model is gone; Show then drops the
  // texture.
  std::weak_ptr<Material> material;
  std::string property, name, objectId;
  int longestEdge;

  RoutineHandle Send() const {
    // The callbacks copy the request, since the original may be gone by the time they run.
    auto makeCopy = [request = *this](const std::string&) { request.HaveCopyMade(); };
    return Send(false, makeCopy);
  }

 private:
  RoutineHandle Send(bool fullSize, Backend::OnText onError) const {
    auto show = [request = *this](TexturePtr texture) { request.Show(texture); };
    Backend& backend = Backend::Instance();
    return backend.StartRoutine(backend.RequestTextureBaseOnQuality(name, objectId, longestEdge, Quality,
                                                                    show, onError, fullSize, false));
  }

  void HaveCopyMade() const {
    std::string path = NameUtility::isPublicMokObject(objectId) ? "PublicComponents/" : "UserComponents/";
    // Gives, for example, "UserComponents/<owner>/<objectId>/Wood-map.png", so the name has to be
    // the one that NameOf makes.
    path += NameUtility::ExtractMokOwnerId(objectId) + "/" + objectId + "/" + name + ".png";
    // The last attempt has no error callback, which ends the chain.
    auto takeFullSize = [request = *this](const std::string&) { request.Send(true, {}); };
    auto tryAgain = [request = *this, takeFullSize](const std::string&) {
      request.Send(false, takeFullSize);
    };
    Backend::Instance().GenerateTextureBaseOnQuality(path, longestEdge, Quality, tryAgain, takeFullSize);
  }

  void Show(const TexturePtr& texture) const {
    MaterialPtr living = material.lock();
    if (!living) return;
    if (TexturePtr old = living->GetTexture(property)) {
      // The new texture takes over how the old one was used. A normal map, for instance, must not
      // be read as colours.
      texture->isColor = old->isColor;
      texture->wrap = old->wrap;
      texture->filter = old->filter;
    }
    living->SetTexture(property, texture);
  }
};

Routine SendAll(std::vector<MaterialPtr> materials, std::string objectId) {
  for (const MaterialPtr& material : materials) {
    material->enableInstancing = true;
    for (const std::string& property : material->TextureProperties()) {
      if (!material->GetTexture(property)) continue;
      int longestEdge = MokuraUtility::GetMaxSizeMeshTexture(ServerTextures::IsMain(property));
      Request request{material, property, ServerTextures::NameOf(*material, property), objectId, longestEdge};
      // Waits for the first attempt before going on, then for a steady frame rate, so that the
      // requests don't start all at once.
      co_await EndOf(request.Send());
      co_await MokuraUtility::WaitForStableFps();
    }
  }
}

}  // namespace

bool ServerTextures::IsMain(const std::string& property) {
  return property.find("MainTex") != property.npos || property.find("baseColor") != property.npos;
}

// Builds the name under which the server keeps a texture. For a material "Wood",
// "baseColorTexture" gives "Wood-map" and "normalTexture" gives "Wood-normalMap". A property that
// fits no pattern is used as it is: "_BumpMap" gives "Wood-_BumpMap".
std::string ServerTextures::NameOf(const Material& material, const std::string& property) {
  std::string suffix = IsMain(property) ? "map" : property;
  for (const char* map : {"normal", "metallicRoughness", "emissive"}) {
    if (property.find(map) != property.npos) suffix = std::string(map) + "Map";
  }
  return NameUtility::RemoveInstance(material.name) + "-" + suffix;
}

void ServerTextures::Renew(std::vector<MaterialPtr> materials, const std::string& objectId) {
  // Runs on the backend, so it doesn't depend on the component that asked for it.
  Backend::Instance().StartRoutine(SendAll(std::move(materials), objectId));
}

}  // namespace Mokura
