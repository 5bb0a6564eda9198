/*
 * Connects those who want a QR marker with the capture controller that makes one. In the editor,
 * events start a maker from a template, and the texture it announces is kept for a later download.
 * Pages and lists use the generator, whose single maker serves request after request. A download
 * in the editor and a named request to the generator both end in OfferMarker, which copies the
 * marker file among the pictures and then shows the popup.
 */
#include "markers/qr/QRMarkerController.h"

#include "backend/IFileSharing.h"
#include "backend/PictureNames.h"
#include "backend/projects/CurrentProject.h"
#include "core/events/EventManager.h"
#include "core/utilities/ExplainUnwritten.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "ui/popups/WidgetProxy.h"
#include "viewer/capture/PictureFolder.h"

namespace Mokura::Markers {

void TellMarkerFailure() {
  WidgetProxy::Root().ShowNotice("The QR marker can't be made now. Please try again later.");
}

Routine OfferMarker(TexturePtr marker, std::string name) {
  std::string file = QRCaptureController::MarkerFile();
  if (auto kept = co_await Viewer::KeepCopyOfPicture(file, name); !kept) {
    WidgetProxy::Root().ShowNotice(ExplainUnwritten("The picture can't be saved.", kept.AsFailure()));
    co_return;
  }
  auto share = [file, name] {
    // Looked up when the button is pressed; where no file sharing is bound, nothing is shared.
    if (auto* sharing = App::Current().Bindings().Find<IFileSharing>()) sharing->Share(file, name);
  };
  WidgetProxy::Root()
      .ShowPopup(std::string("The QR marker lies among your pictures. ") + Web::aboutQRMarkers,
                 {PopupButton("Share", share), PopupButton("OK")})
      .SetImage(MakeSprite(std::move(marker)));
}

namespace {

std::string FileFor(const std::string& projectName) { return "QRMarker-" + AsFileName(projectName) + ".jpg"; }

}  // namespace

// --- In the editor

void QRMarkerController::OnFirstFrame() {
  Listen(*this, &QRMarkerController::OnMade);
  Listen(*this, &QRMarkerController::OnGet);
  Listen(*this, &QRMarkerController::OnDownload);
}

void QRMarkerController::OnGet(const BuildModeEvents::GetQRMarker& event) {
  SceneObject* original = GetApp().LoadTemplate("QR/GenerateMarkerSimpleBuildMode");
  if (CurrentProject().ID.empty() || !original) return;
  SceneObject& maker = Instantiate(*original);
  // This maker keeps DestroyOnFinish at true, so its object goes when the picture is done or has
  // failed.
  maker.GetComponent<QRCaptureController>()->GenerateQRMarker(
      CurrentProject().ID, event.QRPreview, [](const std::string&) { TellMarkerFailure(); });
}

void QRMarkerController::OnDownload(const BuildModeEvents::DownloadQRMarker&) {
  // The texture alone is not enough: each making begins by deleting the file, so after a failure,
  // or while a new marker is under way, the old texture is still held but there is nothing to
  // copy.
  if (!marker_ || !Files::Exists(QRCaptureController::MarkerFile())) {
    return WidgetProxy::Root().ShowNotice("There is no QR marker to save yet.");
  }
  StartRoutine(OfferMarker(marker_, FileFor(CurrentProject().Name)));
}

// --- For pages and lists

QRMarkerGenerator& QRMarkerGenerator::Build(SceneObject& parent) {
  auto& generator = parent.AddComponent<QRMarkerGenerator>();
  SceneObject& maker = parent.GetApp().CreateObject("QR marker maker", &parent);
  maker.SetActive(false);
  auto& controller = maker.AddComponent<QRCaptureController>();
  // This one is used again for later requests, so it must outlive an emptied queue.
  controller.DestroyOnFinish = false;
  controller.design = QRMarkerDesign::Build(maker);
  generator.qrCaptureController = controller;
  return generator;
}

void QRMarkerGenerator::GenerateQRMarker(const std::string& projectID, const std::string& projectName) {
  WidgetProxy::Root().ShowSpinner(0, 0, "Preparing QR", true);
  auto offer = [this, projectName](TexturePtr marker) {
    WidgetProxy::Root().HideSpinner();
    StartRoutine(OfferMarker(std::move(marker), FileFor(projectName)));
  };
  auto fail = [](const std::string&) {
    WidgetProxy::Root().HideSpinner();
    TellMarkerFailure();
  };
  qrCaptureController->GenerateQRMarker(projectID, offer, fail);
}

void QRMarkerGenerator::GenerateQRMarkerTexture(const std::string& projectID,
                                                std::function<void(TexturePtr)> qrMarker) {
  // No failure callback goes along: if the making fails, qrMarker isn't called and the reason is
  // found in the log.
  qrCaptureController->GenerateQRMarker(projectID, std::move(qrMarker));
}

}  // namespace Mokura::Markers
