/*
 * Checks what surrounds a project in the viewer: ambient light, landscapes, the sky dome, the
 * camera's place and background, and glowing objects. SetUp builds the camera first, because the
 * surroundings are built around it, and keeps pointers to the parts. The tests then call these
 * parts directly or raise events, and read the result from active flags, the camera and the
 * Environment service. AR mode hides much of this, so several tests switch it on to see what goes
 * and what returns.
 */
#include "core/events/CameraEvents.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Environment.h"
#include "viewer/ViewerScreen.h"
#include "viewer/environment/Surroundings.h"
#include "viewer/gestures/GesturesManager.h"
#include "viewer/modes/ARManager.h"
#include "viewer/resting/CameraBackgroundController.h"
#include "viewer/resting/ObjectBloom.h"

namespace Mokura::Viewer {

namespace {

using namespace BuildModeEvents;

class ViewerSurroundings : public ViewerScreen {
 protected:
  // The callback runs while Open loads the scene, so the pointers below are null before that.
  void SetUp() override {
    Open([this](AppScene& scene) {
      camera = &BuildViewerCamera(scene);
      Surroundings made = BuildSurroundings(scene, *camera);
      landscape = &made.landscape;
      dome = &made.skydome;
      modes = &scene.CreateObject("Modes").AddComponent<ARManager>();
      modes->mokuraWorldGO = scene.CreateObject("World");
      scene.Bindings().Bind<ARManager>().ToInstance(*modes);
    });
  }
  // Gives the first active landscape, or -1 if none is active.
  int ShownLandscape() const {
    for (size_t i = 0; i < landscape->landscapes.size(); ++i) {
      if (landscape->landscapes[i].LandscapeObject->IsActiveSelf()) return int(i);
    }
    return -1;
  }
  Color Ambient() { return app.Service<Environment>().ambient.above; }

