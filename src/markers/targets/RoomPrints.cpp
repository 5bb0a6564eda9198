/*
 * Decides which marker picture lies at which place in the simulated room that stands in for a real
 * camera. PlacePrints only works on lists, while LayPrints hands its result to the room and keeps
 * it in the caller's `places`, from which the next call learns what lies where. Without a
 * simulated room, the functions that take the App do nothing.
 */
#include "markers/targets/RoomPrints.h"

#include <algorithm>
#include <filesystem>
#include <ranges>

#include "backend/records/AppMarkers.h"
#include "engine/ar/ARSession.h"
#include "engine/ar/SimulatedRoom.h"
#include "engine/base/Logger.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "markers/qr/QRCaptureController.h"

namespace Mokura::Markers {

namespace {

// The app's own markers that something else in sight would disturb: the key puts the lamp out when nothing
// but the two is there, and a question whose answers lie beside it answers itself.
constexpr std::pair<const char*, int> apart[] = {{AppMarkers::lamp, RoomPrint::SideboardPlace},
                                                 {AppMarkers::key, RoomPrint::SideboardPlace + 1},
                                                 {AppMarkers::question, RoomPrint::SofaPlace}};

}  // namespace

PrintPlaces PlacePrints(const std::vector<std::string>& pictures, const PrintPlaces& former) {
  PrintPlaces places(RoomPrint::Places);
  std::vector<std::string> onTable;
  // Read from the end: when there are more pictures than places on the table, those at the front
  // of the list are left out. The codes that LayPrints appends are therefore taken first.
  for (const std::string& picture : std::views::reverse(pictures)) {
    std::string id = std::filesystem::path(picture).stem();
    auto* known = std::ranges::find(apart, id, &std::pair<const char*, int>::first);
    if (known != std::end(apart)) {
      places[known->second] = picture;
    } else if (onTable.size() < RoomPrint::SideboardPlace) {
      onTable.push_back(picture);
    }
  }
  for (size_t place = 0; place < former.size(); ++place) {
    // A picture that is still wanted keeps its index and leaves `onTable`, so it isn't laid twice.
    // With former {a, b} and now {c, b}, b stays at 1 and c fills place 0 below. An empty `former`
    // skips this loop.
    if (std::erase(onTable, former[place])) places[place] = former[place];
  }
  auto next = onTable.begin();
  for (int place = 0; place < RoomPrint::SideboardPlace && next != onTable.end(); ++place) {
    // Enough places are free for the rest, as `onTable` never held more pictures than the table
    // has places.
    if (places[place].empty()) places[place] = *next++;
  }
  return places;
}

void LayPrints(App& app, std::vector<std::string> pictures, std::vector<std::string> codes,
               PrintPlaces& places) {
  SimulatedRoom* room = app.Service<ARSession>().Room();
  if (!room) return;
  if (std::string made = QRCaptureController::MarkerFile(); Files::Exists(made)) codes = {made};
  pictures.insert(pictures.end(), codes.begin(), codes.end());
  // `places` is both the former state and the result, so a caller has to pass the same list each
  // time for prints to stay where they are.
  places = PlacePrints(pictures, places);
  room->LayPrints(places);
}

// Only deletes the file. The room changes with the next LayPrints, which then finds no made marker
// and uses the given codes again.
void TakeMadeCodeAway(App& app) {
  if (!app.Service<ARSession>().Room()) return;
  auto deleted = Files::Delete(QRCaptureController::MarkerFile());
  if (!deleted) Logger::Error(deleted.Error());
}

void LookAtTable(App& app) {
  if (auto* room = app.Service<ARSession>().Room())
    room->MoveCamera({-0.6f, 1.55f, 0.7f}, {-1.55f, 0.75f, 1.15f});
}

}  // namespace Mokura::Markers
