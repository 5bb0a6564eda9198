#include "markers/qr/QRMarkerController.h"

#include "backend/IFileSharing.h"
#include "backend/PictureNames.h"
#include "backend/projects/CurrentProject.h"
#include "core/events/EventManager.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "ui/popups/WidgetProxy.h"
#include "viewer/capture/RecordManager.h"

namespace Mokura::Markers {

void TellMarkerFailure() {
  WidgetProxy::Root().ShowNotice("The QR marker can't be made now. Please try again later.");
}

namespace {

// Keeps the last marker among the user's pictures, and shows it with a way to hand it on.
void OfferMarker(Component& owner, TexturePtr marker, const std::string& projectName) {
  std::string file = QRCaptureController::MarkerFile();
  std::string name = "QRMarker-" + AsFileName(projectName) + ".jpg";
  owner.StartRoutine(Viewer::RecordManager::SaveExisting(file, false, name));
  auto share = [file, name] {
    if (auto* sharing = App::Current().Bindings().Find<IFileSharing>()) sharing->Share(file, name);
  };
  WidgetProxy::Root()
      .ShowPopup("The QR marker lies among your pictures. Scan it, and the project stands on it.",
                 {PopupButton("Share", share), PopupButton("OK")})
      .SetImage(MakeSprite(std::move(marker)));
}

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
  maker.GetComponent<QRCaptureController>()->GenerateQRMarker(
      CurrentProject().ID, event.QRPreview, [](const std::string&) { TellMarkerFailure(); });
}

void QRMarkerController::OnDownload(const BuildModeEvents::DownloadQRMarker&) {
  if (!marker_ || !Files::Exists(QRCaptureController::MarkerFile())) {
    return WidgetProxy::Root().ShowNotice("There is no QR marker to save yet.");
  }
  OfferMarker(*this, marker_, CurrentProject().Name);
}

// --- For pages and lists

QRMarkerGenerator& QRMarkerGenerator::Build(SceneObject& parent) {
  auto& generator = parent.AddComponent<QRMarkerGenerator>();
  SceneObject& maker = parent.GetApp().CreateObject("QR marker maker", &parent);
  maker.SetActive(false);
  auto& controller = maker.AddComponent<QRCaptureController>();
  controller.DestroyOnFinish = false;
  controller.design = QRMarkerDesign::Build(maker);
  generator.qrCaptureController = controller;
  return generator;
}

void QRMarkerGenerator::GenerateQRMarker(const std::string& projectID, const std::string& projectName) {
  WidgetProxy::Root().ShowSpinner(0, 0, "Preparing QR", true);
  auto offer = [this, projectName](TexturePtr marker) {
    WidgetProxy::Root().HideSpinner();
    OfferMarker(*this, std::move(marker), projectName);
  };
  auto fail = [](const std::string&) {
    WidgetProxy::Root().HideSpinner();
    TellMarkerFailure();
  };
  qrCaptureController->GenerateQRMarker(projectID, offer, fail);
}

void QRMarkerGenerator::GenerateQRMarkerTexture(const std::string& projectID,
                                                std::function<void(TexturePtr)> qrMarker) {
  qrCaptureController->GenerateQRMarker(projectID, std::move(qrMarker));
}

}  // namespace Mokura::Markers
