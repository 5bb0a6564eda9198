/*
 * Turns triggers into Lua and back, and runs the result to see what it does. Save works
 * InteractionTrigger values into a ScriptFile, StartWith hands its text with a generated Main.lua
 * to the machine, and Touch taps an object. What ran shows in the heights of the objects and in
 * Told, which gathers the calls of Tell. Open is the way back from text to triggers, so
 * Save(script, Open(script)) is a save without a change. The last tests deal with folders and the
 * list of scripts.
 */
#include "engine/device/FileDialogs.h"
#include "engine/storage/Files.h"
#include "engine/ui/Widgets.h"
#include "interaction_editor/code/CodeEditorEasterEgg.h"
#include "interaction_editor/code/InteractionCodeEditor.h"
#include "interaction_editor/markup/InteractionVisualParser.h"
#include "interaction_editor/markup/MainScriptParser.h"
#include "interactions/ProgramWorld.h"
#include "support/TemporaryHome.h"

namespace Mokura::InteractionEditor {
namespace {

using ScriptFile = PmokLoader::ScriptFile;

// The scripts of a project, as the editor writes them, run by the real machine.
class EditedScripts : public Interactions::ProgramWorld {
 protected:
  EditedScripts() {
    parser = app.CreateObject("parser").AddComponent<InteractionVisualParser>();
    app.Step(0.02f);
  }

  // Both times are 0, so the move ends within the short run in Touch, and different heights tell
  // which trigger ran. The scene is "1", the one the machine is in.
  InteractionTrigger Tap(const std::string& uid, const std::string& target, float height) {
    InteractionAction move{
        ActionType::MoveByUID, target, {{"x", "0"}, {"y", RoundTripText(height)}, {"z", "0"}}, 0, 0,
        Ease::Linear};
    return {uid, "1", TriggerType::OnTapUID, {move}};
  }
  // What the panel does when the user saves.
  void Save(ScriptFile& script, const std::vector<InteractionTrigger>& triggers, bool isGlobal = false) {
    // Clear drops what the parser holds for the file, so the given list replaces the old triggers.
    // The text in script is both input and output: the triggers are worked into what is there.
    parser->AddModel(script.fileId);
    parser->Clear(script.fileId);
    parser->AddTriggers(triggers, script.fileId);
    parser->ParseTriggersToModule(script, isGlobal, "");
  }
  std::vector<InteractionTrigger> Open(const ScriptFile& script) {
    parser->Clear(script.fileId);
    parser->ParseScriptToTriggers(script);
    std::vector<InteractionTrigger> triggers;
    for (int i = 0; i < parser->GetTriggersCount(script.fileId); ++i) {
      triggers.push_back(*parser->GetTriggerAt(i, script.fileId));
    }
    return triggers;
  }
  void StartWith(const ScriptFile& script) {
    auto shared = std::make_shared<ScriptFile>(script);
    std::string main;
    MainScriptParser::Create(main, {shared});
    Start({{"Main.lua", main}, {script.fileId, script.script}});
  }
  void Touch(SceneObject& object) {
    machine->OnTap(&object);
    app.Run(0.1, 0.02f);
  }
  std::vector<std::shared_ptr<ScriptFile>>& Scripts() { return model->GetProjectScene("p")->Scripts; }

