#pragma once
#include <atomic>
#include <cstdio>
#include <memory>
#include <string>

#include "engine/base/Result.h"
#include "engine/media/FFmpeg.h"

namespace Engine {

struct FreeReader {
  void operator()(AVIOContext* reader) const {
    av_freep(&reader->buffer);
    avio_context_free(&reader);
  }
};
using ReaderPtr = std::unique_ptr<AVIOContext, FreeReader>;

// A media file on a web server. Some servers send a file only from its start to its end: then what has
// arrived is kept in a temporary file, from which it is read again. Internal to this folder.
class RemoteFile {
 public:
  static Result<std::unique_ptr<RemoteFile>> Open(const std::string& address,
                                                  const std::atomic<bool>& isCancelled);
  RemoteFile(const RemoteFile&) = delete;

  AVIOContext* Reader() { return again_ ? again_.get() : server_.get(); }
  // Before that, no demuxer looks at the end of a file that would have to arrive whole first.
  void AllowJumps() {
    if (again_) again_->seekable = AVIO_SEEKABLE_NORMAL;
  }

 private:
  using ServerPtr = std::unique_ptr<AVIOContext, FreeByAddress<avio_closep>>;
  using FilePtr = std::unique_ptr<FILE, decltype(&fclose)>;

  explicit RemoteFile(ServerPtr server) : server_(std::move(server)) {}
  Result<void> KeepWhatArrives();
  int Receive();
  static int Read(void* self, uint8_t* to, int wanted);
  static int64_t Seek(void* self, int64_t offset, int from);

  ServerPtr server_;
  FilePtr kept_{nullptr, fclose};
  int64_t arrived_ = 0, at_ = 0;
  ReaderPtr again_;
};

}  // namespace Engine
