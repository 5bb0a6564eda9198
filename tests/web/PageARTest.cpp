// AR in a page: what the app tells it, with a device that sees what the test says.
#include "engine/ar/ARSession.h"
#include "engine/device/Screen.h"
#include "web/HomePage.h"
#include "web/PlaceARFramework.h"

namespace Mokura::Web {

namespace {

// Stands in for AR hardware: the session calls Update, which copies the public fields into the
// frame, so a test changes what is seen by setting camera or seesFloor between runs.
class ScriptedDevice final : public ARDevice {
 public:
  // Held 1.5 above the floor and tilted 45 degrees down, so the middle of the view meets the floor
  // 1.5 ahead. The page gets that as z = -1.5.
  ARPose camera{{0, 1.5f, 0}, FromEuler({45, 0, 0})};
  bool seesFloor = false;

  Result<void> Begin(App&) override { return {}; }
  void End() override {}
  void Update(ARFrame& frame, float) override {
    frame.isTracking = true;
    frame.camera = camera;
    frame.lens = ARLens::WithFieldOfView({1600, 800}, 60);
    if (!frame.picture) frame.picture = std::make_shared<Texture>(16, 8);
    // The list is rebuilt in each update, so clearing seesFloor makes the floor vanish from the
    // next frame on.
    frame.planes.clear();
    if (seesFloor) frame.planes.push_back({.id = 1, .surface = {Up, Vec3(0)}, .seen = floor_, .area = 100});
  }
  Picture ReadPicture() override { return {}; }

 private:
  static MeshPtr MakeFloor() {
    auto floor = std::make_shared<Mesh>();
    floor->positions = {{-5, 0, -5}, {-5, 0, 5}, {5, 0, 5}, {5, 0, -5}};
    floor->subMeshes.emplace_back().indices = {0, 1, 2, 0, 2, 3};
    return floor;
  }
  MeshPtr floor_ = MakeFloor();
};

class PageAR : public HomePage {
 protected:
  PageAR() {
    auto made = std::make_unique<ScriptedDevice>();
    // The pointer is taken before the move, because the session owns the device afterwards and the
    // tests still have to steer it.
    device = made.get();
    app->Service<Screen>().Set(1600, 800, 96);
    app->Service<ARSession>().UseDevice(std::move(made));
    Evaluate(
        "for (const name of ['setSurfaceFound', 'setCameraTransform']) window[name] = note(name);"
        "window.setAnchor = place => note('setAnchor')(JSON.stringify(place));");
    TakeCalls();
  }
  // What the page has been told since the last call, by the end of a few frames.
  std::string Told() {
    Run(0.3);
    return TakeCalls();
  }
  size_t Bridges() { return app->FindComponents<PlaceARFramework>().size(); }

  ScriptedDevice* device = nullptr;
};

}  // namespace

TEST_F(PageAR, APageHearsOfEachChangeOnceAndThenOfTheCameraInEachFrame) {
  Tell("startCamera");
  EXPECT_EQ(Told(), "");
  device->seesFloor = true;
  EXPECT_EQ(Told(), "setSurfaceFound true");
  device->seesFloor = false;
  EXPECT_EQ(Told(), "setSurfaceFound false");
  device->seesFloor = true;
  EXPECT_EQ(Told(), "setSurfaceFound true");

  Tell("placeObject");
  std::string told = Told();
  EXPECT_TRUE(told.starts_with(R"(setAnchor {"x":0,"y":0,"z":-1.5,"a":60,"b":2}; setCameraTransform )"))
      << told;
  EXPECT_EQ(told.find("setAnchor", 1), told.npos);
  device->camera = {{1, 2, 3}, FromEuler({0, 90, 0})};
  Told();
  told = Told();
  EXPECT_TRUE(told.ends_with("setCameraTransform 1,2,-3,0,-1.5708,0")) << told;

  device->camera = {{0, 1.5f, 0}, FromEuler({-45, 0, 0})};  // up, where there is no surface
  // seesFloor is still true here; the surface is lost because the view now points above the
  // horizon.
  Tell("resetObject");
  told = Told();
  EXPECT_TRUE(told.ends_with("setSurfaceFound false")) << told;
  Tell("resetObject");
  EXPECT_EQ(Told(), "") << "it knows";
}

TEST_F(PageAR, ThePagesFrameIsRightHandedAndInRadians) {
  // Going over to the page's frame flips z and the turns about x and y, while the turn about z
  // keeps its sign: 90 becomes -1.5708, 180 becomes 3.14159. The zero has to come out as 0, not
  // -0.
  EXPECT_EQ(PlaceARFramework::CameraTransformCall({1, 2, 3}, {90, 0, 180}),
            "window.setCameraTransform([1,2,-3,-1.5708,0,3.14159])");
}

TEST_F(PageAR, ThereIsOneCameraAndThePagesLastWishHolds) {
  auto& screen = app->Service<Screen>();
  const char* wishes[] = {"startCamera", "stopCamera"};
  // The four bits of order pick the four wishes, 0 for start and 1 for stop. Order 5 is 0101, read
  // from the lowest bit: stop, start, stop, start. Bit 3 is the last wish, so orders 0 to 7 end
  // with the camera on.
  for (int order = 0; order < 16; ++order) {
    std::string story;
    for (int i = 0; i < 4; ++i) {
      const char* wish = wishes[order >> i & 1];
      story += std::string(wish) + " ";
      Tell(wish);
      EXPECT_LE(Bridges(), 1u) << story;
    }
    Run(1.5);
    bool isOn = order >> 3 == 0;
    EXPECT_EQ(Bridges(), isOn ? 1u : 0u) << story;
    EXPECT_EQ(screen.frameRateLimit, isOn ? 30 : -1) << story;
    EXPECT_EQ(screen.verticalSync, !isOn) << story;
  }
}

TEST_F(PageAR, ACameraThatIsStartedAgainAtOnceLooksForAPlaceAnew) {
  device->seesFloor = true;
  Tell("startCamera");
  Told();
  Tell("placeObject");
  Told();
  Tell("stopCamera");
  Tell("startCamera");
  std::string told = Told();
  EXPECT_TRUE(told.ends_with("setSurfaceFound false; setSurfaceFound true")) << told;
}

}  // namespace Mokura::Web
