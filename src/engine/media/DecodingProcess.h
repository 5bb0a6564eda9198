#pragma once
#include <atomic>
#include <chrono>
#include <memory>

#include "engine/base/Result.h"
#include "engine/isolation/Channel.h"
#include "engine/media/MediaMessage.h"
#include "engine/media/MediaSource.h"

namespace Engine {

// A process that reads and decodes one file, and has no rights: FFmpeg has faults by which a file can take it
// over. It gets the file's bytes from here, and ends with this object at the latest. Used by one thread at a
// time, which gives it what it asks for while it waits for answers. Internal to this folder.
class DecodingProcess {
 public:
  // `isCancelled`: nobody waits for answers any more; may be null.
  static Result<std::shared_ptr<DecodingProcess>> Start(MediaSource source,
                                                        const std::atomic<bool>* isCancelled);
  static void Prepare();  // as MediaFile's
  ~DecodingProcess();
  DecodingProcess(const DecodingProcess&) = delete;

  // Nothing once it has ended. It is ended when it hangs.
  std::optional<MediaMessage> Ask(const MediaMessage& question, ByteView more = {});
  void Tell(const MediaMessage& message) { channel_.Send(message); }
  ByteView More() const { return channel_.More(); }  // what followed the answer
  const uint8_t* Shared() const { return shared_; }  // MediaSharedMemory

 private:
  DecodingProcess(MediaSource source, const std::atomic<bool>* isCancelled)
      : source_(std::move(source)), isCancelled_(isCancelled) {}
  bool Begin(const OpenFile& memory);
  void End();
  std::optional<MediaMessage> Answer();
  bool SendBytes(const MediaMessage& wish);

  MediaSource source_;
  const std::atomic<bool>* const isCancelled_;
  Channel channel_{OpenFile()};
  OpenFile process_;
  const uint8_t* shared_ = nullptr;
};

}  // namespace Engine