  Camera* camera = nullptr;
  LandscapeManager* landscape = nullptr;
  Skydome* dome = nullptr;
  ARManager* modes = nullptr;
};

TEST_F(ViewerSurroundings, ColoursFollowTheDay) {
  // Five colours divide the day into four parts. A time of 0.5 gives 0.5 * 4 = 2, the white entry;
  // 0.6 gives 2.4, which is 0.4 of the way from white to black and so a red part of 0.6.
  landscape->DayAmbients = {Color::Black, Color::Red, Color::White, Color::Black, Color::White};
  landscape->SetSkyAmbient(0.5f);
  EXPECT_EQ(Ambient(), Color::White);
  landscape->SetSkyAmbient(0.6f);
  EXPECT_NEAR(Ambient().r, 0.6f, 1e-5f);
  // Times outside the range, 1.0 included, must leave the last colour in place. NAN is worth its
  // own case, since every ordered comparison with it is false.
  for (float nothing : {1.0f, 2.0f, -0.5f, NAN}) landscape->SetSkyAmbient(nothing);
  EXPECT_NEAR(Ambient().r, 0.6f, 1e-5f);
  landscape->SkyAmbients = {Color::Red};
  landscape->SetCameraBackgroundAmbient(0.6f);  // a list that is too short
}

TEST_F(ViewerSurroundings, ShowOneLandscapeOrNone) {
  EXPECT_EQ(ShownLandscape(), 1);
  landscape->LandscapeLoader(4);
  EXPECT_EQ(ShownLandscape(), 4);
  landscape->LandscapeLoader(99);
  EXPECT_EQ(ShownLandscape(), 4) << "there is no such landscape";
  // The chooser treats an unknown index differently from the loader: it hides all landscapes
  // instead of keeping the present one.
  landscape->LandscapeChooser(99);
  EXPECT_EQ(ShownLandscape(), -1);
  Raise(SetSkyPlainEvent(Color::Red));
  EXPECT_EQ(ShownLandscape(), 1);
  EXPECT_EQ(camera->background, Color::Red);
  EXPECT_EQ(landscape->CurrentLandscapeColor.Get(), Color::Red);
  // Setting the flag is enough; no event is raised and no frame passes before the landscape is
  // gone.
  modes->isARModeActive = true;
  EXPECT_FALSE(landscape->Owner().IsActive());
}

TEST_F(ViewerSurroundings, TheDomeFollowsTheDay) {
  dome->DayNight(0.17f);
  EXPECT_TRUE(dome->sun->IsActiveSelf());
  dome->DayNight(0.3f);
  EXPECT_FALSE(dome->sun->IsActiveSelf());
  EXPECT_TRUE(dome->moon->IsActiveSelf());
  // Compares rotations by the angle between them, because different Euler angles can describe the
  // same rotation.
  EXPECT_NEAR(AngleBetween(dome->sun->LocalRotation(), FromEuler({135, 0, 0})), 0, 0.1f);
  EXPECT_NEAR(dome->clouds->LocalPosition().x, 10, 1e-4f);
}

TEST_F(ViewerSurroundings, TheSkyComesBackAfterAR) {
  // Joins the names of all visible skies, so "paintedgradient" would give away two that are shown
  // at once.
  auto shown = [&] {
    return std::string(dome->SkydomeContainer->IsActiveSelf() ? "painted" : "") +
           (dome->gradientSkyDome->IsActiveSelf() ? "gradient" : "");
  };
  EXPECT_EQ(shown(), "painted");
  dome->SetActive(false);
  EXPECT_EQ(shown(), "");
  Raise(SetSkyGradientEvent());
  EXPECT_EQ(shown(), "gradient");
  EXPECT_EQ(camera->clearMode, ClearMode::Sky);
  // A plain colour hides the dome but doesn't replace the choice of the gradient, which is what
  // has to return when AR ends.
  Raise(SetSkyColorEvent(Color::Red));
  EXPECT_EQ(shown(), "");
  EXPECT_EQ(camera->clearMode, ClearMode::Color);
  modes->isARModeActive = true;
  dome->SetActive(false);
  EXPECT_EQ(shown(), "");
  modes->isARModeActive = false;
  EXPECT_EQ(shown(), "gradient") << "still the chosen one";
}

TEST_F(ViewerSurroundings, ShowTheFrontOfAProjectFirst) {
  // The camera stands on the positive z side and looks back, so the side of a project that faces
  // positive z is seen first.
  EXPECT_GT(camera->Owner().Position().z, 5);
  EXPECT_LT(camera->Owner().ForwardDirection().z, -0.75f);
  EXPECT_LT(landscape->sun[0]->Owner().ForwardDirection().z, 0) << "it is lit";
}

TEST_F(ViewerSurroundings, TheCameraGoesSoNearThatAllIsSeenAlsoWhenTheDeviceIsTurned) {
  auto& view = *camera->GetComponent<GesturesManager>();
  Vec3 usual = camera->Owner().Position();
  const Bounds small{{-1, 0, -1}, {1, 2, 1}}, wide{{2, 0, -1}, {14, 2, 1}};
  view.ShowWhole({small});
  Vec3 near = camera->Owner().Position();
  EXPECT_LT(near.z, usual.z - 2);
  EXPECT_TRUE(camera->ShowsWhole(small));
  // The second box is 300 away and must be left out: the camera may not move by more than 0.001.
  view.ShowWhole({small, {{300, 0, -1}, {302, 2, 1}}});
  EXPECT_LT(glm::distance(camera->Owner().Position(), near), 0.001f) << "somebody has lost the other thing";
  view.ShowWhole({small, wide});
  // Nothing calls ShowWhole in this loop. The view has to fit itself again whenever the screen
  // changes its size.
  for (Vec2 size : {Vec2(1280, 800), Vec2(390, 844), Vec2(844, 390)}) {
    app.Service<Screen>().Set(int(size.x), int(size.y), 96);
    EXPECT_TRUE(camera->ShowsWhole(small) && camera->ShowsWhole(wide)) << size.x << " wide";
  }
  // Once the camera has been moved by other means, a turned device must no longer pull it back to
  // the fitted place.
  camera->Owner().SetPosition(usual);  // by the user
  app.Service<Screen>().Set(390, 844, 96);
  EXPECT_EQ(camera->Owner().Position(), usual);
}

TEST_F(ViewerSurroundings, TheCameraGoesToTheScenesPlace) {
  camera->Owner().SetActive(false);  // it rests in AR, where projects may begin
  Raise(SetCameraPositionAndTarget({0, 2, 0}, {0, 2, 5}));
  camera->Owner().SetActive(true);
  // The camera ends 5 behind the first point, on the line that leads from the second point through
  // it.
  EXPECT_EQ(camera->Owner().Position(), Vec3(0, 2, -5));
  app.Run(0.4);
  EXPECT_NEAR(AngleBetween(camera->Owner().ForwardDirection(), Forward), 0, 0.1f);
  // Two metres to each side are in the picture, however narrow it is.
  for (Vec2 size : {Vec2(1280, 800), Vec2(390, 844), Vec2(844, 390)}) {
    app.Service<Screen>().Set(int(size.x), int(size.y), 96);
    // The points lie 4 in front of the place where the camera was put.
    for (float x : {-2.0f, 2.0f}) {
      float seen = camera->WorldToScreen({x, 2, -1}).x;
      EXPECT_TRUE(seen > 0 && seen < size.x) << size.x << " wide: " << seen;
    }
  }
}

TEST_F(ViewerSurroundings, ABackgroundIsAColourOrWhatLiesBehind) {
  auto& background = camera->Owner().AddComponent<CameraBackgroundController>();
  // An alpha of 0.001 still counts as a colour, while 0.000001 counts as none, so the limit lies
  // between them.
  background.SetCameraBackgroudColor({0, 0, 0, 0.001f});
  EXPECT_EQ(camera->clearMode, ClearMode::Color);
  background.SetCameraBackgroudColor({0, 0, 0, 0.000001f});
  EXPECT_EQ(camera->clearMode, ClearMode::DepthOnly);
  ScenePtr scene = AddScene("A");
  scene->SceneData->cameraBackgroudColor = Color::Red;
  model->SetCurrentScene(scene, false);
  EXPECT_EQ(camera->clearMode, ClearMode::DepthOnly) << "the scene has a sky";
  scene->SceneData->skyDome = false;
  // The scene is set again so that the changed flag is taken up.
  model->SetCurrentScene(scene, false);
  EXPECT_EQ(camera->background, Color::Red);
}

TEST_F(ViewerSurroundings, AGlowIsAskedForWhenTheCameraIsInside) {
  Heard<CameraEvents::BloomEvent> asked;
  auto& glowing = app.CreateObject("Glowing");
  glowing.AddComponent<BoxCollider>().isTrigger = true;
  glowing.AddComponent<ObjectBloom>(
      [](ObjectBloom& bloom) { bloom.activateMethod = ObjectBloom::Method::OnCameraEnter; });
  SceneObject& eye = camera->Owner();
  // Returns what the latest event asked for. The list must not be empty here, so the first move
  // has to raise an event.
  auto moveTo = [&](float z) {
    eye.SetPosition({0, 0, z});
    app.Run(0.1);
    return asked.events.back().Active;
  };
  EXPECT_TRUE(moveTo(0));
  EXPECT_FALSE(moveTo(-5));
  Raise(CameraEvents::ChangeViewModeEvent(0));
  // One event for going in, one for going out and one for the change of view mode itself.
  EXPECT_EQ(asked.Count(), 3u);
  EXPECT_FALSE(moveTo(0)) << "in AR not before the world has a place";
  // Goes out first, so that the next move enters the trigger anew after the world has been placed.
  moveTo(-5);
  Raise(AREvents::ARPlaceObjectEvent(nullptr, Zero));
  EXPECT_TRUE(moveTo(0));
}

}  // namespace

}  // namespace Mokura::Viewer
