/*
 * Turns a request into a libcurl handle and what libcurl reports into a response. Prepare sets up
 * the handle, which the owner then drives through a multi handle. Meanwhile libcurl calls the
 * static functions with the transfer as their pointer: they collect headers and body, watch the
 * limits and check where a connection goes. They stop an exchange through their return value and
 * leave the reason in the transfer, from which Finish makes outcome and error text. Finish comes
 * last and destroys the handle.
 */
#include "engine/net/HttpTransfer.h"

#include <netdb.h>

#include <algorithm>
#include <cerrno>
#include <cstring>

#include "engine/net/PrivateAddress.h"
#include "engine/net/Proxies.h"
#include "engine/storage/Files.h"

namespace Engine {
namespace {

// Applies when the request has no `answerLimit`.
constexpr long ConnectionSeconds = 30;
// Less than this in a second, both ways together, is silence: the connection may be gone without a word.
constexpr double FewestBytes = 100;
constexpr long MaxRedirects = 10;
constexpr int64_t MaxBody = 128ll << 20, MaxFile = 1024ll << 20;  // where the request says nothing

// Addresses come as people write them, with spaces and letters of any language.
std::string Escaped(const std::string& address) {
  std::string escaped;
  for (char character : address) {
    auto code = static_cast<unsigned char>(character);
    // "%" is kept, so what is already encoded isn't encoded twice. A space becomes "%20"; a letter
    // outside ASCII is encoded byte by byte, "é" in UTF-8 as "%C3%A9".
    if (code > 0x20 && code < 0x7f) {
      escaped += character;
    } else {
      escaped += UrlEncode({&character, 1});
    }
  }
  return escaped;
}

// A line break within a value would start another header: "a\r\nB: 1" becomes "aB: 1" and stays
// one line.
std::string WithoutControls(std::string text) {
  std::erase_if(text, [](char character) { return static_cast<unsigned char>(character) < 0x20; });
  return text;
}

struct Server {
  std::string host, port;
  bool operator==(const Server&) const = default;
};

// Brings addresses into a form that can be compared. A missing port becomes the scheme's default,
// so "http" without one equals port 80; names are in Punycode, and IPv6 hosts lose their brackets.
// What can't be parsed gives an empty host, which MayReach never takes for a known server.
Server ServerOf(const char* address) {
  std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> url(curl_url(), curl_url_cleanup);
  curl_url_set(url.get(), CURLUPART_URL, address, CURLU_GUESS_SCHEME);
  auto part = [&url](CURLUPart name) {
    char* text = nullptr;
    curl_url_get(url.get(), name, &text, CURLU_DEFAULT_PORT | CURLU_PUNYCODE);
    std::unique_ptr<char, decltype(&curl_free)> owned(text, curl_free);
    return std::string(text ? text : "");
  };
  Server server{part(CURLUPART_HOST), part(CURLUPART_PORT)};
  std::erase_if(server.host, [](char character) { return character == '[' || character == ']'; });
  while (server.host.ends_with('.')) server.host.pop_back();  // "192.168.1.1.." is the same place for proxies
  return server;
}

std::string_view Trimmed(std::string_view text) {
  while (!text.empty() && std::strchr(" \t\r\n", text.front())) text.remove_prefix(1);
  while (!text.empty() && std::strchr(" \t\r\n", text.back())) text.remove_suffix(1);
  return text;
}

}  // namespace

CurlMulti NewCurlMulti() {
  // A static, so that libcurl is initialized once, before the first multi handle, whichever thread
  // comes first.
  static const CURLcode isReady = curl_global_init(CURL_GLOBAL_DEFAULT);
  (void)isReady;
  return {curl_multi_init(), curl_multi_cleanup};
}

// The path is still set only when a download wasn't put in its place, so no half file stays
// behind. The file is closed before it is deleted.
HttpCall::Transfer::~Transfer() {
  if (temporaryPath_.empty()) return;
  file_.reset();
  (void)Files::Delete(temporaryPath_);
}

// libcurl keeps pointers to this object, its error buffer, body and lists, so the transfer must
// neither move nor go while the handle is in use. Text options such as the address are copied,
// which is why temporary strings will do there.
CURL* HttpCall::Transfer::Prepare() {
  handle_.reset(curl_easy_init());
  CURL* handle = handle_.get();
  curl_easy_setopt(handle, CURLOPT_PRIVATE, this);
  curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
  // Else what is given up waits for the answer of its name server, and all other requests with it.
  curl_easy_setopt(handle, CURLOPT_QUICK_EXIT, 1L);
  curl_easy_setopt(handle, CURLOPT_ERRORBUFFER, errorText_);
  curl_easy_setopt(handle, CURLOPT_URL, Escaped(request.address).c_str());
  curl_easy_setopt(handle, CURLOPT_PROTOCOLS_STR, request.allowsFiles ? "http,https,file" : "http,https");
  // Narrower than the line above: even when files are allowed, no server can redirect to one.
  curl_easy_setopt(handle, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
  curl_easy_setopt(handle, CURLOPT_FOLLOWLOCATION, 1L);
  curl_easy_setopt(handle, CURLOPT_MAXREDIRS, MaxRedirects);
  curl_easy_setopt(handle, CURLOPT_ACCEPT_ENCODING, "");
  curl_easy_setopt(handle, CURLOPT_USERAGENT, "Mokura/1.0");  // some servers refuse requests without it
  curl_easy_setopt(handle, CURLOPT_NOPROXY, HostsWithoutProxy().c_str());
  double connectionLimit = request.answerLimit > 0 ? request.answerLimit : ConnectionSeconds;
  curl_easy_setopt(handle, CURLOPT_CONNECTTIMEOUT_MS, long(connectionLimit * 1000));
  // 0 means no limit to libcurl; then IsSilent watches the exchange.
  curl_easy_setopt(handle, CURLOPT_TIMEOUT_MS, long(request.timeLimit * 1000));

  curl_easy_setopt(handle, CURLOPT_HEADERFUNCTION, TakeHeader);
  curl_easy_setopt(handle, CURLOPT_HEADERDATA, this);
  curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, TakeBody);
  curl_easy_setopt(handle, CURLOPT_WRITEDATA, this);
  // Without this libcurl doesn't call TakeProgress, and neither dropping nor the limits for answer
  // and silence would work.
  curl_easy_setopt(handle, CURLOPT_NOPROGRESS, 0L);
  curl_easy_setopt(handle, CURLOPT_XFERINFOFUNCTION, TakeProgress);
  curl_easy_setopt(handle, CURLOPT_XFERINFODATA, this);
  // The checks are installed only for requests with a list; MayReach reads it without asking
  // whether it is there.
  if (request.privateServers) {
    curl_easy_setopt(handle, CURLOPT_OPENSOCKETFUNCTION, OpenSocket);
    curl_easy_setopt(handle, CURLOPT_OPENSOCKETDATA, this);
    curl_easy_setopt(handle, CURLOPT_PREREQFUNCTION, CheckConnection);
    curl_easy_setopt(handle, CURLOPT_PREREQDATA, this);
  }
  PrepareBody();
  PrepareHeaders();
  start_ = lastMoved_ = std::chrono::steady_clock::now();
  return handle;
}

// Parts win over a body and are sent as a POST even if the method still says "GET".
void HttpCall::Transfer::PrepareBody() {
  CURL* handle = handle_.get();
  if (!request.parts.empty()) {
    parts_.reset(curl_mime_init(handle));
    for (const HttpPart& from : request.parts) {
      curl_mimepart* part = curl_mime_addpart(parts_.get());
      curl_mime_name(part, from.name.c_str());
      curl_mime_data(part, reinterpret_cast<const char*>(from.content.data()), from.content.size());
      if (!from.fileName.empty()) curl_mime_filename(part, from.fileName.c_str());
      if (!from.contentType.empty()) curl_mime_type(part, from.contentType.c_str());
    }
    curl_easy_setopt(handle, CURLOPT_MIMEPOST, parts_.get());
  } else if (request.method != "GET") {
    // The size is given explicitly, as the body may contain zero bytes. libcurl doesn't copy the
    // body but reads it from the request while sending.
    curl_easy_setopt(handle, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request.body.size()));
    curl_easy_setopt(handle, CURLOPT_POSTFIELDS, reinterpret_cast<const char*>(request.body.data()));
    curl_easy_setopt(handle, CURLOPT_POST, 1L);
  }
  // A PUT, for example, is set up as a POST with its body, and only the word in the request line
  // is replaced.
  if (request.method != "GET" && request.method != "POST") {
    curl_easy_setopt(handle, CURLOPT_CUSTOMREQUEST, request.method.c_str());
  }
}

