/*
 * Tests classes from backend/resting: the downloader of promotion videos with a real transfer from
 * the local server, and the others by calling them directly and expecting an empty answer or
 * NotImplementedError.
 */
#include "backend/BackendFixture.h"
#include "backend/resting/MobileDummyMarkerAPI.h"
#include "backend/resting/PromoVideoDownloader.h"
#include "backend/resting/RemoteConfigFetcher.h"
#include "backend/resting/RoomDataModuleDummyMobile.h"

namespace Mokura {

using PromoVideos = BackendFixture;

TEST_F(PromoVideos, AreKeptOnceUnderPlainNames) {
  (void)Files::Write(OnServer("storage/promo.mp4"), std::string("a video"));
  std::string kept = folder.Path() + "/home/Promos/first.mp4";
  auto download = [&](const std::string& address, const std::string& key) {
    Ref<PromoVideoDownloader> downloader = CreateObject("promo").AddComponent<PromoVideoDownloader>();
    downloader->DownlodVideoAds(server.At(address), key);
    // The reference turns null when the component is gone, which is the sign that a download has
    // ended, well or not.
    EXPECT_TRUE(RunUntil([&] { return !downloader; })) << key;
  };
  // From home/Promos two steps up lead to the test's folder, so used as it stands this key would
  // write outside.mp4 beside the home.
  download("/storage/promo.mp4", "../../outside");
  EXPECT_FALSE(Files::Exists(folder.Path() + "/outside.mp4"));
  download("/storage/missing.mp4", "first");
  EXPECT_FALSE(Files::Exists(kept));
  download("/storage/promo.mp4", "first");
  EXPECT_EQ(Files::ReadText(kept).ValueOr(""), "a video");
  (void)Files::Write(OnServer("storage/promo.mp4"), std::string("another"));
  // The server's file has changed, but a video already kept under this key stays as it is.
  download("/storage/promo.mp4", "first");
  EXPECT_EQ(Files::ReadText(kept).ValueOr(""), "a video");
}

TEST(StandIns, KeepListsAndRefuseAllElse) {
  RoomDataModuleDummyMobile rooms;
  rooms.HostedRooms = {std::make_shared<RoomDB>("one")};
  EXPECT_FALSE(rooms.LastFetchedRoom());
  EXPECT_THROW(rooms.RenameRoom("one", "New", "", {}, {}), NotImplementedError);
  EXPECT_THROW(MobileDummyMarkerAPI().LoadUserMarkerData("ann", {}, {}, false), NotImplementedError);
  RemoteConfigFetcher fetcher("test");
  fetcher.Initialize();
  EXPECT_FALSE(fetcher.IsFetched());
}

}  // namespace Mokura
