/*
 * Ties two template names to the functions that fill a new root object, so that marker makers can
 * be created by name.
 */
#include "markers/qr/RegisterQRMarkers.h"

#include "engine/scene/App.h"
#include "markers/qr/GenerateMarkerQR.h"
#include "markers/qr/QRCaptureController.h"

namespace Mokura::Markers {

void RegisterQRMarkers(App& app) {
  app.RegisterTemplate("QR/GenerateMarkerSimpleBuildMode", [](SceneObject& root) {
    root.AddComponent<QRCaptureController>().design = QRMarkerDesign::Build(root);
  });
  app.RegisterTemplate("QR/QRGenerator", BuildMarkerMaker);
}

}  // namespace Mokura::Markers
