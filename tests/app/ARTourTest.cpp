/*
 * Drives the whole app through AR in a simulated room, with taps, drags, keys and camera moves in
 * place of a user. The fixture enters AR from an open project or opens the project in AR, and the
 * tests then place it, handle it and go back to 3D. A world scale of 0 is the sign that the
 * project has no place yet. Positions in the room are in metres and those of the project in units,
 * 20 to the metre. Most waiting is done by running the app's own clock, either for a fixed time or
 * until a condition holds.
 */
#include "app/InTheRoom.h"
#include "app/OpenSmallProject.h"
#include "core/events/EventManager.h"
#include "core/events/InteractionEvents.h"
#include "core/project/ComponentMetaData.h"
#include "core/state/GameStatic.h"
#include "engine/ar/ARCamera.h"
#include "engine/ar/StillCamera.h"
#include "engine/render/Camera.h"
#include "engine/storage/Preferences.h"
#include "viewer/modes/ARManager.h"

namespace Mokura {

namespace {

// A user who has the small project open and walks through the simulated room.
class ARTour : public OpenSmallProject {
 protected:
  void TapControl(const char* name) {
    SceneObject* control = app.FindObject(name);
    ASSERT_TRUE(control) << name;
    Tap(Middle(*control->GetComponent<UIRect>()));
  }
  void EnterAR() {
    TapControl("AR");
    // The condition is tested again and again, and each time the AR camera must exist exactly when
    // the mode is active, so a moment with both views or neither fails too.
    ASSERT_TRUE(RunUntil([&] {
      bool isInAR = modes().isARModeActive.Get();
      EXPECT_EQ(app.FindComponent<ARCamera>() != nullptr, isInAR) << "one view takes the other's place";
      return isInAR;
    }));
    app.Run(1.2);
    ASSERT_TRUE(FindButton("OK")) << "phones ask to mind the surroundings";
    // The key for walking is held for 0.2 seconds while the notice is open; the camera must stay
    // where it is until OK is clicked.
    Vec3 place = room().Camera().position;
    app.Service<Input>().PostKey({.key = "w"}, true);
    app.Run(0.2);
    app.Service<Input>().PostKey({.key = "w"}, false);
    EXPECT_EQ(room().Camera().position, place) << "nobody walks meanwhile";
    FindButton("OK")->Click();
    app.Run(0.5);
  }
  void OpenInAR() {
    // The open mode is set whenever a scene has loaded, for as long as this subscription is held,
    // so it has to stay in a variable until AR is active.
    auto chooseAR = app.SceneLoaded.Subscribe(
        [](AppScene&, LoadMode) { GameStatic::CurrentOpenMode = GameStatic::OpenProjectMode::AR; });
    app.Service<ProjectOpener>().OpenFile("small.pmok", *ProjectOpener::ReadFile(file));
    ASSERT_TRUE(RunUntil([&] { return modes().isARModeActive.Get(); }));
    app.Run(2);
    FindButton("OK")->Click();
    app.Run(0.5);
  }
  void PlaceWhere(Vec3 at) { ASSERT_TRUE(PlaceProject(*this, at)); }

  Viewer::ARManager& modes() { return *app.FindComponent<Viewer::ARManager>(); }
  SimulatedRoom& room() { return RoomOf(*this); }
  SceneObject& world() { return *modes().mokuraWorldGO; }
  Vec2 ChairOnScreen() {
    // Takes a point 0.4 above the chair's origin and projects it anew at each call, as both the
    // project and the camera move between calls.
    SceneObject& chair = ComponentMetaData::WithUID("chair").at(0)->Owner();
    return Vec2(Camera::Main(app)->WorldToScreen(chair.ToWorld({0, 0.4f, 0})));
  }
  Picture Seen() {
    // One short step draws the current state before the screen is read.
    app.Step(0.02f);
    return app.Service<Graphics>().ReadScreen();
  }

  static int OtherPixels(const Picture& a, const Picture& b) {
    int count = 0;
    // A pixel has four bytes and counts once, however many of them differ. Both pictures must have
    // the same size, since the first one's length is used for both.
    for (size_t i = 0; i < a.pixels.size(); i += 4) {
      count += !std::equal(&a.pixels[i], &a.pixels[i] + 4, &b.pixels[i]);
    }
    return count;
  }

