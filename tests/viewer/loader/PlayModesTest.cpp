/*
 * Plays small scenes of blocks and machines and checks that they move while playing and are back
 * in their places afterwards. The fixture makes two scenes, here and elsewhere; Add puts a record
 * into one of them and creates the object that belongs to it, the two tied together by a uid. A
 * test then shows a scene, starts a play through the editor manager or the popup menu, lets
 * simulated time pass and stops. The records are the measure: ExpectInPlace compares the live
 * objects with them.
 */
#include "engine/physics/BodyJoint.h"
#include "interactions/machines/Explosive.h"
#include "interactions/machines/Flap.h"
#include "interactions/machines/Spawner.h"
#include "interactions/machines/Spinner.h"
#include "scene_objects/instances/CreationInstanceObject3D.h"
#include "viewer/ViewerScreen.h"
#include "viewer/loader/EditorManager.h"
#include "viewer/modes/PhysicsPopupMenu.h"

namespace Mokura::Viewer {

namespace {

using namespace Interactions;

// A scene with blocks on the ground, as projects show them.
class PlayModes : public ViewerScreen {
 protected:
  PlayModes() {
    Open([&](AppScene& scene) {
      scene.Bindings().Bind<CustomComponentController>().ToNewComponent();
      editor = scene.CreateObject("Editor").AddComponent<EditorManager>();
      editor->TheWorld = scene.CreateObject("TheWorld");
      editor->TheWorld->SetTag("theWorld");
      editor->creationHolder = scene.CreateObject("Creations", editor->TheWorld.Get());
      scene.Bindings().Bind<EditorManager>().ToInstance(*editor);
      auto& ground = scene.CreateObject("Ground").AddComponent<BoxCollider>();
      // With a height of 1 and its middle at -0.5 the ground has its top at y = 0, so a block 1
      // high stands on it when placed at y = 0.5.
      ground.size = {50, 1, 50};
      ground.center = {0, -0.5f, 0};
      menu = AddPhysicsPopupMenu(canvas->Owner());
    });
    here = AddScene("Here");
    elsewhere = AddScene("Elsewhere");
    model->SetCurrentScene(here, true);
  }
  // The uid and the object's name both take a number from how many objects there are already, so
  // blocks of one kind stay apart: a first cube gets a uid ending in cube0 and a name ending in
  // _id101, a second one cube1 and _id102. isHere picks the scene that gets the record.
  SceneObject& Add(const std::string& id, Vec3 position, bool isHere = true) {
    auto record = std::make_shared<Object3DData>();
    record->uid = id + std::to_string(objects.size());
    record->nameObject = id;
    record->position = VectorValueExtension::ToVectorValue(position);
    record->scale = VectorValueExtension::ToVectorValue(Vec3(1));
    auto& scene = isHere ? here : elsewhere;
    scene->SceneData->object3DData.push_back(record);

    SceneObject& object =
        CreateObject(id + "_id" + std::to_string(101 + objects.size()), editor->creationHolder.Get());
    // Becomes child 0, which the machine test hands to the flap and the spawner, and which is the
    // one child left once spawned copies are gone.
    CreateObject("Model", &object);
    object.AddComponent<BoxCollider>();
    object.AddComponent<ComponentMetaData>().metaData.uid = record->uid;
    auto& instance = object.AddComponent<CreationInstanceObject3D>();
    instance.ProjectId = "project";
    instance.Init(*model);
    instance.WaitForScene();
    PlacedObjects::AddToScene(instance, scene);
    objects.emplace_back(object);
    return object;
  }
  void Show(const ScenePtr& scene) {
    model->SetCurrentScene(scene, true);
    app.Run(0.1);
  }
  // Looks up each object's record by uid in here; objects of elsewhere have none there and are
  // passed over. The comparison is exact, so coming near the old place isn't enough, and no body
  // or joint may be left behind.
  void ExpectInPlace() {
    for (const Ref<SceneObject>& object : objects) {
      auto record =
          here->SceneData->object3DData.Find(object->GetComponent<ComponentMetaData>()->metaData.uid);
      if (!record) continue;
      Vec3 place = VectorValueExtension::ToVector3(record->position);
      EXPECT_EQ(object->LocalPosition(), place) << object->Name();
      EXPECT_EQ(object->LocalRotation(), Identity) << object->Name();
      EXPECT_TRUE(object->IsActive()) << object->Name();
      EXPECT_FALSE(object->GetComponent<RigidBody>()) << object->Name();
      EXPECT_FALSE(object->GetComponent<BodyJoint>()) << object->Name();
    }
  }

