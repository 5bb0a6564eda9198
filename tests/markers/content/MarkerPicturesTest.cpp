/*
 * Fetches markers' pictures from a test server into the device's cache and compares what the cache
 * holds afterwards. Fetch runs the routine to its end and then reads the file, so a picture that
 * outlived a bad answer comes back just as a new one would.
 */
#include "backend/BackendFixture.h"
#include "backend/Patience.h"
#include "engine/images/Picture.h"
#include "markers/MarkerCaches.h"

namespace Mokura::Markers {
namespace {

class MarkerPictures : public BackendFixture {
 protected:
  // What is on the device then.
  Bytes Fetch(const std::string& id) {
    auto marker = std::make_shared<MarkerData>();
    marker->marker_id = id;
    std::string address = server.At("/storage/" + id + ".jpg");
    Result<void> kept;
    RoutineHandle fetching =
        backend().StartRoutine(MarkerCaches::FetchPicture(marker, {address, address}, &kept));
    EXPECT_TRUE(RunUntil([&] { return !fetching.IsRunning(); })) << id;
    return Files::Read(*MarkerCaches(*app).Picture(id)).ValueOr({});
  }
};

TEST_F(MarkerPictures, StayUntilBetterOnesArriveAndNoSilentServerHoldsThemUp) {
  Bytes picture = EncodeJpeg(Picture(4, 4, Color::Red)), older = EncodeJpeg(Picture(2, 2, Color::Blue));
  ASSERT_TRUE(Files::Write(OnServer("storage/red.jpg"), picture));
  // The request succeeds but brings no picture, so the older one has to stay.
  ASSERT_TRUE(Files::Write(OnServer("storage/page.jpg"), std::string_view("<html>Log in first</html>")));
  for (const char* id : {"red", "page"}) ASSERT_TRUE(Files::Write(*MarkerCaches(*app).Picture(id), older));
  EXPECT_EQ(Fetch("red"), picture);
  EXPECT_EQ(Fetch("page"), older);

  auto& patience = app->Service<Patience>();
  patience.seconds = patience.shortSeconds = 0.1;
  // Only the requests to silent addresses shall be counted below.
  server.ForgetRequests();
  for (int i = 0; i < 10; ++i) {
    std::string id = "silent" + std::to_string(i);
    server.Tell("/storage/" + id + ".jpg", {.isSilent = true});
    EXPECT_TRUE(Fetch(id).empty());
  }
  // Ten fetches with two addresses each were started, so most of them ended without asking the
  // server.
  EXPECT_EQ(server.Requests().size(), 3u) << "then it counts as dead";
}

}  // namespace
}  // namespace Mokura::Markers
