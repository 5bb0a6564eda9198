#include "engine/ar/ImageTracker.h"

#include <gtest/gtest.h>

#include "engine/ar/ARSession.h"
#include "engine/ar/Posters.h"
#include "engine/ar/SimulatedRoom.h"
#include "engine/render/Stage.h"
#include "engine/tasks/TaskPool.h"

// On pictures that the simulated room's camera draws.
namespace Engine {
namespace {

class ImageTrackerTest : public testing::Test {
 protected:
  ImageTrackerTest() : stage(1280, 720, MOKURA_RESOURCES "/shaders") {
    session.UseDevice(std::make_unique<SimulatedRoom>(MOKURA_RESOURCES "/Room/room.glb"));
    running = session.Run();
    tracker = &stage.app.CreateObject("Tracker").AddComponent<ImageTracker>();
    tracker->Found.Subscribe(*tracker, [this](auto& image) { heard += "+" + image.name; });
    tracker->Lost.Subscribe(*tracker, [this](auto& image) { heard += "-" + image.name; });
    std::vector<ImageTarget> targets;
    for (int i = 0; i < 5; ++i) {
      targets.push_back({std::to_string(i), std::make_shared<Picture>(MakePoster(i)), 0.42f});
    }
    tracker->SetTargets(targets);
    Step(3);
  }
  // Frames in which all work on other threads is done.
  void Step(int frames) {
    for (int i = 0; i < frames; ++i) {
      stage.app.Service<TaskPool>().WaitUntilIdle();
      stage.app.Step(0.05f);
    }
  }
  void Lay(int poster) {
    session.Room()->SetPrints({RoomPrint::OnSideboard(std::make_shared<Texture>(MakePoster(poster)))});
  }

  Stage stage;
  ARSession& session = stage.app.Service<ARSession>();
  Subscription running;
  ImageTracker* tracker;
  std::string heard;
};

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
    session.Room()->MoveCamera(from, real.position + Vec3(0.1f, 0, 0.01f));
    Step(10);
    ASSERT_EQ(heard, "+3") << "from " << from.x << ", " << from.y << ", " << from.z;
    const TrackedImage& image = tracker->Images()[0];
    EXPECT_LT(glm::distance(image.pose.position, real.position), away);
    EXPECT_LT(AngleBetween(image.pose.rotation, real.rotation), turned);
    EXPECT_GT((image.Standing().rotation * Up).y, 0.99f);
  }
}

TEST_F(ImageTrackerTest, LosesWhatIsOutOfSightAndFindsItAgain) {
  Lay(1);
  const Vec3 poster = session.Room()->Prints()[0].pose.position;
  session.Room()->MoveCamera({0, 1.6f, 2.2f}, poster);
  Step(6);
  session.Room()->MoveCamera({0, 1.6f, 2.2f}, {-2, 1, 0});
  Step(5);
  EXPECT_EQ(heard, "+1") << "a short while doesn't count";
  Step(8);
  EXPECT_EQ(heard, "+1-1");
  session.Room()->MoveCamera({0, 1.6f, 2.2f}, poster);
  Step(6);
  EXPECT_EQ(heard, "+1-1+1");
  tracker->SetEnabled(false);
  EXPECT_EQ(heard, "+1-1+1-1");
}

TEST_F(ImageTrackerTest, DoesNotMistakeTheRoomOrAnotherPoster) {
  Lay(17);
  const Vec3 poster = session.Room()->Prints()[0].pose.position;
  for (Vec3 from : {Vec3(0, 1.6f, 2.2f), Vec3(0.4f, 1.4f, 1.6f), Vec3(0, 1.5f, 0)}) {
    session.Room()->MoveCamera(from, poster);
    Step(6);
    session.Room()->MoveCamera(from, {-from.x, 0.5f, -1});
    Step(6);
  }
  EXPECT_EQ(heard, "");
}

}  // namespace Engine
