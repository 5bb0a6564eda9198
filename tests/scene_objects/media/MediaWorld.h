#pragma once
#include <atomic>

#include "scene_objects/PlacedWorld.h"
#include "scene_objects/SceneObjectTemplates.h"
#include "support/MakeMedia.h"
#include "support/RunUntil.h"
#include "support/TemporaryHome.h"
#include "support/TestServer.h"

namespace Mokura {

struct MediaHome {
  TemporaryHome home;
};

// Serves the folder "web", and its "videos/" as the video-information service.
class MediaWorld : MediaHome, public PlacedWorld {
 protected:
  MediaWorld() {
    std::filesystem::create_directories(Web(""));
    server.set_mount_point("/", Web(""));
    server.set_keep_alive_max_count(1);  // else it waits for its clients at the end
    server.set_pre_routing_handler([this](auto& request, auto& response) {
      ++requests;
      if (!isOffline && request.path.find("lost") == std::string::npos)
        return httplib::Server::HandlerResponse::Unhandled;
      response.status = 404;
      return httplib::Server::HandlerResponse::Handled;
    });
    RegisterSceneObjectTemplates(app);
  }

  std::string Web(const std::string& name) const { return home.Path() + "/web/" + name; }
  std::string MakeVideo(const std::string& name) {  // two seconds, red, with sound; returns its address
    MediaMaker::Make(
        Web(name),
        {.seconds = 2, .soundCodec = AV_CODEC_ID_AAC, .pictureCodec = AV_CODEC_ID_H264, .color = [](int) {
           return std::array<uint8_t, 3>{200, 0, 0};
         }});
    return server.At("/" + name);
  }
  std::string MakeSound(const std::string& name, double seconds = 1) {
    MediaMaker::Make(Web(name), {.seconds = seconds, .soundCodec = AV_CODEC_ID_PCM_S16LE});
    return server.At("/" + name);
  }

  // At a pace that decoders and servers can follow.
  bool RunUntil(const std::function<bool()>& condition, double seconds = patience) {
    return Engine::RunUntil(app, condition, seconds, 0.02f, std::chrono::milliseconds(3));
  }

  std::atomic<int> requests = 0;
  std::atomic<bool> isOffline = false;
  TestServer server;
};

}  // namespace Mokura
