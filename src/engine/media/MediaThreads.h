#pragma once
#include <memory>
#include <thread>
#include <vector>

#include "engine/media/MediaDecoder.h"
#include "engine/scene/App.h"

namespace Engine {

// The threads of all videos and long sounds: an app service, so that they end before the app does.
class MediaThreads {
 public:
  explicit MediaThreads(App&) {}
  ~MediaThreads();

  // The decoder ends with the last copy of what is returned; nobody waits for it before the app's end.
  std::shared_ptr<MediaDecoder> Start(MediaDecoder::Source source);

 private:
  struct Running {
    std::shared_ptr<MediaDecoder> decoder;
    std::shared_ptr<std::atomic<bool>> hasEnded;
    std::thread thread;
  };
  std::vector<Running> running_;
};

}  // namespace Engine
