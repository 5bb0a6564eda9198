/*
 * Checks components that are put on scene objects, each test in a fresh App. Components are driven
 * by messages sent to their object, by raised events, or by time that passes in app.Step() and
 * app.Run(). Actions given to a component are mostly made by Note(), which appends a text to a
 * shared component; Noted() returns the collected text and clears it, so both the order and the
 * number of calls can be compared.
 */
#include <gtest/gtest.h>

#include "core/events/EventManager.h"
#include "core/events/UIEvents.h"
#include "engine/device/Screen.h"
#include "engine/input/Input.h"
#include "engine/physics/Collider.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/App.h"
#include "interactions/library_objects/CustomAction.h"
#include "interactions/library_objects/CustomBehaviour.h"
#include "interactions/library_objects/InteractiveObject.h"
#include "interactions/library_objects/LabeledContent.h"
#include "interactions/library_objects/LookToMove.h"
#include "interactions/library_objects/ProximityAnimation.h"
#include "interactions/library_objects/BoundingBox.h"
#include "interactions/library_objects/ColliderSnapData.h"
#include "interactions/library_objects/GravityDirection.h"
#include "interactions/library_objects/PlacementReactions.h"
#include "interactions/library_objects/SteadyMotion.h"

namespace Mokura::Interactions {

namespace {

// Reached through the operation table by the name "Note", as the callback lists name their target
// by string.
struct Notes : Component {
  std::string text;
  void Note(const std::string& more) { text += more; }
  static void DescribeOperations(OperationTable& table) { table.Add("Note", &Notes::Note); }
};

struct Behaviours : testing::Test {
  CallbackList Note(const std::string& text) {
    CallbackList calls;
    calls.Add(*notes, "Note", text);
    return calls;
  }
  std::string Noted() { return std::exchange(notes->text, ""); }