  Ref<EditorManager> editor;
  Ref<PhysicsPopupMenu> menu;
  ScenePtr here, elsewhere;
  std::vector<Ref<SceneObject>> objects;
};

}  // namespace

TEST_F(PlayModes, LetObjectsFallAndThoseThatTouchHoldTogether) {
  SceneObject& low = Add("01_basicgeometry_01_cube", {0, 10, 0});
  SceneObject& high = Add("01_basicgeometry_01_cube", {0, 11, 0});
  SceneObject& ball = Add("01_basicgeometry_02_sphere", {5, 10, 0});
  // With blocks 1 high this one reaches from 8.7 to 9.7 and overlaps the low one, from 9.5 to
  // 10.5, so it would be drawn in if the scenes weren't kept apart.
  SceneObject& hidden = Add("01_basicgeometry_01_cube", {0, 9.2f, 0}, false);
  Show(here);
  editor->PlayGame();
  app.Run(0.5);
  // Half a second of free fall under earth's gravity is about 1.2, which takes 10 to roughly 8.8;
  // the limit of 9.5 leaves a wide margin.
  EXPECT_LT(low.Position().y, 9.5f);
  EXPECT_NEAR(high.Position().y - low.Position().y, 1, 0.01f);
  EXPECT_TRUE(high.GetComponent<FixedBodyJoint>());
  EXPECT_TRUE(ball.GetComponent<SphereCollider>());
  // The box is switched off and not removed, so that it can be switched on again after the fall.
  EXPECT_FALSE(ball.GetComponent<BoxCollider>()->IsEnabled());
  EXPECT_FALSE(hidden.GetComponent<RigidBody>()) << "another scene's";

  // Switching the animation off also has to end the fall that PlayGame began.
  editor->PlayAnimation(false);
  app.Run(0.5);
  ExpectInPlace();
  EXPECT_TRUE(ball.GetComponent<BoxCollider>()->IsEnabled());
  EXPECT_FALSE(ball.GetComponent<SphereCollider>());

  editor->PlayGame();
  app.Run(0.5);
  Show(elsewhere);
  EXPECT_FALSE(editor->IsFalling()) << "the next scene rests";
  Show(here);
  ExpectInPlace();
}

TEST_F(PlayModes, TakeOnlyWhatTheSceneLacksOutOfTheWay) {
  auto& near = *Add("01_basicgeometry_01_cube", {0, 1, 0}).GetComponent<Collider>();
  auto& far = *Add("01_basicgeometry_01_cube", {5, 1, 0}, false).GetComponent<Collider>();
  Show(here);
  // While this plays, colliders outside the shown scene are off, and they have to swap when
  // another scene is shown.
  editor->PlayAnimation(true);
  app.Run(0.1);
  EXPECT_TRUE(near.IsEnabled() && !far.IsEnabled());
  Show(elsewhere);
  EXPECT_TRUE(!near.IsEnabled() && far.IsEnabled());
  Raise(BuildModeEvents::PhysicsInactiveEvent());  // as after a change between 3D and AR
  app.Run(0.1);
  // With the play over both count again, though only one of their scenes is shown.
  EXPECT_TRUE(near.IsEnabled() && far.IsEnabled());
}

// Users' packages may have no box.
TEST_F(PlayModes, LetABallWithoutABoxRoll) {
  SceneObject& ball = Add("1_ann_1_mokf-sphere.mok", {0, 10, 0});
  // Add gave it a box. Without one there is nothing to switch off, yet the ball must still get its
  // sphere and lose it afterwards.
  Destroy(*ball.GetComponent<BoxCollider>());
  Show(here);
  editor->PlayGame();
  app.Run(0.5);
  EXPECT_TRUE(ball.GetComponent<SphereCollider>());
  EXPECT_LT(ball.Position().y, 9.5f);
  editor->PlayAnimation(false);
  app.Run(0.5);
  ExpectInPlace();
  EXPECT_FALSE(ball.GetComponent<SphereCollider>());
}

// Each round plays, checks that nothing moves yet, switches the machines on and stops. Repeating
// it twenty times brings out what one round would leave behind for the next.
TEST_F(PlayModes, MachinesRestBeforeTheirSwitchAndLeaveEverythingInItsPlace) {
  auto& spinner = Add("13_mechanical_04_Spinner", {0, 0.5f, 0}).AddComponent<Spinner>();
  // Stands on the spinner, 1 above it, so its turning tells whether the spinner works.
  SceneObject& load = Add("01_basicgeometry_01_cube", {0, 1.5f, 0});
  spinner.RotateDirection = {0, 3, 0};
  auto& flap = Add("13_mechanical_01_Flap", {5, 0.5f, 0}).AddComponent<Flap>();
  flap.FlapObject = flap.Owner().Child(0);
  flap.Rotation = 30;
  auto& explosive = Add("13_mechanical_08_explosive", {10, 0.5f, 0}).AddComponent<Explosive>();
  explosive.Power = 300;
  auto& spawner = Add("13_mechanical_06_Spawner", {-5, 0.5f, 0}).AddComponent<Spawner>();
  spawner.objectSpawn = load.Child(0);
  spawner.time = 0.1f;
  auto& button = Add("13_mechanical_09_Switch", {-9, 0.5f, 0}).AddComponent<ToggleSwitch>();
  for (Vec3 place : {Vec3(12, 0.5f, 0), Vec3(12, 1.5f, 0)}) Add("01_basicgeometry_01_cube", place);
  spinner.IsKinematic = flap.IsKinematic = spawner.IsKinematic = true;
  Show(here);
  Frame();

  for (int round = 0; round < 20; ++round) {
    menu->Play();
    app.Run(0.5);
    for (const Ref<SceneObject>& object : objects) {
      auto record =
          here->SceneData->object3DData.Find(object->GetComponent<ComponentMetaData>()->metaData.uid);
      EXPECT_LT(glm::distance(object->Position(), VectorValueExtension::ToVector3(record->position)), 0.02f)
          << object->Name() << " stirs before its switch, round " << round;
    }
    ASSERT_EQ(menu->switches->MechanicalSelection->options.size(), 4u);
    // Odd rounds press the button that stands in the scene, even rounds click the rows of the
    // menu, so both ways have to start the machines.
    if (round % 2) {
      button.Press();
    } else {
      for (int i = 0; i < 4; ++i) menu->switches->MechanicalSelection->SetValue(i);
      ASSERT_EQ(menu->switches->Switches.size(), 4u);
      Frame();
      for (auto& row : menu->switches->Switches)
        row->GetComponent<ToggleSwitchUI>()->SwitchButton->Clicked.Raise();
    }
    app.Run(1);
    EXPECT_GT(AngleBetween(load.Rotation(), Identity), 10);
    EXPECT_FALSE(explosive.Owner().IsActive());
    // One child is the spawner's own model, so more than 3 children means at least 3 copies.
    EXPECT_GT(spawner.Owner().ChildCount(), 3u);
    menu->Stop();
    app.Run(0.1);
    ExpectInPlace();
    EXPECT_EQ(spawner.Owner().ChildCount(), 1u);
    EXPECT_TRUE(menu->switches->Switches.empty());
    // Ends at the first bad round, as the later ones would mostly repeat its failures.
    if (HasFailure()) return;
  }

  flap.Press();  // a tap on a resting machine has them all play, and switches this one
  app.Run(0.5);
  EXPECT_TRUE(editor->IsFalling() && flap.IsFunctioning && !spinner.IsFunctioning);
}

}  // namespace Mokura::Viewer
