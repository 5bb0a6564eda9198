/*
 * Runs ImageTracker inside a whole app, with a simulated room as the AR device. A test lays prints
 * in the room, moves the camera, steps some frames and then reads the poses from tracker->Images()
 * or the events from `heard`, where Found adds "+name" and Lost adds "-name". Step() lets the
 * worker threads finish before each frame, so the outcome there depends on the number of frames
 * and not on the speed of the machine. One test replaces the room by a recorded video, to follow a
 * print without knowing how the camera moves.
 */
#include "engine/ar/ImageTracker.h"

#include <gtest/gtest.h>

#include "engine/ar/ARSession.h"
#include "engine/ar/Posters.h"
#include "engine/ar/SimulatedRoom.h"
#include "engine/ar/StillCamera.h"
#include "engine/codes/QRCode.h"
#include "engine/render/Stage.h"
#include "engine/storage/Files.h"
#include "engine/tasks/TaskPool.h"
#include "support/TemporaryHome.h"

// On pictures that the simulated room's camera draws.
namespace Engine {
namespace {

class ImageTrackerTest : public testing::Test {
 protected:
  ImageTrackerTest() : stage(1280, 720, MOKURA_RESOURCES "/shaders") {
    // The session gets its device before it runs, and the handlers are attached before the targets
    // are set, so no event is missed.
    session.UseDevice(std::make_unique<SimulatedRoom>(MOKURA_RESOURCES "/Room/room.glb"));
    running = session.Run();
    tracker = &stage.app.CreateObject("Tracker").AddComponent<ImageTracker>();
    tracker->Found.Subscribe(*tracker, [this](auto& image) { heard += "+" + image.name; });
    tracker->Lost.Subscribe(*tracker, [this](auto& image) { heard += "-" + image.name; });
    std::vector<ImageTarget> targets;
    for (int i = 0; i < 5; ++i) {
      // The name is the number that the poster is made from, so Lay(3) should be heard as "+3".
      // Posters from 5 on are unknown to the tracker.
      targets.push_back({std::to_string(i), std::make_shared<Picture>(MakePoster(i)), 0.42f});
    }
    tracker->SetTargets(targets);
    Step(3);
  }
  // Frames in which all work on other threads is done.
  void Step(int frames) {
    for (int i = 0; i < frames; ++i) {
      // Waiting comes before the step, so work begun in the last frame is finished only by the
      // next call. Tests therefore step a few frames more than the finding itself needs.
      stage.app.Service<TaskPool>().WaitUntilIdle();
      stage.app.Step(0.05f);
    }
  }
  void Lay(int poster) {
    session.Room()->SetPrints({RoomPrint::OnSideboard(std::make_shared<Texture>(MakePoster(poster)))});
  }
  // On the table; the targets for them.
  std::vector<ImageTarget> LayAppsPrints() {
    std::vector<RoomPrint> prints;
    std::vector<ImageTarget> targets;
    for (const char* id : {"harbour-whale", "harbour-gull", "little-harbour", "harbour-question",
                           "harbour-lamp", "harbour-key"}) {
      Bytes file = Files::Read(std::string(MOKURA_RESOURCES "/Markers/") + id + ".mokura").Take();
      auto picture = std::make_shared<Picture>(DecodePicture(file).Take());
      // The size before the print is added is its place on the table, 0 to 5.
      prints.push_back(RoomPrint::OnTable(std::make_shared<Texture>(*picture), int(prints.size())));
      // The target takes its width from the print. Distance is judged by size, so a wrong width
      // would put the image nearer or farther than it is.
      targets.push_back({id, picture, prints.back().width});
    }
    session.Room()->SetPrints(prints);
    return targets;
  }