  App app;
  Ref<Notes> notes = app.CreateObject("notes").AddComponent<Notes>();
  SceneObject& object = app.CreateObject("object");
};

}  // namespace

// Runs the same life twice, with and without onEnableActionOnStart. Without it the actions on
// enabling, the new parent and the object search are all left out, while start, delay, request and
// end work as before.
TEST_F(Behaviours, CustomActionsFollowTheLifeOfTheirObject) {
  for (bool hearsEnabling : {true, false}) {
    SceneObject& parent = app.CreateObject("parent");
    Ref<SceneObject> other = app.CreateObject("other");
    SceneObject& owner = app.CreateObject("owner");
    // Kept inactive until the fields are set, since adding the component to an active object could
    // enable it too early.
    owner.SetActive(false);
    auto& action = owner.AddComponent<CustomAction>();
    action.onEnableActionOnStart = hearsEnabling;
    action.onEnableAction = action.onDisableAction = action.customActionFunction = true;
    action.onStartActions = {{Note("start ")}};
    action.onEnableActions = {{Note("on ")}, {Note("and ")}};
    action.onDisableActions = {{Note("off ")}};
    action.delayedActions = {{Note("late ")}};
    action.customActionFunctionActions = {{Note("asked ")}};
    action.onDestroyActions = {{Note("end")}};
    action.searchSceneObject = action.setParentOnEnable = true;
    action.sceneObjectName = {"", "other"};
    action.parentOnEnable = parent;
    owner.SetActive(true);
    app.Step(0.1f);
    EXPECT_EQ(Noted(), hearsEnabling ? "on and start " : "start ");
    EXPECT_EQ(owner.Parent() == &parent, hearsEnabling);
    owner.SendMessage("disableObjectSearch", 1);
    // There are two names, so 7 is out of range and must be ignored. Position 1 is "other", which
    // is switched off only if the search on enabling has found it.
    owner.SendMessage("disableObjectSearch", 7);
    EXPECT_EQ(other->IsActive(), !hearsEnabling);
    owner.SendMessage("ActionOnDelay", 0.5);
    // A second delay does not replace the first: both run out within 1.2 seconds, so "late" comes
    // twice, after the immediate "asked".
    owner.SendMessage("ActionOnDelay", 1.0);
    owner.SendMessage("TriggerAction");
    app.Run(1.2, 0.1f);
    EXPECT_EQ(Noted(), "asked late late ");
    Destroy(owner);
    app.Step(0.1f);
    EXPECT_EQ(Noted(), "off end");
    // The next round makes another object of this name, and its search must not meet the old one.
    Destroy(*other);
  }
}

TEST_F(Behaviours, CustomBehavioursReachTheFirstChild) {
  SceneObject& child = app.CreateObject("child", &object);
  auto& sound = child.AddComponent<AudioSource>();
  auto table = std::make_shared<AnimatorTable>();
  table->parameters = {{"open"}};
  table->states = {{"Rest"}};
  child.AddComponent<Animator>().table = table;
  object.AddComponent<CustomBehaviour>().audio_clip = {
      std::make_shared<AudioClip>("hum", 8000, 1, std::vector<int16_t>(8000))};
  // There is one child and one clip, so only 0 is valid. Position -1 starts nothing, and 1 does
  // not stop the sound that 0 started.
  for (int position : {-1, 0, 1}) {
    object.SendMessage("PlayChildAudio", position);
    EXPECT_EQ(sound.IsPlaying(), position >= 0) << "a wrong position changes nothing";
  }
  object.SendMessage("SetBoolChildAnimTrue", std::string("open"));
  EXPECT_TRUE(child.GetComponent<Animator>()->GetBool("open"));
  // The object has no Animator of its own, so this must pass without harm.
  object.SendMessage("SetBoolAnimTrue", std::string("open"));
  object.SendMessage("StopChildAudio", 0);
  EXPECT_FALSE(sound.IsPlaying());
  object.SendMessage("DeactiveChildSceneObject", 0);
  EXPECT_FALSE(child.IsActive());
  object.SendMessage("ActiveSceneObject", Ref<Object>(child));
  EXPECT_TRUE(child.IsActive());
}

TEST_F(Behaviours, AnInteractiveObjectIsExplainedStepByStep) {
  int opened = 0, listed = 0;
  // Showing the menu is counted up only. The list count goes up and down, so it is the number of
  // objects listed at the moment.
  Subscription listening[] = {
      Listen<UIEvents::ShowHideMenuPanel>(
          [&](auto& e) { opened += e.show && e.menuId == "ObjectInformationMenu"; }),
      Listen<BuildModeEvents::InteractiveObjectInstantiatedEvent>([&](auto&) { ++listed; }),
      Listen<BuildModeEvents::InteractiveObjectDestroyedEvent>([&](auto&) { --listed; })};
  auto& lantern = object.AddComponent<InteractiveObject>();
  lantern.actions = {{"one", Note("1")}, {"two", Note("2")}, {"three", Note("3")}};
  app.Step(0.1f);
  EXPECT_EQ(opened, 1);
  EXPECT_EQ(listed, 1);
  Raise(BuildModeEvents::InteractObjectEvent());
  EXPECT_EQ(lantern.NextStep() + lantern.PreviousStep() + lantern.PreviousStep(), "twoonethree");
  // The event plays the current step, 1. Going on plays 2, going back plays 1, and going back from
  // the first step wraps round to the last, 3.
  EXPECT_EQ(Noted(), "1213");
  Raise(BuildModeEvents::PlayModeEvent(true));
  EXPECT_EQ(lantern.CurrentActionIndex(), 0);
  // The menu opens again some time after the scene is set, within the 1.2 seconds given here. If
  // the object is switched off during that wait, as below, it stays closed, and the object leaves
  // the list without being destroyed.
  Raise(CurrentSceneSetEvent{});
  app.Run(1.2, 0.1f);
  EXPECT_EQ(opened, 2);
  Raise(CurrentSceneSetEvent{});
  object.SetActive(false);
  app.Run(1.2, 0.1f);
  EXPECT_EQ(opened, 2) << "a scene without it";
  EXPECT_EQ(listed, 0);
}

TEST_F(Behaviours, ProximityCountsOnceTheProjectCanBeSeen) {
  auto table = std::make_shared<AnimatorTable>();
  table->parameters = {{"near", AnimatorTable::Trigger}, {"far", AnimatorTable::Trigger}};
  table->states = {{"Far"}, {"Near"}};
  table->transitions = {{"Far", "Near", {{"near"}}}, {"Near", "Far", {{"far"}}}};
  auto& animator = object.AddComponent<Animator>([&](Animator& made) { made.table = table; });
  auto& room = object.AddComponent<SphereCollider>();
  room.isTrigger = true;
  // With the viewer's radius of 0.1, a distance of 1 is inside and 5 is outside.
  room.radius = 2;
  auto& proximity = object.AddComponent<ProximityAnimation>();
  proximity.enterTrigger = "near";
  proximity.exitTrigger = "far";
  SceneObject& viewer = app.CreateObject("viewer");
  viewer.AddComponent<SphereCollider>().radius = 0.1f;
  viewer.AddComponent<RigidBody>().isKinematic = true;
  // Gives physics and animator time to follow the move before the state is read.
  auto stateAt = [&](float distance) {
    viewer.SetPosition({0, 0, distance});
    app.Run(0.2);
    return animator.CurrentState();
  };
  constexpr int ar = 0, threeD = 1;
  Raise(CameraEvents::ChangeViewModeEvent{threeD});
  // The viewer was made at the origin, inside the room, so it is led out first. The same is done
  // before each later check, because only a fresh entry fires the trigger.
  stateAt(5);
  EXPECT_EQ(stateAt(1), "Far") << "no camera";
  stateAt(5);
  viewer.AddComponent<Camera>();
  EXPECT_EQ(stateAt(1), "Near");
  EXPECT_EQ(stateAt(5), "Far");
  Raise(CameraEvents::ChangeViewModeEvent{ar});
  EXPECT_EQ(stateAt(1), "Far") << "it has no place yet";
  stateAt(5);
  // In AR mode entering counts only after this event; in the other mode a camera on the viewer is
  // enough.
  Raise(AREvents::ARPlaceObjectEvent{});
  EXPECT_EQ(stateAt(1), "Near");
}

TEST_F(Behaviours, PlacingInARIsHeard) {
  SceneObject& camera = app.CreateObject("camera");
  camera.AddComponent<Camera>();
  camera.SetTag("MainCamera");
  camera.SetPosition({5, 0, 0});
  SceneObject& surprise = app.CreateObject("surprise", &object);
  auto& show = object.AddComponent<ShowObjectOnPlaceAR>();
  show.activeObject = {surprise};
  object.AddComponent<PlayOnPlaceAR>().customInteractionOnPlaceAR = {{Note("a")}, {Note("b")}};
  object.AddComponent<ViewCameraPlaceAR>();
  // No step runs between adding the components and this event, so they must be listening as soon
  // as they are added.
  Raise(AREvents::ARPlaceObjectEvent{});
  EXPECT_EQ(Noted(), "ab");
  EXPECT_FALSE(surprise.IsActive());
  // The object has turned to face the camera, which stands on the positive x axis.
  EXPECT_NEAR(object.ForwardDirection().x, 1, 1e-4f);
  int scans = 0;
  Subscription listening = Listen<AREvents::ARStartScanEvent>([&](auto&) { ++scans; });
  object.AddComponent<ResetARTrigger>();
  object.SendMessage("ResetARFunction");
  EXPECT_EQ(scans, 1);
}

TEST_F(Behaviours, ObjectsTurnDriftAndFall) {
  object.AddComponent<SimpleRotation>();
  SceneObject& balloon = app.CreateObject("balloon");
  auto& moving = balloon.AddComponent<ConstantMoving>();
  moving.targetPosition = {1, 2, 3};
  moving.randomOffset = {0, 4, 0};
  SceneObject& down = app.CreateObject("down");
  down.SetEulerAngles({0, 0, 90});
  down.AddComponent<GravityDirection>();
  app.Run(9, 0.1f);
  // Ten degrees a second make 90 in nine seconds. The tolerance is a little more than one step of
  // 0.1 seconds.
  EXPECT_NEAR(object.EulerAngles().y, 90, 1.1f);
  // Start values outside the expected range, so the first sample replaces both.
  float least = 9, most = 0;
  for (int i = 0; i < 300; ++i) {
    app.Step(0.1f);
    Vec3 place = balloon.LocalPosition();
    EXPECT_NEAR(place.x + place.z, 4, 1e-4f);
    least = std::min(least, place.y), most = std::max(most, place.y);
  }
  // The offset acts on y alone, so the height stays between 2 and 2 + 4, while x + z stays 1 + 3.
  // The last condition makes sure that the balloon moves at all.
  EXPECT_TRUE(least >= 2 && most <= 6 && most - least > 1) << least << " " << most;
  Vec3 gravity = app.Service<PhysicsWorld>().Gravity();
  // Turned by 90 degrees about z, the object has its own downward axis along x. The sign is left
  // open. Switching the object off brings the usual gravity back.
  EXPECT_NEAR(std::abs(gravity.x), 9.81f, 1e-3f);
  down.SetActive(false);
  EXPECT_EQ(app.Service<PhysicsWorld>().Gravity(), Vec3(0, -9.81f, 0));
}

TEST_F(Behaviours, WhoLeavesTheBoundingBoxJumpsOutwards) {
  SceneObject& volume = app.CreateObject("BoundingBox");
  auto& box = volume.AddComponent<BoxCollider>();
  box.isTrigger = true;
  object.AddComponent<BoxCollider>().size = Vec3(0.1f);
  object.AddComponent<RigidBody>().isKinematic = true;
  object.AddComponent<BoundingBox>();
  // The object has to be noticed inside the volume first, or there would be nothing to leave.
  app.Run(0.1);
  object.SetPosition({1, 2, 3});
  app.Run(0.1);
  // Five times the place where it was found outside, (1, 2, 3).
  EXPECT_EQ(object.Position(), Vec3(5, 10, 15));
}

TEST_F(Behaviours, LookingDownWalksForward) {
  struct Modes : Component, IViewModes {
    int switched = 0;
    void Switch3DMode() override { ++switched; }
    void SwitchARMode() override {}
  };
  app.Service<Screen>().Set(800, 400, 96);
  SceneObject& eyes = app.CreateObject("eyes");
  auto& walk = object.AddComponent<LookToMove>();
  walk.VRCamera = eyes.AddComponent<Camera>();
  walk._cc = object.AddComponent<CharacterController>();
  auto& modes = object.AddComponent<Modes>();
  walk.arm = modes;
  app.CreateObject("floor").AddComponent<BoxCollider>().size = {100, 0.2f, 100};
  object.SetPosition({0, 1.2f, 0});
  // Pitch in degrees and the expected speed: none at 20, 2 at 25, 4 at 45, and none when looking
  // up by ten degrees, which is 350. The walk follows the view direction, so only its level part
  // counts: 4 * cos(45) is about 2.83 units in a second.
  for (auto [pitch, speed] : {std::pair{20.0f, 0.0f}, {25.0f, 2.0f}, {45.0f, 4.0f}, {350.0f, 0.0f}}) {
    eyes.SetEulerAngles({pitch, 0, 0});
    app.Run(0.2);
    float before = object.Position().z;
    app.Run(1);
    EXPECT_NEAR(object.Position().z - before, speed * std::cos(glm::radians(pitch)), 0.1f) << pitch;
  }
  // Only the first touch lies in the corner. The other two miss it by one coordinate each, which
  // puts its edges between 70 and 90 across and between 330 and 350 in height.
  for (Vec2 place : {Vec2(70, 350), Vec2(90, 350), Vec2(70, 330)}) {
    app.Service<Input>().PostTouch(1, TouchPhase::Began, place);
    app.Step(0.01f);
    app.Service<Input>().PostTouch(1, TouchPhase::Ended, place);
    app.Step(0.01f);
  }
  EXPECT_EQ(modes.switched, 1) << "only in the corner";
}

TEST_F(Behaviours, ACardShowsOneKindOfContent) {
  LabeledContent& card = AddContentCard(object, Zero, {1, 0.6f});
  // Flags for text, image and link in this order, so a comparison also shows that the other kinds
  // were switched off.
  auto shown = [&] {
    return std::vector{card.textContent->Owner().IsActive(), card.imageContent->Owner().IsActive(),
                       card.linkContent->Owner().IsActive()};
  };
  card.SetContent(LabeledContent::ContentType::Text, "Tulips", "They sleep<br/>at night.<br/>");
  EXPECT_EQ(card.label->text, "Tulips");
  EXPECT_EQ(card.textContent->text, "They sleep\nat night.\n");
  EXPECT_EQ(shown(), (std::vector{true, false, false}));
  card.SetContent(LabeledContent::ContentType::Link, "More", "https://example.org");
  // For a link the content goes on the button instead of into the text field.
  EXPECT_EQ(card.buttonText->text, "https://example.org");
  EXPECT_EQ(shown(), (std::vector{false, false, true}));
  card.HideContent();
  EXPECT_EQ(shown(), (std::vector{false, false, false}));
}

}  // namespace Mokura::Interactions
