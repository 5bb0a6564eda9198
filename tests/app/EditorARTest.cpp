// The editor's AR, by touches.
#include "app/Editing.h"
#include "app/InTheRoom.h"
#include "core/project/ObjectActions.h"
#include "editor/ar/ARManager.h"
#include "engine/storage/Files.h"
#include "project/ProjectManager.h"
#include "project/RichProject.h"

namespace Mokura {

namespace {

// Plays a project from the editor in AR and in 3D and checks that playing leaves no trace in it.
// SetUp makes a project with one chair; Play and EnterAR lead into the room, and there the project
// has no size until PlaceProject gives it a place. Shown and Saved are taken before playing and
// compared after Back, once as numbers on the screen and once as the content of the file. The last
// test switches modes faster than they can follow.
struct Reaction final : Component, ITapActions {
  int count = 0;
  void NextAction() override { ++count; }
};

class EditingAR : public Editing {
 protected:
  void SetUp() override {
    MakeProject();
    Place("Armchair", {0, 0, 0});
    ASSERT_TRUE(Anchor());
    chair = *Anchor();
    app.Run(2);  // it has come to rest
  }
  void Play(const char* mode) {
    TapNamed("Play");
    TapButton(mode);
  }
  // The question has to be answered before AR goes on. The button is clicked directly, without a
  // touch on the screen.
  void EnterAR() {
    ASSERT_TRUE(RunUntil([&] { return FindButton("OK"); })) << "phones ask to mind the surroundings";
    FindButton("OK")->Click();
    app.Run(0.5);
  }
  // Packs the project as it is now and returns a description of that file, so two calls can be
  // compared as text. The pictures are renewed and kept before packing, so that the file gets the
  // present ones.
  std::string Saved() {
    std::string path = home.Path() + "/now.pmok";
    auto& model = *app.FindComponent<SceneProjectDataManager>();
    model.TakeNewPicture();
    model.KeepPictures();
    auto packed = app.FindComponent<ProjectManager>()->PackProject()();
    EXPECT_TRUE(packed && Files::Write(path, packed->content));
    return Describe(path);
  }
  Editor::ARManager& modes() { return *app.FindComponent<Editor::ARManager>(); }
  SceneObject& world() { return *modes().mokuraWorldGO; }
  // The point lies 0.4 above the chair's origin in the chair's own space, so it follows when the
  // world is pulled, turned or scaled.
  Vec2 ChairOnScreen() { return PointOf(chair->ToWorld({0, 0.4f, 0})); }

