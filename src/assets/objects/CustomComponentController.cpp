/*
 * Opens packaged 3D objects by name and keeps each as an inactive template in openedCustomObject_.
 * OpenMokFromId starts Open, which answers from that map or hands the Fetcher a function that
 * unpacks the package and imports its model. Build turns the result into a scene object and enters
 * it in the map, before onOpen gets the entry. Clear destroys the templates and empties the map,
 * also when the component ends.
 */
#include "assets/objects/CustomComponentController.h"

#include <climits>

#include "assets/model/GltfManager.h"
#include "assets/model/ModelImport.h"
#include "assets/model/ServerTextures.h"
#include "assets/objects/CustomComponentAnimationController.h"
#include "assets/package/FileFormat.h"
#include "backend/Fetcher.h"
#include "backend/Locations.h"
#include "core/project/MeshBoundaryFinder.h"
#include "core/project/NameUtility.h"
#include "core/state/IPopupLayer.h"
#include "core/utilities/MokuraUtility.h"
#include "engine/base/Logger.h"
#include "engine/storage/Files.h"
#include "engine/storage/Preferences.h"
#include "engine/text/RichText.h"

namespace Mokura {

// What the other thread makes of a package file.
struct CustomComponentController::Package {
  LoadedMokData data;
  ImportedModel model;
};

namespace {

int LongestTextureEdge(App& app) {
  auto& preferences = app.Service<Preferences>();
  // Without a known device level the textures have no limit.
  if (!preferences.Has("DeviceLevel")) return INT_MAX;
  // Asks about a square of 16384, so the width that comes back can serve as the limit for either
  // edge.
  constexpr int huge = 1 << 14;
  return MokuraUtility::RecommendTextureSize(preferences.GetInt("DeviceLevel"), huge, huge, true).width;
}

std::vector<std::string> AddressesOf(const std::string& name) {
  const Locations& where = Locations::Instance();
  bool isUserMade = name.find("mokf-") != std::string::npos;
  std::vector<std::string> addresses;
  // The first address depends on the name, the other two don't. Addresses that can't be made are
  // left out, and so are repeated ones: if the first equals the second, two remain.
  for (auto& address : {isUserMade ? where.PackageMirrorAddress(name) : where.WebBundleAddress(name),
                        where.PackageAddress(name), where.BundleAddress(name)}) {
    bool isNew = address && std::find(addresses.begin(), addresses.end(), *address) == addresses.end();
    if (isNew) addresses.push_back(*address);
  }
  return addresses;
}

// Packages know the height of their model, not the units of its file.
void FitSize(SceneObject& root, const LoadedMokData& package) {
  SceneObject* model = root.Child(0);
  // Packages before version 5 keep the size and the colliders that they have.
  if (!model || package.mokVersion < 5) return;
  if (package.mokuraMetadata.fileType != ".fbx") return MeshBoundaryFinder::AddCollidersToChildMeshes(root);
  auto bounds = MeshBoundaryFinder::CalculateBoundaries(model);
  float height = bounds ? bounds->top.y - bounds->bottom.y : 0;
  float wanted = package.mokuraMetadata.colliderSize.y;
  // The height was measured at the present scale, so that scale is part of the product: 2 wanted,
  // 4 measured at scale 1 gives 0.5. A flat or empty model has height 0 and is left alone, which
  // also avoids a division by zero.
  if (height > 0 && wanted > 0) model->SetLocalScale(Vec3(wanted * model->LocalScale().y / height));
}

}  // namespace

RoutineHandle CustomComponentController::OpenMokFromId(const std::string& mokObjectId, OnOpen onOpen,
                                                       OnError onError, OnProgress onProgress,
                                                       const OpenMokSettings& settings) {
  std::string name = mokObjectId;
  // "abc.mok" and "abc" must lead to the same entry of the map.
  if (name.ends_with(".mok")) name.resize(name.size() - 4);
  return StartRoutine(
      Open(name, std::move(onOpen), std::move(onError), std::move(onProgress), settings.ForceLocalData));
}

// Looks only at the place of the device's own package. The packed one, which Open also offers to
// the Fetcher, doesn't count.
bool CustomComponentController::IsLocalDataExist(const std::string& fileName) const {
  Result<std::string> path = Locations::Instance().Package(fileName);
  return path && Files::Exists(*path);
}

Routine CustomComponentController::Open(std::string name, OnOpen onOpen, OnError onError,
                                        OnProgress onProgress, bool onlyLocal) {
  auto isOpen = [this, name] {
    auto known = openedCustomObject_.find(name);
    // An entry whose scene object is gone counts as not open, so the object is built anew.
    return known != openedCustomObject_.end() && known->second.sceneObjectData;
  };
  if (!isOpen()) {
    Result<std::string> path = Locations::Instance().Package(name);
    if (!path) {
      if (onError) onError(path.Error());
      co_return;
    }
    // Shared with the reading function, which fills it before it unpacks. The user can thus be
    // warned even if a newer package then fails to open.
    auto version = std::make_shared<int>(0);
    // The limit is worked out here, before the reading starts, so the function needs neither the
    // app nor this controller.
    auto read = [version,
                 longestEdge = LongestTextureEdge(GetApp())](Bytes file) -> Result<std::shared_ptr<Package>> {
      *version = OpenMokVersion(file);
      Result<LoadedMokData> data = OpenMokFromByteArray(file);
      if (!data) return data.AsFailure();
      Result<ImportedModel> model = ImportModel(*data, longestEdge);
      // The import is done with the file's bytes and the pictures. They are cleared before its
      // result is looked at, so this happens after a failed import too.
      std::fill(data->data.begin(), data->data.end(), uint8_t{0});
      data->data = {};
      data->materialListData.imageList.clear();
      if (!model) return model.AsFailure();
      return std::make_shared<Package>(Package{data.Take(), model.Take()});
    };
    // Without addresses the Fetcher has just the two places on the device to go by.
    FetchSource source{*path, onlyLocal ? std::vector<std::string>() : AddressesOf(name),
                       Locations::Instance().PackedPackage(name).ValueOr("")};
    auto package = co_await GetApp().Service<Fetcher>().Get(source, read, onProgress);
    WarnOfVersion(*version, name);
    if (!package) {
      if (onError) onError(package.Error());
      co_return;
    }
    // A second Build would replace the entry, and Clear could no longer reach the first template.
    if (!isOpen()) Build(name, **package);  // else somebody else waited for the same object
  }
  if (onOpen) onOpen(openedCustomObject_[name]);
}

void CustomComponentController::Build(const std::string& name, const Package& package) {
  SceneObject& root = CreateSceneObject(name, package.data, package.model);
  if (package.model.lostTextures) {
    Notify("We noticed a problem with the texture on your " +
           WithoutTags(NameUtility::ExtractMokObjectName(name)) +
           ". It seems unreadable, affecting its appearance. Please check the file format and mapping of the "
           "texture.");
  }
  if (package.model.isGltf) GltfManager::Instance().Add(root);
  if (package.model.hasServerTextures) ServerTextures::Renew(package.model.data.materials, name);

  auto& animation = root.AddComponent<CustomComponentAnimationController>();
  if (package.data.animationData) animation.SetAnimationData(*package.data.animationData);
  FitSize(root, package.data);
  // The model is switched off as well as the root, so activating the root alone doesn't show it.
  if (SceneObject* model = root.Child(0)) model->SetActive(false);
  root.SetActive(false);
  // The map gets its own copy of the records, because the Package ends with the routine that
  // opened it.
  openedCustomObject_[name] = {root, std::make_shared<LoadedMokData>(package.data)};
}

void CustomComponentController::WarnOfVersion(int version, const std::string& name) {
  // The order matters: a name enters the set only when its version is too new, and insert tells
  // whether it was there already. Clear leaves the set alone, so the user isn't warned twice by
  // the same controller.
  if (version <= FILEACCESSOR_VERSION || !checkedMokFiles_.insert(name).second) return;
  Notify("Model \"<b>" + NameUtility::ExtractMokObjectName(name) +
         "</b>\" might be incompatible when opened. Update your app to load it properly.");
}

void CustomComponentController::Notify(const std::string& message) {
  // In an app scene without a popup layer the message is dropped.
  if (auto* popups = GetApp().Bindings().Find<IPopupLayer>()) popups->ShowNotice(message);
}

void CustomComponentController::Clear() {
  for (auto& [name, object] : openedCustomObject_) {
    // Whoever still holds an entry's mokData keeps the records; the scene object ends here.
    if (object.sceneObjectData) Destroy(*object.sceneObjectData);
  }
  openedCustomObject_.clear();
  Logger::Info("custom component controller clear");
}

}  // namespace Mokura
