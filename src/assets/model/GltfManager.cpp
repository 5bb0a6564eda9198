/*
 * Keeps the roots of GLB models and, on request, has their textures renewed from the server. The
 * materials are gathered per root and passed on with its name as the object id.
 */
#include "assets/model/GltfManager.h"

#include <set>

#include "assets/model/ServerTextures.h"
#include "core/utilities/MokuraUtility.h"
#include "engine/base/Logger.h"
#include "engine/render/Renderer.h"
#include "engine/scene/App.h"

namespace Mokura {

GltfManager& GltfManager::Instance() {
  if (auto* known = App::Current().FindComponent<GltfManager>()) return *known;
  return CreateObject("GltfManager").AddComponent<GltfManager>();
}

void GltfManager::UpdateTextureSize() {
  Logger::Info("UpdateTextureSize");
  std::set<MaterialPtr> known;
  for (const Ref<SceneObject>& root : listObjectGltf_) {
    if (!root) continue;
    std::vector<MaterialPtr> materials;
    for (Renderer* renderer : root->GetComponentsInChildren<Renderer>(true)) {
      for (const MaterialPtr& material : renderer->materials) {
        // The set spans the roots, so a material shared by two models is renewed once, under the
        // first one's id. Empty slots are skipped.
        if (material && known.insert(material).second) materials.push_back(material);
      }
    }
    ServerTextures::Renew(std::move(materials), root->Name());
  }
  // Cleans up with a delay, since the renewal goes on after this method returns.
  After(5, [] { MokuraUtility::CleanManagedHeap(); });
}

}  // namespace Mokura
