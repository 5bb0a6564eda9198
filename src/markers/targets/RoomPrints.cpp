#include "markers/targets/RoomPrints.h"

#include <algorithm>

#include "engine/ar/ARSession.h"
#include "engine/ar/SimulatedRoom.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "engine/storage/Storage.h"

namespace Mokura::Markers {

void LayPrints(App& app, std::vector<std::string> files) {
  SimulatedRoom* room = app.Service<ARSession>().Room();
  if (!room) return;
  std::string made = *app.Service<Storage>().Path({"QRMarker.jpg"});
  if (Files::Exists(made)) files.push_back(made);
  std::reverse(files.begin(), files.end());
  room->LayOnTable(std::move(files));
}

}  // namespace Mokura::Markers
