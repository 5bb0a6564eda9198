// The icons of users' objects.
#include <filesystem>

#include "assets/objects/CustomComponentController.h"
#include "backend/Backend.h"
#include "backend/Fetcher.h"
#include "backend/Locations.h"
#include "core/project/NameUtility.h"
#include "core/utilities/MokuraUtility.h"
#include "engine/base/Logger.h"
#include "engine/data/Zip.h"
#include "engine/net/Http.h"
#include "engine/storage/Files.h"

namespace Mokura {

namespace {

// Whether the device's copy is as new as the server's picture.
bool IsCurrent(const std::string& path, const std::string& lastUpdated) {
  std::error_code missing;
  auto written = std::filesystem::last_write_time(path, missing);
  // No copy on the device, or one whose time can't be read, counts as outdated.
  if (missing) return false;
  // The server's time is in milliseconds: "1700000000500" becomes 1700000000 seconds. Text that
  // isn't a number gives 0, which is 1970, so a copy on the device then counts as current.
  double milliseconds = std::atof(lastUpdated.c_str());
  auto updated = std::chrono::system_clock::time_point(std::chrono::seconds(int64_t(milliseconds / 1000)));
  // The file clock may count from another start than the system clock, so the times can't be
  // compared without this conversion.
  return updated <= std::chrono::file_clock::to_sys(written);
}

Result<TexturePtr> ReadIcon(const Bytes& file) {
  Result<Picture> picture = DecodePicture(file);
  if (!picture) return picture.AsFailure();
  return std::make_shared<Texture>(picture.Take(), "icon");
}

// The one that lies in a package.
Result<TexturePtr> ReadPackedIcon(const Bytes& package) {
  Result<ZipReader> archive = ZipReader::Open(package);
  if (!archive) return archive.AsFailure();
  Result<Bytes> icon = archive->Read("icon.png");
  return icon ? ReadIcon(*icon) : icon.AsFailure();
}

}  // namespace

void CustomComponentController::DownloadButtonImage(const UserObjectInfoModel& data, Image& targetImage,
                                                    OnImage onFinish) {
  // Set before anything else, so that an icon already on its way goes to this image when it
  // arrives.
  buttonImageTargets_[data.Id] = targetImage;
  if (loadedUserInfoButtons_.contains(data.Id)) return ShowIcon(data.Id, onFinish);
  // Just the first request for an id starts a routine, and it is that request's onFinish that will
  // run. Later ones only change the target image.
  if (iconsOnTheirWay_.insert(data.Id).second) StartRoutine(DownloadIcon(data, std::move(onFinish)));
}

Routine CustomComponentController::DownloadIcon(UserObjectInfoModel data, OnImage onFinish) {
  if (data.IconPath.empty()) {
    const Locations& places = Locations::Instance();
    FetchSource package{places.Package(data.Id).ValueOr(""), {}, places.PackedPackage(data.Id).ValueOr("")};
    auto read = [](Bytes bytes) { return ReadPackedIcon(bytes); };
    KeepIcon(data, co_await GetApp().Service<Fetcher>().Get(package, read), onFinish);
    co_return;
  }
  // Without a slash, rfind gives npos, and npos + 1 wraps to 0, so the whole text is the file
  // name. "a/b%20c.png" gives "b c.png".
  std::string file = UrlDecode(data.IconPath.substr(data.IconPath.rfind('/') + 1));
  Result<std::string> path = Locations::Instance().ObjectIcon(file);
  Fetcher& fetcher = GetApp().Service<Fetcher>();
  // Starts as a failure, so that an outdated copy leads to the download below, just as an
  // unreadable one does.
  Result<TexturePtr> icon = Failure{path.Error()};
  if (path && IsCurrent(*path, data.LastUpdated)) {
    auto read = [](Bytes bytes) { return ReadIcon(bytes); };
    icon = co_await fetcher.Get({*path, {}}, read);
  }
  if (path && !icon) {
    auto address =
        std::make_shared<std::optional<Result<std::string>>>();  // the reply may outlive this routine
    auto take = [address](const BaseResponse& reply) { *address = reply.results; };
    auto fail = [address](const std::string& message) { *address = Failure{message}; };
    Backend::Instance().MokuraAPI->GetDownloadUrl(file, NameUtility::ExtractCategoryId(file), take, fail);
    auto hasAddress = [address] { return address->has_value(); };
    // Either callback fills the optional, so the wait ends after a failure too.
    co_await Until(hasAddress);
    auto readAndKeep = [path = *path](Bytes bytes) {
      Result<TexturePtr> read = ReadIcon(bytes);
      // Bytes that aren't a picture never reach the device's folder. If the write fails, that is
      // logged and the icon is still shown.
      Result<void> kept = read ? Files::Write(path, bytes) : Result<void>();
      if (!kept) Logger::Error(kept.Error());
      return read;
    };
    const Result<std::string>& found = **address;
    // Without an address the icon keeps the failure from before, which KeepIcon then handles.
    if (found) icon = co_await fetcher.Get({"", {*found}}, readAndKeep);
  }
  KeepIcon(data, icon, onFinish);
}

void CustomComponentController::KeepIcon(const UserObjectInfoModel& data, const Result<TexturePtr>& icon,
                                         const OnImage& onFinish) {
  // Cleared after a failure as well; otherwise the id would count as on its way forever and a
  // later request couldn't try again.
  iconsOnTheirWay_.erase(data.Id);
  if (icon) {
    loadedUserInfoButtons_[data.Id] = {*icon, data.Id, data};
    ShowIcon(data.Id, onFinish);
  } else {
    Logger::Error("Error while loading custom component: " + data.Id);
  }
}

void CustomComponentController::ShowIcon(const std::string& id, const OnImage& onFinish) {
  Ref<Image> image = buttonImageTargets_[id];
  // The image may have gone while the icon was loading. The icon stays in loadedUserInfoButtons_
  // for the next request, but onFinish doesn't run.
  if (!image) return;
  image->sprite = MokuraUtility::ConvertTexture2DToSprite(loadedUserInfoButtons_[id].buttonTexture);
  if (onFinish) onFinish(*image);
}

}  // namespace Mokura
