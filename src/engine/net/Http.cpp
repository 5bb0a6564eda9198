/*
 * Builds HTTP requests, starts them and reports on them, and encodes text for addresses. An
 * HttpCall and the app's HttpClient share one Transfer: the constructor hands it to the client,
 * and the call then looks at its counters, its done flag and its response. Letting go of an
 * unfinished call marks the transfer as dropped and wakes the client.
 */
#include "engine/net/Http.h"

#include <strings.h>

#include <cassert>

#include "engine/net/HttpClient.h"
#include "engine/net/HttpTransfer.h"

namespace Engine {
namespace {

HttpRequest WithBody(std::string method, std::string address, Bytes body, std::string contentType) {
  HttpRequest request(std::move(address));
  request.method = std::move(method);
  request.body = std::move(body);
  request.headers.emplace_back("Content-Type", std::move(contentType));
  return request;
}

bool IsUnreserved(char character) {
  return (character >= '0' && character <= '9') || (character >= 'A' && character <= 'Z') ||
         (character >= 'a' && character <= 'z') ||
         std::string_view("-._~").find(character) != std::string::npos;
}

int HexDigit(char character) {
  if (character >= '0' && character <= '9') return character - '0';
  // Sets the bit that makes letters lower case: 'F' is 0x46 and becomes 0x66, 'f', which gives 15.
  character |= 0x20;
  return character >= 'a' && character <= 'f' ? character - 'a' + 10 : -1;
}

}  // namespace

HttpRequest HttpRequest::Post(std::string address, std::string_view body, std::string contentType) {
  return WithBody("POST", std::move(address), ToBytes(body), std::move(contentType));
}

HttpRequest HttpRequest::PostForm(std::string address, const Fields& fields) {
  std::string body;
  for (auto& [name, value] : fields) {
    if (!body.empty()) body += '&';
    body += UrlEncode(name) + "=" + UrlEncode(value);
  }
  return Post(std::move(address), body, "application/x-www-form-urlencoded");
}

HttpRequest HttpRequest::PostMultipart(std::string address, std::vector<HttpPart> parts) {
  HttpRequest request(std::move(address));
  request.method = "POST";
  request.parts = std::move(parts);
  return request;
}

HttpRequest HttpRequest::Put(std::string address, Bytes body, std::string contentType) {
  return WithBody("PUT", std::move(address), std::move(body), std::move(contentType));
}

std::string_view HttpResponse::Header(std::string_view name) const {
  for (auto& [key, value] : headers) {
    // Names compare without regard to case and the first match wins. A missing header and an empty
    // one both give an empty view, and the view points into this response.
    if (key.size() == name.size() && strncasecmp(key.data(), name.data(), name.size()) == 0) return value;
  }
  return {};
}

HttpCall::HttpCall(HttpRequest request) : transfer_(std::make_shared<Transfer>(std::move(request))) {
  App::Current().Service<HttpClient>().Start(transfer_);
}

HttpCall::~HttpCall() { Drop(); }

HttpCall& HttpCall::operator=(HttpCall&& other) noexcept {
  if (this == &other) return *this;
  Drop();
  transfer_ = std::move(other.transfer_);
  return *this;
}

void HttpCall::Drop() {
  if (!transfer_ || transfer_->isDone) return;
  transfer_->isDropped = true;
  // Without a running app there is no client to wake.
  if (App::IsRunning()) App::Current().Service<HttpClient>().Wake();
}

bool HttpCall::IsDone() const { return transfer_ && transfer_->isDone; }

HttpResponse& HttpCall::Response() {
  assert(IsDone());
  return transfer_->response;
}

HttpProgress HttpCall::Progress() const {
  if (!transfer_) return {};
  auto fraction = [](int64_t part, int64_t whole) {
    // A size of 0 or less counts as no progress; 512 of 2048 bytes give 0.25.
    return whole > 0 ? float(double(part) / double(whole)) : 0;
  };
  HttpProgress progress{transfer_->sentBytes, transfer_->bytesToSend, transfer_->receivedBytes,
                        transfer_->bytesToReceive};
  progress.sent = fraction(progress.sentBytes, progress.bytesToSend);
  progress.received = fraction(progress.receivedBytes, progress.bytesToReceive);
  if (transfer_->isDone) {
    auto outcome = transfer_->response.outcome;
    bool isWhole = outcome == HttpOutcome::Success || outcome == HttpOutcome::HttpError;
    // A finished exchange is complete even where no size was known. An HTTP error counts too,
    // while other outcomes keep the fraction they reached.
    if (isWhole) progress.sent = progress.received = 1;
  }
  return progress;
}

std::function<bool()> HttpCall::Done() const {
  assert(transfer_);
  // Holds the transfer itself, so the function can still be asked after the call is gone.
  return [transfer = transfer_] { return transfer->isDone; };
}

void SendRequest(Component& owner, HttpRequest request, std::function<void(HttpResponse&)> done) {
  owner.GetApp().Service<HttpClient>().Deliver(owner, HttpCall(std::move(request)), std::move(done));
}

std::string UrlEncode(std::string_view text) {
  constexpr char Digits[] = "0123456789ABCDEF";
  std::string encoded;
  for (char character : text) {
    if (IsUnreserved(character)) {
      encoded += character;
    } else {
      // Bytes from 0x80 up can be negative as char and would give a negative index; 0xC3 gives
      // %C3.
      auto code = static_cast<unsigned char>(character);
      encoded += {'%', Digits[code >> 4], Digits[code & 15]};
    }
  }
  return encoded;
}

std::string UrlDecode(std::string_view text) {
  std::string decoded;
  for (size_t i = 0; i < text.size(); ++i) {
    // Two characters must follow the percent sign. If they aren't both hex digits it stays as it
    // is, so "%41" becomes "A" and "5%" stays "5%".
    int high = text[i] == '%' && i + 2 < text.size() ? HexDigit(text[i + 1]) : -1;
    int low = high < 0 ? -1 : HexDigit(text[i + 2]);
    if (low < 0) {
      decoded += text[i];
    } else {
      decoded += char(high << 4 | low);
      i += 2;
    }
  }
  return decoded;
}

std::string UrlEncodePath(std::string_view path) {
  std::string encoded;
  // A percent sign is encoded too, so a path must come in plain: "%20" would become "%2520".
  for (char character : path) encoded += character == '/' ? "/" : UrlEncode({&character, 1});
  return encoded;
}

std::string FileAddress(std::string_view path) { return "file://" + UrlEncodePath(path); }

}  // namespace Engine
