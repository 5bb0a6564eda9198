/*
 * Downloads one video to a local path made from its key, then destroys its own scene object. The
 * routine waits for the end of the frame, resolves the path, and hands the reply to Keep. Errors
 * and timeouts are only logged, so a caller gets no result back.
 */
#include "backend/resting/PromoVideoDownloader.h"

#include "backend/Backend.h"
#include "backend/Locations.h"
#include "engine/base/Logger.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"

namespace Mokura {

namespace {

void Keep(const std::string& path, ByteView video) {
  // An earlier download under the same key wins, even if the address now serves another video.
  if (Files::Exists(path)) return;
  if (auto written = Files::Write(path, video); !written) Logger::Error("error video " + written.Error());
}

}  // namespace

void PromoVideoDownloader::OnComponentCreated() { GetApp().KeepAcrossScenes(Owner()); }

void PromoVideoDownloader::DownlodVideoAds(std::string pathVideoUrl, std::string key) {
  StartRoutine(Download(std::move(pathVideoUrl), std::move(key)));
}

Routine PromoVideoDownloader::Download(std::string address, std::string key) {
  co_await EndOfFrame();
  auto path = Locations::Instance().PromoVideo(key);
  if (!path) {
    Logger::Error("error video " + path.Error());
    Destroy(Owner());
    co_return;
  }
  Logger::Info("video from server " + address);
  // The reply callback captures locals by reference, which holds because this routine stays
  // suspended, with its locals alive, until the request ends.
  co_await Backend::Instance().GetRequest(
      address,
      [&](HttpResponse& reply) {
        Logger::Info("video downloaded from server " + address);
        Keep(*path, reply.body);
      },
      [](const std::string& message) { Logger::Error("error video " + message); }, 0,
      [](const std::string& message) { Logger::Error("error video ontimeout" + message); });
  Destroy(Owner());
}

}  // namespace Mokura