void HttpCall::Transfer::PrepareHeaders() {
  auto add = [this](const std::string& line) {
    // The list is released first because append returns its head, which is the same list again
    // after the first line.
    headers_.reset(curl_slist_append(headers_.release(), line.c_str()));
  };
  add("Expect:");  // otherwise large bodies wait a second for servers that don't know it
  if (!request.origin.empty()) add(WithoutControls("Origin: " + request.origin));
  for (auto& [name, value] : request.headers) {
    // "Name;" is how an empty value is written here; "Name:" would take the header away.
    add(WithoutControls(value.empty() ? name + ";" : name + ": " + value));
  }
  curl_easy_setopt(handle_.get(), CURLOPT_HTTPHEADER, headers_.get());
}

size_t HttpCall::Transfer::TakeHeader(char* data, size_t size, size_t count, void* transfer) {
  auto& self = *static_cast<Transfer*>(transfer);
  HttpResponse& response = self.response;
  std::string_view line(data, size * count);
  // Headers of an earlier reply are dropped, so only the last one's remain. In "HTTP/1.1 302
  // Found" the spaces are at 8 and 12: the rest from 8 starts with " 3", so the answer is still
  // awaited, and the message is "Found".
  if (line.starts_with("HTTP/")) {  // a new reply begins, also after a redirect
    response.headers.clear();
    size_t code = line.find(' '), message = code == line.npos ? code : line.find(' ', code + 1);
    // substr throws for a place past the end, so a line without a space is cut at its size.
    self.hasAnswered_ = !line.substr(std::min(code, line.size())).starts_with(" 3");  // not yet: sent on
    response.statusMessage = message == line.npos ? "" : Trimmed(line.substr(message));
  } else if (size_t colon = line.find(':'); colon != line.npos) {
    response.headers.emplace_back(Trimmed(line.substr(0, colon)), Trimmed(line.substr(colon + 1)));
  }
  return size * count;
}

