/*
 * Runs small Lua programs in a simulated app and checks what they say, move and leave behind. Most
 * tests hand scripts to Start(), let time pass with app.Run() and compare Told() or Errors(),
 * which are emptied by reading, so a comparison covers what came since the last one. Taps come in
 * two ways: Tap() sends input through the raycaster and needs AddRaycaster() first, while
 * machine->OnTap() hands over the object directly. GoTo() plays the user who picks a scene,
 * Scene.change is the program's own way, and several expectations hang on that difference.
 */
#include "core/events/AnnotationEditEvents.h"
#include "core/events/InteractionEvents.h"
#include "engine/input/Input.h"
#include "engine/ui/Widgets.h"
#include "interactions/ProgramWorld.h"

namespace Mokura::Interactions {

using IMEvents::MachineStartEvent;

namespace {

// As the interaction editor writes them.
const char* const main = R"(require "Mokura"
Stitcher.LoadModules({
"__S_Global",
"__S_u_1"
})
function OnTap(objectName)
--@<:OnTap:>
Stitcher.CheckSceneAndTrigger("OnTap", objectName)
--@</:OnTap:>
end

function Start()
--@<:Start:>
Stitcher.Trigger("Start")
--@</:Start:>
end

function OnTapUID(objectUID)
--@<:OnTapUID:>
Stitcher.CheckSceneAndTrigger("OnTapUID", objectUID)
--@</:OnTapUID:>
end
function Loop() for i = 1, 1e9 do ticks = i coroutine.yield() end end
function OnSceneEnter(name) Tell("enter", name) end
function OnSceneExit(name) Tell("exit", name) end
function OnCollisionEnter(body, other) Tell(body, "hits", other) end
function OnWebViewMessage(message) Tell("message", message.text) end
function OnVariableChanged(name, value) Tell(name, value) end
)";
// OnTap sets the variable before it tells, so OnVariableChanged is heard ahead of the tap itself.
// The test of ticks holds only if Loop in the main script has been resumed more than three times
// by then.
const char* const global = R"(local __S_Global = {}
__S_Global.IsGlobal = true
function __S_Global.Start()
  Physics.createBody("1", "Ball")
  Scene.setPosition("Ball", {5, 3, 0})
  Tell("start")
end
function __S_Global.OnTap(name)
  Variable.set("taps", Variable.get("taps", 0) + 1)
  Tell(name, ticks > 3)
end
return __S_Global)";
// Acts only in scene 1. The relative tween lifts the object by one unit within a second, and the
// scene changes after 1.5 seconds. Both are started as coroutines, so neither waits for the other.
const char* const cube = R"(local __S_u_1 = {}
function __S_u_1.OnTapUID(objectUID)
--@<:OnTapUID:>
    --@:<<:0:"u-1":>>
      if Mokura_GetCurrentSceneFileId() == "1" then --@:ifscene:1
        if objectUID == "u-1" then
            Coroutine.start(Tween.positionUID,{"u-1",{0,1,0},1,0,"OutQuad","Relative"})--@:0:
            Coroutine.start(Scene.change,{"scene-2",1.5})--@:1:
        end
    --@:<</:0:"u-1":>>
      end
--@</:OnTapUID:>
end
return __S_u_1)";

class Programs : public ProgramWorld {
 protected:
  // Press and release get a step each, so that they arrive in different frames. The default point
  // lies over the origin as the camera of AddRaycaster() sees it.
  void Tap(Vec2 point = {640, 400}) {
    auto& input = app.Service<Input>();
    input.PostMouseButton(MouseButton::Left, true, point);
    app.Step(0.02f);
    input.PostMouseButton(MouseButton::Left, false, point);
    app.Step(0.02f);
  }
  // The camera looks along positive z from five units before the origin, so objects with a smaller
  // z cover those behind them.
  void AddRaycaster() {
    SceneObject& camera = app.CreateObject("camera");
    camera.SetTag("MainCamera");
    camera.SetLocalPosition({0, 0, -5});
    camera.AddComponent<Camera>();
    app.CreateObject("taps").AddComponent<IMRaycaster>(
        [&](auto& made) { made.interactionMachine = machine; });
  }
};

