/*
 * Fetches the pictures of markers ahead of their use. A list comes in as JSON, from a caller or
 * from the backend after a wait, and each marker whose picture isn't in the cache yet is
 * downloaded in turn.
 */
#include "markers/content/TrackerMarkerDownloader.h"

#include "backend/Backend.h"
#include "engine/base/Logger.h"
#include "engine/scene/App.h"
#include "markers/MarkerCaches.h"
#include "markers/MarkerData.h"

namespace Mokura::Markers {

void TrackerMarkerDownloader::OnComponentCreated() {
  // The first one stays for good; one that comes with a later scene removes itself.
  if (Instance && Instance != this) return Destroy(Owner());
  Instance = *this;
  GetApp().KeepAcrossScenes(Owner());
}

void TrackerMarkerDownloader::OnFirstFrame() { MarkerCaches(GetApp()).Prepare(); }

void TrackerMarkerDownloader::UpdateMarker(const std::string& json) { StartRoutine(FetchPictures(json)); }

Routine TrackerMarkerDownloader::FetchPictures(std::string json) {
  ListMarkerData list;
  if (auto read = ReadJson(json, list); !read) Logger::Warning("a list of markers: " + read.Error());
  MarkerCaches caches(GetApp());
  for (size_t i = 0; i < list.marker_id.size(); ++i) {
    MarkerDataPtr marker = MarkerAt(list, i);
    bool hasPlace = bool(caches.Picture(marker->marker_id));
    // `update_time` is part of the question, so a marker that has changed is fetched again.
    if (!hasPlace || caches.HasPicture(marker->marker_id, marker->update_time)) continue;
    Logger::Info("the picture of a marker: " + marker->path);
    Result<void> kept;
    co_await MarkerCaches::FetchPicture(marker, {marker->path}, &kept);
    if (!kept) Logger::Error("the picture of the marker " + marker->marker_id + ": " + kept.Error());
  }
}

Routine TrackerMarkerDownloader::WaitForCheckMarker() {
  constexpr double untilTheAppIsAtRest = 240;
  co_await Seconds(untilTheAppIsAtRest);
  // Asked after the wait, so of several routines that wait at once only the first goes on.
  if (std::exchange(checkMarker_, true)) co_return;
  // The answer can come when the component is gone, hence the check of `self`.
  auto update = [self = Ref(*this)](const std::string& json) {
    if (self) self->UpdateMarker(json);
  };
  Backend::Instance().GetMarkerData("MokuraMarker", update, {});
}

}  // namespace Mokura::Markers
