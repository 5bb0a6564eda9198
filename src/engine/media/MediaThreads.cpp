/*
 * Runs each decoder in its own thread and joins the thread once it has ended, at a later Start or
 * in the destructor.
 */
#include "engine/media/MediaThreads.h"

namespace Engine {

MediaThreads::~MediaThreads() {
  // All are cancelled before the first join, so they wind down side by side.
  for (Running& each : running_) each.decoder->Cancel();
  for (Running& each : running_) each.thread.join();
}

std::shared_ptr<MediaDecoder> MediaThreads::Start(MediaDecoder::Source source) {
  std::erase_if(running_, [](Running& each) {
    bool hasEnded = *each.hasEnded;  // asked once: it may end at any moment
    if (hasEnded) each.thread.join();
    return hasEnded;
  });
  auto decoder = std::make_shared<MediaDecoder>(std::move(source));
  auto hasEnded = std::make_shared<std::atomic<bool>>(false);
  std::thread thread([decoder, hasEnded] {
    decoder->Run();
    *hasEnded = true;
  });
  running_.push_back({decoder, hasEnded, std::move(thread)});
  // The deleter cancels instead of deleting; its captured share keeps the decoder alive.
  return {decoder.get(), [decoder](MediaDecoder*) { decoder->Cancel(); }};
}

}  // namespace Engine
