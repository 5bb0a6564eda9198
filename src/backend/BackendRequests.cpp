/*
 * Carries the app's requests from an address to a reply in memory, a texture or a saved file, and
 * passes the outcome to the caller's callbacks. The routines prepare a request with WithLimits,
 * wait for the transfer, then log and hand over the reply or turn to ReportFailure. Those that
 * report progress share their HttpCall with Follow, which returns once the call is done. The plain
 * methods start such a routine on the Backend, except VerifyPrivateUrl, which sends its request by
 * itself.
 */
#include <algorithm>

#include "backend/Backend.h"
#include "backend/Callbacks.h"
#include "backend/IFileSharing.h"
#include "backend/Locations.h"
#include "backend/Patience.h"
#include "core/state/Settings.h"
#include "engine/base/Logger.h"
#include "engine/images/Picture.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "engine/tasks/Background.h"

namespace Mokura {

namespace {

// Works on its own copy of the request. A timeOut of 12 becomes a timeLimit of 12; 0 or a negative
// number is stored as 0, and Patience then sets the limits.
HttpRequest WithLimits(HttpRequest request, double timeOut = 0) {
  Logger::Info("GET " +
               request.address.substr(0, request.address.find('?')));  // a query may hold a signature
  request.timeLimit = std::max(timeOut, 0.0);
  if (timeOut <= 0) App::Current().Service<Patience>().Limit(request);
  request.allowsFiles = request.origin.empty();  // no project's address leads to one
  return request;
}

// Replies may be whole projects or personal records: the log gets their size and how they begin.
void LogReply(ByteView body) {
  // A reply shorter than this is logged whole; the min keeps first() within the body.
  constexpr size_t headLength = 40;
  std::string head(AsText(body.first(std::min(body.size(), headLength))));
  // Line breaks and binary bytes become dots, so that a reply takes one readable line in the log.
  std::replace_if(
      head.begin(), head.end(), [](unsigned char c) { return c < ' ' || c > '~'; }, '.');
  Logger::Info("Received: " + std::to_string(body.size()) + " bytes, " + head);
}

// When OnTimeOut is given, it gets each failure without a status that is neither an HttpError nor
// a DataError; the rest go to OnError. Exactly one of the two is chosen.
void ReportFailure(const HttpResponse& response, const Backend::OnText& OnError,
                   const Backend::OnText& OnTimeOut = {}) {
  bool isHttpError = response.outcome == HttpOutcome::HttpError;
  bool isTimeOut =
      OnTimeOut && response.status == 0 && !isHttpError && response.outcome != HttpOutcome::DataError;
  std::string message = isTimeOut     ? "Error: Request timed out!"
                        : isHttpError ? "HTTP Error: " + response.error
                                      : "Error: " + response.error;
  // A server that doesn't have it, such as a project that was never published, has done nothing wrong.
  response.status == 404 ? Logger::Info(message) : Logger::Warning(message);
  Call(isTimeOut ? OnTimeOut : OnError, message);
}

// Reports the received part at these intervals, until the call is done.
Routine Follow(std::shared_ptr<HttpCall> call, double interval, Backend::OnFraction report) {
  while (!call->IsDone()) {
    // Reports come at the start of each round, with none after the end: at an interval of 0.2, a
    // call of 0.5 seconds reports at about 0, 0.2 and 0.4.
    Call(report, call->Progress().received);
    const Clock& clock = App::Current().Time();
    double next = clock.RealNow() + interval;
    // Looks at IsDone too, so that a finished call needn't wait for the rest of the interval.
    std::function<bool()> isDue = [call, &clock, next] { return call->IsDone() || clock.RealNow() >= next; };
    co_await Until(isDue);
  }
}

// Requests reserve the last tenth for what comes after the transfer.
Backend::OnFraction WithoutReserve(Backend::OnFraction report) {
  // An absent callback must stay absent: wrapped in the lambda it would look present to Call in
  // Follow, and the lambda would then call nothing.
  if (!report) return report;
  // A received part of 0.45 is reported as 0.5, and from 0.9 on it is 1.
  return [report](float received) { report(std::clamp(received / 0.9f, 0.0f, 1.0f)); };
}

}  // namespace

// Waits for the call without progress. The reply belongs to this routine, so OnFinished must copy
// or move out what it needs after returning.
Routine Backend::GetRequest(HttpRequest uri, OnReply OnFinished, OnText OnError, double timeOut,
                            OnText OnTimeOut) {
  HttpRequest request = WithLimits(uri, timeOut);
  HttpResponse response = co_await HttpCall(request);
  // Patience hears of failures as well as successes, and before the callbacks run.
  GetApp().Service<Patience>().Note(uri.address, response);
  if (response.Ok()) {
    LogReply(response.body);
    OnFinished(response);
  } else {
    ReportFailure(response, OnError, OnTimeOut);
  }
}

Routine Backend::GetRequestWithProgress(HttpRequest uri, OnReply OnFinished, OnText OnError, int timeOut,
                                        OnFraction OnProgress, OnText OnTimeOut) {
  auto call = std::make_shared<HttpCall>(WithLimits(uri, timeOut));
  co_await Follow(call, 0.2, WithoutReserve(OnProgress));
  if (call->Response().Ok()) {
    LogReply(call->Response().body);
    OnFinished(call->Response());
  } else {
    ReportFailure(call->Response(), OnError, OnTimeOut);
  }
}

Routine Backend::GetTextureRequest(HttpRequest uri, OnTexture OnFinished, OnText OnError, int timeOut,
                                   OnFraction OnProgress, OnText OnTimeOut) {
  auto call = std::make_shared<HttpCall>(WithLimits(uri, timeOut));
  co_await Follow(call, 0.2, WithoutReserve(OnProgress));
  // Follow has ended, so the response is complete.
  if (!call->Response().Ok()) {
    ReportFailure(call->Response(), OnError, OnTimeOut);
    co_return;
  }
  LogReply(call->Response().body);
  // The lambda shares the call, so the body stays alive for the decoding even if this routine ends
  // first.
  auto decode = [call] { return DecodePicture(call->Response().body); };
  Result<Picture> picture = co_await InBackground(decode);
  if (picture) {
    OnFinished(std::make_shared<Texture>(picture.Take(), uri.address));
  } else {
    // The transfer worked, but the bytes aren't a readable picture.
    OnError("Error: " + picture.Error());
  }
}

Routine Backend::DownloadAssetRequest(HttpRequest uri, OnBytes OnSuccess, OnText OnError,
                                      std::string localSavePath, OnFraction downloadProgress) {
  auto call = std::make_shared<HttpCall>(WithLimits(uri));
  // The received part is passed on unscaled here: 0.9 stays 0.9.
  co_await Follow(call, 0.1, downloadProgress);
  HttpResponse& response = call->Response();
  // Both outcomes give this one bare word, where other failures get ReportFailure's longer text.
  if (response.outcome == HttpOutcome::ConnectionError || response.outcome == HttpOutcome::TimedOut) {
    OnError("ConnectionError");
    co_return;
  }
  if (!response.Ok()) {
    ReportFailure(response, OnError);
    co_return;
  }
  LogReply(response.body);
  if (!localSavePath.empty()) {
    auto write = [call, localSavePath] { return Files::Write(localSavePath, call->Response().body); };
    // Success waits for the file: if it can't be written, the caller gets OnError although the
    // bytes have arrived.
    Result<void> written = co_await InBackground(write);
    if (!written) {
      OnError("Error: " + written.Error());
      co_return;
    }
  }
  OnSuccess(response.body);
}

void Backend::DownloadAssetAndSave(HttpRequest pathUrl, OnBytes OnFinished, OnText OnError) {
  // The reason for the failure is dropped here; ReportFailure has logged it already.
  auto fail = [OnError](const std::string&) { Call(OnError, "Data not exist!"); };
  auto finish = [OnFinished, fail](HttpResponse& reply) {
    // An empty reply counts as a failure, even with a good status.
    if (reply.body.empty()) return fail("");
    Call(OnFinished, reply.body);
  };
  StartRoutine(GetRequest(pathUrl, finish, fail));
}

void Backend::DownloadMarkerData(HttpRequest path, OnBytes OnComplete, OnText OnError) {
  // Unlike DownloadAssetAndSave, this passes an empty reply on as a success. Call lets OnComplete
  // be absent.
  auto finish = [OnComplete](HttpResponse& reply) { Call(OnComplete, reply.body); };
  auto fail = [OnError](const std::string& message) { Call(OnError, message); };
  StartRoutine(GetRequest(path, finish, fail));
}

// The address comes from one of the app's own pages.
void Backend::DownloadAndShare(const std::string& pathurl) {
  auto path = Locations::Instance().SharedFile(pathurl);
  // A request made with FromApp may open files of this device, so other kinds of address are
  // turned away first.
  if (!path || !pathurl.starts_with("http")) {
    Logger::Error("DownloadAndShare: " + (path ? "no web address" : path.Error()));
    return;
  }
  auto finish = [this, path = *path](HttpResponse& reply) {
    if (reply.body.empty()) return;
    if (auto written = Files::Write(path, reply.body); !written) return Logger::Error(written.Error());
    After(0.5, [this, path] {
      // Looked up only after the delay. Without a binding the file stays where it was written, and
      // a warning is logged.
      if (auto* sharing = GetApp().Bindings().Find<IFileSharing>()) return sharing->Share(path);
      Logger::Warning("Nothing here can share " + path);
    });
  };
  StartRoutine(GetRequest(FromApp(pathurl), finish, [](const std::string&) {}));
}

// Doesn't pass through WithLimits or LogReply, so the limit is set here, at 300 seconds, and this
// method logs neither address nor answer.
void Backend::VerifyPrivateUrl(const std::string& token, OnText OnFinished, OnText OnError) {
  HttpRequest request(Settings::Text("privateLinkHost") + "/api/checking");
  request.headers = {{"Authorization", "Bearer " + token}, {"Cache-Control", "no-cache"}};
  request.timeLimit = 5 * 60;
  SendRequest(*this, FromApp(request), [OnFinished, OnError](HttpResponse& reply) {
    if (!reply.Ok()) return Call(OnError, "Data not exist!");
    Call(OnFinished, std::string(reply.Text()));
  });
}

}  // namespace Mokura
