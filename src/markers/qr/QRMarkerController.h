#pragma once
#include "core/Engine.h"
#include "core/events/BuildModeEvents.h"
#include "markers/qr/QRCaptureController.h"
#include "web/IQRMarkerGenerator.h"

namespace Mokura::Markers {

// Shows and saves the QR marker of the project that is being edited, for whatever menu asks for it.
class QRMarkerController final : public Component {
 public:
  void OnFirstFrame() override;

 private:
  void OnGet(const BuildModeEvents::GetQRMarker& event);
  void OnMade(const BuildModeEvents::QRMarkerGenerated& event) { marker_ = event.texture; }
  void OnDownload(const BuildModeEvents::DownloadQRMarker& event);

  TexturePtr marker_;  // the last one
};

// Makes QR markers of any project, for the pages and for the lists of markers.
class QRMarkerGenerator final : public Component, public Web::IQRMarkerGenerator {
 public:
  Wired<QRCaptureController> qrCaptureController{"qrCaptureController"};  // on a child that sleeps
  static QRMarkerGenerator& Build(SceneObject& parent);

  // Saves the picture for the user, and shows it with a way to hand it on.
  void GenerateQRMarker(const std::string& projectID, const std::string& projectName = "") override;
  void GenerateQRMarkerTexture(const std::string& projectID, std::function<void(TexturePtr)> qrMarker);
};

// Puts a copy of the last marker among the user's pictures, under this name, and shows it with a way to hand
// it on.
Routine OfferMarker(TexturePtr marker, std::string name);
// That there is no marker now.
void TellMarkerFailure();

}  // namespace Mokura::Markers