  Ref<InteractionVisualParser> parser;
};

TEST_F(EditedScripts, EachOfTwoObjectsInOneSceneReactsToItsOwnTap) {
  SceneObject &first = Add("First", "u-1"), &second = Add("Second", "u-2");
  ScriptFile script{"__S_Global.lua"};
  InteractionTrigger anywhere = Tap("u-2", "u-1", 7);
  // Without a scene id the trigger is bound to no scene, so it runs here beside those of scene 1.
  anywhere.TriggeringSceneId = "";
  Save(script, {Tap("u-1", "u-1", 1), Tap("u-2", "u-2", 2), Tap("u-2", "u-1", 3), anywhere}, true);
  StartWith(script);

  Touch(first);
  EXPECT_FLOAT_EQ(first.LocalPosition().y, 1);
  EXPECT_FLOAT_EQ(second.LocalPosition().y, 0);
  Touch(second);
  // Two triggers of u-2 move the first object, to 3 and to 7, and the later one in the list has
  // the last word.
  EXPECT_FLOAT_EQ(first.LocalPosition().y, 7);
  EXPECT_FLOAT_EQ(second.LocalPosition().y, 2);
  EXPECT_EQ(Errors(), "");
}

TEST_F(EditedScripts, HandWrittenLuaAllAroundSurvivesSavesAndRuns) {
  SceneObject& cube = Add("Cube", "u-1");
  // Holds signs that mean something in patterns, replacements and formats, and a string that looks
  // like a mark; these must be copied as they are. The module's local table and its return are
  // absent, and saving has to add them for the script to run.
  const std::string handWritten =
      "-- mine: 100% \\1 $1 $0 %1\n"
      "local count = 0\n"
      "function __S_u_1.Start() Tell(\"started $1\") end\n"
      "function __S_u_1.OnTapUID(who)\n"
      "  count = count + 1 -- before\n"
      "  Tell(who, count)\n"
      "end\n"
      "function __S_u_1.Own() return \"--@:not a mark\" end\n"
      "Tell(__S_u_1.Own())";
  ScriptFile script{"__S_u-1.lua", handWritten};
  InteractionTrigger start{"", "", TriggerType::OnStart, Tap("", "u-1", 5).Actions};
  Save(script, {start, Tap("u-1", "u-1", 1)});
  const std::string once = script.script;
  Save(script, Open(script));
  EXPECT_EQ(script.script, once);
  for (std::string line : {"-- mine: 100% \\1 $1 $0 %1", "local count = 0", " Tell(\"started $1\") end",
                           "  count = count + 1 -- before", "  Tell(who, count)"}) {
    EXPECT_NE(once.find(line + "\n"), once.npos) << line << " in\n" << once;
  }

  // The object's id is u-1, but a Lua name can hold no hyphen, so the module is called __S_u_1 and
  // is run under that file name.
  StartWith({"__S_u_1.lua", script.script});
  // The module's body runs as it is loaded, so its line comes before the one from Start. Told
  // gives only what came since its last call, which the check after the tap relies on.
  EXPECT_EQ(Told(), "\t--@:not a mark\n\tstarted $1\n");
  app.Run(0.1, 0.02f);
  EXPECT_FLOAT_EQ(cube.LocalPosition().y, 5);
  Touch(cube);
  EXPECT_EQ(Told(), "\tu-1\t1\n");
  EXPECT_FLOAT_EQ(cube.LocalPosition().y, 1);
  EXPECT_EQ(Errors(), "");
}

// In the ways in which people write and change them. Saving leaves each as it is, and a row added to its
// trigger, or a trigger to it, changes nothing of what it did.
TEST_F(EditedScripts, ScriptsByHandGoOnDoingWhatTheyDid) {
  SceneObject &cube = Add("Cube", "u-1"), &ball = Add("Ball", "u-2");
  const std::string up =
      "Coroutine.start(Tween.positionUID, { \"u-1\", {0, 3, 0}, 0, 0, \"Linear\" }); -- up\n";
  const std::string tap = "function __S_u_1.OnTapUID(who) Tell(who) end\n", end = "return __S_u_1";
  // The builders nest: module(block(asked(up))) is a module with a tap function, in it the marked
  // block, in that the marked trigger 0 of u-1, then the test of who, and within that the move to
  // height 3.
  auto module = [&](const std::string& text) { return "local __S_u_1 = {}\n" + text + end; };
  auto block = [&](const std::string& text) {
    return "function __S_u_1.OnTapUID(who)\n--@<:OnTapUID:>\n" + text + "--@</:OnTapUID:>\nend\n";
  };
  auto trigger = [&](const std::string& text) {
    return "    --@:<<:0:\"u-1\":>>\n" + text + "    --@:<</:0:\"u-1\":>>\n";
  };
  auto asked = [&](const std::string& text) { return trigger("if who == \"u-1\" then\n" + text + "end\n"); };
  const std::string scene = "if Mokura_GetCurrentSceneFileId() == \"1\" then --@:ifscene:1\n";
  const std::string here = scene + "if who == \"u-1\" then\n" + up + "end\n";
  // The end mark of u-2 comes right after the line that opens the branch, so Tell(2) stands behind
  // the trigger but still runs only in scene 2.
  const std::string elsewhere =
      "if Mokura_GetCurrentSceneFileId() == \"2\" then --@:ifscene:2\n    --@:<</:1:\"u-2\":>>\nTell(2)\n";
  for (const std::string& text : std::vector<std::string>{
           // Around the functions
           module(tap) + ";",
           module(tap) + " -- the end\n-- really\n",
           "-- first a comment\nlocal __S_u_1 = { } ; " + tap + end,
           "local __S_u_1 = {\n  speed = 2\n} -- mine\n" + tap + "return setmetatable(__S_u_1, {})",
           "local M = {}\nfunction M.OnTapUID(who) Tell(who) end\nreturn M",
           "return { OnTapUID = function(who) Tell(who) end }",
           module("local id = ...\n" + tap),
           module("goto on\n::on::\n" + tap),
           // The function itself
           module("-- function __S_u_1.OnTapUID(old)\nlocal help = \"function __S_u_1.OnTapUID(x)\"\n" + tap),
           module("__S_u_1.OnTapUID = function(who) Tell(who) end\n"),
           module("local function tapped(who) Tell(who) end\n__S_u_1.OnTapUID = tapped\n"),
           module("function __S_u_1:OnTapUID() Tell(self) end\n"),
           module("function __S_u_1.OnTapUID(who) Tell(\"old\") end\n" + tap),
           module("if Tell then\n" + tap + "end\n"),
           // Within its block
           module(block(asked(up))),
           module(block(asked("if not paused then\n" + up + "end\n"))),
           module(block(asked("Tell(who)\nif who == \"u-2\" then\n" + up + "end\n"))),
           module(block(asked("Tell(who)\n" + up + "Tell(\"behind\")\n"))),
           module(block(asked("Wait.seconds(0.02)\n" + up))),
           module(block(asked("if paused then return end\n" + up))),
           module(block(asked("--[[\n" + up + "]]\nTell(who)\n"))),
           module(block(asked("-- " + up + "Tell(who)\n"))),
           module(block(asked(up + "else\nTell(who)\n"))),
           module(block(trigger("if who == \"u-1\" or who == \"u-2\" then\n" + up + "end\nTell(who)\n"))),
           module(block("if not paused then\n" + asked(up) + "end\n")),
           module(block("if not paused then\n" + trigger(here) + "end\nend\nTell(who)\n")),
           module(block("    --@:<<:1:\"u-2\":>>\n" + elsewhere + trigger("else" + here) + "end\n")),
           module(block(trigger(here) + "if who then\nTell(who)\nend\n    --@:<<:1:\"u-2\":>>\nelse" +
                        elsewhere + "if who then\nTell(3)\nend\nTell(4)\nend\nTell(5)\n")),
           module(block("    --@:<<:1:\"u-2\":>>\n" + elsewhere + "else\nTell(who)\nend\n")),
           module(block(up + asked("Tell(who)\n"))),
           module(block("--@:<<:0:\"u-1\":>>\nif who == \"u-1\" then\n" + up + "end\n")),
           module(block("--[[\n" + asked(up) + "]]\nTell(who)\n")),
           // Around it
           module("function __S_u_1.OnTapUID(who)\nif who == \"u-2\" then return end\n--@<:OnTapUID:>\n" +
                  asked(up) + "--@</:OnTapUID:> -- mine\nTell(who)\nend\n"),
           module("function __S_u_1.OnTapUID(who)\n--@<:OnTapUID:>\n" + asked(up) + "Tell(who)\nend\n"),
       }) {
    // Heights are reset, or one run's move could pass for the next one's. For
    // module(block(asked(up))) the result is "cube at 3" twice, as the tap on the ball changes
    // nothing. The ball's height is left out because the rows added below move the ball.
    auto run = [&](const ScriptFile& script) {
      for (SceneObject* object : {&cube, &ball}) object->SetLocalPosition(Zero);
      StartWith(script);
      std::string calls;
      for (SceneObject* object : {&cube, &ball}) {
        Touch(*object);
        calls += Told() + "cube at " + RoundTripText(cube.LocalPosition().y) + "\n";
      }
      return calls;
    };
    ScriptFile script{"__S_u_1.lua", text};
    const std::string calls = run(script);
    // A script that did nothing would stay equal to itself whatever a save broke.
    EXPECT_NE(calls, "cube at 0\ncube at 0\n") << text;
    for (int i = 0; i < 2; ++i) Save(script, Open(script));
    EXPECT_EQ(script.script, text);

    // The first round adds a move of the ball to 5, the second one to 6. It joins the first
    // trigger of u-1 that Open finds, or becomes a new trigger where there is none. The ball must
    // then end at the newest height, with the cube's record unchanged.
    for (int i = 0; i < 2; ++i) {
      auto triggers = Open(script);
      auto known = std::ranges::find(triggers, "u-1", &InteractionTrigger::TriggeringObjectId);
      const InteractionTrigger more = Tap("u-1", "u-2", 5 + i);
      if (known == triggers.end())
        triggers.push_back(more);
      else
        known->Actions.push_back(more.Actions[0]);
      Save(script, triggers);
      SCOPED_TRACE(script.script);
      EXPECT_EQ(run(script), calls);
      EXPECT_FLOAT_EQ(ball.LocalPosition().y, 5 + i);
      EXPECT_EQ(Errors(), "");
    }
  }
}

TEST_F(EditedScripts, LinesAboveABranchKeepTheirScenesWhenTheTriggerBeforeIsDeleted) {
  SceneObject& cube = Add("Cube", "u-1");
  // The text in above goes between the opening mark and the condition. An "else" at its end joins
  // the if to an elseif, so a line before that "else" belongs to the branch of the trigger before,
  // although it stands within this one's marks.
  auto trigger = [](const std::string& uid, const std::string& above, const std::string& scene) {
    return "--@:<<:0:\"" + uid + "\":>>\n" + above + "if Mokura_GetCurrentSceneFileId() == \"" + scene +
           "\" then --@:ifscene:" + scene + "\nif who == \"" + uid + "\" then\nTell(\"" + uid +
           "\")\nend\n--@:<</:0:\"" + uid + "\":>>\n";
  };
  struct Case {
    std::string block, told, toldWithout;  // the trigger of "u-2"
  };
  // The game is in scene 1 and u-1 is tapped. In the first case Tell("all") stands outside the
  // branches and is told both times. In the second, Tell("2") belongs to scene 2 and must not
  // start to run here once u-2 is gone. In the third, Tell("1") runs in the branch of u-2, and
  // without that trigger nothing is told.
  for (auto& [block, told, toldWithout] : std::vector<Case>{
           {trigger("u-3", "", "2") + trigger("u-2", "else", "1") + "end\n" +
                trigger("u-1", "Tell(\"all\")\n", "1") + "end\n",
            "\tall\n\tu-1\n", "\tall\n\tu-1\n"},
           {trigger("u-2", "", "2") + trigger("u-1", "Tell(\"2\")\nelse", "1") + "end\n", "\tu-1\n",
            "\tu-1\n"},
           {trigger("u-2", "", "1") + trigger("u-1", "Tell(\"1\")\nelse", "2") + "end\n", "\t1\n", ""}}) {
    ScriptFile script{"__S_u_1.lua", "local __S_u_1 = {}\nfunction __S_u_1.OnTapUID(who)\n--@<:OnTapUID:>\n" +
                                         block + "--@</:OnTapUID:>\nend\nreturn __S_u_1"};
    auto run = [&] {
      StartWith(script);
      Touch(cube);
      return Told();
    };
    SCOPED_TRACE(block);
    EXPECT_EQ(run(), told);
    auto triggers = Open(script);
    std::erase_if(triggers, [](auto& each) { return each.TriggeringObjectId == "u-2"; });
    Save(script, triggers);
    EXPECT_EQ(run(), toldWithout) << script.script;
    EXPECT_EQ(Errors(), "");
  }
}

// The project's module is called once for each tap, and so is what the user wrote.
TEST_F(EditedScripts, AMainScriptByHandGoesOnDoingWhatItDid) {
  SceneObject& cube = Add("Cube", "u-1");
  const std::string module =
      "local M = {}\nfunction M.Start() Tell(\"started\") end\nfunction M.OnTapUID(who) Tell(who) "
      "end\nreturn M";
  std::string whole;
  auto file = std::make_shared<ScriptFile>("__S_u_1.lua", module);
  MainScriptParser::Create(whole, {file});
  // Changes the first place where before stands. It has to be in the text, since replace throws
  // when find gives npos.
  auto changed = [&](const std::string& before, const std::string& after) {
    std::string text = whole;
    return text.replace(text.find(before), before.size(), after);
  };
  const std::string call = "Stitcher.CheckSceneAndTrigger(\"OnTapUID\", objectUID)\n";
  const std::string marked = "--@<:OnTapUID:>\n" + call + "--@</:OnTapUID:>\n";
  // The defaults are what the unchanged text gives: the module's Start and its tap, once each.
  // isComplete says that the text already does all that is needed, so Create must leave it as it
  // is.
  struct Case {
    std::string text, started = "\tstarted\n", tapped = "\tu-1\n";
    bool isComplete = true;
  };
  // Where the call is absent, Create must add it without silencing the user's own OnTapUID, in
  // whichever way that is defined. The name in a comment, a string or a local does not count as
  // the function. The "own" before "started" comes from Own.lua, which tells as it is loaded.
  for (auto& [text, started, tapped, isComplete] : std::vector<Case>{
           {whole},
           {"-- mine\nspeed = 2\n" + whole},
           {changed(call, "if not paused then\n  " + call + "end\n")},
           {changed(call, "if paused then\n  " + call + "end\n"), "\tstarted\n", ""},
           {changed(marked, call)},
           {changed(call, ""), "\tstarted\n", "\tu-1\n", false},
           {changed("{\n\"__S_u_1\"", "{ --[[ the :) ones ]] \"Own\", '__S_u_1'"), "\town\n\tstarted\n"},
           {whole + "Stitcher.LoadModules({\"Own\"})", "\town\n\tstarted\n"},
           {changed("(objectUID)", "()"), "\tstarted\n", "\tu-1\n", false},
           {changed("OnTapUID(objectUID)", "OnTapUID(who)"), "\tstarted\n", "\tu-1\n", false},
           {"-- function OnTapUID()\nTell(\"function Start()\")", "\tfunction Start()\n\tstarted\n",
            "\tu-1\n", false},
           {"function OnTapUID() Tell(\"own\") end", "\tstarted\n", "\tu-1\n\town\n", false},
           {"local function tapped(who) Tell(\"own\", who) end\nOnTapUID = tapped", "\tstarted\n",
            "\town\tu-1\n\tu-1\n", false},
           {"_G.OnTapUID = function(who) Tell(\"own\", who) end", "\tstarted\n", "\tu-1\n\town\tu-1\n",
            false},
           {"local OnTapUID = 1", "\tstarted\n", "\tu-1\n", false},
       }) {
    std::string once = text, twice;
    MainScriptParser::Create(once, {file});
    // Create on its own result must change nothing more, or the text would grow with each save.
    MainScriptParser::Create(twice = once, {file});
    EXPECT_EQ(twice, once);
    if (isComplete) EXPECT_EQ(once, text);
    SCOPED_TRACE(once);
    Start({{"Main.lua", once}, {"__S_u_1.lua", module}, {"Own.lua", "Tell(\"own\")\nreturn {}"}});
    app.Run(0.1, 0.02f);
    EXPECT_EQ(Told(), started);
    Touch(cube);
    EXPECT_EQ(Told(), tapped);
    EXPECT_EQ(Errors(), "");
  }
}

TEST_F(EditedScripts, TriggersGoAndComeBackWithTheirObject) {
  SceneObject& cube = Add("Cube", "u-1");
  auto script = std::make_shared<ScriptFile>(parser->GetScriptName("u-1"));
  auto project = model->GetProjectScene("p");
  project->Scripts = {script};
  const InteractionTrigger here = Tap("u-1", "u-1", 1);
  InteractionTrigger elsewhere = Tap("u-1", "u-1", 2);
  elsewhere.TriggeringSceneId = "2";
  Save(*script, {here, elsewhere});
  auto write = [&](const std::string& text, const std::string& before) {  // by other means
    script->script.insert(script->script.find(before), text);
  };
  write("if not ready then return end\n", "--@<:OnTapUID:>");
  write("Tell(2)\n", "      end\n--@</:OnTapUID:>");
  const std::string whole = script->script;

  auto* instance = cube.GetComponent<CreationInstance>();
  instance->MarkDeleted("1");
  EXPECT_EQ(Open(*script).size(), 1u);
  // Bringing the object back has to restore the text to the letter, with the user's two lines in
  // their places.
  Raise(BuildModeEvents::AddCreationToSceneEvent(instance, "1"));  // as undoing does
  EXPECT_EQ(script->script, whole);

  for (auto* scene : {"1", "2"}) instance->MarkDeleted(scene);
  EXPECT_TRUE(Open(*script).empty());
  // Written while the triggers are out of the text, so putting back a stored copy of the old text
  // would lose it.
  write("changed = true\n", "return __S");
  instance->SceneOwnerFileIds.clear();
  app.Run(0.1, 0.02f);
  EXPECT_TRUE(Scripts().empty());

  SceneObject& again = Add("Cube", "u-1");
  ASSERT_EQ(Scripts().size(), 1u);
  EXPECT_EQ(Open(*script), std::vector{here});
  EXPECT_NE(script->script.find("changed = true\n"), std::string::npos);
  // The script never sets ready, so it is nil and the function returns before it reaches the move.
  StartWith({"__S_u_1.lua", script->script});
  Touch(again);
  EXPECT_FLOAT_EQ(again.LocalPosition().y, 0) << "the user's own condition still holds:\n" << script->script;
  EXPECT_EQ(Errors(), "");
}

TEST_F(EditedScripts, AFolderTakesThePlaceOfAllScriptsOrOfNone) {
  TemporaryHome home;
  auto& dumper = app.CreateObject("dumper").AddComponent<InteractionCodeDumper>();
  // The second id must not lead out of the folder: it is written as b.lua inside it.
  Scripts() = {std::make_shared<ScriptFile>("Main.lua", "a = 1"),
               std::make_shared<ScriptFile>("../b.lua", "b = 1")};
  const std::string folder = home.Path() + "/scripts";
  ASSERT_TRUE(dumper.ExportFolder(folder));
  EXPECT_EQ(*Files::ReadText(folder + "/b.lua"), "b = 1");

  // The literal is split because a hex escape takes in all hex digits that follow, and the "a" of
  // "a = 2" is one. Import has to drop the three bytes, turn \r\n into \n and leave off the last
  // line end.
  ASSERT_TRUE(Files::Write(folder + "/Main.lua",
                           "\xEF\xBB\xBF"
                           "a = 2\r\nb = 3\r\n"));
  // None of these names ends in .lua, the backup and the swap file included; taking one in would
  // raise the count of 2 below.
  for (auto* name : {"Main.lua~", "Main", "Main.txt", ".Main.lua.swp"}) {
    ASSERT_TRUE(Files::Write(folder + "/" + name, "a = 1"));
  }
  EXPECT_EQ(dumper.ImportFolder(folder).ValueOr("failed"), "");
  ASSERT_EQ(Scripts().size(), 2u);
  EXPECT_EQ(Scripts()[0]->fileId, "Main.lua");
  EXPECT_EQ(Scripts()[0]->script, "a = 2\nb = 3");
  // A script with a syntax error is taken in all the same, and the result names its file and line,
  // where the import above gave an empty text.
  ASSERT_TRUE(Files::Write(folder + "/b.lua", "a = 1\nb = = 2"));
  EXPECT_TRUE(dumper.ImportFolder(folder).ValueOr("").ends_with(":\nb.lua, line 2"));
  EXPECT_EQ(Scripts()[1]->script, "a = 1\nb = = 2");
  ASSERT_TRUE(dumper.ImportFolder(folder + "/missing"));
  EXPECT_EQ(Scripts().size(), 2u);
  // A link to nothing has the name of a script but cannot be read. The import then fails as a
  // whole and leaves both scripts in the project.
  std::filesystem::create_symlink(folder + "/nowhere", folder + "/unreadable.lua");
  EXPECT_FALSE(dumper.ReimportLastImportedFolder());
  EXPECT_EQ(Scripts().size(), 2u);
}

// Keeps the project id of the last call, so the test can see that opening the list asked for the
// triggers to be parsed.
struct Compiler : Component, IInteractionCompiler {
  void ParseAndLoadTriggers(const std::string& projectId) override { compiled = projectId; }
  std::string compiled;
};

TEST_F(EditedScripts, TheCornerOfThePanelOpensTheListOfScripts) {
  TemporaryHome home;
  Scripts() = {std::make_shared<ScriptFile>("Main.lua", ""),
               std::make_shared<ScriptFile>("own.lua", "a = 1")};
  auto& compiler = app.CreateObject("panel").AddComponent<Compiler>();
  app.Bindings().Bind<IInteractionCompiler>().ToInstance(compiler);
  app.Bindings().Bind<Interactions::InteractionMachine>().ToInstance(*machine);

  Canvas& canvas = AddCanvas(app.CreateObject("canvas"));
  SceneObject& view = AddColumn(canvas, "scripts").Owner();
  auto& list = view.AddComponent<InteractionCodeEditor>(
      [&](auto& editor) { editor.FileButtonTemplate = AddButton(view, ""); });
  app.Step(0.02f);
  view.SetActive(false);
  view.AddComponent<InteractionCodeContainer>();
  auto& corner = canvas.Owner().AddComponent<CodeEditorEasterEgg>([&](auto& egg) {
    egg.easterButton = AddButton(canvas, "");
    egg.exportFolderButton = AddButton(canvas, "");
    egg.importFolderButton = AddButton(canvas, "");
    egg.importAgainButton = AddButton(canvas, "");
    egg.codeContainer = view;
    egg.codeDumper = app.CreateObject("dumper").AddComponent<InteractionCodeDumper>();
  });
  app.Step(0.02f);
  corner.easterButton->Click();
  EXPECT_EQ(compiler.compiled, "p");
  // The template button made above is the first child, and each script adds one: Child(1) is for
  // Main.lua and Child(2) for own.lua, which has index 1 in the list.
  ASSERT_EQ(view.ChildCount(), 3u);
  EXPECT_EQ(view.Child(2)->GetComponentInChildren<Label>()->text, "own");
  view.Child(2)->GetComponent<Button>()->Click();
  EXPECT_EQ(list.currentSelectedEditIndex, 1);

  app.Service<FileDialogs>().Script(home.Path() + "/out");
  corner.exportFolderButton->Click();
  app.Run(0.1, 0.02f);
  EXPECT_EQ(*Files::ReadText(home.Path() + "/out/own.lua"), "a = 1");
}

}  // namespace
}  // namespace Mokura::InteractionEditor