TEST_F(Programs, LiveFromStartToStop) {
  AddRaycaster();
  SceneObject& object = Add("Cube", "u-1");
  // Lies straight below the place where the global script puts the ball, which falls on it within
  // the two seconds that follow.
  Add("Floor", "u-2", {5, -3, 0}).AddComponent<BoxCollider>();
  std::string started;
  // Appends instead of assigning, so a second start event would show as "pp".
  auto listening =
      Listen<MachineStartEvent>([&](const MachineStartEvent& event) { started += event.ProjectId; });
  CurrentSceneSetEvent shown;
  auto following = Listen<CurrentSceneSetEvent>([&](const CurrentSceneSetEvent& event) { shown = event; });
  Start({{"Main.lua", main}, {"__S_Global.lua", global}, {"__S_u_1.lua", cube}});
  EXPECT_EQ(started, "p");
  EXPECT_EQ(Told(), "\tstart\n");
  app.Run(2);
  EXPECT_EQ(Told(), "\tBall\thits\tFloor\n");

  Tap();
  EXPECT_EQ(Told(), "\ttaps\t1\n\tCube\ttrue\n");
  // At 1.2 seconds the tween of one second is over, but the scene change at 1.5 is still to come.
  // The next half second passes that point.
  app.Run(1.2);
  EXPECT_EQ(object.LocalPosition(), Vec3(0, 1, 0));
  EXPECT_EQ(Told(), "");
  app.Run(0.5);
  EXPECT_EQ(Told(), "\tenter\t2\n\texit\t1\n");
  // Sends the last scene event once more, with no change of scene. The program hears that the
  // scene is entered, but not that one is left.
  Raise(CurrentSceneSetEvent(shown));
  app.Run(0.2);
  EXPECT_EQ(Told(), "\tenter\t2\n") << "shown again; nothing was left";
  machine->OnWebViewMessage("p", {{"text", "hello"}});
  EXPECT_EQ(Told(), "\tmessage\thello\n");

  GoTo(1);
  app.Run(0.5);
  // The first tap has lifted the cube by one, so it goes back under the point that Tap() presses.
  object.SetLocalPosition(Zero);
  Tap();
  app.Run(0.4);
  EXPECT_EQ(Told(), "\tenter\t1\n\texit\t2\n\ttaps\t2\n\tCube\ttrue\n");
  // The second lift is stopped midway. The height kept here must not change after the stop, which
  // shows that running tweens end with the program, as does the ball it created.
  float height = object.LocalPosition().y;
  EXPECT_GT(height, 0.1f);
  machine->StopProgram("p", false);
  Tap();
  GoTo(2);
  app.Run(3);
  EXPECT_EQ(Told(), "");
  EXPECT_EQ(object.LocalPosition().y, height);
  EXPECT_EQ(app.FindObject("Ball"), nullptr);
  EXPECT_EQ(Errors(), "");
}

