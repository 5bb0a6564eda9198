/*
 * Checks how VideoLinks reads video addresses and picks a stream from the information service's
 * reply. No network is needed, because both work on text alone.
 */
#include "scene_objects/media/VideoLinks.h"

#include <gtest/gtest.h>

namespace Mokura {

// Each row gives an address, the id expected in it and the end of its picture's address. An id in
// the path wins over a "v" parameter, and a "#" in an id is written as %23 in the picture's path.
TEST(VideoLinks, FindIdAndPicture) {
  const std::string site = "https://videos.example.org/", shortSite = "https://vid.example.org/";
  struct {
    std::string address, id, thumbnail;
  } const cases[] = {
      {site + "watch?v=abc-1&t=5", "abc-1", "/vi/abc-1/0.jpg"},
      {site + "shorts/abc?feature=share", "abc", "/vi/abc/0.jpg"},
      {site + "embed/abc/", "abc", "/vi/abc/0.jpg"},
      {shortSite + "abc?v=other", "abc", "/vi/abc/0.jpg"},
      {shortSite + "a#b", "a#b", "/vi/a%23b/0.jpg"},
      {site, "", ""},
      {"https://files.org/a.mp4", "", "https://files.org/a.jpg"},
      {"https://files.org/a.MP4", "", ""},  // there is no telling how its picture is spelt
  };
  for (auto& [address, id, thumbnail] : cases) {
    SCOPED_TRACE(address);
    EXPECT_EQ(VideoLinks::ExtractYouTubeVideoId(address), id);
    std::string found = VideoLinks::ThumbnailOf(address);
    // Comparing the end alone leaves the picture's host open. An empty ending would match whatever
    // was found, so the next line compares emptiness too.
    EXPECT_TRUE(found.ends_with(thumbnail)) << found;
    EXPECT_EQ(found.empty(), thumbnail.empty());
  }
}

TEST(VideoLinks, ChooseTheSmallestGoodStream) {
  auto format = [](int height, const char* url, const char* codec = "mp4a.40.2") {
    return "{\"height\":" + std::to_string(height) + ",\"acodec\":\"" + codec + "\",\"url\":\"" + url + "\"}";
  };
  auto choose = [](const std::string& formats) {
    return VideoLinks::ChooseStream("{\"info\":[{\"formats\":[" + formats + "]}]}").ValueOr("none");
  };
  // Both 360 streams qualify and the first is taken. 1080 is larger than needed, 144 is too small,
  // and the two at 240 fail by their codec or by an address without http.
  EXPECT_EQ(choose(format(1080, "http://a") + "," + format(360, "http://b") + "," + format(360, "http://c") +
                   "," + format(240, "http://d", "opus") + "," + format(144, "http://e") + "," +
                   format(240, "/home/f.mp4")),
            "http://b");
  // The 360 stream has no sound, and 1080 isn't taken in its place, so there is no result.
  EXPECT_EQ(choose(format(1080, "http://a") + "," + format(360, "http://b", "none")), "none");
  for (const char* reply : {"<html>", "{}", "{\"info\":null}", "{\"info\":[{}]}"}) {
    EXPECT_FALSE(VideoLinks::ChooseStream(reply)) << reply;
  }
}

}  // namespace Mokura
