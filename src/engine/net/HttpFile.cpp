/*
 * Reads a remote file by place, holding just the latest piece in memory and asking with open-ended
 * ranges. Open sends the first request and decides from its headers between two ways: Read either
 * reads on or asks anew at the wanted place, or, once `kept_` exists, everything is copied to a
 * temporary file and read back from there. Connection drives a transfer on the caller's own
 * thread, so bytes move only inside Receive. Ask must come before Receive, and `pieceBegin_` must
 * change together with `piece_`.
 */
#include "engine/net/HttpFile.h"

#include <unistd.h>

#include <algorithm>
#include <charconv>
#include <chrono>
#include <limits>
#include <thread>

#include "engine/net/HttpTransfer.h"

namespace Engine {
namespace {

using namespace std::chrono_literals;
using SteadyClock = std::chrono::steady_clock;

constexpr double LongestSilence = 15;     // seconds
constexpr int64_t ShortWay = 256 * 1024;  // to read on over so many bytes is quicker than to ask anew
constexpr int64_t LargestKept = 1 << 30;
constexpr SteadyClock::duration FirstPause = 500ms, LongestPause = 5s;  // before it is asked again
constexpr auto CancelInterval = 50ms;
constexpr int MostAnswers = 4;  // that break off before their first byte

int64_t NumberAtStart(std::string_view text) {
  int64_t number = -1;
  std::from_chars(text.data(), text.data() + text.size(), number);
  return number;
}

struct Part {
  int64_t begin, fileSize;  // the latter -1 while unknown
};

// "bytes 100-199/500" gives begin 100 and fileSize 500. Without that header the reply is the whole
// file: it begins at 0 and its length is the size.
Part PartIn(const HttpResponse& reply) {
  std::string_view range = reply.Header("Content-Range");  // "bytes 100-199/500"
  if (range.empty()) return {0, NumberAtStart(reply.Header("Content-Length"))};
  return {NumberAtStart(range.substr(range.find(' ') + 1)), NumberAtStart(range.substr(range.find('/') + 1))};
}

// Trying again doesn't help against these, though they count as a ConnectionError like a broken
// line. Finish therefore marks them as refused.
bool IsUnsafe(CURLcode code) {
  return code == CURLE_PEER_FAILED_VERIFICATION || code == CURLE_SSL_CONNECT_ERROR ||
         code == CURLE_SSL_ISSUER_ERROR || code == CURLE_SSL_INVALIDCERTSTATUS;
}

}  // namespace

// One request after the other, on the thread that waits for their bytes. While none does, the server is
// slowed down by TCP itself.
class HttpFile::Connection {
 public:
  // The transfer's own limits are lifted, since it would count the time in which nobody reads.
  // Receive measures silence itself, for at most 15 seconds: a `pauseLimit` of 60 becomes 15, one
  // of 5 stays 5.
  Connection(HttpRequest request, const std::atomic<bool>& isCancelled)
      : request_(std::move(request)),
        silenceLimit_(std::min(request_.pauseLimit, LongestSilence)),
        isCancelled_(isCancelled) {
    request_.timeLimit = 0;
    request_.maxReply = std::numeric_limits<int64_t>::max();
    request_.pauseLimit = std::numeric_limits<double>::infinity();  // nobody may have read for long
  }
  ~Connection() { Remove(); }

  void Ask(int64_t at) {
    Remove();
    HttpRequest request = request_;
    request.headers.emplace_back("Range", "bytes=" + std::to_string(at) + "-");
    transfer_ = std::make_unique<HttpCall::Transfer>(std::move(request));
    handle_ = transfer_->Prepare();
    // Must follow Prepare, which turns packing on.
    curl_easy_setopt(handle_, CURLOPT_ACCEPT_ENCODING, nullptr);  // places in a packed file are others
    curl_easy_setopt(handle_, CURLOPT_FAILONERROR, 1L);           // no error page is taken for the file
    // Each jump gets its own connection. With HTTP/2 they share one, on which some servers soon refuse them.
    curl_easy_setopt(handle_, CURLOPT_HTTP_VERSION, long(CURL_HTTP_VERSION_1_1));
    curl_multi_add_handle(multi_.get(), handle_);
  }

