/*
 * Loads a shape from a bundle at each press of S, gives it a material chosen by name and stands a
 * copy in a row. The reader set up by RegisterBundleContent fills AssetBundleManager, from which
 * loadAsset takes the shape and its materials. Both are kept between loads, so after a failed one
 * the last shape, if it still exists, is copied again.
 */
#include "devtools/bench/testShareMaterial.h"

#include "backend/Backend.h"
#include "backend/Fetcher.h"
#include "backend/records/AssetHolders.h"
#include "core/state/Resources.h"
#include "devtools/bench/BenchInput.h"
#include "engine/base/Logger.h"
#include "engine/bundles/Bundle.h"
#include "engine/bundles/BundleComponents.h"

namespace Mokura::DevTools {

// The named parts of the object, and the materials that they have.
void testShareMaterial::RegisterBundleContent() {
  RegisterBundleComponent<AssetBundleManager>(
      "AssetBundleManager", [](AssetBundleManager& content, const Json& json) {
        for (const Json& name : json["component"].Elements()) {
          SceneObject* part = content.Owner().FindDescendant(name.AsText());
          auto* renderer = part ? part->GetComponentInChildren<Renderer>(true) : nullptr;
          // A name without a renderer is skipped, so component may be shorter than the list, and
          // each object in it has the Renderer that updateMaterialUsed needs.
          if (!renderer) continue;
          content.component.push_back(renderer->Owner());
          for (const MaterialPtr& material : renderer->materials) content.material.push_back(material);
        }
      });
}

void testShareMaterial::OnUpdate() {
  if (IsPressed(GetApp(), "s")) StartRoutine(loadAsset());
  if (IsPressed(GetApp(), "d")) mat.clear();
}

Routine testShareMaterial::loadAsset() {
  constexpr const char* file = "basicGeometry22.mokura";
  FetchSource source{
      Backend::Instance().saveDataPath + file, {}, Resources::Path(std::string("AssetData/") + file)};
  auto bundle = co_await GetApp().Service<Fetcher>().Get(source, &Bundle::Open);
  SceneObject* asset = bundle ? (*bundle)->LoadObject("basicGeometry") : nullptr;
  auto* content = asset ? asset->GetComponent<AssetBundleManager>() : nullptr;
  if (content && !content->component.empty()) {
    // Materials are taken only while mat is empty; D empties it, so that the next load brings its
    // own.
    if (mat.empty()) mat = content->material;
    objData = content->component[0];
  } else {
    Logger::Error(std::string(file) + ": " + (bundle ? "there is no shape in it" : bundle.Error()));
  }
  ++ii;
  if (objData && !mat.empty()) {
    updateMaterialUsed(*objData, mat[0]);
  } else {
    Logger::Error("There is nothing to copy");
  }
}

void testShareMaterial::updateMaterialUsed(SceneObject& object, const MaterialPtr& material) {
  auto isSame = [&](const MaterialPtr& used) { return used->name == material->name; };
  auto last = std::find_if(materialUsed.rbegin(), materialUsed.rend(), isSame);
  // push_back makes the iterator invalid, so it is set anew.
  if (last == materialUsed.rend()) materialUsed.push_back(material), last = materialUsed.rbegin();
  // Turns the reverse iterator into an index: with 3 materials and a match at index 1, rend() -
  // last is 2.
  materialPos = int(materialUsed.rend() - last) - 1;
  matt = materialUsed[size_t(materialPos)];
  // Set before the copying, so that the copy has the shared material too.
  object.GetComponent<Renderer>()->SetMaterial(matt);
  SceneObject& copy = Instantiate(*objData);
  copy.SetPosition({float(ii), 0, 0});
  copy.SetParent(&*parrr);
}

}  // namespace Mokura::DevTools
