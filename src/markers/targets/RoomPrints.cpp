#include "markers/targets/RoomPrints.h"

#include <algorithm>

#include "engine/ar/ARSession.h"
#include "engine/ar/SimulatedRoom.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "markers/qr/QRCaptureController.h"

namespace Mokura::Markers {

void LayPrints(App& app, std::vector<std::string> pictures, std::vector<std::string> codes) {
  SimulatedRoom* room = app.Service<ARSession>().Room();
  if (!room) return;
  if (std::string made = QRCaptureController::MarkerFile(); Files::Exists(made)) codes = {made};
  pictures.insert(pictures.end(), codes.begin(), codes.end());
  std::reverse(pictures.begin(), pictures.end());
  room->LayOnTable(std::move(pictures));
}

void LookAtTable(App& app) {
  if (auto* room = app.Service<ARSession>().Room())
    room->MoveCamera({0.3f, 1.5f, 0.6f}, {-1.6f, 0.8f, 1.15f});
}

}  // namespace Mokura::Markers