  void Drag(const std::vector<std::pair<Vec2, Vec2>>& fingers) { MoveFingers(*this, fingers); }
};

}  // namespace

TEST_F(ARTour, PutsTheProjectIntoTheRoomAndLeavesItAsItWas) {
  // Kept for the end of the test, where the 3D view must look like this again.
  Picture before = Seen();
  EnterAR();
  EXPECT_EQ(world().WorldScale(), Vec3(0)) << "it has no place yet";

  // Looking and walking around.
  ARPose start = room().Camera();
  // There is no placed project under the finger yet, so the drag turns the view; the same gesture
  // on the project later must leave the camera alone.
  Drag({{{100, 300}, {220, 300}}});
  EXPECT_NE(room().Camera().rotation, start.rotation);
  app.Service<Input>().PostKey({.key = "w"}, true);
  app.Run(0.3);
  app.Service<Input>().PostKey({.key = "w"}, false);
  app.Run(0.1);
  EXPECT_GT(glm::distance(room().Camera().position, start.position), 0.2f);

  PlaceWhere({0, 0, 1.4f});
  ASSERT_TRUE(modes().IsARResettable);
  // 1.4 metres make 28 units, and the place may be off by 1 unit, which is 5 cm.
  EXPECT_NEAR(world().Position().z, 1.4f * 20, 1) << "20 units are one metre";
  EXPECT_NEAR(world().Position().y, 0, 0.3f) << "on the floor";
  EXPECT_LT(world().ForwardDirection().z, -0.9f) << "its front is towards the user";
  // The camera goes 1 metre up and 0.7 metres in front of the project and looks at it, so that the
  // chair can be touched.
  room().MoveCamera({0, 1, 0.7f}, {0, 0, 1.4f});
  app.Run(0.2);

  // One finger on the project pulls it, and the camera stays.
  start = room().Camera();
  Vec2 chair = ChairOnScreen();
  Drag({{chair, chair + Vec2(50, 30)}});
  // The chair must follow the finger to within 15 pixels.
  EXPECT_LT(glm::distance(ChairOnScreen(), chair + Vec2(50, 30)), 15);
  EXPECT_EQ(room().Camera().rotation, start.rotation);

  // Two lift, turn and scale it, one at a time.
  float height = world().Position().y;
  // Both fingers move by the same 40 pixels, so neither their distance nor their angle changes and
  // only the height does.
  Drag({{{100, 300}, {100, 340}}, {{200, 300}, {200, 340}}});
  EXPECT_GT(world().Position().y, height + 1);
  float size = world().WorldScale().x;
  // The fingers start 60 pixels apart and end 160 apart, so a scale of 1 becomes about 2.67.
  Drag({{{150, 300}, {100, 300}}, {{210, 300}, {260, 300}}});
  EXPECT_NEAR(world().WorldScale().x, size * 160 / 60, 1) << "it grows as the fingers spread";
  Quaternion turn = world().Rotation();
  // The line between the fingers turns by about 54 degrees, from (160, 0) to (100, 140), while its
  // length only goes from 160 to 172. More than 30 degrees must arrive at the project.
  Drag({{{100, 300}, {130, 230}}, {{260, 300}, {230, 370}}});
  EXPECT_GT(glm::degrees(glm::angle(world().Rotation() * glm::inverse(turn))), 30);

  // Anew: it goes until it has its place.
  TapControl("ResetPosition");
  EXPECT_EQ(world().WorldScale(), Vec3(0));
  PlaceWhere({0.4f, 0, 1.4f});
  // The scale is exactly 1 again, so the size from the pinch before didn't outlast the reset.
  EXPECT_EQ(world().WorldScale(), Vec3(1));
  room().MoveCamera({0.4f, 1, 0.7f}, {0.4f, 0, 1.4f});
  app.Run(0.5);
  std::string tapped;
  // The listener has to live until after the tap. The test asks only that something was hit, not
  // what.
  auto listening = Listen<TapEvent>([&](const TapEvent& event) { tapped = event.Hit.Name(); });
  Tap(ChairOnScreen());
  EXPECT_NE(tapped, "");

  TapControl("3D");
  app.Run(2);
  EXPECT_EQ(app.Service<ARSession>().State(), ARState::Ready) << "the camera is off";
  // The whole way through AR must leave no trace: fewer than 200 pixels may differ from the first
  // picture.
  EXPECT_LT(OtherPixels(Seen(), before), 200);  // the edges of what faces the camera tremble
}

TEST_F(ARTour, TheProjectStandsOnAPictureThatTheUserChooses) {
  EnterAR();
  ASSERT_TRUE(RunUntil([&] { return FindButton("Stand it on a picture"); }));
  Tap(Middle(*FindButton("Stand it on a picture")));
  ASSERT_TRUE(RunUntil([&] { return app.FindObject("TargetFrame"); }));

  // Taps only when the button is there and can be used, so that it may be called at any moment.
  auto place = [&] {
    Button* button = FindButton("Place here");
    if (button && button->interactable) Tap(Middle(*button));
  };
  // The camera stands at a height of 1.5 and looks up to 3, where there is nothing to recognise.
  room().MoveCamera({0.5f, 1.5f, -2}, {0.5f, 3, -2.1f});  // the ceiling
  app.Run(0.5);
  place();
  // The button can be used again once the search has given up, which is what lets the user try
  // another picture.
  ASSERT_TRUE(RunUntil([&] { return FindButton("Place here")->interactable; }));
  EXPECT_FALSE(modes().IsARResettable) << "there is nothing to see on it";

  const Vec3 poster = RoomPrint::OnSideboard(nullptr).pose.position;
  // From 0.55 metres above the poster and 0.4 in front of it, looking straight at its middle.
  room().MoveCamera(poster + Vec3(0, 0.55f, -0.4f), poster);
  app.Run(0.5);
  place();
  ASSERT_TRUE(RunUntil([&] {
    std::this_thread::sleep_for(std::chrono::milliseconds(50));  // real seconds for the search
    return modes().IsARResettable.Get();
  }));
  app.Run(1);
  EXPECT_GT(world().WorldScale().x, 0.5f);
  // The viewport runs from 0 to 1, so this asks for the project near the middle of the screen,
  // where the poster is.
  Vec2 inMiddle(Camera::Main(app)->WorldToViewport(world().Position()));
  EXPECT_LT(glm::distance(inMiddle, {0.5f, 0.55f}), 0.2f);
  EXPECT_FALSE(app.FindObject("TargetFrame"));
  // The project must stay upright both from the first place and from 0.3 metres to the side.
  for (float aside : {0.0f, 0.3f}) {  // and one step on
    room().MoveCamera(poster + Vec3(aside, 0.55f, -0.4f), poster);
    app.Run(1);
    EXPECT_GT(world().UpDirection().y, 0.99f);
  }

  TapControl("ResetPosition");
  EXPECT_EQ(world().WorldScale(), Vec3(0));
  // The reset keeps the choice of a picture, so the frame is back; only the button for the floor
  // ends it.
  EXPECT_TRUE(app.FindObject("TargetFrame"));
  Tap(Middle(*FindButton("Stand it on the floor")));
  EXPECT_TRUE(RunUntil([&] { return FindButton("Stand it on a picture"); }));
  TapControl("3D");
  app.Run(2);
  EXPECT_FALSE(app.FindObject("TargetFrame"));
  EXPECT_EQ(world().WorldScale(), Vec3(1));
}

TEST_F(ARTour, AProjectThatIsOpenedInARBeginsWhenItHasItsPlace) {
  // Taken before AR begins, as the place that the 3D camera must come back to in both rounds.
  const Vec3 seenFrom = Camera::Main(app)->Owner().Position();
  for (int scene : {0, 2}) {  // where the user goes back to 3D
    OpenInAR();
    // Nothing of the project may begin before it has a place; its first scene starts with the
    // placing.
    EXPECT_EQ(ShownScene(), "");
    PlaceWhere({0, 0, 1.4f});
    EXPECT_TRUE(RunUntil([&] { return ShownScene() == "Place 1"; }));
    app.FindComponent<SceneProjectDataManager>()->SetSceneIndex("", scene);
    SceneObject& plant = ComponentMetaData::WithUID("plant").at(0)->Owner();
    // Leaves a change behind in the project. The next round opens it again and has to come to the
    // same result in spite of that.
    plant.Children()[0]->SetLocalScale(Vec3(9));  // the last scene has it
    TapControl("3D");
    app.Run(1);
    EXPECT_LT(glm::distance(Camera::Main(app)->Owner().Position(), seenFrom), 0.5f) << "as if opened in 3D";
  }
}

TEST_F(ARTour, AProjectThatIsOpenedInARIsShownIn3DWhenTheCameraDoesNotBegin) {
  // The picture file doesn't exist, so this camera never delivers a view.
  app.Service<ARSession>().UseDevice(std::make_unique<StillCamera>(home.Path() + "/no camera"));
  auto chooseAR = app.SceneLoaded.Subscribe(
      [](AppScene&, LoadMode) { GameStatic::CurrentOpenMode = GameStatic::OpenProjectMode::AR; });
  app.Service<ProjectOpener>().OpenFile("small.pmok", *ProjectOpener::ReadFile(file));
  // AR never becomes active here, so OpenInAR would wait in vain; the test waits until the session
  // is wanted instead.
  ASSERT_TRUE(RunUntil([&] { return app.Service<ARSession>().IsWanted(); }));
  app.Run(5);
  EXPECT_EQ(ShownScene(), "");
  EXPECT_EQ(world().WorldScale(), Vec3(0)) << "objects of all scenes stand there";
  // Going back to 3D is what begins the project in this case: its first scene appears and the
  // scale goes from 0 to 1.
  modes().Switch3DMode();
  EXPECT_TRUE(RunUntil([&] { return ShownScene() == "Place 1"; }));
  EXPECT_EQ(world().WorldScale(), Vec3(1));
}

TEST_F(ARTour, WhereOnlyTheAnchorPictureCountsItIsAskedFor) {
  auto& preferences = app.Service<Preferences>();
  // Both preferences are set before the project is opened, so that AR begins with them.
  preferences.SetInt("slamsetting", 2);
  preferences.SetFloat("minimumareascanned", 1);
  OpenInAR();
  room().MoveCamera({0, 1.5f, 0.3f}, {0, 0, 1.6f});
  // The second round shows that a reset asks for the picture again, just as the first start did.
  for (bool isAgain : {false, true}) {
    SCOPED_TRACE(isAgain);
    ASSERT_TRUE(RunUntil([&] { return app.FindObject("AnchorTutorial"); }));
    EXPECT_FALSE(app.FindObject("PlaceButton"));
    // The anchor picture comes into view here, and the project takes its place without a tap on a
    // button.
    room().MoveCamera({0, 1.45f, 2.1f}, {-0.05f, 0.78f, 2.74f});
    ASSERT_TRUE(RunUntil([&] { return modes().IsARResettable.Get(); }));
    EXPECT_FALSE(app.FindObject("AnchorTutorial"));
    EXPECT_FALSE(app.FindObject("ShowTips")) << "it takes only taps";
    // The camera turns away before the reset; with the picture still in view, the project could be
    // placed again before the tutorial is seen.
    room().MoveCamera({0, 1.5f, 0}, {0, 1.5f, -1});
    TapControl("ResetPosition");
  }
}

TEST_F(ARTour, AnAnchorPictureTakesTheProject) {
  EnterAR();
  // The project first stands on the floor, so the test also shows that a reset frees it for the
  // picture.
  PlaceWhere({0, 0, 1.4f});
  TapControl("ResetPosition");
  room().MoveCamera({0, 1.45f, 2.1f}, {-0.05f, 0.78f, 2.74f});
  ASSERT_TRUE(RunUntil([&] { return modes().IsARResettable.Get(); }));
  // The print's position is in metres and has to be multiplied by 20 to be compared with the
  // project's.
  Vec3 print = room().Prints().at(0).pose.position * 20.0f;
  EXPECT_LT(glm::distance(world().Position(), print), 1) << "within 5 cm";
  Vec3 place = world().Position();
  Vec2 chair = ChairOnScreen();
  // The same kind of drag moved the project when it stood on the floor; on the picture its
  // position must not change at all.
  Drag({{chair, chair + Vec2(40, 0)}});
  EXPECT_EQ(world().Position(), place) << "it takes only taps there";
}

}  // namespace Mokura
