/*
 * Checks how the components of library objects react to play mode, named messages, taps and
 * frames. The fixture builds a small scene: an object with an animator, a child with a second
 * animator and a sound, and another child that gets switched on and off. A test adds the component
 * in question, drives it by raising an event, sending a message, casting a ray or calling it
 * directly, and then reads the effect from those shared parts. Where a component does its set-up
 * in its first frame, the app has to be stepped before the component is driven.
 */
#include <gtest/gtest.h>

#include "core/events/EventManager.h"
#include "core/events/ProjectSceneEvents.h"
#include "core/events/UIEvents.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/render/Environment.h"
#include "engine/scene/App.h"
#include "interactions/TapReactions.h"
#include "interactions/library_objects/ActionAssetData.h"
#include "interactions/library_objects/ActionTouch.h"
#include "interactions/library_objects/ActiveOtherSceneObject.h"
#include "interactions/library_objects/AmbientLightSetting.h"
#include "interactions/library_objects/AnimationTriggerCollider.h"

namespace Mokura::Interactions {

namespace {

// The members are initialised before the constructor's body runs, so the body can already use the
// object and its animator.
struct LibraryActions : testing::Test {
  LibraryActions() {
    auto table = std::make_shared<AnimatorTable>();
    table->parameters = {{"bool", AnimatorTable::Bool},
                         {"trigger", AnimatorTable::Trigger},
                         {"float", AnimatorTable::Float, 0.5f},
                         {"integer", AnimatorTable::Integer, 2}};
    table->states = {{"Rest"}, {"Move"}};
    SceneObject& part = app.CreateObject("part", &object);
    // Both animators share one table, so a parameter name that is valid for one is valid for the
    // other.
    part.AddComponent<Animator>().table = animator->table = table;
    sound = part.AddComponent<AudioSource>();
    // 80000 samples at 8000 a second last ten seconds, so the sound can't run out by itself during
    // the short steps of these tests.
    sound->SetClip(std::make_shared<AudioClip>("hum", 8000, 1, std::vector<int16_t>(80000)));
  }
  void Play(bool isPlaying) { Raise(BuildModeEvents::PlayModeEvent(isPlaying)); }