size_t HttpCall::Transfer::TakeBody(char* data, size_t size, size_t count, void* transfer) {
  auto& self = *static_cast<Transfer*>(transfer);
  self.hasAnswered_ = true;
  return self.KeepBody(data, size * count) ? size * count : 0;
}

// An error page goes to memory even when there is a `savePath`, so the caller can read it and the
// target stays untouched. The limit is checked before the bytes are stored. Running out of memory
// is caught here because an exception must not pass through libcurl's C code.
bool HttpCall::Transfer::KeepBody(const char* data, size_t size) try {
  long status = 0;
  curl_easy_getinfo(handle_.get(), CURLINFO_RESPONSE_CODE, &status);
  bool isSaved = !request.savePath.empty() && status < 400;
  int64_t limit = request.maxReply > 0 ? request.maxReply : isSaved ? MaxFile : MaxBody;
  keptBytes_ += int64_t(size);
  if (keptBytes_ > limit) {
    fileError_ = "the reply is too large";
    return false;
  }
  if (isSaved) return SaveBody(data, size);
  response.body.insert(response.body.end(), data, data + size);
  return true;
} catch (const std::bad_alloc&) {
  fileError_ = "the reply needs too much memory";
  return false;
}

// The file is created with the first bytes, under a temporary name, so an older file at `savePath`
// stays until the new one is complete. "x" makes fopen fail if something exists at that path. A
// size of 0 just creates the file.
bool HttpCall::Transfer::SaveBody(const char* data, size_t size) {
  if (!file_) {
    auto slash = request.savePath.rfind('/');
    auto folder =
        slash == std::string::npos ? Result<void>() : Files::MakeFolder(request.savePath.substr(0, slash));
    if (!folder) {
      fileError_ = folder.Error();
      return false;
    }
    temporaryPath_ = Files::TemporaryFor(request.savePath);
    (void)Files::Delete(temporaryPath_);  // a link may lie there, as where Files writes
    file_.reset(fopen(temporaryPath_.c_str(), "wbx"));
  }
  if (file_ && fwrite(data, 1, size, file_.get()) == size) return true;
  fileError_ = "can't write " + request.savePath + ": " + std::strerror(errno);
  return false;
}

