#pragma once
#include <atomic>
#include <cstdio>
#include <memory>
#include <span>

#include "engine/base/Result.h"
#include "engine/net/Http.h"

namespace Engine {

// A file on a server that is read piece by piece, on any thread, by one at a time. It arrives only while
// somebody reads. A connection that breaks or falls silent is taken up again where the server allows it,
// however long that takes.
class HttpFile {
 public:
  // Blocks until the answer has begun. All reading ends soon after `isCancelled` becomes true. The request's
  // `timeLimit` and `maxReply` don't count: a film may take its time.
  static Result<std::unique_ptr<HttpFile>> Open(HttpRequest request, const std::atomic<bool>& isCancelled);
  ~HttpFile();
  HttpFile(const HttpFile&) = delete;

  int64_t Size() const { return size_; }  // -1: unknown
  // Whether the server sends any part. Else the file comes only from its start to its end: what has arrived
  // is kept in a temporary file, and a part further on has to wait for all before it.
  bool CanJump() const { return !kept_; }
  // Some bytes from that place on, as soon as there are any; 0 at the end.
  Result<size_t> Read(int64_t at, std::span<uint8_t> to);

 private:
  class Connection;

  explicit HttpFile(std::unique_ptr<Connection> connection);
  Result<void> Ask(int64_t at);
  void ReceiveMore();
  int64_t PieceEnd() const { return pieceBegin_ + int64_t(piece_.size()); }
  Result<void> KeepPiece();
  Result<size_t> ReadKept(int64_t at, std::span<uint8_t> to);

  std::unique_ptr<Connection> connection_;
  int64_t size_ = -1;
  Bytes piece_;  // what has arrived last
  int64_t pieceBegin_ = 0;
  std::unique_ptr<FILE, decltype(&fclose)> kept_{nullptr, fclose};
};

}  // namespace Engine
