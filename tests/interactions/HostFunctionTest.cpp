/*
 * Runs small Lua scripts against the functions a program gets from the app and compares what they
 * Tell with an expected text. Tables of rows hold most cases: Check hands each row to Run, which
 * builds fresh objects, starts a program, runs the script inside it and cuts out the told text.
 * What scripts can't read for themselves comes back through See. Tests that need a server, project
 * records or widgets set those up first and then use the same Run. The last test holds the tables
 * against the program's globals, so a function that no script tries is noticed.
 */
#include <sstream>

#include "assets/objects/CustomComponentAnimationController.h"
#include "backend/FromApp.h"
#include "backend/Locations.h"
#include "backend/records/RoomDB.h"
#include "core/events/ProjectEvents.h"
#include "core/project/ScriptedViewer.h"
#include "core/state/GameStatic.h"
#include "engine/audio/AudioSource.h"
#include "engine/device/AddressOpener.h"
#include "engine/physics/RigidBody.h"
#include "engine/storage/Files.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Widgets.h"
#include "interactions/CustomInteractionUIVisibility.h"
#include "interactions/ProgramWorld.h"
#include "interactions/host_functions/AppFunctions.h"
#include "interactions/host_functions/InteractionConfig.h"
#include "scene_objects/instances/CreationInstanceVideo.h"

namespace Mokura::Interactions {

namespace {

// Writes down what reaches it.
struct Recorder : Component, IViewModes {
  std::string record;

  // The handlers share the name Take in the table below, and each writes a mark of its own, so the
  // record tells which one was chosen.
  void Take() { record += "nothing "; }
  void TakeText(std::string text) { record += "text:" + text + " "; }
  void TakeNumber(float number) { record += "float:" + NumberText(number) + " "; }
  void TakeWhole(int number) { record += "int:" + std::to_string(number) + " "; }
  void TakeFlag(bool flag) { record += flag ? "true " : "false "; }
  void TakeTexts(std::vector<std::string> texts) {
    for (auto& text : texts) record += "'" + text + "' ";
  }
  void TakeNumbers(std::vector<double> numbers) {
    for (double number : numbers) record += NumberText(number) + " ";
  }
  void Switch3DMode() override { record += "3D "; }
  void SwitchARMode() override { record += "AR "; }
  // The whole-number handler is added before the float one, yet a 3 sent as 'int' has to arrive as
  // float:3, so the order of adding must not decide. TakeWhole is also there under its own name,
  // where no float handler competes, and a 7 arrives as int:7.
  static void DescribeOperations(OperationTable& table) {
    table.Add("Take", &Recorder::Take);
    table.Add("Take", &Recorder::TakeText);
    table.Add("Take", &Recorder::TakeWhole);
    table.Add("Take", &Recorder::TakeNumber);
    table.Add("Take", &Recorder::TakeFlag);
    table.Add("Take", &Recorder::TakeTexts);
    table.Add("Take", &Recorder::TakeNumbers);
    table.Add("TakeWhole", &Recorder::TakeWhole);
  }
};

// Each row is a script of its own, in a world with the objects "Cube" (u-cube) at (1, 2, 3) and "Other"
// (u-other) at the origin. P is the project's id, V makes a text of a vector, See tells what scripts can't
// find out.
struct Row {
  // The second text is what Run returns. Values of one Tell are parted by tabs, and a further Tell
  // begins after a newline and a tab, so telling a and then b is expected as a, newline, tab, b.
  const char *script, *told;
};

class HostFunctions : public ProgramWorld {
 protected:
  HostFunctions() {
    SceneObject& camera = app.CreateObject("camera");
    camera.SetTag("MainCamera");
    camera.SetLocalPosition({0, 0, -10});
    // Scripts read this turn back as 270, not as -90.
    camera.SetLocalEulerAngles({0, -90, 0});
    camera.AddComponent<Camera>();
    app.RegisterScene("WebInterface", [this](AppScene&) { ++homeScreens; });
    // Kept across scenes and no part of the project, so scripts must find neither this object nor
    // its child by raw name.
    SceneObject& kept = app.CreateObject("home page");
    app.CreateObject("button", &kept);
    app.KeepAcrossScenes(kept);
  }

  // Replaces the objects of the row before, so a script finds Cube at (1, 2, 3) again after
  // another has moved it. Other gets no RigidBody here, and a row uses that to see how
  // SetKinematic answers without one.
  void MakeObjects() {
    for (auto& object : objects) Destroy(*object);
    SceneObject &cube = Add("Cube", "u-cube", {1, 2, 3}), &other = Add("Other", "u-other");
    objects = {cube, other};
    cube.AddComponent<RigidBody>().isKinematic = true;
    cube.AddComponent<BoxCollider>();
    cube.AddComponent<Recorder>();

    auto clip = std::make_shared<AnimationClip>();
    clip->name = "Jump";
    // Long enough that the clip is still playing when a script looks at it a few frames after the
    // start.
    clip->length = 10;
    cube.Child(0)->AddComponent<ClipPlayer>().AddClip(clip);
    AnimationData animations;
    // Scripts ask for "default", while the player knows the clip as "Jump", so the rows also test
    // this translation.
    animations.list = {{"default", "Jump"}};
    cube.AddComponent<CustomComponentAnimationController>().SetAnimationData(animations);
    // Gives the new components a frame before a script uses them.
    app.Step(0.02f);
  }