int HttpCall::Transfer::TakeProgress(void* transfer, curl_off_t toReceive, curl_off_t received,
                                     curl_off_t toSend, curl_off_t sent) {
  // The counts are stored first, as IsSilent works with them. Any result but 0 ends the transfer
  // with CURLE_ABORTED_BY_CALLBACK.
  auto& self = *static_cast<Transfer*>(transfer);
  self.bytesToReceive = toReceive;
  self.receivedBytes = received;
  self.bytesToSend = toSend;
  self.sentBytes = sent;
  return self.isDropped || self.IsUnanswered() || self.IsSilent();
}

// Whether somebody answers at an address says something, too.
curl_socket_t HttpCall::Transfer::OpenSocket(void* transfer, curlsocktype, curl_sockaddr* to) {
  // Both are written as numbers, without a question to a name server. The own address is passed on
  // empty, as there is no connection yet.
  char address[NI_MAXHOST] = "", port[NI_MAXSERV] = "";
  getnameinfo(&to->addr, to->addrlen, address, sizeof address, port, sizeof port,
              NI_NUMERICHOST | NI_NUMERICSERV);
  if (!static_cast<Transfer*>(transfer)->MayReach(address, "", port)) return CURL_SOCKET_BAD;
  return socket(to->family, to->socktype | SOCK_CLOEXEC, to->protocol);
}

// Before each request: its connection may have been there.
int HttpCall::Transfer::CheckConnection(void* transfer, char* address, char* ownAddress, int port, int) {
  bool mayReach = static_cast<Transfer*>(transfer)->MayReach(address, ownAddress, std::to_string(port));
  return mayReach ? CURL_PREREQFUNC_OK : CURL_PREREQFUNC_ABORT;
}

// Judges the current address, which after a redirect isn't the requested one. Host and port must
// both match a listed server: with port 8420 of this computer listed, port 9000 there is kept out.
// Servers that aren't private need no entry.
bool HttpCall::Transfer::MayReach(const std::string& address, const std::string& ownAddress,
                                  const std::string& port) {
  const char* asked = "";
  curl_easy_getinfo(handle_.get(), CURLINFO_EFFECTIVE_URL, &asked);
  Server server = ServerOf(asked);
  bool isKnown = std::ranges::any_of(*request.privateServers, [&](const std::string& known) {
    return !server.host.empty() && ServerOf(known.c_str()) == server;
  });
  // Only a proxy has another port. It may be in a private network itself; where it goes, only the name says.
  bool isProxy = !server.host.empty() && server.port != port;
  bool isPrivate = IsPrivateAddress(server.host) || (!isProxy && IsPrivateAddress(address, ownAddress));
  // Remembered for Finish, which reports it in place of libcurl's own error, and for HttpFile,
  // which then doesn't try again.
  isKeptOut_ = !isKnown && isPrivate;
  return !isKeptOut_;
}