  Ref<SceneObject> chair;
};

}  // namespace

TEST_F(EditingAR, ProjectsArePlayedInTheRoomAndStayAsTheyWere) {
  auto& reaction = chair->AddComponent<Reaction>();
  // The camera, the file and the shown objects are noted before playing starts, since AR changes
  // the view and the end of the test compares with them.
  Vec3 eye = Camera::Main(app)->Owner().Position();
  ClearMode sky = Camera::Main(app)->clearMode;
  std::string before = Saved();
  auto shown = Shown();
  Play("AR");
  EnterAR();
  EXPECT_EQ(world().WorldScale(), Vec3(0)) << "it has no place yet";
  ASSERT_TRUE(PlaceProject(*this, {0, 0, 1.4f}));
  // Twenty units of the scene make one of the room, so 1.4 in the room becomes 28 here, give or
  // take 1.
  EXPECT_NEAR(world().Position().z, 1.4f * 20, 1);
  RoomOf(*this).MoveCamera({0, 1, 0.7f}, {0, 0, 1.4f});
  app.Run(0.2);

  Tap(ChairOnScreen());
  EXPECT_EQ(reaction.count, 1);

  // One finger pulls all of it, with a bright rim, and two do the rest.
  Vec2 start = ChairOnScreen();
  // The touch is sent by hand rather than with Drag, because the rim has to be looked at while the
  // finger is still down. Ten moves of (6, 3) make the (60, 30) that is checked.
  auto& input = app.Service<Input>();
  input.PostTouch(1, TouchPhase::Began, start);
  app.Step(0.02f);
  for (int i = 1; i <= 10; ++i) {
    input.PostTouch(1, TouchPhase::Moved, start + Vec2(6, 3) * float(i));
    app.Step(0.02f);
  }
  auto* renderer = chair->GetComponentInChildren<MeshRenderer>();
  std::string pulledLook = renderer->materials.at(0)->Shader();
  EXPECT_LT(glm::distance(ChairOnScreen(), start + Vec2(60, 30)), 15);
  input.PostTouch(1, TouchPhase::Ended, start + Vec2(60, 30));
  app.Run(0.1);
  EXPECT_NE(renderer->materials.at(0)->Shader(), pulledLook);

  float height = world().LocalPosition().y;
  // Both fingers go up by 100 side by side, which lifts the project.
  MoveFingers(*this, {{{100, 300}, {100, 400}}, {{200, 300}, {200, 400}}});
  EXPECT_GT(world().LocalPosition().y, height + 1);
  float size = world().LocalScale().x;
  // The fingers go from 60 to 160 apart, about 2.7 times as far; the check asks only for more than
  // 1.5.
  MoveFingers(*this, {{{150, 300}, {100, 300}}, {{210, 300}, {260, 300}}});
  EXPECT_GT(world().LocalScale().x, size * 1.5f);
  Quaternion turn = world().Rotation();
  // The line between the fingers turns from level to about 54 degrees, while its length changes
  // little, from 160 to 172. More than 30 degrees have to arrive.
  MoveFingers(*this, {{{100, 300}, {130, 230}}, {{260, 300}, {230, 370}}});
  EXPECT_GT(AngleBetween(world().Rotation(), turn), 30);

  modes().RepositionAR();
  app.Run(0.1);
  EXPECT_EQ(world().WorldScale(), Vec3(0));
  ASSERT_TRUE(PlaceProject(*this, {0.4f, 0, 1.4f}));
  // The new place also brings back the plain size, although two fingers had enlarged the project
  // before.
  EXPECT_EQ(world().WorldScale(), Vec3(1));

  EXPECT_EQ(Saved(), before) << "also while it is played";
  TapNamed("Back");
  app.Run(1);
  EXPECT_EQ(app.Service<ARSession>().State(), ARState::Ready) << "the camera is off";
  EXPECT_EQ(Camera::Main(app)->Owner().Position(), eye);
  EXPECT_EQ(Camera::Main(app)->clearMode, sky);
  auto shownAgain = Shown();
  // This is asserted before the comparison, as looking up a missing uid would add an empty list
  // and at would throw.
  ASSERT_EQ(shownAgain.size(), 1u);
  for (auto& [uid, values] : shown) {
    for (size_t i = 0; i < values.size(); ++i) EXPECT_NEAR(shownAgain[uid].at(i), values[i], 0.002f);
  }
  EXPECT_EQ(Saved(), before);
  Tap(ChairOnScreen());
  app.Run(1);
  EXPECT_EQ(Anchor(), chair.Get()) << "it can be edited again";
}

// Whoever has built a machine tries it out.
TEST_F(EditingAR, MachinesAndToysArePlayedWithAndAreAsBefore) {
  auto place = [this](const char* name, const char* category, Vec3 at) {
    Place(name, at, category);
    // Anchor gives what is selected now, so it is kept before the tap beside it can change the
    // selection.
    Ref<SceneObject> placed(*Anchor());
    Tap({40, 400});  // beside it
    app.Run(0.5);
    return placed;
  };
  auto button = place("Switch", "Machines", {2, 0, 2});
  auto wheel = place("Spinner", "Machines", {-2.5f, 0, 2.5f});
  auto present = place("Present", "Toys", {2.5f, 0, -2.5f});
  ASSERT_TRUE(button && wheel && present);
  SceneObject& lid = *present->FindDescendant("Lid");
  SceneObject& surprise = *present->FindDescendant("Surprise");
  Quaternion shut = lid.LocalRotation();
  auto shown = Shown();
  std::string before = Saved();

  // The second round starts from what the first one left, so anything that 3D play doesn't put
  // back also shows up in AR.
  for (bool isAR : {false, true}) {
    Play(isAR ? "AR" : "3D");
    if (isAR) {
      EnterAR();
      ASSERT_TRUE(PlaceProject(*this, {0, 0, 1.4f}));
      RoomOf(*this).MoveCamera({0, 1.2f, 0.7f}, {0, 0, 1.4f});
      app.Run(0.2);
    }
    Tap(PointOf(present->Position()));
    app.Run(1);
    EXPECT_TRUE(surprise.IsActive()) << isAR;
    EXPECT_GT(AngleBetween(lid.LocalRotation(), shut), 60);
    // The wheel's rotation is taken right before the switch is tapped, so only what the tap sets
    // going is measured.
    Quaternion rest = wheel->LocalRotation();
    Tap(PointOf(button->Position()));
    app.Run(1.7);
    EXPECT_GT(AngleBetween(wheel->LocalRotation(), rest), 5) << isAR;

    TapNamed("Back");
    app.Run(1);
    EXPECT_FALSE(surprise.IsActive());
    EXPECT_LT(AngleBetween(lid.LocalRotation(), shut), 1);
    for (auto& [uid, values] : Shown()) {
      for (size_t i = 0; i < values.size(); ++i) EXPECT_NEAR(shown[uid].at(i), values[i], 0.002f);
    }
    EXPECT_EQ(Saved(), before);
  }
}

TEST_F(EditingAR, TheLastWishWins) {
  for (bool lastWish : {false, true, false}) {
    // Contrary wishes follow each other without a step of the app between them, so a mode may
    // still be starting when the next wish comes. The rounds end outside, inside and outside AR
    // again.
    for (int i = 0; i < 20; ++i) {
      modes().SwitchMode(!lastWish);
      modes().SwitchMode(lastWish);
    }
    ASSERT_TRUE(RunUntil([&] { return bool(modes().arControl) == lastWish; }));
    app.Run(0.5);
    // In AR the world has no size because no place was chosen; outside it has to be back at 1.
    EXPECT_EQ(world().WorldScale(), Vec3(lastWish ? 0 : 1));
    EXPECT_EQ(app.FindObject("GesturesManager") != nullptr, !lastWish);
  }
}

}  // namespace Mokura