  // Has to stay the first member: the initialisers below create their objects in it, and it is
  // destroyed after the references to them.
  App app;
  SceneObject& object = app.CreateObject("object");
  Ref<Animator> animator = object.AddComponent<Animator>();
  Ref<AudioSource> sound;
  Ref<SceneObject> extra = app.CreateObject("extra", &object);
};

// Writes down the calls it gets, so that a test can compare their order as one string. Describing
// the operation is what lets an action name it as "Note".
struct Notes : Component {
  std::string text;
  void Note(const std::string& more) { text += more; }
  static void DescribeOperations(OperationTable& table) { table.Add("Note", &Notes::Note); }
};

}  // namespace

TEST_F(LibraryActions, PlayModeSetsTheParameterAndGivesItBack) {
  // GetFloat reads parameters of any type here, so one pair of floats serves for each case: a set
  // bool or trigger reads as 1, the integer 7 as 7. The values afterwards are the defaults from
  // the fixture's table.
  struct {
    ActionAssetData::ParameterType type;
    const char* name;
    float playing, afterwards;
  } cases[] = {{ActionAssetData::None, "float", 0.5f, 0.5f},
               {ActionAssetData::Boolean, "bool", 1, 0},
               {ActionAssetData::Trigger, "trigger", 1, 0},
               {ActionAssetData::Float, "float", 1.5f, 0.5f},
               {ActionAssetData::Integer, "integer", 7, 2}};
  for (auto& test : cases) {
    auto& data = object.AddComponent<ActionAssetData>();
    data.defaultType = test.type;
    data.defaultParameterName = test.name;
    data.startBoolValue = true;
    data.startFloatValue = 1.5f;
    data.startIntValue = 7;
    data.objectsToEnable = {*extra};
    // The round before has left it hidden. Unless it is shown again, the next check would pass
    // without the component having done anything.
    extra->SetActive(true);
    // The first frame is when the component hides its objects and gathers the animators.
    app.Step(0.01f);
    EXPECT_FALSE(extra->IsActive()) << "hidden until the project plays";
    EXPECT_EQ(data.anim.size(), 2u) << "its own and its children's";

    Play(true);
    EXPECT_EQ(animator->GetFloat(test.name), test.playing) << test.name;
    EXPECT_TRUE(sound->IsPlaying());
    EXPECT_TRUE(extra->IsActive());
    // Leaves the first state, so that finding "Rest" after playing proves that the animator was
    // put back.
    animator->Play("Move");
    Play(false);
    EXPECT_EQ(animator->GetFloat(test.name), test.afterwards) << test.name;
    EXPECT_EQ(animator->CurrentState(), "Rest");
    EXPECT_FALSE(sound->IsPlaying());
    EXPECT_FALSE(extra->IsActive());
    Destroy(data);
    // The step lets the removal take effect before the event is raised. It also keeps this round's
    // component from answering in the next round.
    app.Step(0.01f);
    Play(true);
    EXPECT_FALSE(sound->IsPlaying()) << "one that has gone hears nothing";
  }
}

TEST_F(LibraryActions, OperationsFitTheirArguments) {
  auto& data = object.AddComponent<ActionAssetData>();
  auto& clips = object.AddComponent<ClipPlayer>();
  clips.AddClip(std::make_shared<AnimationClip>(AnimationClip{"turn", 1}));
  data.objectList = {*extra};
  data.audioClipData = {sound->Clip(), std::make_shared<AudioClip>("bell", 8000, 1, std::vector<int16_t>(9))};
  app.Step(0.01f);
  // Until a parameter has been named the value has nowhere to go, so the default of 0.5 must
  // survive.
  object.SendMessage("SetAnimationFloat", 3.0);
  EXPECT_EQ(animator->GetFloat("float"), 0.5f) << "no parameter was named";
  object.SendMessage("SetAnimationFloatParameterName", std::string("float"));
  object.SendMessage("SetAnimationIntegerParameterName", std::string("integer"));
  // The type of the argument chooses the parameter, although the message is the same: the double
  // 3.0 goes to "float", the int 4 to "integer". If both went to the float, it would read 4
  // afterwards.
  object.SendMessage("SetAnimationFloat", 3.0);
  object.SendMessage("SetAnimationFloat", 4);
  EXPECT_EQ(animator->GetFloat("float"), 3);
  EXPECT_EQ(animator->GetInteger("integer"), 4);

  clips.Play();
  sound->Play();
  // The argument may refer to different kinds of component, and just the one it refers to stops:
  // first the sound while the clip goes on, then the clip.
  object.SendMessage("StopCustomAnimation", Ref<Object>(*sound));
  EXPECT_TRUE(clips.IsPlaying() && !sound->IsPlaying());
  object.SendMessage("StopCustomAnimation", Ref<Object>(clips));
  EXPECT_FALSE(clips.IsPlaying());

  // Positions count from zero, so 1 is "bell", the second clip. The sound was stopped above, so
  // playing again is the message's doing.
  object.SendMessage("PlayAudioClip", 1);
  EXPECT_EQ(sound->Clip()->name, "bell");
  EXPECT_TRUE(sound->IsPlaying());
  // A position may also arrive as a double; 0.0 picks the first object.
  object.SendMessage("DeactivateObjPos", 0.0);
  EXPECT_FALSE(extra->IsActive());
  // One position before the start and one just past the two clips. The messages still count as
  // delivered, because the operation exists, but the clip and the hidden object must stay as they
  // were.
  for (int position : {-1, 2}) {
    for (const char* name : {"PlayAudioClip", "PlayAudioPos", "StopAudioPos", "ActivateObjPos"}) {
      EXPECT_TRUE(object.SendMessage(name, position));
    }
  }
  EXPECT_EQ(sound->Clip()->name, "bell");
  EXPECT_FALSE(extra->IsActive());
}

TEST_F(LibraryActions, ScenesAndMenusAreAskedFor) {
  object.AddComponent<ActionAssetData>();
  std::string heard;
  // The listeners write to one string, so the comparison at the end checks the order of the events
  // as well as their contents. They refer to that string, which is declared before them and
  // therefore outlives them.
  Subscription listening[] = {
      Listen<TriggerNextScene>([&](auto& e) { heard += "next" + e.ProjectId + " "; }),
      Listen<TriggerPrevScene>([&](auto& e) { heard += "previous" + e.ProjectId + " "; }),
      Listen<TriggerChangeScene>([&](auto& e) { heard += e.SceneAlias + e.ProjectId + " "; }),
      Listen<TriggerChangeSceneIndex>([&](auto& e) { heard += std::to_string(e.SceneIndex) + " "; }),
      Listen<UIEvents::ShowHideMenuPanel>(
          [&](auto& e) { heard += (e.show ? "show " : "hide ") + e.menuId + " "; })};
  object.SendMessage("NextSlide");
  object.SendMessage("PrevSlide");
  object.SendMessage("ChangeScene", std::string("garden"));
  // The number is sent as a double but has to arrive as a whole index, or the text would not read
  // "2".
  object.SendMessage("ChangeSceneIndex", 2.0);
  object.SendMessage("ShowMenuPanel", std::string("info"));
  object.SendMessage("HideMenuPanel", std::string("info"));
  EXPECT_EQ(heard, "next previous garden 2 show info hide info ");
}

TEST_F(LibraryActions, TapsGoRoundTheActions) {
  auto& touch = object.AddComponent<ActionTouch>();
  // With an empty list there is no next or previous action to wrap round to, so both calls must
  // simply return.
  touch.NextAction();
  touch.PreviousAction();
  EXPECT_EQ(touch.TriggerNextAction(), nullptr) << "without actions nothing happens";

  auto& notes = object.AddComponent<Notes>();
  for (const char* name : {"A", "B", "C"}) {
    // Each action notes its own letter, which makes the text a record of what ran and in which
    // order.
    touch.actions.emplace_back().action.Add(notes, "Note", std::string(name));
  }
  struct {
    // A step back runs the action before the one that ran last: after A and B that is A, after A
    // alone it wraps round to C. From the start, forwards gives A and backwards gives C.
    const char *steps, *expected;
  } cases[] = {{"++++", "ABCA"}, {"++-", "ABA"}, {"+-+", "ACA"}, {"-", "C"}};
  for (auto& test : cases) {
    // Without this a case would go on from wherever the one before it ended.
    touch.currentEventIndex = 0;
    notes.text.clear();
    for (const char* step = test.steps; *step; ++step)
      *step == '+' ? touch.NextAction() : touch.PreviousAction();
    EXPECT_EQ(notes.text, test.expected) << test.steps;
  }
}

TEST_F(LibraryActions, APressOnTheColliderDoesWhatItsTypeSays) {
  // The camera stands five metres in front of the object, so a ray through the middle of the view
  // meets the box collider.
  SceneObject& eye = app.CreateObject("eye");
  eye.SetTag("MainCamera");
  eye.SetLocalPosition({0, 0, -5});
  auto& camera = eye.AddComponent<Camera>();
  object.AddComponent<BoxCollider>();
  auto& trigger = object.AddComponent<AnimationTriggerCollider>();
  trigger.anim = {*animator};
  trigger.audio = {*sound};
  trigger.objectEdit = {*extra};
  app.Step(0.01f);

  // Takes the way of a real tap, from a point of the view through the ray to the reaction.
  // Viewport coordinates run from 0 to 1: 0.5 is the middle, while 0.02 lies near a corner and
  // misses the object.
  auto press = [&](Vec2 viewport) {
    TapReactions::At(camera.ViewportRay(viewport)).Run();
    app.Step(0.01f);
  };
  trigger.defaultType = AnimationTriggerCollider::ToggleObjects;
  press({0.02f, 0.02f});
  EXPECT_TRUE(extra->IsActive()) << "beside the object";
  press(Vec2(0.5f));
  EXPECT_FALSE(extra->IsActive());
  press(Vec2(0.5f));
  EXPECT_TRUE(extra->IsActive());

  trigger.defaultType = AnimationTriggerCollider::ToggleSounds;
  trigger.boolAudio = true;
  press(Vec2(0.5f));
  EXPECT_TRUE(sound->IsPlaying());
  press(Vec2(0.5f));
  EXPECT_FALSE(sound->IsPlaying());

  trigger.parameterFloat = 9;
  trigger.parameterInt = 8;
  // The first press of each round has no parameter name and must pass without harm; the second one
  // sets the value. The two values differ, so a mix-up of float and integer would show.
  for (auto type : {AnimationTriggerCollider::SetFloat, AnimationTriggerCollider::SetInteger}) {
    trigger.defaultType = type;
    trigger.parameterString.clear();
    trigger.Press();
    trigger.parameterString = type == AnimationTriggerCollider::SetFloat ? "float" : "integer";
    trigger.Press();
  }
  EXPECT_EQ(animator->GetFloat("float"), 9);
  EXPECT_EQ(animator->GetInteger("integer"), 8);
}

TEST_F(LibraryActions, StepTheInformationPanel) {
  // The trigger is never handed this panel. It has to find it in the scene by the interface, which
  // is why a type known just to this test will do.
  struct Panel : Component, IObjectInformationMenu {
    int step = 0;
    void TriggerNextAction() override { ++step; }
    void TriggerPreviousAction() override { --step; }
  };
  auto& trigger = object.AddComponent<AnimationTriggerCollider>();
  trigger.defaultType = AnimationTriggerCollider::NextStep;
  trigger.Press();  // there is no panel
  auto& panel = app.CreateObject("panel").AddComponent<Panel>();
  trigger.Press();
  trigger.Press();
  trigger.defaultType = AnimationTriggerCollider::PreviousStep;
  trigger.Press();
  EXPECT_EQ(panel.step, 1);
}

TEST_F(LibraryActions, AnotherObjectFollows) {
  SceneObject& leader = app.CreateObject("leader");
  // Both start switched off, so that the first activation after the component is added is the one
  // that shows the other object.
  leader.SetActive(false);
  extra->SetActive(false);
  leader.AddComponent<ActiveOtherSceneObject>().gm = *extra;
  leader.SetActive(true);
  EXPECT_TRUE(extra->IsActive());
  leader.SetActive(false);
  EXPECT_FALSE(extra->IsActive());
  Destroy(*extra);
  // The reference now points to a destroyed object, and switching on the leader must get along
  // with that.
  leader.SetActive(true);
}

TEST_F(LibraryActions, AmbientLightHoldsOverWhatTheFirstFrameSets) {
  // Competes for the same value during the first frame. One step is run, so 0.8 can be read
  // afterwards only if the setting is applied later in that frame than this update.
  struct Other : Component {
    void OnUpdate() override { GetApp().Service<Environment>().ambient.intensity = 3; }
  };
  object.AddComponent<AmbientLightSetting>();
  app.CreateObject("other").AddComponent<Other>();
  app.Step(0.01f);
  const AmbientLight& light = app.Service<Environment>().ambient;
  EXPECT_EQ(light.intensity, 0.8f);
  EXPECT_EQ(light.around, (Color{1.179795f, 1.148748f, 1.319508f, 1}));
}

}  // namespace Mokura::Interactions
