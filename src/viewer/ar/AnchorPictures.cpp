/*
 * Supplies the app's anchor poster twice: as a target for the image tracker and as a print in the
 * simulated room. Both come from one picture, read on first use.
 */
#include "viewer/ar/AnchorPictures.h"

#include "core/state/Resources.h"
#include "engine/ar/ARSession.h"
#include "engine/ar/SimulatedRoom.h"
#include "engine/base/Logger.h"
#include "engine/images/ReadPicture.h"

namespace Mokura::Viewer {

namespace {

constexpr float width = 0.42f;  // of the print, metres: the longer side of A3

std::shared_ptr<const Picture> ReadPoster() {
  // Runs once. A failed read is kept as null too, so the error is logged a single time and callers
  // find no poster from then on.
  static const std::shared_ptr<const Picture> poster = [] {
    auto picture = ReadPicture(Resources::Path("Images/anchor-poster.jpg"));
    if (!picture) Logger::Error("the anchor picture: " + picture.Error());
    return picture ? std::make_shared<const Picture>(std::move(*picture)) : nullptr;
  }();
  return poster;
}

}  // namespace

std::vector<ImageTarget> AnchorPictures() {
  auto poster = ReadPoster();
  if (!poster) return {};
  return {{"poster", poster, width}};
}

void PutAnchorPictureIntoRoom(App& app) {
  SimulatedRoom* room = app.Service<ARSession>().Room();
  auto poster = room ? ReadPoster() : nullptr;
  if (!poster) return;
  RoomPrint print = RoomPrint::OnSideboard(std::make_shared<Texture>(*poster, "Anchor"));
  // The same width as the tracker's target, so that the print has the size the tracker expects.
  print.width = width;
  room->SetPrints({print});
}

}  // namespace Mokura::Viewer
