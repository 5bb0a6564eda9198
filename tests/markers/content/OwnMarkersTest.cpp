// The markers that come with the app.
#include <gtest/gtest.h>

#include "core/state/Resources.h"
#include "engine/ar/ImageFinder.h"
#include "engine/storage/Files.h"
#include "markers/MarkerData.h"

namespace Mokura::Markers {
namespace {

// Looks for each of the 7 pictures in each of them, which makes 49 pairs, of which only the 7 with
// the same picture twice may match.
TEST(OwnMarkers, NoneIsTakenForAnother) {
  ListMarkerData list;
  std::string file = Files::ReadText(Resources::Path("Markers/MokuraMarkerMarkerData.mokura")).Take();
  ASSERT_TRUE(ReadJson(file, list));
  // With an empty list the loops below would check nothing and the test would pass.
  ASSERT_EQ(list.marker_id.size(), 7);
  std::vector<std::shared_ptr<Picture>> pictures;
  std::vector<ImageFinder::KnownPtr> targets;
  for (const std::string& id : list.marker_id) {
    Bytes content = Files::Read(Resources::Path("Markers/" + id + ".mokura")).Take();
    pictures.push_back(std::make_shared<Picture>(DecodePicture(content).Take()));
    targets.push_back(ImageFinder::Learn({.name = id, .picture = pictures.back()}));
  }
  for (size_t i = 0; i < pictures.size(); ++i) {
    const Picture& picture = *pictures[i];
    // The picture itself serves as the camera's image and fills it completely.
    ARSnapshot snapshot{picture, ARLens::WithFieldOfView(Vec2(picture.width, picture.height), 50), {}};
    for (size_t k = 0; k < targets.size(); ++k) {
      // A new finder with a single target for each pair, so that no result depends on the one
      // before.
      bool isFound = !ImageFinder().Look(snapshot, {targets[k]}).empty();
      EXPECT_EQ(isFound, i == k) << list.marker_id[k] << " on " << list.marker_id[i];
    }
  }
}

}  // namespace
}  // namespace Mokura::Markers
