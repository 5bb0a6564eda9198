#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "core/Engine.h"
#include "engine/base/Bytes.h"
#include "engine/base/Result.h"
#include "engine/scene/Routine.h"
#include "engine/storage/Preferences.h"
#include "engine/storage/Storage.h"
#include "markers/MarkerData.h"

namespace Mokura::Markers {

// What the device keeps of markers: pictures, lists and records, with the times at which they were changed on
// the servers. Ids come from lists, codes and pages: one that is no plain name has no place here.
class MarkerCaches {
 public:
  static constexpr float markerVersion = 2.1f;

  explicit MarkerCaches(App& app);

  Result<std::string> Picture(std::string_view markerId) const;   // "MarkerBundle/<id>.mokura"
  Result<std::string> List(std::string_view bundleOrUser) const;  // "MarkerBundle/<name>MarkerData.mokura"
  std::string AdditionalBundles() const;                        // "MarkerBundle/listAdditionalMarker.mokura"
  Result<std::string> Record(std::string_view markerId) const;  // "MarkerData/<id>.mokura"
  std::string FeaturedUsers() const;                            // "MarkerData/UserMarkerFeatured.mokura"
  Result<std::string> FeaturedProfile(
      std::string_view userId) const;  // "MarkerData/UserFeaturedProfile<id>.mokura"
  Result<std::string> PictureRecord(std::string_view markerId) const;  // "UserMarkerData/<id>.mokura"

  // Whether the picture is here as it was at `updateTime`.
  bool HasPicture(std::string_view markerId, std::string_view updateTime) const;
  // From the first address that gives one, with its stamp. Silent servers hold it up for moments.
  static Routine FetchPicture(MarkerDataPtr marker, std::vector<std::string> addresses, Result<void>* kept);
  void SetStamp(std::string_view markerId, std::string_view updateTime);  // "MarkerData" + id

  // Empties all when another version has written it, and puts the app's own list and pictures there.
  void Prepare();
  void Clear();

 private:
  Result<std::string> Place(const char* folder, std::string name) const;

  Preferences& preferences_;
  Storage& storage_;
};

}  // namespace Mokura::Markers
