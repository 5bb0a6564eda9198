/*
 * Sets out how the featured markers, and those of one user or one project, are asked for. Answers
 * come through the callbacks, so a caller goes on from there and not from the return of the call.
 */
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "backend/api/MarkerApiResponses.h"

namespace Mokura {

struct UserMarkerFeatureList {
  // Starts as "default", so a test for empty text doesn't find a field that was never filled.
  std::string uid = "default", updated_time = "default";
  RECORD_FIELDS(uid, updated_time)
};
struct GetUserFeaturedMarkerDataModel {
  std::vector<UserMarkerFeatureList> results;
  RECORD_FIELDS(results)
};

// The markers that users have made.
class IMokuraMarkerAPI {
 public:
  using OnFeatured = std::function<void(const GetUserFeaturedMarkerDataModel&)>;
  using OnMarkers = std::function<void(const GetAllMarkerResponse*)>;  // null: there are none
  using OnError = std::function<void(const std::string&)>;

  virtual ~IMokuraMarkerAPI() = default;
  virtual void GetFeaturedUserMarker(OnFeatured onComplete, OnError onError) = 0;
  virtual void LoadUserMarkerData(const std::string& userId, OnMarkers onComplete, OnError onError,
                                  bool fallBackServer) = 0;
  virtual void LoadProjectMarkerData(const std::string& projectId, OnMarkers onComplete, OnError onError,
                                     bool fallBackServer) = 0;
};

}  // namespace Mokura
