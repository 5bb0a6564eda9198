#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "backend/api/IMokuraAPI.h"
#include "backend/api/IMokuraMarkerAPI.h"
#include "core/Engine.h"
#include "engine/ui/Sprite.h"
#include "markers/targets/TrackerMarkerLoader.h"

namespace Mokura::Markers {

// Lets the scanner use markers that users have made: fetches them and their owners, keeps copies on the
// device, and has the marker loader make targets of them. Failures are logged; the callbacks then stay
// silent.
class CustomMarkerController final : public Component {
 public:
  using OnUsers = std::function<void(const std::vector<UserProfileResults>&)>;
  using OnProfile = std::function<void(const UserProfileResults&)>;
  using OnMarkers = IMokuraMarkerAPI::OnMarkers;
  using OnText = IMokuraAPI::OnText;
  using OnPicture = std::function<void(SpritePtr)>;

  // Whose markers are being asked for, a user or a project. While that lasts, asking again does nothing.
  std::string idUserMarkerOnSearchingProcess;

  void Construct(std::shared_ptr<IMokuraAPI> mokuraAPI, std::shared_ptr<IMokuraMarkerAPI> markerAPI,
                 Ref<TrackerMarkerLoader> markerLoader);

  void SearchUser(const std::string& query, OnUsers onComplete, OnText onError);
  // From the device at once, when they are there; the servers' answer then counts the next time.
  void GetFeaturedUserMarker(IMokuraMarkerAPI::OnFeatured onComplete);
  void GetUserProfile(const std::string& uid, OnProfile onSuccess);

  // Null: there are none. Markers that the servers send come as AddListMarkerEvent.
  void LoadUserMarkerData(const std::string& userID, OnMarkers onComplete);
  void LoadProjectMarkerData(const std::string& projectId, OnMarkers onComplete);
  // Calls once at most. A copy that is out of date is shown, and replaced for the next time.
  Routine DownloadMarkerData(MarkerModel marker, OnPicture onComplete);

  void MarkerDataLoaded(const MarkerModel& marker);  // makes its target
  void MarkerDataLoaded(const GetAllMarkerResponse& response);

 private:
  bool BeginSearch(const std::string& id);
  OnText LogAndEndSearch();

  std::shared_ptr<IMokuraAPI> mokuraAPI_;
  std::shared_ptr<IMokuraMarkerAPI> markerAPI_;
  Ref<TrackerMarkerLoader> markerLoader_;
};

}  // namespace Mokura::Markers