// In all scenes, as clouds are.
TEST_F(Programs, EndWithASceneWhatTheyBeganInIt) {
  // What a handler began in a scene ends when the user leaves it, even for objects that the next
  // scene has too. What Start() began, here the cloud's tween, belongs to no scene and goes on.
  std::map<std::string, SceneObject*> objects;
  for (const char* name : {"Boat", "Door", "Lamp", "Cloud"}) {
    objects[name] = &Add(name, name);
    for (int scene : {2, 3}) {
      SceneObjectCreationExtension::AddCreationToScene<CreationInstanceDummy>(*objects[name], Scene(scene),
                                                                              *model);
    }
  }
  auto x = [&](const char* name) { return objects[name]->LocalPosition().x; };
  // The boat covers 2 units a second, so after 0.7 and at most 0.2 seconds more it is at 1.8 or
  // less, and the comparison with 2 in OnSceneEnter holds. The tween back to 0 can only win if the
  // one from OnTap has ended.
  Start({{"Main.lua", R"(require 'Mokura'
    function Start()
      Tween.position('Cloud', {8, 0, 0}, 4, 0.5, 'Linear')
    end
    function OnTap(name)
      Tween.position('Boat', {8, 0, 0}, 4, 0, 'Linear')
      Tween.position('Door', {8, 0, 0}, 1, 1)
      Tween.hideUID('Lamp', 1, 0.5)
    end
    function OnSceneEnter(name)
      Tell('enter', name, Scene.getPosition('Boat')[1] < 2)
      Tween.position('Boat', {0, 0, 0}, 0.5)
    end
    function OnSceneExit(name) Tell('exit', name) end)"}});
  EXPECT_EQ(Told(), "") << "the first scene was there before";
  machine->OnTap(objects["Boat"]);
  app.Run(0.7);
  EXPECT_TRUE(model->TweeningCreations.empty()) << "a script's fade doesn't hold up whoever goes on";
  GoTo(2);
  app.Run(0.2);
  EXPECT_EQ(Told(), "\tenter\t2\ttrue\n\texit\t1\n");
  // Long enough for the door's delayed tween and the lamp's fade to finish if they had outlived
  // the scene: each needs two seconds or less from the tap.
  app.Run(2);
  EXPECT_EQ(x("Boat"), 0);
  EXPECT_EQ(x("Door"), 0);
  EXPECT_TRUE(objects["Lamp"]->Child(0)->IsActiveSelf());
  GoTo(2);
  app.Run(3);
  EXPECT_EQ(Told(), "\tenter\t2\ttrue\n") << "shown again; nothing was left";
  // The cloud needs 0.5 seconds of delay and 4 of movement. About 5.9 have passed since the start,
  // across both scene events.
  EXPECT_EQ(x("Cloud"), 8);
}

// Each row is what a tap does at once, and what the user does a second later. The tap also moves the cube,
// after three seconds.
TEST_F(Programs, LeadToAnotherSceneUnlessSomebodyHasGoneElsewhere) {
  SceneObject& object = Add("Cube", "u-1");
  for (int scene : {2, 3}) {
    SceneObjectCreationExtension::AddCreationToScene<CreationInstanceDummy>(object, Scene(scene), *model);
  }
  // One case: script is pasted into OnTap, chosen is the scene the user picks after a second, and
  // entered joins the names that OnSceneEnter gets, in order. It must not be empty, as its last
  // letter is compared with the current scene. isMoved tells whether the delayed tween of the cube
  // still happens.
  struct Row {
    const char* script;
    int chosen;  // 0: nobody does anything
    std::string entered;
    bool isMoved = false;
  };
  // Picking the scene already shown leaves a waiting change alive, hence "12", but ends the cube's
  // tween. Picking another one drops the waiting change, hence "3" alone. Only that one call is
  // dropped: in the row with the loop the user interrupts the change to 1, yet the routine goes on
  // and its second round enters 2 and 1, which makes "2321". Changes by the program itself do not
  // cancel each other, as "231" shows.
  for (auto& [script, chosen, entered, isMoved] : std::vector<Row>{
           {"go('2', 2)", 0, "2", true},
           {"go('2', 2)", 1, "12"},
           {"go('1', 0)", 1, "11"},
           {"go('2', 2)", 3, "3"},
           {"go('2', 2)", 2, "2"},
           {"go('2', 0.5) go('3', 2) go('1', 3)", 0, "231", true},
           {"go('3', 2) go('2', 0.5)", 3, "23"},
           {"Coroutine.start(function() for i = 1, 2 do Scene.change('2', 0.8) Scene.change('1', 0.8) end "
            "end)",
            3, "2321"},
           {"function OnSceneEnter(name) Tell(name) if name == '2' then Scene.change('3', 0) end end go('2', "
            "0)",
            0, "23"},
       }) {
    // The rows share one world, so scene and cube are set back before the next program starts.
    GoTo(1);
    object.SetLocalPosition(Zero);
    Start({{"Main.lua", std::string(R"(require 'Mokura'
      function go(scene, delay) Coroutine.start(Scene.change, {scene, delay}) end
      function OnSceneEnter(name) Tell(name) end
      function OnTap() Tween.position('Cube', {5, 0, 0}, 0.1, 3) )") +
                            script + " end"}});
    // Drops what was told before the tap, so that only the scenes entered after it are compared.
    Told();
    machine->OnTap(&object);
    app.Run(1);
    if (chosen) GoTo(chosen);
    app.Run(3);
    std::string told = Told();
    // Leaves just the names: "\t2\n\t3\n" becomes "23".
    std::erase_if(told, [](char letter) { return letter == '\t' || letter == '\n'; });
    EXPECT_EQ(told, entered) << script << ", " << chosen;
    EXPECT_EQ(object.LocalPosition().x, isMoved ? 5 : 0) << script << ", " << chosen;
    EXPECT_EQ(model->GetProjectScene("p")->currentSceneFileId, entered.substr(entered.size() - 1)) << script;
  }
}

// Loading new scripts does not touch the running program; StartProgram replaces it. Of two starts
// in a row only one may be heard, so "new" comes once, and the old loop must be silent after it.
TEST_F(Programs, StartAnewWithTheirNewScripts) {
  Start({{"Main.lua",
          "function Start() Tell('old') while true do coroutine.yield() Tell('still old') end end"}});
  EXPECT_EQ(Told(), "\told\n");
  Load({{"Main.lua", "function Start() Tell('new') end"}});
  app.Run(0.3);
  EXPECT_NE(Told(), "") << "the old program goes on until the next start";
  machine->StartProgram("p");
  machine->StartProgram("p");
  app.Run(0.5);
  EXPECT_EQ(Told(), "\tnew\n");
}

// Also when both start in the same moment, as on markers.
TEST_F(Programs, RunSideBySideEachInItsOwnScene) {
  std::map<std::string, SceneInfoDataPtr> scenes;
  for (const char* id : {"a", "b"}) {
    auto project = model->GetOrCreateProjectScene(id);
    // Prints the mark itself, because these scripts do not go through Load(), which would add
    // Tell(). Start gets no argument, so name is nil there, while OnSceneEnter gets the scene's
    // alias.
    std::string tell = "print('" + mark + "', _ProjectId, name, Mokura_GetCurrentSceneFileId()) end ";
    project->Scripts = {std::make_shared<PmokLoader::ScriptFile>(
        "Main.lua", "function Start(name) " + tell + "function OnSceneEnter(name) " + tell)};
    machine->LoadProgram(id);
    for (const char* name : {"1", "2"}) {
      auto info = std::make_shared<PmokLoader::SceneInfo>();
      info->sceneAlias = name;
      // File ids carry the project's name, as in "a1" and "b1", so a program that saw the other
      // one's scene would give itself away.
      info->fileId = id + info->sceneAlias;
      auto& scene = scenes[info->fileId];
      scene = std::make_shared<SceneInfoData>(SceneInfoData{id, info, std::make_shared<GameSaveManager>()});
      model->AddScene(id, scene, false);
    }
    model->InitiateScene(scenes[id + std::string("1")]);
  }
  machine->StartProgram("a");
  machine->StartProgram("b");
  app.Run(0.1);
  EXPECT_EQ(Told(), "\ta\tnil\ta1\n\tb\tnil\tb1\n");
  // Only project a changes its scene, so b must stay silent.
  model->SetCurrentScene(scenes["a2"], false);
  app.Run(0.1);
  EXPECT_EQ(Told(), "\ta\t2\ta2\n");
  machine->StopProgram("a", true);
  machine->StopProgram("b", true);
  EXPECT_FALSE(machine->IsMachineRunning());
}

// Five faults in one program, none of which stops the rest. Whole is loaded although Broken does
// not parse, and Start and Loop still run although the main script fails in its last line, since
// they were defined before it.
TEST_F(Programs, SayWhatIsWrongAndGoOn) {
  machine->logInputField = app.CreateObject("log").AddComponent<TextInput>();
  machine->logInputField->lineType = LineType::MultiLineNewLine;
  Start({{"Main.lua",
          "function Start() Tell('start') Coroutine.start(error, {'in a routine'}) end\n"
          "function Loop() local x = nil + 1 end\n"
          "require 'Mokura'\n"
          "Stitcher.LoadModules({'Broken', 'Whole'})\n"
          "error('at the end')"},
         {"Broken.lua", "x = = 1"},
         {"Whole.lua", "Tell('whole')"}});
  app.Run(0.1);
  EXPECT_EQ(Told(), "\twhole\n\tstart\n");
  // The error from Loop comes last in the log, yet the field ends with the one from the routine.
  EXPECT_TRUE(machine->logInputField->Text().ends_with("start\n<color=red>in a routine</color>\n"));
  EXPECT_EQ(Errors(),
            "Broken:1: unexpected symbol near '='\n"
            "Main:5: at the end\n"
            "in a routine\n"
            "from: Loop, param: []=Main:2: attempt to perform arithmetic on a nil value\n");
}

TEST_F(Programs, EndWithAllTheirWorksWhenTheyTakeTooMuchTime) {
  // Set only around Start() and removed at once, so that the limit does not reach the tests that
  // run later in the same process.
  setenv("MOKURA_scriptMilliseconds", "1000", 1);
  Start({{"Main.lua", R"(require 'Mokura'
    function Start() Physics.createBody('1', 'Ball') end
    function Loop() while true do Tell('lives') Wait.seconds(0.1) end end
    function OnWebViewMessage() for i = 1, 10 do Coroutine.start(function() while true do end end) end end)"}});
  unsetenv("MOKURA_scriptMilliseconds");
  EXPECT_TRUE(app.FindObject("Ball"));
  // Starts ten endless routines, yet one error is expected: the first to exceed the limit ends the
  // whole program, with its other routines, its Loop and the ball.
  machine->OnWebViewMessage("p", {});
  // Drops what Loop told while it was still allowed to run.
  Told();
  app.Run(0.5);
  EXPECT_EQ(Told(), "");
  EXPECT_FALSE(app.FindObject("Ball"));
  EXPECT_EQ(Errors(), "Main:4: the program ran for too long without a pause\n");
}

// No routine here is endless, but each go(n) starts n more. Even go(3) makes 3 + 6 + 6 = 15 of
// them, and go(50) would not finish in any useful time, so the limit has to cover them together.
TEST_F(Programs, EndWhenTheirRoutinesMultiply) {
  setenv("MOKURA_scriptMilliseconds", "50", 1);
  Start({{"Main.lua",
          "require 'Mokura' function go(n) for i = 1, n do Coroutine.start(go, {n - 1}) end end go(50)"}});
  unsetenv("MOKURA_scriptMilliseconds");
  EXPECT_NE(Errors().find("ran for too long"), std::string::npos);
}

// Lets a script reach the machine by an operation's name, so that the program is stopped or
// restarted while its own handler is still running.
struct Stopper : Component {
  Ref<InteractionMachine> machine;
  void Stop() { machine->StopProgram("p", true); }
  void Restart() { machine->StartProgram("p"); }
  static void DescribeOperations(OperationTable& table) {
    table.Add("Stop", &Stopper::Stop);
    table.Add("Restart", &Stopper::Restart);
  }
};

// The stop comes in the middle of OnTap. Nothing after it may run: pcall does not catch it, "goes
// on" and "starts more" are not told, OnTapUID is not called, and the routine beside it keeps its
// single line from before. A restart differs only by the second "main" of the fresh program.
TEST_F(Programs, MayStopThemselvesFromATap) {
  SceneObject& object = Add("Cube", "u-1");
  object.AddComponent<Stopper>().machine = machine;
  const Scripts scripts = {{"Main.lua", R"(require 'Mokura' Tell('main')
    function OnTap(name)
      Coroutine.start(function() while true do Tell('beside') coroutine.yield() end end)
      pcall(Scene.sendMessage, name, operation)
      Tell('goes on')
      Coroutine.start(Tell, {'starts more'})
    end
    function OnTapUID() Tell('uid') end)"}};
  Start(scripts);
  // Set from outside after the start, so both halves of the test can use the same scripts.
  machine->FindRunner("p")->scriptHolder->SetGlobal("operation", "Stop");
  machine->OnTap(&object);
  app.Run(0.5);
  EXPECT_EQ(Told(), "\tmain\n\tbeside\n");
  EXPECT_FALSE(machine->IsMachineRunning());

  Start(scripts);
  machine->FindRunner("p")->scriptHolder->SetGlobal("operation", "Restart");
  machine->OnTap(&object);
  app.Run(0.5);
  EXPECT_EQ(Told(), "\tmain\n\tbeside\n\tmain\n");
  EXPECT_EQ(Errors(), "");
}

TEST_F(Programs, HearOfTapsOnWhatIsSeen) {
  AddRaycaster();
  SceneObject& object = Add("Cube", "u-1");
  // Stands between camera and cube, and must let the tap through to the cube.
  SceneObject& hidden = Add("Before it", "u-2", {0, 0, -2});
  hidden.SetTag("hidden");
  hidden.SetLayerRecursively(Layer::TempLayer);
  int taps = 0;
  auto listening = Listen<TapEvent>([&](const TapEvent& event) {
    EXPECT_EQ(&event.Hit, &object);
    ++taps;
  });
  auto& raycaster = *app.FindComponent<IMRaycaster>();
  app.Step(0.02f);
  Tap();
  EXPECT_EQ(taps, 1);
  // Three taps that must not count: one beside the cube, one while its tag is "hidden", and one
  // while the raycaster's layers leave it out.
  Tap({10, 10});
  object.SetTag("hidden");
  Tap();
  object.SetTag("Untagged");
  raycaster.objectLayers = Layer::Mask(Layer::Annotation);
  Tap();
  EXPECT_EQ(taps, 1);

  raycaster.objectLayers = Layer::All;
  auto& input = app.Service<Input>();
  // The first finger lies beside the cube, the second on it. The count is compared again after
  // both are lifted, so the release must not count either.
  input.PostTouch(1, TouchPhase::Began, {10, 10});
  app.Step(0.02f);
  input.PostTouch(2, TouchPhase::Began, {640, 400});
  app.Step(0.02f);
  EXPECT_EQ(taps, 1) << "only the first finger counts";

  input.PostTouch(1, TouchPhase::Ended, {10, 10});
  input.PostTouch(2, TouchPhase::Ended, {640, 400});
  app.Run(0.1);

  input.PostTouch(1, TouchPhase::Began, {640, 400});
  app.Step(0.02f);
  // Fifteen pixels are enough to make a drag, although the finger is still on its way over the
  // same spot and is lifted soon.
  input.PostTouch(1, TouchPhase::Moved, {655, 400});
  app.Step(0.02f);
  input.PostTouch(1, TouchPhase::Ended, {655, 400});
  app.Run(0.1);
  EXPECT_EQ(taps, 1) << "a drag is no tap";
  SceneObject& control = AddCanvas(app.CreateObject("canvas")).Owner();
  AddButton(control, "On top").Frame().Fill();
  app.Step(0.02f);
  Tap();
  EXPECT_EQ(taps, 1) << "a control took it";
  Destroy(control);
  app.Run(0.5);  // or it counts as the second click of a double click
  Tap();
  EXPECT_EQ(taps, 2);

  // Looks the same way as the first camera but stands beyond the cube, which is now behind it.
  auto& other = app.CreateObject("other camera").AddComponent<Camera>();
  other.Owner().SetLocalPosition({0, 0, 5});
  Raise(CameraEvents::ChangeViewCameraEvent(&other, 1));
  Tap();
  EXPECT_EQ(taps, 2) << "looks away from it";
}

// The user taps them, however long that takes and wherever they go meanwhile.
TEST_F(Programs, WhatActsByItselfIsToldOfTapsUnlessItIsEdited) {
  struct Toy final : Component, ITapActions {
    int count = 0;
    void NextAction() override { ++count; }
  };
  // Stands in for the editor, with a switch for its editing state. There is no recorder to return,
  // so a call for one ends the test run.
  struct Editor final : Component, IEditorHub {
    bool isEditing = true;
    bool IsEditing() const override { return isEditing; }
    void DeselectAllObject() override {}
    std::string NextIdCreation() override { return ""; }
    ISceneActivityRecorder& SceneActivities() override { std::abort(); }
  };
  auto& editor = app.CreateObject("editor").AddComponent<Editor>();
  app.Bindings().Bind<IEditorHub>().ToInstance(editor);
  AddRaycaster();
  SceneObject& object = Add("Toy", "u-1");
  object.AddComponent<BoxCollider>();
  auto& toy = object.AddComponent<Toy>();
  SceneObject& note = Instantiate(*app.LoadTemplate("AnnotationPointTemplate"));
  note.SetLayerRecursively(Layer::Annotation);
  note.SetPosition({0, 0, -1});
  int texts = 0;
  auto listening = Listen<AnnotationEvents::ShowAnnotation>([&](auto& event) {
    EXPECT_EQ(&event.annotationPoint->Owner(), &note);
    ++texts;
  });
  app.Step(0.02f);
  // The object lies under the finger only when the touch begins and is far away at the release.
  // The count can reach 1 only if the target is settled at the beginning of the touch.
  auto press = [&] {
    auto& input = app.Service<Input>();
    object.SetPosition(Zero);
    input.PostTouch(1, TouchPhase::Began, {640, 400});
    app.Run(1.5);
    object.SetPosition({20, 0, 0});
    input.PostTouch(1, TouchPhase::Ended, {640, 400});
    app.Run(0.1);
  };
  press();
  EXPECT_EQ(toy.count, 0);
  editor.isEditing = false;
  press();
  EXPECT_EQ(toy.count, 1);
  // Counted over both presses, so the note too is shown for only one of them.
  EXPECT_EQ(texts, 1) << "it lies before the toy";
}

}  // namespace

}  // namespace Mokura::Interactions