// With a `pauseLimit` of 60, 6000 bytes have to pass before the clock starts anew. At 50 bytes a
// second just 3000 have come after 60 seconds, and the exchange ends. An infinite limit is never
// exceeded.
bool HttpCall::Transfer::IsSilent() {
  if (request.timeLimit > 0) return false;
  int64_t bytes = sentBytes + receivedBytes;
  auto now = std::chrono::steady_clock::now();
  bool isMoving = double(bytes - movedBytes_) >= FewestBytes * request.pauseLimit;
  // After a redirect the counts start again below the old mark; without this case the new exchange
  // would first have to catch up with it.
  if (isMoving || bytes < movedBytes_) {  // less: it was sent on
    movedBytes_ = bytes;
    lastMoved_ = now;
  }
  return std::chrono::duration<double>(now - lastMoved_).count() > request.pauseLimit;
}

bool HttpCall::Transfer::IsUnanswered() const {
  if (hasAnswered_ || request.answerLimit <= 0) return false;
  // Counted from Prepare on, so connecting and redirects use up the same time.
  std::chrono::duration<double> waited = std::chrono::steady_clock::now() - start_;
  return waited.count() > request.answerLimit;
}

// The owner must have taken the handle out of its multi handle before. The file is completed ahead
// of the error text, because that step can still turn a success into a DataError.
void HttpCall::Transfer::Finish(CURLcode code) {
  long status = 0;
  curl_easy_getinfo(handle_.get(), CURLINFO_RESPONSE_CODE, &status);
  response.status = int(status);
  response.outcome = isKeptOut_ ? HttpOutcome::ConnectionError : OutcomeOf(code);
  if (response.Ok() && !request.savePath.empty()) CompleteFile();
  if (response.outcome == HttpOutcome::HttpError) {
    response.error = "HTTP " + std::to_string(response.status) + " " + response.statusMessage;
  } else if (!response.Ok()) {
    if (code == CURLE_ABORTED_BY_CALLBACK) fileError_ = "the server keeps silent";
    if (isKeptOut_) fileError_ = "private addresses are closed to what others have made";
    // The transfer's own reason comes first, then libcurl's detailed text, then its general one
    // for the code. Being kept out replaces the note about silence set above.
    response.error = !fileError_.empty() ? fileError_ : *errorText_ ? errorText_ : curl_easy_strerror(code);
  }
  handle_.reset();
}

HttpOutcome HttpCall::Transfer::OutcomeOf(CURLcode code) {
  switch (code) {
    case CURLE_OK:
      return response.status >= 400 ? HttpOutcome::HttpError : HttpOutcome::Success;
    // A missing file gets the status a web server would send, so callers handle both alike.
    case CURLE_FILE_COULDNT_READ_FILE:
      response.status = 404;
      response.statusMessage = "Not Found";
      return HttpOutcome::HttpError;
    case CURLE_OPERATION_TIMEDOUT:
    case CURLE_ABORTED_BY_CALLBACK:
      return HttpOutcome::TimedOut;
    case CURLE_BAD_CONTENT_ENCODING:
    case CURLE_WRITE_ERROR:
      return HttpOutcome::DataError;
    default:
      return HttpOutcome::ConnectionError;
  }
}

void HttpCall::Transfer::CompleteFile() {
  // A reply without a body never reached SaveBody, so the empty file is created here. The result
  // of fclose counts, as buffered bytes may fail only then; release keeps the file from being
  // closed twice.
  bool isWritten = (file_ || SaveBody("", 0)) && fclose(file_.release()) == 0;
  auto moved = isWritten ? Files::PutInPlace(temporaryPath_, request.savePath)
                         : Result<void>(Failure{"can't write " + request.savePath});
  if (moved) {
    // Tells the destructor that there is nothing left to delete. After a failure the path stays,
    // and the temporary file goes with the transfer.
    temporaryPath_.clear();
  } else {
    response.outcome = HttpOutcome::DataError;
    fileError_ = moved.Error();
  }
}

}  // namespace Engine
