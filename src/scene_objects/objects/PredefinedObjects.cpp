#include "scene_objects/objects/PredefinedObjects.h"

#include <optional>

#include "backend/Backend.h"
#include "core/events/EventManager.h"
#include "core/events/ObjectNoticeEvents.h"
#include "core/state/GameStatic.h"
#include "engine/storage/Files.h"
#include "engine/tasks/Background.h"

namespace {

// The versions of bundles by object name, as the servers have them or the device.
Json ReadVersions(const std::string& path) {
  Result<std::string> text = Files::ReadText(path);
  if (!text) return Json::Object();
  return Json::Parse(*text).ValueOr(Json::Object());
}

bool IsOutdated(const std::string& name, const std::string& newest, const std::string& onDevice) {
  Json latest = ReadVersions(newest), own = ReadVersions(onDevice);
  return latest.Has(name) && own.Has(name) && latest[name] != own[name];
}

Result<void> RecordVersion(const std::string& name, const std::string& newest, const std::string& onDevice) {
  Json latest = ReadVersions(newest), own = ReadVersions(onDevice);
  if (!latest.Has(name) || latest[name] == own[name]) return {};
  own.Set(name, latest[name]);
  return Files::Write(onDevice, own.Write());
}

}  // namespace

SceneObject* PredefinedObjects::Find(const std::string& name) const {
  auto found = loaded_.find(name);
  return found == loaded_.end() ? nullptr : found->second.Get();
}

bool PredefinedObjects::IsOnDevice(const std::string& name) const {
  const Locations& places = Backend::Instance().Where();
  auto own = places.Bundle(name), packed = places.PackedBundle(name);
  return (own && Files::Exists(*own)) || (packed && Files::Exists(*packed));
}

Routine PredefinedObjects::Load(std::string name, std::function<void()> onDownload,
                                Fetcher::OnProgress onProgress) {
  if (Find(name)) co_return;
  const Locations& places = Backend::Instance().Where();
  Result<std::string> path = places.Bundle(name), address = places.LibraryBundleAddress(name);
  if (!path || !address) {
    GameStatic::Logger::Warning((path ? address : path).Error());
    co_return;
  }
  std::string newest = places.BundleVersions(false), onDevice = places.BundleVersions(true);
  FetchSource source{*path, {*address}, places.PackedBundle(name).ValueOr("")};
  bool isFetched = !IsOnDevice(name);
  auto check = [=] { return IsOutdated(name, newest, onDevice); };
  bool isOutdated = !isFetched && co_await InBackground(check);
  if ((isFetched || isOutdated) && onDownload) onDownload();

  auto isRenewed = std::make_shared<bool>(false);
  if (isOutdated) co_await Renew(*path, *address, isRenewed, onProgress);
  auto bundle = co_await app_.Service<Fetcher>().Get(source, &Bundle::Open, onProgress);
  if (!bundle) {
    GameStatic::Logger::Warning("no built-in object \"" + name + "\": " + bundle.Error());
    co_return;
  }
  if (SceneObject* object = Find(name) ? nullptr : (*bundle)->LoadObject(name)) loaded_[name] = *object;
  if (!isFetched && !*isRenewed) co_return;

  Qvx::Events::EventManager::Instance().Raise(
      BuildMode::Object3D::Events::ComponentDownloaded(name, Files::Size(*path).ValueOr(0)));
  auto record = [=] { return RecordVersion(name, newest, onDevice); };
  Result<void> recorded = co_await InBackground(record);
  if (!recorded) GameStatic::Logger::Error(recorded.Error());
}

// The old bundle stays until the new one is there and can be read.
Routine PredefinedObjects::Renew(std::string path, std::string address, std::shared_ptr<bool> isDone,
                                 Fetcher::OnProgress onProgress) {
  std::optional<Result<std::string>> arrived;
  auto check = [](const std::string& file) -> Result<void> {
    auto bundle = Bundle::OpenFile(file);
    return bundle ? Result<void>() : bundle.AsFailure();
  };
  Subscription request = app_.Service<Fetcher>().FetchFile(
      {path + ".new", {address}}, check, [&arrived](const Result<std::string>& answer) { arrived = answer; },
      onProgress);
  auto isAnswered = [&arrived] { return arrived.has_value(); };
  co_await Until(isAnswered);
  Result<void> moved = *arrived ? Files::Move(**arrived, path) : arrived->AsFailure();
  if (!moved) GameStatic::Logger::Warning("the older " + path + " stays: " + moved.Error());
  *isDone = moved.Ok();
}
