/*
 * Copies the user's files to the storage servers, leaving out those already there. StartUpload
 * plans the list and starts four routines that draw from one shared queue. Each item goes through
 * CheckAsset, which probes the storage, and on to UploadingFile if it is missing: ask for a signed
 * ticket, read the file, post the form. A failure is counted and logged, and the routine moves on
 * to the next item. The last routine to run dry calls Finish, which hides the progress and reports
 * the failures.
 */
#include "backend/upload/ProjectUploader.h"

#include <filesystem>

#include "backend/Backend.h"
#include "backend/Locations.h"
#include "backend/api/ApiRequests.h"
#include "backend/upload/ISyncProgress.h"
#include "core/state/GameStatic.h"
#include "core/state/IPopupLayer.h"
#include "core/state/Settings.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "engine/tasks/Background.h"

namespace Mokura {

namespace {

constexpr const char* restoreFolder = "RestoringDataFromUser/";
constexpr int itemsAtOnce = 4;
constexpr double checkSeconds = 15;

std::string StorageAddress(const UploadItem& item) {
  return GameStatic::dynamicStorageServerPath + restoreFolder + UrlEncodePath(item.storagePath);
}

void ShowProgress(App& app, const std::string& message) {
  if (auto* progress = app.Bindings().Find<ISyncProgress>()) progress->ShowSyncProgress(message);
}

// A form as the storage wants it: the ticket's fields in this order, then the file.
HttpRequest UploadForm(const SignedPolicyResponse& ticket, Bytes file) {
  std::vector<HttpPart> parts;
  // A field that the ticket lacks is still sent, as an empty value.
  for (std::string field : {"key", "AWSAccessKeyId", "policy", "signature"}) {
    auto value = ticket.fields.find(field);
    parts.push_back({field, ToBytes(value == ticket.fields.end() ? "" : value->second)});
  }
  parts.push_back({"file", std::move(file), "file"});
  return HttpRequest::PostMultipart(ticket.url, std::move(parts));
}

}  // namespace

void ProjectUploader::OnComponentCreated() { GetApp().KeepAcrossScenes(Owner().Root()); }

void ProjectUploader::StartUpload() {
  Logger::Info("start upload");
  hasStarted_ = true;
  const std::string& root = Backend::Instance().saveDataPath;
  auto items = PlanUploads(root, Files::ListBelow(root));
  // With nothing to do `runningCount_` stays 0, so IsDone is true straight away.
  if (items.empty()) return Finish();
  waiting_.assign(items.begin(), items.end());
  ShowProgress(GetApp(), "Syncing file");
  // The full count is set before any routine starts; counting up one by one would let a routine
  // that ends early reach 0 and call Finish while others are still to come.
  runningCount_ = itemsAtOnce;
  for (int i = 0; i < itemsAtOnce; ++i) StartRoutine(UploadNextItems());
}

Routine ProjectUploader::UploadNextItems() {
  while (!waiting_.empty()) {
    // The item is taken off the queue before the first wait, since the other routines use the same
    // queue while this one is suspended.
    UploadItem item = std::move(waiting_.front());
    waiting_.pop_front();
    co_await CheckAsset(item);
  }
  if (--runningCount_ == 0) Finish();
}

Routine ProjectUploader::CheckAsset(UploadItem item) {
  HttpRequest request(StorageAddress(item));
  request.headers = {{"Range", "bytes=0-0"}};  // whether it is there is all that counts
  request.timeLimit = checkSeconds;
  HttpResponse reply = co_await HttpCall(FromApp(request));
  // An empty file has no first byte to give, so the server answers 416 (range not satisfiable);
  // the file is there all the same.
  bool isEmptyFile = reply.status == 416;
  if (reply.Ok() || isEmptyFile) co_return;
  // 403 counts as missing too: S3-style storage gives it in place of 404 when the caller may not
  // list the bucket.
  if (reply.status == 403 || reply.status == 404) {
    co_await UploadingFile(item);
  } else {
    Fail(item, reply.error);
  }
}

Routine ProjectUploader::UploadingFile(UploadItem item) {
  std::string asked = ToJson(Request::PreUploadRequest{restoreFolder + item.storagePath});
  auto request =
      HttpRequest::Post(Locations::Instance().Api("/api/storage/upload/"), asked, "application/json");
  request = FromApp(request);
  // Set after FromApp, so this origin stands whatever FromApp filled in.
  request.origin = Settings::Text("uploadOrigin");
  HttpResponse reply = co_await HttpCall(request);
  // A failed call and an unreadable reply both end up as a failed `ticket`, so one check covers
  // them.
  auto ticket = reply.Ok() ? FromJson<SignedUrlResponse>(reply.Text()) : Failure{reply.error};
  if (!ticket) {
    Fail(item, ticket.Error());
    co_return;
  }

  // The path is copied into the lambda, so the background read does not lean on this routine's
  // variables.
  auto read = [path = item.localPath] { return Files::Read(path); };
  Result<Bytes> file = co_await InBackground(read);
  if (!file) {
    Fail(item, file.Error());
    co_return;
  }
  // Shows the bare name: "Video/clip.mp4" gives "Syncing file clip".
  ShowProgress(GetApp(), "Syncing file " + std::filesystem::path(item.storagePath).stem().string());
  HttpResponse uploaded = co_await HttpCall(FromApp(UploadForm(ticket->result, file.Take())));
  if (uploaded.Ok()) {
    Logger::Info("finish upload " + item.storagePath);
  } else {
    Fail(item, uploaded.error);
  }
}

void ProjectUploader::Fail(const UploadItem& item, const std::string& reason) {
  ++failedCount_;
  Logger::Error("error upload " + std::string(restoreFolder) + item.storagePath + ": " + reason);
}

void ProjectUploader::Finish() {
  if (auto* progress = GetApp().Bindings().Find<ISyncProgress>()) progress->HideSyncProgress();
  if (failedCount_ == 0) return;
  std::string message = failedCount_ == 1 ? "1 file could" : std::to_string(failedCount_) + " files could";
  message += " not be uploaded. Please try again later.";
  Logger::Error(message);
  if (auto* popups = GetApp().Bindings().Find<IPopupLayer>()) popups->ShowNotice(message);
}

}  // namespace Mokura
