/*
 * Makes QR marker pictures from a queue of requests that one routine works off from the front. For
 * each it deletes the old file, asks the backend for a short link, puts that into the design as a
 * code, draws at the end of the frame and writes the JPEG in the background. Then the texture goes
 * to the caller and out as an event.
 */
#include "markers/qr/QRCaptureController.h"

#include "backend/Answer.h"
#include "backend/Backend.h"
#include "core/events/BuildModeEvents.h"
#include "core/events/EventManager.h"
#include "engine/base/Logger.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "engine/storage/Storage.h"
#include "engine/tasks/Background.h"

namespace Mokura::Markers {

namespace {

constexpr int size = 2048, quality = 75;

}  // namespace

std::string QRCaptureController::MarkerFile() {
  return *App::Current().Service<Storage>().Path({"QRMarker.jpg"});
}

void QRCaptureController::GenerateQRMarker(const std::string& projectID, Image* QRTarget,
                                           OnFailure onFailure) {
  // The image may be destroyed before the picture is ready, hence the Ref. Without a target the
  // picture is still made and announced.
  auto show = [target = QRTarget ? Ref(*QRTarget) : Ref<Image>()](TexturePtr picture) {
    if (target) target->sprite = MakeSprite(std::move(picture));
  };
  GenerateQRMarker(projectID, show, std::move(onFailure));
}

void QRCaptureController::GenerateQRMarker(const std::string& projectID, OnPicture onSuccess,
                                           OnFailure onFailure) {
  requests_->push_back({projectID, std::move(onSuccess), std::move(onFailure)});
  // The request being done stays in the queue until Make has finished, so a size above one means
  // that Work is running and will get to this one, also if a callback asked for it.
  if (requests_->size() > 1) return;
  Owner().SetActive(true);
  StartRoutine(Work());
}

Routine QRCaptureController::Work() {
  while (!requests_->empty()) {
    co_await Make(requests_->front());
    requests_->pop_front();
  }
  DestroyOnFinish ? Destroy(Owner()) : Owner().SetActive(false);
}

Routine QRCaptureController::Make(Request request) {
  auto fail = [&request](const std::string& reason) {
    Logger::Error("QR marker of " + request.projectID + ": " + reason);
    if (request.onFailure) request.onFailure(reason);
  };
  // Nobody shall save the one of the project before.
  if (auto deleted = Files::Delete(MarkerFile()); !deleted) co_return fail(deleted.Error());

  Answer<std::string> link;
  Backend::Instance().MokuraAPI->GetShortenLink(request.projectID, link.OnFinished(), link.OnError());
  co_await link.Wait();
  if (!*link) co_return fail((*link).Error());
  if (auto encoded = design->SetCode(**link); !encoded) co_return fail(encoded.Error());

  co_await EndOfFrame();
  auto picture = std::make_shared<Picture>(design->Draw(size));
  Result<void> written = co_await InBackground(
      [picture, file = MarkerFile()] { return Files::Write(file, EncodeJpeg(*picture, quality)); });
  // Success is told after the writing, so whoever gets the texture finds its file in place.
  if (!written) co_return fail(written.Error());
  auto texture = std::make_shared<Texture>(std::move(*picture), "QR marker");
  if (request.onSuccess) request.onSuccess(texture);
  Raise(BuildModeEvents::QRMarkerGenerated{texture});
}

}  // namespace Mokura::Markers