  // Waits for them. None: the reply is over.
  Bytes Receive() {
    Bytes& body = transfer_->response.body;
    auto start = SteadyClock::now();
    while (handle_ && body.empty()) {
      // The clock starts with each call of Receive, so a reader's long break isn't taken for the
      // server's silence.
      if (isCancelled_ || std::chrono::duration<double>(SteadyClock::now() - start).count() > silenceLimit_) {
        Finish(CURLE_ABORTED_BY_CALLBACK);
        break;
      }
      curl_multi_poll(multi_.get(), nullptr, 0, int(CancelInterval.count()), nullptr);
      int running = 0, left = 0;
      curl_multi_perform(multi_.get(), &running);
      // Finish clears `handle_` and so ends the loop, but bytes that came along with the end are
      // still returned.
      if (CURLMsg* message = curl_multi_info_read(multi_.get(), &left)) Finish(message->data.result);
    }
    return std::exchange(body, {});
  }

  // The outcome becomes DataError, which MayRecover doesn't accept: the same request isn't
  // repeated.
  Failure Stop(std::string reason) {
    Remove();
    transfer_->response.outcome = HttpOutcome::DataError;
    transfer_->response.error = reason;
    return Failure{std::move(reason)};
  }

  // Sleeps in steps of 50 ms, so that a cancellation is noticed soon.
  void Pause(SteadyClock::duration length) const {
    for (auto end = SteadyClock::now() + length; !isCancelled_ && SteadyClock::now() < end;) {
      std::this_thread::sleep_for(CancelInterval);
    }
  }

  bool IsCancelled() const { return isCancelled_; }
  bool IsReceiving() const { return handle_; }
  const HttpResponse& Reply() const { return transfer_->response; }
  bool MayRecover() const {
    HttpOutcome outcome = Reply().outcome;
    bool isBroken = outcome == HttpOutcome::ConnectionError || outcome == HttpOutcome::TimedOut;
    return isBroken && !isRefused_ && !isCancelled_;
  }

 private:
  void Remove() {
    if (handle_) curl_multi_remove_handle(multi_.get(), std::exchange(handle_, nullptr));
  }

  // The handle is removed first, because the transfer's Finish destroys it. An HTTP error is
  // passed on as CURLE_OK, so that the status decides and the outcome is HttpError, not a broken
  // connection worth another try.
  void Finish(CURLcode code) {
    Remove();
    transfer_->Finish(code == CURLE_HTTP_RETURNED_ERROR ? CURLE_OK : code);  // the status says it
    isRefused_ = IsUnsafe(code) || transfer_->IsKeptOut();
    if (IsUnsafe(code)) transfer_->response.error = "there is no safe connection to its server";
    if (isCancelled_) transfer_->response.error = "cancelled";
  }