  // Has to stay above `stage`: members are destroyed from the last to the first, and the handlers
  // write to this string.
  std::string heard;  // also while the stage is taken down
  Stage stage;
  // Initialised from `stage`, so it has to follow it.
  ARSession& session = stage.app.Service<ARSession>();
  Subscription running;
  ImageTracker* tracker;
};

// A code as it is printed: with white around it.
constexpr float CodeShare = 0.7f;  // of the print's width
Picture PrintedCode(const std::string& text) {
  Picture code = *MakeQRCode(text), print(600, 600, Color::White);
  // The margin is 90 pixels and the code fills 90 to 510. A module is rarely a whole number of
  // pixels wide (420 / 29 is about 14.5), so each pixel looks up the module it falls into.
  float module = 600 * CodeShare / float(code.width), margin = 600 * (1 - CodeShare) / 2;
  for (int y = int(margin); y < int(600 - margin); ++y) {
    for (int x = int(margin); x < int(600 - margin); ++x) {
      print.Set(x, y, code.At(int((float(x) - margin) / module), int((float(y) - margin) / module)));
    }
  }
  return print;
}

}  // namespace

TEST_F(ImageTrackerTest, FindsAPosterFromSeveralPlacesWhereItReallyIs) {
  Lay(3);
  const ARPose real = session.Room()->Prints()[0].pose;
  struct Place {
    Vec3 from;
    float away, turned;  // allowed: metres, degrees
  };
  for (auto [from, away, turned] : {Place{{0, 1.6f, 2.2f}, 0.01f, 2},           // near, from above
                                    Place{{0.5f, 1.55f, 2.1f}, 0.01f, 2},       // from the side
                                    Place{{-0.1f, 1.5f, 1.9f}, 0.02f, 4},       // 50 degrees from above it
                                    Place{{-0.05f, 1.7f, 2.73f}, 0.01f, 3}}) {  // straight down
    // Aims a little beside the poster, so that it isn't exactly in the middle of the view.
    session.Room()->MoveCamera(from, real.position + Vec3(0.1f, 0, 0.01f));
    Step(10);
    // The log grows over all the places: the poster must be found once and not be lost when the
    // camera jumps. It is an ASSERT because Images()[0] is read next.
    ASSERT_EQ(heard, "+3") << "from " << from.x << ", " << from.y << ", " << from.z;
    const TrackedImage& image = tracker->Images()[0];
    EXPECT_LT(glm::distance(image.pose.position, real.position), away);
    EXPECT_LT(AngleBetween(image.pose.rotation, real.rotation), turned);
    // The standing pose has to point up to within about 8 degrees.
    EXPECT_GT((image.Standing().rotation * Up).y, 0.99f);
  }
}

TEST_F(ImageTrackerTest, FindsPrintsOnTheTableFromBesideIt) {
  std::vector<RoomPrint> prints;
  for (int i = 0; i < 5; ++i) {
    prints.push_back(RoomPrint::OnTable(std::make_shared<Texture>(MakePoster(i, 400, 400)), i));
  }
  session.Room()->SetPrints(prints);
  // These replace the targets of the fixture under the same names, now with square pictures and
  // the width of the prints on the table.
  std::vector<ImageTarget> targets;
  for (int i = 0; i < 5; ++i) {
    targets.push_back(
        {std::to_string(i), std::make_shared<Picture>(MakePoster(i, 400, 400)), prints[i].width});
  }
  tracker->SetTargets(targets);
  const ARPose wanted = prints[2].pose;
  // From 0.8 aside and 0.85 above, the camera looks down at about 47 degrees.
  session.Room()->MoveCamera(wanted.position + Vec3(0.8f, 0.85f, 0), wanted.position);
  Step(12);
  auto& images = tracker->Images();
  // Neighbours may be found too, and in another order, so the image is looked up by name.
  auto found = std::find_if(images.begin(), images.end(), [](auto& image) { return image.name == "2"; });
  ASSERT_NE(found, images.end());
  EXPECT_LT(glm::distance(found->pose.position, wanted.position), 0.015f);
}

// From afar a flat thing looks nearly the same when it leans the other way.
TEST_F(ImageTrackerTest, PrintsFarAwayDontLieOnTheirFaces) {
  std::vector<ImageTarget> targets = LayAppsPrints();
  for (float near : {0.2f, 0.3f, 0.4f}) {
    tracker->SetTargets(targets);
    // Puts the camera at x = -0.1, -0.2 and -0.3, which is about 1.7 to 1.5 metres from the point
    // it looks at.
    session.Room()->MoveCamera({0.1f - near, 1.5f, 1.2f}, {-1.6f, 0.76f, 1.15f});
    Step(30);
    // Not all six need to be found from here, but without a single one the loop below would check
    // nothing.
    EXPECT_GE(tracker->Images().size(), 1);
    for (const TrackedImage& image : tracker->Images()) {
      // Allows about 26 degrees. From the farthest place the camera looks down at only some 26
      // degrees, and the mirrored lean would turn a print by about 127 degrees.
      EXPECT_GT((image.Standing().rotation * Up).y, 0.9f) << image.name << " from " << near;
    }
  }
}

TEST_F(ImageTrackerTest, FindsAllPrintsThatLieSideBySide) {
  tracker->SetTargets(LayAppsPrints());
  session.Room()->MoveCamera({-0.45f, 1.55f, 1.15f}, {-1.62f, 0.76f, 1.15f});
  Step(45);
  const auto& prints = session.Room()->Prints();
  // All six have to be known at the same time; finding them one after the other isn't enough.
  ASSERT_EQ(tracker->Images().size(), prints.size()) << heard;
  for (const TrackedImage& image : tracker->Images()) {
    // An image can be in the list without being tracked at the moment, so this is checked apart
    // from the count.
    EXPECT_TRUE(image.isTracked) << image.name;
    EXPECT_TRUE(std::ranges::any_of(prints, [&](const RoomPrint& print) {
      return glm::distance(print.pose.position, image.pose.position) < 0.04f;
    })) << image.name;
  }
}

TEST_F(ImageTrackerTest, PrintsDontTurnWhileTheyLeaveTheView) {
  Lay(2);
  const ARPose real = session.Room()->Prints()[0].pose;
  // Turns the view 3 centimetres farther along the room each frame until the poster is lost. The
  // limit of 200 frames ends the test if that never happens.
  for (int frame = 0; heard != "+2-2"; ++frame) {
    ASSERT_LT(frame, 200) << heard;
    float aside = 0.03f * float(frame);
    session.Room()->MoveCamera({0, 1.6f, 2.2f}, real.position + Vec3(aside, 0, 0));
    Step(1);
    for (auto& image : tracker->Images()) {
      // Checked in each frame, so also while only a part of the poster is visible and its pose is
      // hardest to tell.
      EXPECT_LT(AngleBetween(image.pose.rotation, real.rotation), 12) << aside;
    }
  }
}

TEST_F(ImageTrackerTest, LosesWhatIsOutOfSightAndFindsItAgain) {
  Lay(1);
  const Vec3 poster = session.Room()->Prints()[0].pose.position;
  session.Room()->MoveCamera({0, 1.6f, 2.2f}, poster);
  Step(6);
  session.Room()->MoveCamera({0, 1.6f, 2.2f}, {-2, 1, 0});
  // Five frames are 0.25 seconds, too short to count as lost. With the eight that follow it is
  // 0.65 seconds, and the loss is reported.
  Step(5);
  EXPECT_EQ(heard, "+1") << "a short while doesn't count";
  Step(8);
  EXPECT_EQ(heard, "+1-1");
  session.Room()->MoveCamera({0, 1.6f, 2.2f}, poster);
  Step(6);
  EXPECT_EQ(heard, "+1-1+1");
  // Switching the tracker off reports the images it still has as lost, without a further frame.
  tracker->SetEnabled(false);
  EXPECT_EQ(heard, "+1-1+1-1");
}

TEST_F(ImageTrackerTest, FindsACodeFromSeveralPlacesWhereItReallyIs) {
  const std::string text = "http://localhost:8080/s/Ab3dE6gH";
  RoomPrint print = RoomPrint::OnSideboard(std::make_shared<Texture>(PrintedCode(text)));
  session.Room()->SetPrints({print});
  // A code needs no picture. Its width is that of the code alone, 0.7 of the print, without the
  // white around it.
  tracker->SetTargets({{.name = "code", .width = print.width * CodeShare, .isCode = true}});
  struct Place {
    Vec3 from;
    float away, turned;  // allowed: metres, degrees
  };
  for (auto [from, away, turned] : {Place{{0, 1.6f, 2.2f}, 0.005f, 1}, Place{{0.7f, 1.3f, 2.1f}, 0.01f, 1.5f},
                                    Place{{-0.5f, 1.6f, 1.2f}, 0.02f, 3}}) {
    session.Room()->MoveCamera(from, print.pose.position + Vec3(0.1f, 0, 0.01f));
    Step(10);
    ASSERT_EQ(heard, "+code") << "from " << from.x << ", " << from.y << ", " << from.z;
    const TrackedImage& image = tracker->Images()[0];
    EXPECT_EQ(image.code, text);
    EXPECT_LT(glm::distance(image.pose.position, print.pose.position), away);
    EXPECT_LT(AngleBetween(image.pose.rotation, print.pose.rotation), turned);
  }
}

TEST_F(ImageTrackerTest, EachCodeGetsATargetOfItsOwn) {
  auto lay = [&](std::vector<std::string> texts) {
    std::vector<RoomPrint> prints;
    for (auto& text : texts) {
      prints.push_back(RoomPrint::OnSideboard(std::make_shared<Texture>(PrintedCode(text))));
      prints.back().width = 0.3f;
      // The print is already in the list, so the size starts at 1: the places are -0.15, 0.2 and
      // 0.55, with a gap of 0.05 between prints 0.3 wide.
      prints.back().pose.position.x += 0.35f * float(prints.size()) - 0.5f;
    }
    session.Room()->SetPrints(prints);
    Step(16);
  };
  auto codes = [&] {
    std::string all;
    for (auto& image : tracker->Images()) {
      if (image.isTracked) all += image.name + "=" + image.code + " ";
    }
    return all;
  };
  session.Room()->MoveCamera({0, 1.6f, 2.0f}, {0, 0.78f, 2.74f});
  tracker->SetTargets({{.name = "a", .isCode = true}, {.name = "b", .isCode = true}});
  lay({"first"});
  EXPECT_EQ(codes(), "a=first ");
  // "first" moves from -0.15 to 0.2 here, yet keeps target "a": a target belongs to the text of
  // its code and not to its place.
  lay({"second", "first"});
  EXPECT_EQ(codes(), "a=first b=second ");
  lay({"second", "third", "first"});
  EXPECT_EQ(codes(), "a=first b=second ") << "there are no more targets";
  tracker->RemoveTarget("b");
  EXPECT_EQ(codes(), "a=first ");
  // "a" was never lost, although its code was laid in three places. Removing "b" is heard as a
  // loss.
  EXPECT_EQ(heard, "+a+b-b");
}

TEST_F(ImageTrackerTest, FollowsPrintsBeforeACameraThatStandsStill) {
  Lay(2);
  TemporaryHome home;
  Bytes video;  // one JPEG after the other
  for (int i = 0; i < 30; ++i) {
    float way = float(i) * 0.01f;
    // Position and aim move together, so the camera slides sideways by a centimetre a frame
    // without turning.
    session.Room()->MoveCamera({way, 1.6f, 2.2f}, {way, 0.78f, 2.74f});
    Step(1);
    Bytes frame = EncodeJpeg(session.TakeSnapshot().picture);
    video.insert(video.end(), frame.begin(), frame.end());
  }
  ASSERT_TRUE(Files::Write(home.Path() + "/camera.mjpeg", video));
  // Switched off before the log is cleared, since that itself reports the poster as lost.
  tracker->SetEnabled(false);
  heard.clear();

  session.UseDevice(std::make_unique<StillCamera>(home.Path() + "/camera.mjpeg", 0.7f));
  EXPECT_FALSE(session.TracksMotion());
  tracker->SetEnabled(true);
  // Start the wrong way round, so the first position sets both and the difference of -2 keeps the
  // loop running until then.
  float left = 1, right = -1;
  // Ends as soon as the print has moved far enough. Otherwise it gives up after 20,000 rounds of
  // at least 5 milliseconds, which is 100 seconds or more.
  for (int i = 0; i < 20'000 && right - left < 0.2f; ++i) {
    std::this_thread::sleep_for(std::chrono::milliseconds(5));  // the camera reads by itself
    Step(1);
    if (heard.empty()) continue;
    left = std::min(left, tracker->Images()[0].pose.position.x);
    right = std::max(right, tracker->Images()[0].pose.position.x);
  }
  EXPECT_GT(right - left, 0.2f) << "it moves by 30 centimetres";
  EXPECT_EQ(heard.substr(0, 2), "+2");
  // Without motion tracking the camera stays at the origin, so its movement appears as movement of
  // the print.
  EXPECT_EQ(session.Frame().camera.position, Zero);
}

TEST_F(ImageTrackerTest, DoesNotMistakeTheRoomOrAnotherPoster) {
  Lay(17);
  const Vec3 poster = session.Room()->Prints()[0].pose.position;
  // From each place the camera looks at the unknown poster first and then away into the room.
  for (Vec3 from : {Vec3(0, 1.6f, 2.2f), Vec3(0.4f, 1.4f, 1.6f), Vec3(0, 1.5f, 0)}) {
    session.Room()->MoveCamera(from, poster);
    Step(6);
    session.Room()->MoveCamera(from, {-from.x, 0.5f, -1});
    Step(6);
  }
  // The log also keeps short mistakes, which a look at the list of images at the end would miss.
  EXPECT_EQ(heard, "");
}

}  // namespace Engine
