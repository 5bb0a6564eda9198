#pragma once
#include <memory>
#include <thread>
#include <vector>

#include "engine/scene/App.h"
#include "engine/video/VideoDecoder.h"

namespace Engine {

// The threads of all videos: an app service, so that they end before the app does. Internal to this folder.
class VideoThreads {
 public:
  explicit VideoThreads(App&) {}
  ~VideoThreads();

  // The decoder ends with the last copy of what is returned; nobody waits for it before the app's end.
  std::shared_ptr<VideoDecoder> Start(const std::string& address);

 private:
  struct Running {
    std::shared_ptr<VideoDecoder> decoder;
    std::shared_ptr<std::atomic<bool>> hasEnded;
    std::thread thread;
  };
  std::vector<Running> running_;
};

}  // namespace Engine