  HttpRequest request_;
  double silenceLimit_;  // seconds
  const std::atomic<bool>& isCancelled_;
  CurlMulti multi_ = NewCurlMulti();
  std::unique_ptr<HttpCall::Transfer> transfer_;
  CURL* handle_ = nullptr;  // until the reply is over
  bool isRefused_ = false;  // by us
};

HttpFile::HttpFile(std::unique_ptr<Connection> connection) : connection_(std::move(connection)) {}
// Defined here, where Connection is a complete type; the unique_ptr can't delete it elsewhere.
HttpFile::~HttpFile() = default;

Result<std::unique_ptr<HttpFile>> HttpFile::Open(HttpRequest request, const std::atomic<bool>& isCancelled) {
  std::unique_ptr<HttpFile> file(new HttpFile(std::make_unique<Connection>(std::move(request), isCancelled)));
  if (auto asked = file->Ask(0); !asked) return asked.AsFailure();
  const HttpResponse& reply = file->connection_->Reply();
  file->size_ = PartIn(reply).fileSize;
  bool sendsParts = !reply.Header("Content-Range").empty() || reply.Header("Accept-Ranges") == "bytes";
  if (sendsParts && file->size_ >= 0) return file;
  // From here on Read goes to ReadKept. The piece that Ask has already received has to be stored
  // first, or the file would lack its start.
  file->kept_.reset(std::tmpfile());
  if (!file->kept_) return Failure{"no temporary file for what the server sends"};
  if (auto kept = file->KeepPiece(); !kept) return kept.AsFailure();
  return file;
}

// Leaves a piece that begins exactly at `at`, or fails. The first request accepts any size and
// also an empty file. Later ones need bytes and the same total size, as a changed file would be
// mixed with the old one. A server that ignores the range answers from 0, which is refused for any
// other place.
Result<void> HttpFile::Ask(int64_t at) {
  connection_->Ask(at);
  pieceBegin_ = at;
  piece_ = connection_->Receive();
  const HttpResponse& reply = connection_->Reply();
  if (piece_.empty() && !reply.Ok()) return Failure{reply.error};
  Part part = PartIn(reply);
  bool isKnown = size_ >= 0;
  if (part.begin == at && (!isKnown || (part.fileSize == size_ && !piece_.empty()))) return {};
  piece_.clear();
  return connection_->Stop("the server doesn't send the part that it was asked for");
}

void HttpFile::ReceiveMore() {
  // Has to come first: PieceEnd uses the length of the old piece.
  pieceBegin_ = PieceEnd();
  piece_ = connection_->Receive();
}

// A place up to 256 KB past the piece is reached by reading on: with a piece that ends at 1000,
// place 200000 is. Place 1000000, or one before the piece, needs a new request. The result may be
// shorter than `to`, as it never goes beyond the current piece.
Result<size_t> HttpFile::Read(int64_t at, std::span<uint8_t> to) {
  if (at < 0) return Failure{"no file has such a place"};
  if (connection_->IsCancelled()) return Failure{"cancelled"};
  if (kept_) return ReadKept(at, to);
  if (at >= size_) return size_t(0);
  while (connection_->IsReceiving() && at >= PieceEnd() && at - PieceEnd() <= ShortWay) ReceiveMore();
  int answers = 0;
  // Pauses grow from 0.5 seconds by 0.5 each time, up to 5 from the tenth on. Tries without any
  // status aren't counted, so a lost network is waited for without end; the fourth failure with a
  // status gives up.
  for (int tries = 1; at < pieceBegin_ || at >= PieceEnd(); ++tries) {
    auto asked = Ask(at);
    if (asked) continue;
    answers += connection_->Reply().status != 0;  // it is there, and can't send this part
    if (answers == MostAnswers || !connection_->MayRecover()) return asked.AsFailure();
    connection_->Pause(std::min(FirstPause * tries, LongestPause));
  }
  auto from = piece_.begin() + (at - pieceBegin_);
  size_t count = std::min(to.size(), size_t(piece_.end() - from));
  std::copy_n(from, count, to.begin());
  return count;
}

// Each piece is written at its own place in the file, so that places there equal those on the
// server. On failure the piece is dropped and the connection stopped, so PieceEnd covers only what
// was stored.
Result<void> HttpFile::KeepPiece() {
  std::string problem;
  if (PieceEnd() > LargestKept) {
    problem = "the file is too large for a server that sends no parts";
  } else if (pwrite(fileno(kept_.get()), piece_.data(), piece_.size(), pieceBegin_) !=
             ssize_t(piece_.size())) {
    problem = "can't keep what the server sends";
  } else {
    return {};
  }
  piece_.clear();
  return connection_->Stop(problem);
}

Result<size_t> HttpFile::ReadKept(int64_t at, std::span<uint8_t> to) {
  while (at >= PieceEnd()) {
    const HttpResponse& reply = connection_->Reply();
    // A reply that is over and went well means the end of the file. After a failure, places that
    // were stored before can still be read, because the loop isn't entered for them.
    if (!connection_->IsReceiving()) return reply.Ok() ? Result<size_t>(0) : Failure{reply.error};
    ReceiveMore();
    if (auto kept = KeepPiece(); !kept) return kept.AsFailure();
  }
  size_t length = std::min(to.size(), size_t(PieceEnd() - at));
  ssize_t count = pread(fileno(kept_.get()), to.data(), length, at);
  if (count < 0) return Failure{"can't read again what the server has sent"};
  return size_t(count);
}

}  // namespace Engine
