/*
 * Loads built-in objects from their bundles and keeps them by name. Load first looks in `loaded_`,
 * then renews an outdated bundle, opens it through the Fetcher and stores the object, and finally
 * notes the version if a new file has come. Failures are logged and leave Find returning null, so
 * callers wait for Load and then ask Find.
 */
#include "scene_objects/objects/PredefinedObjects.h"

#include <optional>

#include "backend/Locations.h"
#include "backend/loading/BundleVersions.h"
#include "core/events/EventManager.h"
#include "engine/base/Logger.h"
#include "engine/storage/Files.h"

namespace Mokura {

SceneObject* PredefinedObjects::Find(const std::string& name) const {
  auto found = loaded_.find(name);
  return found == loaded_.end() ? nullptr : found->second.Get();
}

bool PredefinedObjects::IsOnDevice(const std::string& name) const {
  const Locations& places = Locations::Instance();
  auto own = places.Bundle(name), packed = places.PackedBundle(name);
  // Either copy will do, the one kept by the device or the one packed with the app. A place
  // without a path counts as absent.
  return (own && Files::Exists(*own)) || (packed && Files::Exists(*packed));
}

Routine PredefinedObjects::Load(std::string name, std::function<void()> onDownload,
                                Fetcher::OnProgress onProgress) {
  if (Find(name)) co_return;
  const Locations& places = Locations::Instance();
  Result<std::string> path = places.Bundle(name), address = places.LibraryBundleAddress(name);
  if (!path || !address) {
    // Reports the path's error if there is one, else the address's.
    Logger::Warning((path ? address : path).Error());
    co_return;
  }
  FetchSource source{*path, {*address}, places.PackedBundle(name).ValueOr("")};
  bool isFetched = !IsOnDevice(name);
  // Asked only for a bundle that is on the device, so a missing one is fetched without being
  // renewed first.
  bool isOutdated = !isFetched && !BundleVersions(places).IsCurrent(name);
  if ((isFetched || isOutdated) && onDownload) onDownload();

  // Renew is a routine and hands back no value, so it reports success through this shared flag.
  auto isRenewed = std::make_shared<bool>(false);
  // A failed renewal doesn't end the load: the older bundle is still in place for the request
  // below.
  if (isOutdated) co_await Renew(*path, *address, isRenewed, onProgress);
  auto bundle = co_await app_.Service<Fetcher>().Get(source, &Bundle::Open, onProgress);
  if (!bundle) {
    Logger::Warning("no built-in object \"" + name + "\": " + bundle.Error());
    co_return;
  }
  // Looks again because another Load of the same name may have finished during the waits. Its
  // object is then kept, not replaced.
  if (SceneObject* object = Find(name) ? nullptr : (*bundle)->LoadObject(name)) loaded_[name] = *object;
  // The version is noted only when a new file has arrived. Marking an old one after a failed
  // renewal would make it pass as current, and it wouldn't be renewed next time.
  if (!isFetched && !*isRenewed) co_return;

  BundleVersions versions(places);
  versions.MarkDownloaded(name);
  versions.Save();
}

// The old bundle stays until the new one is there and can be read.
Routine PredefinedObjects::Renew(std::string path, std::string address, std::shared_ptr<bool> isDone,
                                 Fetcher::OnProgress onProgress) {
  // Declared before `request`, so it outlives it: the callback writes to this variable by
  // reference.
  std::optional<Result<std::string>> arrived;
  auto check = [](const std::string& file) -> Result<void> {
    auto bundle = Bundle::OpenFile(file);
    return bundle ? Result<void>() : bundle.AsFailure();
  };
  // Goes to a file beside the old one, and `check` opens it as a bundle, so that an unreadable
  // download doesn't take the old one's place.
  Subscription request = app_.Service<Fetcher>().FetchFile(
      {path + ".new", {address}, "", true}, check,
      [&arrived](const Result<std::string>& answer) { arrived = answer; }, onProgress);
  auto isAnswered = [&arrived] { return arrived.has_value(); };
  co_await Until(isAnswered);
  // The first star opens the optional, the second the result. Without a file the fetch's own error
  // is passed on to the warning.
  Result<void> moved = *arrived ? Files::Move(**arrived, path) : arrived->AsFailure();
  if (!moved) Logger::Warning("the older " + path + " stays: " + moved.Error());
  *isDone = moved.Ok();
}

}  // namespace Mokura