  // Scripts call this as See('body') and the like. A word it doesn't know gives an empty text, not
  // an error. Cube and its RigidBody have to exist whatever is asked, as both are fetched first.
  std::string See(std::string_view what) {
    std::ostringstream seen;
    SceneObject& cube = *objects[0];
    auto& body = *cube.GetComponent<RigidBody>();
    // One digit per axis in the order x, y, z: a freeze of y alone reads 010.
    auto axes = [](FrozenAxes axes) {
      return std::to_string(axes.x) + std::to_string(axes.y) + std::to_string(axes.z);
    };
    // Shows the child's layer as well, since setting the layer has to reach down to it.
    if (what == "layer") seen << cube.GetLayer() << " " << cube.Child(0)->GetLayer();
    if (what == "body")
      seen << body.isKinematic << " " << axes(body.freezePosition) << " " << axes(body.freezeRotation);
    if (what == "collider") seen << cube.GetComponent<Collider>()->IsEnabled();
    // Empties the record while reading it, so the next look shows newer entries alone.
    if (what == "record") seen << std::exchange(cube.GetComponent<Recorder>()->record, "");
    // Needs at least one opened address. The list lives in the app and goes on from row to row,
    // which the row with the refused addresses relies on: it still sees the address of the row
    // before.
    if (what == "opened") seen << app.Service<AddressOpener>().Opened().back();
    if (what == "look") seen << cube.Child(0)->IsActiveSelf();
    if (what == "errors") seen << Errors();
    // Tells whether it plays, the wrap mode as a number and the speed: "1 4 1" is a clip playing
    // in mode 4 at speed 1.
    if (what == "animation") {
      auto& player = *cube.Child(0)->GetComponent<ClipPlayer>();
      seen << player.IsPlaying() << " " << int(player.wrapMode) << " " << player.Find("Jump")->speed;
    }
    if (what == "sounds") {
      // Lists just the sources that play, so silence gives an empty text. Scripts use that to wait
      // for a download: they wait until the text isn't empty.
      for (auto* source : app.FindComponents<AudioSource>()) {
        if (source->IsPlaying()) seen << source->volume << (source->loops ? " loop " : " once ");
      }
    }
    return seen.str();
  }

  // Writes the record and the file that make "p" a project on this computer. With the defaults it
  // has no owner and wasn't fetched, which counts as the user's own. ASSERT_TRUE leaves this
  // function alone when a write fails, not the test, and needs it to return void.
  void MakeOwn(const std::string& owner = "", bool isFetched = false) {
    RoomDB record("p");
    record.HostID = owner;
    record.Sync = isFetched;
    const Locations& places = Locations::Instance();
    ASSERT_TRUE(Files::Write(*places.ProjectRecord("p"), ToJson(record)));
    ASSERT_TRUE(Files::Write(*places.ProjectFile("p"), "a project"));
  }

