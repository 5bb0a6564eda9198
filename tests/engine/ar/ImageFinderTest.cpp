/*
 * Photographs sheets whose poses are known and compares what ImageFinder reports with the truth.
 * The helpers supply the sheets: prints from the resources, QR codes, and boards as a background
 * full of pattern. The first test takes a table of views through one set of targets, among them
 * views in which nothing may be found. The second learns a target from a slanted photo and checks
 * that the finder works out the slant. Finding may take several looks at one finder, so each view
 * gets a new finder and is looked at repeatedly.
 */
#include "engine/ar/ImageFinder.h"

#include <gtest/gtest.h>

#include <map>

#include "engine/ar/Posters.h"
#include "engine/ar/Views.h"
#include "engine/codes/QRCode.h"
#include "engine/images/ReadPicture.h"

// What is found in views of the app's own prints, which are alike in their patterns, and of other things.
namespace Engine {
namespace {

Picture ReadPrint(const std::string& id) {
  return ReadPicture(MOKURA_RESOURCES "/Markers/" + id + ".mokura").Take();
}

Picture PrintedCode(const std::string& text) {
  // Leaves four white modules on each side, the quiet zone that the QR standard asks for.
  Picture code = *MakeQRCode(text), print(code.width + 8, code.height + 8, Color::White);
  for (int y = 0; y < code.height; ++y) {
    for (int x = 0; x < code.width; ++x) print.Set(x + 4, y + 4, code.At(x, y));
  }
  Picture large(print.width * 12, print.height * 12);
  for (int y = 0; y < large.height; ++y) {
    // Whole-number division makes each module a sharp square of 12 by 12 pixels.
    for (int x = 0; x < large.width; ++x) large.Set(x, y, print.At(x / 12, y / 12));
  }
  return large;
}

Sheet Moved(Sheet sheet, Vec3 way) {
  sheet.pose.position += way;
  return sheet;
}

Sheet Floor(uint32_t seed) { return {MakeBoards(seed), 4, {{0, -0.6f, 2.2f}, FromEuler({62, 0, 0})}}; }

}  // namespace

TEST(ImageFinderTest, FindsWhatIsThereAndNothingElse) {
  std::map<ImageFinder::KnownPtr, std::string> nameOf;
  std::vector<ImageFinder::KnownPtr> targets;
  auto learn = [&](const ImageTarget& target) {
    // A sighting names its target by this pointer, so the map is needed to get back to a name.
    targets.push_back(ImageFinder::Learn(target));
    nameOf[targets.back()] = target.name;
  };
  for (const char* id :
       {"harbour-whale", "harbour-gull", "little-harbour", "harbour-question", "harbour-key"}) {
    learn({.name = id, .picture = std::make_shared<Picture>(ReadPrint(id)), .width = 0.2f});
  }
  // The width is that of the code without its margin: 29 of the 37 modules across a print 0.2
  // wide, about 0.157.
  learn({.name = "code", .width = 0.2f * 29 / 37, .isCode = true});
  // The lamp is never learned, so it serves as a print in the same style that must stay unknown.
  const Picture whale = ReadPrint("harbour-whale"), key = ReadPrint("harbour-key"),
                gull = ReadPrint("harbour-gull"), lamp = ReadPrint("harbour-lamp");
  const Picture paper(8, 8, Color::White), hand(8, 8, FromHsv({0.06f, 0.4f, 0.7f}));

  struct View {
    const char* name;
    std::vector<Sheet> sheets;  // the first is what shall be found
    std::string found;
    float light = 1;
    bool isTooFar = false;
  };
  for (const View& view : std::vector<View>{
           {"near", {Before(whale, 0.5f)}, "harbour-whale "},
           {"upside down", {Before(gull, 0.7f, 30, 180)}, "harbour-gull "},
           {"tilted", {Before(whale, 0.7f, 66)}, "harbour-whale "},
           {"in a tenth of the light", {Before(key, 0.7f, 35)}, "harbour-key ", 0.1f},
           {"far away", {Before(key, 1.4f, 35, 40)}, "harbour-key "},
           {"so far away that it leans in two ways", {Before(gull, 1.8f, 30, 70)}, "harbour-gull "},
           {"too far away",
            {Before(gull, 2.2f, 40, 200), Before(paper, 2.21f, 40, 200, 0.26f), Floor(3)},
            "",
            1,
            true},
           {"partly out of sight", {Moved(Before(gull, 0.5f, 20), {-0.3f, 0, 0})}, "harbour-gull "},
           {"below a hand",
            {Before(whale, 0.6f, 20), Moved(Before(hand, 0.5f, 0, 0, 0.08f), {0.05f, -0.04f, 0})},
            "harbour-whale "},
           {"a code", {Before(PrintedCode("http://localhost:8080/s/Ab3dE6gH"), 0.6f, 25)}, "code "},
           {"a code far away, from the side",
            {Before(PrintedCode("http://localhost:8080/s/Ab3dE6gH"), 1.4f, 50)},
            "code "},
           {"boards", {Floor(1)}, ""},
           {"other boards", {Floor(14)}, ""},
           {"an unknown print", {Before(lamp, 0.5f, 20)}, ""},
           {"the same from farther away", {Before(lamp, 0.7f, 20, 200)}, ""},
           {"patchwork", {Before(MakePoster(9, 1000, 700), 0.6f, 20, 0, 0.7f)}, ""},
       }) {
    SCOPED_TRACE(view.name);
    ARSnapshot snapshot = Photograph(view.sheets, view.light);
    ImageFinder finder;
    std::vector<ImageFinder::Sighting> found;
    std::string names;
    // A look may still find nothing, but it must never report something wrong, and the fifth has
    // to be right. Each name is followed by a space, as in the table, so a target reported twice
    // fails as well.
    for (int look = 0; look < 5; ++look) {
      found = finder.Look(snapshot, targets);
      names.clear();
      for (auto& sighting : found) names += nameOf[sighting.target] + " ";
      EXPECT_TRUE(names.empty() || names == view.found) << names << "in look " << look;
    }
    EXPECT_EQ(names, view.found);
    EXPECT_EQ(finder.SeesSmallImages(), view.isTooFar);
    // Views without a sighting have no pose to compare, and after a failed expectation found[0]
    // might not exist.
    if (found.size() != 1) continue;
    const ARPose& real = view.sheets[0].pose;
    // The tolerance grows with the distance: 7.5 millimetres at 0.5 metres, 27 at 1.8.
    EXPECT_LT(glm::distance(found[0].pose.position, real.position), 0.015f * real.position.z);
    EXPECT_LT(AngleBetween(found[0].pose.rotation, real.rotation), 3);
  }
}

// The photo shows a picture from the side. A few views tell how it really lies.
TEST(ImageFinderTest, FindsThePlaneOfWhatWasPhotographed) {
  const Picture poster = MakePoster(3, 840, 600);
  for (float photoTilt : {0.0f, 50.0f}) {
    ARSnapshot photo = Photograph({Before(poster, 0.6f, photoTilt, 0, 0.3f)});
    Vec2 corner(460, 240), size(360, 240);
    auto part = std::make_shared<Picture>(
        Cropped(photo.picture, int(corner.x), int(corner.y), int(size.x), int(size.y)));
    // Cropping doesn't scale, so the focal length in pixels stays. Only the centre moves, as pixel
    // (460, 240) becomes (0, 0).
    ARLens lens{size, photo.lens.focalLength, photo.lens.center - corner};
    // This is the width that 360 pixels cover at a distance of 0.6, for a sheet that faces the
    // camera.
    auto target = ImageFinder::Learn(
        {.name = "photo", .picture = part, .width = size.x / lens.focalLength.x * 0.6f, .takenWith = lens});
    ImageFinder finder;
    int seen = 0;  // it moves fast
    for (int view = 0; view < 14; ++view) {
      // The tilt swings between 15 and about 50 degrees while the sheet turns by 5 degrees a view,
      // so the views differ enough to tell the plane.
      float tilt = 15 + 35 * std::abs(std::sin(float(view) * 0.35f)), turn = 120 + 5 * float(view);
      Sheet sheet = Before(poster, 0.6f, tilt, turn, 0.3f);
      auto found = finder.Look(Photograph({sheet}), {target});
      // The first six views only gather evidence. Of the eight that remain, six must find the
      // picture.
      if (view < 6 || found.empty()) continue;
      ++seen;
      EXPECT_NEAR(found[0].photoLean, photoTilt, 6) << view;
      // Compares only where the picture faces; 0.97 allows about 14 degrees.
      EXPECT_GT(glm::dot(found[0].pose.rotation * Forward, sheet.pose.rotation * Forward), 0.97f) << view;
      EXPECT_LT(glm::distance(found[0].pose.position, sheet.pose.position), 0.03f) << view;
    }
    EXPECT_GE(seen, 6);
  }
}

}  // namespace Engine
