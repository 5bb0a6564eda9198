#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/Bytes.h"
#include "engine/scene/Component.h"

namespace Engine {

struct HttpPart {  // of a multipart body
  std::string name;
  Bytes content;
  std::string fileName;     // empty: a plain field
  std::string contentType;  // empty: by the kind of part
};

// What to ask for: a plain GET until more is set.
class HttpRequest {
 public:
  using Fields = std::vector<std::pair<std::string, std::string>>;

  HttpRequest(std::string address) : address(std::move(address)) {}
  HttpRequest(const char* address) : address(address) {}
  static HttpRequest Post(std::string address, std::string_view body, std::string contentType);
  static HttpRequest PostForm(std::string address, const Fields& fields);
  static HttpRequest PostMultipart(std::string address, std::vector<HttpPart> parts);
  static HttpRequest Put(std::string address, Bytes body, std::string contentType);

  std::string address;  // http, https, and file when allowed
  std::string method = "GET";
  // Whose wish it is. "null", as browsers say it of strangers: a server that obeys this computer's user
  // doesn't take it for an order. Empty: nothing is said.
  std::string origin = "null";
  // Set: of all servers on this computer and in private networks only these are reached
  // ("http://127.0.0.1:8420"), also after a redirect.
  std::optional<std::vector<std::string>> privateServers;
  Fields headers;  // "Cookie" isn't sent on to other servers
  Bytes body;
  std::vector<HttpPart> parts;  // in place of a body
  double timeLimit = 0;         // seconds for the whole exchange; 0: as long as something moves
  double answerLimit = 0;       // seconds until the answer has to begin; 0: as `timeLimit` says
  double pauseLimit = 60;       // seconds in which nothing moves; only without a `timeLimit`
  int64_t maxReply = 0;         // bytes, unpacked; more is a DataError. 0: 128 MB, or 1 GB for a file
  std::string savePath;         // a file that receives the reply when it has arrived whole and well
  bool allowsFiles = false;     // "file://" addresses; a missing file is an error 404
};

enum class HttpOutcome {
  Success,
  ConnectionError,  // not reached, or broken off
  TimedOut,
  HttpError,  // a status of 400 and above; the reply has its status and body
  DataError,  // arrived, but can't be decoded or saved
};

struct HttpResponse {
  HttpOutcome outcome = HttpOutcome::ConnectionError;
  int status = 0;             // 0 when no reply began
  std::string statusMessage;  // "Not Found"
  HttpRequest::Fields headers;
  Bytes body;         // empty when it was saved to a file
  std::string error;  // for people; empty after a success

  bool Ok() const { return outcome == HttpOutcome::Success; }
  std::string_view Text() const { return AsText(body); }
  std::string_view Header(std::string_view name) const;  // in any letter case; empty when missing
};

struct HttpProgress {
  int64_t sentBytes = 0, bytesToSend = 0;
  int64_t receivedBytes = 0, bytesToReceive = 0;  // the latter 0 while unknown
  float sent = 0, received = 0;                   // from 0 to 1, which the whole reply alone reaches
};

// A request on its way. Letting go of it cancels it. In a routine:
//   HttpCall call{HttpRequest(address)};
//   while (!call.IsDone()) { show(call.Progress().received); co_await Seconds(0.2); }
// or, when only the end counts: `HttpResponse response = co_await HttpCall(request);`
class HttpCall {
 public:
  struct Transfer;

  HttpCall() = default;
  explicit HttpCall(HttpRequest request);
  ~HttpCall();
  HttpCall(HttpCall&&) noexcept = default;
  HttpCall& operator=(HttpCall&& other) noexcept;

  bool IsDone() const;
  HttpResponse& Response();  // once it is done
  HttpProgress Progress() const;

  template <class Reply>
  struct Wait : Until {
    explicit Wait(HttpCall& call) : Until(call.Done()), call(call) {}
    Reply await_resume() { return static_cast<Reply&&>(call.Response()); }
    HttpCall& call;
  };
  Wait<HttpResponse&> operator co_await() & { return Wait<HttpResponse&>(*this); }
  Wait<HttpResponse> operator co_await() && { return Wait<HttpResponse>(*this); }

 private:
  std::function<bool()> Done() const;
  void Drop();
  std::shared_ptr<Transfer> transfer_;
};

// Calls `done` on the main thread. When the owner goes before, the request is cancelled and nothing arrives.
void SendRequest(Component& owner, HttpRequest request, std::function<void(HttpResponse&)> done);

// Everything but letters, digits and "-._~" as %XX: for one segment of a path or one value of a query.
std::string UrlEncode(std::string_view text);
std::string UrlEncodePath(std::string_view path);  // the same, but keeps "/"
std::string UrlDecode(std::string_view text);
std::string FileAddress(std::string_view path);  // "file:///..." of an absolute path

}  // namespace Engine
