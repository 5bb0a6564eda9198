#pragma once
#include <vector>

#include "backend/api/IMokuraMarkerAPI.h"
#include "engine/scene/App.h"
#include "markers/MarkerCaches.h"

namespace Mokura::Markers {

// Asks the servers for users' markers. These come one by one: each is announced by AddListMarkerEvent when
// its picture is on the device. `onComplete` is only called when there are none; failures go to `onError`.
// Bound once for the process; its work goes on when the app scene changes.
class MobileMarkerAPI final : public IMokuraMarkerAPI {
 public:
  static void Bind(App& app);

  void GetFeaturedUserMarker(OnFeatured onSuccess, OnError onError) override;
  void LoadUserMarkerData(const std::string& userId, OnMarkers onComplete, OnError onError,
                          bool fallBackServer) override;
  void LoadProjectMarkerData(const std::string& projectId, OnMarkers onComplete, OnError onError,
                             bool fallBackServer) override;

 private:
  struct UserMarkerDataModel {  // which picture of a marker is on the device
    std::string marker_id = "default", update_time = "empty";
    RECORD_FIELDS(marker_id, update_time)
  };

  enum class Answer { Markers, OneMarker };
  void Load(const char* path, const std::string& id, Answer expected, OnMarkers onComplete, OnError onError);
  bool SaveToLocalStorage(const MarkerModel& marker) const;
  bool CheckMarkerUpdateData(const UserMarkerDataModel& latest) const;
  Routine DownloadMarkerInQueue(std::vector<MarkerModel> markers);
  Routine DownloadMarkerImage(MarkerModel marker);

  MarkerCaches caches_{App::Current()};
};

}  // namespace Mokura::Markers