  // With a program of its own.
  std::string Run(const std::string& script) {
    // Makes the script's world first, then a program whose Do runs the script. Do loads it under
    // the name "script", so errors begin with script:1: in the rows. It tells a problem instead of
    // raising it and tells "done" in either case, which is the sign waited for below.
    MakeObjects();
    Start({{"Main.lua", R"(require 'Mokura' P = _ProjectId
      function V(vector) return vector and string.format('%g %g %g', table.unpack(vector)) end
      function Do(script)
        local ok, problem = pcall(function() assert(load(script, '=script'))() end)
        if not ok then Tell(problem) end
        Tell('done')
      end)"}});
    auto& program = *machine->FindRunner("p")->scriptHolder;
    // See and Web have to be set before the routine starts, as scripts use both as globals.
    program.SetFunction("See", ToLuaFunction(*this, &HostFunctions::See));
    program.SetGlobal("Web", server.At("/"));
    // The script goes in as an argument and not as part of the source, so its quotes need no
    // escaping.
    machine->RunRoutine("p", program.GetGlobal("Do"), {script});
    const std::string end = "\tdone\n";
    // A script that doesn't get to "done" in time fails its row with what it has told up to then.
    if (!RunUntil([&] { return told.ends_with(end); })) return "doesn't end: " + Told();
    std::string result = Told();
    // Cuts off the closing line, then the first tab and the last newline. Telling 5 leaves tab, 5,
    // newline, of which substr(1, 3 - 2) keeps the 5. A script that told nothing leaves an empty
    // text, on which substr(1) would throw.
    result.resize(result.size() - end.size());
    return result.empty() ? "" : result.substr(1, result.size() - 2);
  }
  void Check(const std::vector<Row>& rows) {
    // The rows run in order in one app, and the script is printed with a mismatch to show which
    // row failed. Rows that expect an error text read it themselves with See('errors'), so none
    // may be left at the end.
    for (auto& [script, result] : rows) EXPECT_EQ(Run(script), result) << script;
    EXPECT_EQ(Errors(), "");
  }

  // Cube comes first, then Other; See relies on this.
  std::vector<Ref<SceneObject>> objects;
  int homeScreens = 0;
};

// Unknown names get an answer, not an error: finding gives nil, and destroying or duplicating
// gives -1, as does duplicating to a name already taken. The position of an unknown object is 0 0
// 0, but with the unknown project 'q' it is nil. A table of two numbers does raise an error.
// Directions can be checked by hand: z is forward, so seen from the origin a Cube at (5, 0, 0)
// lies at a yaw of 90 and a camera at (0, 0, -10) at 180.
const std::vector<Row> objectFunctions = {
    {"Tell(Mokura_FindObject(P, 'Cube'), Mokura_FindObject(P, 'Nobody'), Mokura_FindObject('q', 'Cube'))",
     "Cube\tnil\tnil"},
    {"Tell(Mokura_FindObjectUID(P, 'u-cube'), Mokura_FindObjectUID(P, 'Cube'))", "u-cube\tnil"},
    {"Tell(Mokura_FindObjectRawName(P, 'object of Cube/looks'), Mokura_FindObjectRawName(P, 'Cube'))",
     "object of Cube/looks\tnil"},
    {"Tell(Mokura_FindObjectRawName(P, 'home page'), Mokura_FindObjectRawName(P, 'home page/button'))",
     "nil\tnil"},
    {"Tell(Mokura_Duplicate(P, 'Cube', 'Copy') > 0, Mokura_Duplicate(P, 'Cube', 'Copy'), Mokura_Duplicate(P, "
     "'No', ''))"
     "Tell(V(Mokura_GetObjectPosition(P, 'Copy')))",
     "true\t-1\t-1\n\t1 2 3"},
    {"Tell(Mokura_Destroy(P, 'Cube'), Mokura_FindObject(P, 'Cube'), Mokura_Destroy(P, 'Cube'))",
     "0\tnil\t-1"},
    {"Mokura_SetObjectPosition(P, 'Cube', {4, 5, 6}) Tell(V(Mokura_GetObjectPosition(P, 'Cube')))", "4 5 6"},
    {"Tell(V(Mokura_GetObjectPosition(P, 'Nobody')), Mokura_GetObjectPosition('q', 'Cube'))", "0 0 0\tnil"},
    {"Tell(Mokura_SetObjectPosition(P, 'Cube', {4, 5}))",
     "script:1: bad argument #3 to 'Mokura_SetObjectPosition' (a table of three numbers expected)"},
    {"Mokura_SetObjectGlobalPosition(P, 'Cube', {7, 8, 9}) Tell(V(Mokura_GetObjectPosition(P, 'Cube')))",
     "7 8 9"},
    {"Mokura_SetObjectRotation(P, 'Cube', {0, -90, 0}) Tell(V(Mokura_GetObjectRotation(P, 'Cube')))",
     "0 270 0"},
    {"Mokura_SetObjectScale(P, 'Cube', {2, 3, 4}) Tell(V(Mokura_GetObjectScale(P, 'Cube')))", "2 3 4"},
    {"Mokura_SetObjectPositionRaw(P, 'camera', {1, 1, 1}) Tell(V(Mokura_GetObjectPositionRaw(P, 'camera')))",
     "1 1 1"},
    {"Mokura_SetObjectRotationRaw(P, 'object of Cube', {0, 45, 0}) Tell(V(Mokura_GetObjectRotationRaw(P, "
     "'object of Cube')))",
     "0 45 0"},
    {"Mokura_SetObjectScaleRaw(P, 'object of Cube', {1, 2, 1}) Tell(V(Mokura_GetObjectScaleRaw(P, 'object of "
     "Cube')))",
     "1 2 1"},
    {"Mokura_SetObjectPosition(P, 'Cube', {5, 0, 0}) Mokura_LookAt(P, 'Other', 'Cube')"
     "Tell(V(Mokura_GetObjectRotation(P, 'Other')))",
     "0 90 0"},
    {"Mokura_SetObjectPositionRaw(P, 'camera', {0, 0, -10}) Mokura_LookAtCam(P, 'Other')"
     "Tell(V(Mokura_GetObjectRotation(P, 'Other')))",
     "0 180 0"},
    {"Mokura_SetLayer(P, 'Cube', 'Annotation') Tell(See('layer'))", "16 16"},
    {"Tell(Mokura_SetKinematic(P, 'Cube', false), Mokura_SetKinematic(P, 'Other', true), See('body'))",
     "0\t1\t0 000 000"},
    {"Tell(Mokura_SetColliderConstraint(P, 'Cube', true, true, true, true, true, true), See('body'))"
     "Tell(Mokura_SetColliderConstraint(P, 'Cube', false, true), See('body'))",
     "0\t1 111 111\n\t0\t1 010 000"},
    {"Tell(Mokura_EnableCollider(P, 'Cube', false), Mokura_EnableCollider(P, 'Other', false), "
     "See('collider'))",
     "0\t0\t0"},
    {"Tell(Mokura_CreateBody(P, '1', 'Body'), Mokura_CreateBody(P, '1', 'Body'), Mokura_SetKinematic(P, "
     "'Body', true))",
     "Body\tnil\t0"},
};

TEST_F(HostFunctions, ForObjects) { Check(objectFunctions); }

// Relative motions add up, while a new absolute one or setting the position drops what runs.
// Moving x by 4 in 0.8 s and y by 4 in 0.2 s from (1, 2, 3) gives (3, 6, 3) after 0.4 s and (5, 6,
// 3) at the end. The word has to be 'Relative' or a 1; with 'relative' Cube ends at 0 1 0. Full
// turns are kept, but 270 goes the short way, as -90: after 0.2 s a turn of 3600 in 20 s has made
// 36 and the other -45, together -9, read as 351.
const std::vector<Row> tweenFunctions = {
    {"Mokura_TweenPosition(P, 'Cube', {0, 1, 0}, 0.5, 0, 'OutQuad', 'Relative') Wait.seconds(0.6)"
     "Tell(V(Mokura_GetObjectPosition(P, 'Cube')))",
     "1 3 3"},
    {"Mokura_TweenPositionUID(P, 'u-cube', {0, 1, 0}, 0.5, 0.5, 'Linear', 'relative') Wait.seconds(0.4)"
     "Tell(V(Mokura_GetObjectPosition(P, 'Cube'))) Wait.seconds(0.7) Tell(V(Mokura_GetObjectPosition(P, "
     "'Cube')))",
     "1 2 3\n\t0 1 0"},
    {"Mokura_SetObjectRotation(P, 'Cube', {0, 300, 0})"
     "Mokura_TweenRotationUID(P, 'u-cube', {0, 90, 0}, 1, 0, 'Linear', 'Relative') Wait.seconds(0.5)"
     "local y = Mokura_GetObjectRotation(P, 'Cube')[2] Wait.seconds(0.6)"
     "Tell(y > 340 and y < 350, string.format('%.2f', Mokura_GetObjectRotation(P, 'Cube')[2]))",
     "true\t30.00"},
    {"Mokura_TweenRotation(P, 'Cube', {0, -360, 0}, 1, 0, 'Linear', 'Relative') Wait.seconds(0.25)"
     "local y = Mokura_GetObjectRotation(P, 'Cube')[2] Wait.seconds(0.85)"
     "Tell(y > 255 and y < 285, string.format('%.2f', Mokura_GetObjectRotation(P, 'Cube')[2] % 360))",
     "true\t0.00"},
    {"Mokura_TweenRotation(P, 'Cube', {0, 90, 0}, 0.1) Wait.seconds(0.2)"
     "Tell(string.format('%.2f', Mokura_GetObjectRotation(P, 'Cube')[2]))",
     "90.00"},
    {"for i = 1, 3 do Mokura_TweenRotation(P, 'Cube', {90, 0, 0}, 0.1, 0, 'Linear', 'Relative') "
     "Wait.seconds(0.2) end Tell(V(Mokura_GetObjectRotation(P, 'Cube')))",
     "270 0 0"},
    {"for i = 1, 4 do Mokura_TweenRotation(P, 'Cube', {0, 90, 0}, 1, 0, 'Linear', 'Relative') "
     "Wait.seconds(0.2) end local y = Mokura_GetObjectRotation(P, 'Cube')[2] Wait.seconds(0.5)"
     "Tell(Mokura_GetObjectRotation(P, 'Cube')[2] > y + 90) Wait.seconds(0.5)"
     "Tell(string.format('%.2f', Mokura_GetObjectRotation(P, 'Cube')[2] % 360))",
     "true\n\t0.00"},
    {"Mokura_TweenPosition(P, 'Cube', {0, 9, 0}, 0.5, 0, 'Linear') Wait.seconds(0.2)"
     "Mokura_TweenPositionUID(P, 'u-cube', {0, 0, 0}, 0.1, 0, 'Linear') Wait.seconds(0.5)"
     "Tell(V(Mokura_GetObjectPosition(P, 'Cube')))",
     "0 0 0"},
    {"Mokura_TweenPosition(P, 'Cube', {4, 0, 0}, 0.8, 0, 'Linear', 'Relative')"
     "Mokura_TweenPosition(P, 'Cube', {0, 4, 0}, 0.2, 0, 'Linear', 'Relative')"
     "Mokura_TweenScale(P, 'Cube', {2, 2, 2}, 0.2) Wait.seconds(0.42)"
     "Tell(V(Mokura_GetObjectPosition(P, 'Cube')), V(Mokura_GetObjectScale(P, 'Cube')))"
     "Wait.seconds(0.5) Tell(V(Mokura_GetObjectPosition(P, 'Cube')))",
     "3 6 3\t2 2 2\n\t5 6 3"},
    {"Mokura_TweenPosition(P, 'Cube', {0, 0, 9}, 0.2, 0, 'Linear', 'Relative')"
     "Mokura_TweenPosition(P, 'Cube', {0, 0, 0}, 0)"
     "Mokura_TweenPosition(P, 'Cube', {4, 0, 0}, 0.8, 0, 'Linear')"
     "Mokura_TweenPosition(P, 'Cube', {0, 4, 0}, 0.2, 0, 'Linear', 'Relative') Wait.seconds(0.42)"
     "Tell(V(Mokura_GetObjectPosition(P, 'Cube'))) Wait.seconds(0.5)"
     "Tell(V(Mokura_GetObjectPosition(P, 'Cube')))",
     "2 4 0\n\t4 4 0"},
    {"for i = 1, 2 do Mokura_SetObjectPosition(P, 'Cube', {0, 0, 0})"
     "Mokura_TweenPosition(P, 'Cube', {0, 4, 0}, 0.4, 0, 'Linear', 'Relative') Wait.seconds(0.2) end"
     " Wait.seconds(0.4) Tell(V(Mokura_GetObjectPosition(P, 'Cube')))",
     "0 4 0"},
    {"for i = 1, 99 do Mokura_TweenPosition(P, 'Cube', {0, 0.1, 0}, 0.1, 0, 'OutQuad', 'Relative')"
     "Mokura_TweenPosition(P, 'Cube', {0, -0.1, 0}, 0.2, 0.03, 'OutQuad', 'Relative') Wait.seconds(0.1) end"
     " Wait.seconds(0.3) Tell(Mokura_GetObjectPosition(P, 'Cube')[2] - 2)",
     "0"},
    {"Mokura_Duplicate(P, 'Cube', 'Copy')"
     "for i = 0, 50 do Mokura_TweenPosition(P, 'Copy', {0, 1, 0}, 1, i / 50, 'Linear', 'Relative') end"
     " Wait.seconds(0.5) Mokura_SetObjectPosition(P, 'Copy', {0, 0, 0}) Mokura_Destroy(P, 'Copy')"
     "Wait.seconds(0.1) Tell('it goes on')",
     "it goes on"},
    {"Update.add(function() Mokura_TweenPosition(P, 'Cube', {4, 2, 3}, 0.3) end) Wait.seconds(2)"
     "Tell(V(Mokura_GetObjectPosition(P, 'Cube')))",
     "4 2 3"},
    {"Mokura_TweenRotation(P, 'Cube', {0, 3600, 0}, 20, 0, 'Linear', 'Relative')"
     "Mokura_TweenRotation(P, 'Cube', {0, 270, 0}, 0.4, 0, 'Linear', 'Relative') Wait.seconds(0.22)"
     "local y = Mokura_GetObjectRotation(P, 'Cube')[2] Wait.seconds(0.8)"
     "Tell(string.format('%.0f %.0f', y, Mokura_GetObjectRotation(P, 'Cube')[2]))",
     "351 90"},
    {"Mokura_TweenRotation(P, 'Cube', {90, 90, 0}, 0.4, 0, 'Linear', 'Relative') Wait.seconds(0.22)"
     "local function See() Tell(string.format('%.0f %.0f %.0f', table.unpack("
     "Mokura_GetObjectRotation(P, 'Cube')))) end See()"
     "Mokura_TweenRotation(P, 'Cube', {0, 0, 90}, 0.4, 0, 'Linear', 'Relative') Wait.seconds(0.5) See()",
     "42 27 333\n\t90 0 0"},
    {"Mokura_TweenScale(P, 'Cube', {2, 2, 2}, 0.1, 0, 'no such ease', 1) Wait.seconds(0.2)"
     "Tell(V(Mokura_GetObjectScale(P, 'Cube')))",
     "3 3 3"},
    {"Mokura_TweenScaleUID(P, 'u-cube', {2, 2, 2}, 0.1) Wait.seconds(0.3) Tell(V(Mokura_GetObjectScale(P, "
     "'Cube')))",
     "2 2 2"},
    {"Mokura_TweenHideUID(P, 'u-cube', 0.1, 0, 'Linear') Wait.seconds(0.2) Tell(See('look'))"
     "Mokura_TweenShowUID(P, 'u-cube', 0.1, 0, 'Linear') Wait.seconds(0.2) Tell(See('look'))",
     "0\n\t1"},
    {"Tell(Mokura_TweenPosition(P, 'Cube', {0, 1}, 1), See('errors'))",
     "0\tno motion of Cube: a table of three numbers expected\n"},
    {"Mokura_StartCoroutine(P, function(a, b) Tell(a, b) coroutine.yield() Tell(b) end, {1, 'x'}) "
     "coroutine.yield()",
     "1\tx\n\tx"},
    {"local leaps = {} for i = 1, 29 do leaps[2^i] = 1 end leaps[1] = 1 Mokura_StartCoroutine(P, Tell, "
     "leaps)",
     "script:1: a list of 536870912 entries; 250 are the most"},
    {"local count = 0 local function add() count = count + 1 end Update.add(add) Wait.frames(2)"
     "Update.remove(add) Update.add(add) count = 0 Wait.frames(3) Tell(count)",
     "3"},
    {"Tell(Mokura_StartCoroutine(P, nil), Mokura_StartCoroutine(P, 'text'), See('errors'))",
     "0\t0\tattempt to call a string value\n"},
};

// Many rows wait a little longer than the motion lasts, as time goes in whole frames and a look at
// the exact end could come a frame early.
TEST_F(HostFunctions, ForMotion) { Check(tweenFunctions); }

// The order matters in places: the first row ends by going back to scene 1, and the row with
// refused addresses expects the one opened by the row before it. A scene that can't be found
// leaves the current one. The two animation functions read the mode differently: 'Ping Pong' means
// mode 4 to the UID one and 0 to the other, which takes 'pingpong'. The loops to 1e9 end because a
// limit raises an error, not because they get there.
const std::vector<Row> appFunctions = {
    {"for _, target in ipairs{'scene-2', 'scene-x', 'nowhere', '0', 1, '3', 'scene-9'} do"
     "  Mokura_ChangeScene(P, target) Tell(Mokura_GetCurrentSceneAlias(P), Mokura_GetCurrentSceneFileId()) "
     "end"
     "  Mokura_ChangeScene(P, '1')",
     "2\t2\n\t2\t2\n\t2\t2\n\t1\t1\n\t1\t1\n\t3\t3\n\t3\t3"},
    {"Mokura_PlayAnimation(P, 'Cube', 'default', 'Ping Pong', 2) coroutine.yield() coroutine.yield() "
     "Tell(See('animation'))",
     "1 0 2"},
    {"Mokura_PlayAnimationUID(P, 'u-cube', 'default', 'Ping Pong', 1) coroutine.yield() coroutine.yield()"
     "Tell(See('animation'))",
     "1 4 1"},
    {"for _, mode in ipairs{'Loop', 'pingpong', 'CLAMP', 8, 'other'} do"
     "  Mokura_PlayAnimation(P, 'Cube', 'default', mode, 1) Wait.frames(2) Tell(See('animation')) end",
     "1 2 1\n\t1 4 1\n\t1 1 1\n\t1 8 1\n\t1 0 1"},
    {"Tell(V(Mokura_GetCameraPosition()), V(Mokura_GetCameraRotation()))", "0 0 -10\t0 270 0"},
    {"Mokura_SetObjectRotationRaw(P, 'camera', {0, 0, 0})"
     "Tell(V(Mokura_GetCameraDirection('Forward')), V(Mokura_GetCameraDirection('up')), "
     "V(Mokura_GetCameraDirection('')))"
     "Tell(V(Mokura_ViewportToWorldPoint({0.5, 0.5, 4})))",
     "0 0 1\t0 1 0\t0 0 0\n\t0 0 -6"},
    {"Tell(Mokura_VectorDot({1, 2, 3}, {4, 5, 6}), V(Mokura_VectorAdd({1, 2, 3}, {4, 5, 6})))", "32\t5 7 9"},
    {"for _, value in ipairs{'a', 2.5, true, {}} do OnVariableChanged = Tell Mokura_VariableChanged(P, 'x', "
     "value == true) end",
     "x\tfalse\n\tx\tfalse\n\tx\ttrue\n\tx\tfalse"},
    {"local function send(...) Mokura_SendMessage(P, 'Cube', 'Take', ...) end "
     "send(nil, 'int') send(3, 'int') send('4.5', 'Number') send(5, 'string') send({}, 'bool') send(false, "
     "'bool') "
     "send({'a', 1}, 'stringList') send({1, 'b'}, 'numberlist') send(1, 'unknown') Tell(See('record'))",
     "nothing float:3 float:4.5 text:5 true false 'a' '1' 1 0 "},
    {"Mokura_SendMessageRaw(P, 'object of Cube', 'TakeWhole', 7, 'number') Tell(See('record'))", "int:7 "},
    {"Mokura_SwitchViewMode('AR') Mokura_SwitchViewMode('3d') Mokura_SwitchViewMode('vr') "
     "Tell(See('record'))",
     "AR 3D "},
    {"Mokura_OpenURL('https://example.org/a?b=c&d') Tell(See('opened'))", "https://example.org/a?b=c&d"},
    {"Mokura_OpenURL('file:///etc/passwd') Mokura_OpenURL('/bin/sh') Tell(See('opened'), #See('errors') > 0)",
     "https://example.org/a?b=c&d\ttrue"},
    {"local open = 2 local function answer(...) Tell(...) open = open - 1 end Mokura_GetURL(Web .. 'text', "
     "answer)"
     "Wait.untilTrue(function() return open == 1 end) Mokura_PostURL(Web .. 'post', '{}', answer)"
     "Wait.untilTrue(function() return open == 0 end)",
     "200\thello\n\t200\tapplication/json {}"},
    {"local status Mokura_GetURL('file:///etc/passwd', function(s) status = s end)"
     "Wait.untilTrue(function() return status end) Tell(status)",
     "0"},
    {"local status, text Mokura_GetURL(Web .. 'long', function(...) status, text = ... end)"
     "Wait.untilTrue(function() return status end) Tell(status, text)",
     "0\tthe reply is too large"},
    {"local name Mokura_DownloadExternalAudio('a', Web .. 'a.wav', function(n) name = n end)"
     "Wait.untilTrue(function() return name end) Tell(name, See('sounds'))"
     "Mokura_PlayExternalAudio('a', true) Tell(See('sounds')) Mokura_StopExternalAudio('a') "
     "Tell(See('sounds'))",
     "a\t\n\t1 loop \n\t"},
    {"Mokura_DownloadAndPlayExternalAudio('b', Web .. 'b.wav') Wait.untilTrue(function() return "
     "See('sounds') ~= '' end)"
     "Tell(See('sounds')) Mokura_StopAllExternalAudio() Tell(See('sounds'))",
     "1 once \n\t"},
    {"Mokura_DownloadAndPlayWithPropAudio('c', Web .. 'c.wav', 50, 0, true)"
     "Wait.untilTrue(function() return See('sounds') ~= '' end) Tell(See('sounds')) "
     "Mokura_StopAllExternalAudio()",
     "0.5 loop "},
    {"local name, part Mokura_DownloadCachedExternalAudio(P, 'd', Web .. 'd.wav', 3, function(n) name = n "
     "end,"
     "  function(n, now, all) part = n .. all end)"
     "Wait.untilTrue(function() return name end) Tell(name, See('sounds'))",
     "d\t"},
    {"Mokura_VideoControlUID(P, 'u-video', 'Play', 1.9) Wait.seconds(0.9) Tell(See('errors')) "
     "Wait.seconds(0.2)"
     "Tell(See('errors'))",
     "\n\tYouTube player component not found in this object\n"},
    {"for i = 1, 1e9 do Mokura_Duplicate(P, 'Other', '') end",
     "script:1: the program has made too many objects"},
    {"for i = 1, 301 do Mokura_CreateBody(P, '1', 'body' .. i) end",
     "script:1: the program has made too many objects"},
    {"for i = 1, 1e9 do Mokura_OpenURL('https://example.org') end",
     "script:1: too many addresses to open in a short time"},
    {"for i = 1, 1e9 do Mokura_GetURL(Web .. 'text') end", "script:1: too many requests are on their way"},
};

TEST_F(HostFunctions, ForTheApp) {
  server.Get("/text", [](auto&, auto& response) { response.set_content("hello", "text/plain"); });
  // 11 << 20 is 11534336 bytes, more than a reply may have, so the script gets status 0 and the
  // reason in place of the text.
  server.Get("/long",
             [](auto&, auto& response) { response.set_content(std::string(11 << 20, ' '), "text/plain"); });
  // Sends back the content type and the body, so the row sees what was posted: application/json
  // {}.
  server.Post("/post", [](auto& request, auto& response) {
    response.set_content(request.get_header_value("Content-Type") + " " + request.body, "text/plain");
  });
  for (const char* name : {"a.wav", "b.wav", "c.wav", "d.wav"}) MakeSound(name);
  // Gets no player here, so the play command ends in an error, which shows when it ran. The delay
  // of 1.9 counts as 1 s: after 0.9 s there is no error yet, and another 0.2 s later there is.
  SceneObject& video = Add("Video", "u-video");
  video.AddComponent<CreationInstanceVideo>();
  // Without a record the program may not reach the server on this computer, as the next test
  // shows, and the rows that use Web would get status 0.
  MakeOwn();
  Check(appFunctions);
}

TEST_F(HostFunctions, ReachThisComputerForTheUsersOwnProjectsOnly) {
  server.Get("/text", [](auto&, auto& response) { response.set_content("hello", "text/plain"); });
  // Gives the status as a text: 200 when the request went through, 0 when it was refused.
  auto ask = [this] {
    return Run(
        "local status Mokura_GetURL(Web .. 'text', function(s) status = s end)"
        "Wait.untilTrue(function() return status end) Tell(status)");
  };
  // Has to come before the first MakeOwn, which writes the record that the answer depends on.
  EXPECT_EQ(ask(), "0") << "nothing is known of the project";
  GameStatic::UserID = "ann";
  app.Service<SiteKey>().hasAccount = [](auto& id) { return id == "ann" || id == "ben"; };
  // Owner, whether the project was fetched, expected status. "ann" is the user, so hers is allowed
  // even when fetched. "ben" has another account, so his is refused. "cem" has none, and such a
  // project is allowed unless it was fetched.
  const std::tuple<const char*, bool, const char*> records[] = {
      {"ann", false, "200"}, {"ben", false, "0"},
      {"", false, "200"},    {"cem", false, "200"},  // was copied before there were accounts
      {"cem", true, "0"},    {"ann", true, "200"}};
  for (auto& [owner, isFetched, status] : records) {
    // Overwrites the record of the round before, and asking starts a new program, so each round is
    // judged by its own record.
    MakeOwn(owner, isFetched);
    EXPECT_EQ(ask(), status) << owner << isFetched;
  }
  // UserID is static and outlives the fixture, so without this the next test would start with a
  // user.
  GameStatic::UserID.clear();
}

TEST_F(HostFunctions, ForTheScreenAround) {
  SceneObject& controls = app.CreateObject("controls");
  auto& group = controls.AddComponent<CanvasGroup>();
  // The null among the targets must be passed over without keeping the controls from being hidden.
  app.CreateObject("hides").AddComponent<CustomInteractionUIVisibility>().targetObjects = {controls, nullptr};
  EXPECT_EQ(Run("Mokura_SetUIVisible(false)"), "");
  EXPECT_EQ(group.alpha, 0);
  EXPECT_FALSE(group.interactable);
  EXPECT_EQ(Run("Mokura_SetUIVisible(true)"), "");
  EXPECT_EQ(group.alpha, 1);
  Button& button = AddButton(controls, "Share");
  int clicks = 0;
  button.Clicked.Subscribe(button, [&] { ++clicks; });
  // The script looks the button up by this name.
  button.Owner().SetName("Share");
  // The answer is 0 though no click happens, so it proves nothing by itself and the clicks are
  // counted.
  EXPECT_EQ(Run("Tell(Mokura_SendMessageRaw(P, 'Share', 'Click'))"), "0");
  EXPECT_EQ(clicks, 0) << "only people press buttons";
  // A Recorder on Cube takes this message, but on an element of a canvas outside the project it
  // must stay empty, even though the answer is 0 again.
  auto& panel = AddElement(AddCanvas(app.CreateObject("Screen")), "Photos").Owner().AddComponent<Recorder>();
  EXPECT_EQ(Run("Tell(Mokura_SendMessageRaw(P, 'Screen/Photos', 'Take'))"), "0");
  EXPECT_EQ(panel.record, "") << "the screen is theirs";
  // Nine calls in one go must open the home screen once. What the script tells is not compared
  // here, and the step lets the change of scene take place.
  Run("for i = 1, 9 do Mokura_ExitViewer() end");
  app.Step(0.02f);
  EXPECT_EQ(app.ActiveScene().Name(), "WebInterface");
  EXPECT_EQ(homeScreens, 1);
}

TEST_F(HostFunctions, AreAllThereAndAllTried) {
  // These two aren't in the tables, as ForTheScreenAround tries them.
  std::string tried = "Mokura_SetUIVisible( Mokura_ExitViewer( ";
  for (auto* rows : {&objectFunctions, &tweenFunctions, &appFunctions}) {
    for (auto& row : *rows) tried += row.script;
  }
  // The names come back parted by newlines and tabs, which >> skips as white space.
  std::istringstream names(Run("for name in pairs(_G) do if name:find('^Mokura_') then Tell(name) end end"));
  int count = 0;
  // The bracket makes the name match up to its end: a row that calls Mokura_TweenPositionUID
  // doesn't count for Mokura_TweenPosition.
  for (std::string name; names >> name; ++count) EXPECT_NE(tried.find(name + "("), std::string::npos) << name;
  // Has to be changed with each function added or removed. It also catches an empty list, with
  // which the loop above would check nothing.
  EXPECT_EQ(count, 62);

  EXPECT_TRUE(InteractionConfig::GetInteraction<SendMessageRaw>());
  // The cast looks at the object's real class, so this fails if asking for SendMessage hands out
  // the raw one.
  EXPECT_FALSE(dynamic_cast<SendMessageRaw*>(InteractionConfig::GetInteraction<SendMessage>()));
}

}  // namespace

}  // namespace Mokura::Interactions
