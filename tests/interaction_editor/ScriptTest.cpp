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

  InteractionTrigger Tap(const std::string& uid, const std::string& target, float height) {
    InteractionAction move{
        ActionType::MoveByUID, target, {{"x", "0"}, {"y", RoundTripText(height)}, {"z", "0"}}, 0, 0,
        Ease::Linear};
    return {uid, "1", TriggerType::OnTapUID, {move}};
  }
  // What the panel does when the user saves.
  void Save(ScriptFile& script, const std::vector<InteractionTrigger>& triggers, bool isGlobal = false) {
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
  anywhere.TriggeringSceneId = "";
  Save(script, {Tap("u-1", "u-1", 1), Tap("u-2", "u-2", 2), Tap("u-2", "u-1", 3), anywhere}, true);
  StartWith(script);

  Touch(first);
  EXPECT_FLOAT_EQ(first.LocalPosition().y, 1);
  EXPECT_FLOAT_EQ(second.LocalPosition().y, 0);
  Touch(second);
  EXPECT_FLOAT_EQ(first.LocalPosition().y, 7);
  EXPECT_FLOAT_EQ(second.LocalPosition().y, 2);
  EXPECT_EQ(Errors(), "");
}

TEST_F(EditedScripts, HandWrittenLuaAllAroundSurvivesSavesAndRuns) {
  SceneObject& cube = Add("Cube", "u-1");
  const std::string handWritten =
      "-- mine: 100% \\1 $1 $0 %1\r\n"
      "local count = 0\r\n"
      "function __S_u_1.Start() Tell(\"started $1\") end\r\n"
      "function __S_u_1.OnTapUID(who)\r\n"
      "  count = count + 1 -- before\r\n"
      "  Tell(who, count)\r\n"
      "end\r\n"
      "function __S_u_1.Own() return \"--@:not a mark\" end\r\n"
      "Tell(__S_u_1.Own())";
  ScriptFile script{"__S_u-1.lua", handWritten};
  InteractionTrigger start{"", "", TriggerType::OnStart, Tap("", "u-1", 5).Actions};
  Save(script, {start, Tap("u-1", "u-1", 1)});
  const std::string once = script.script;
  Save(script, Open(script));
  EXPECT_EQ(script.script, once);
  EXPECT_EQ(once.find('\r'), once.npos);
  for (std::string line : {"-- mine: 100% \\1 $1 $0 %1", "local count = 0", " Tell(\"started $1\") end",
                           "  count = count + 1 -- before", "  Tell(who, count)"}) {
    EXPECT_NE(once.find(line + "\n"), once.npos) << line << " in\n" << once;
  }

  StartWith({"__S_u_1.lua", script.script});
  EXPECT_EQ(Told(), "\t--@:not a mark\n\tstarted $1\n");
  app.Run(0.1, 0.02f);
  EXPECT_FLOAT_EQ(cube.LocalPosition().y, 5);
  Touch(cube);
  EXPECT_EQ(Told(), "\tu-1\t1\n");
  EXPECT_FLOAT_EQ(cube.LocalPosition().y, 1);
  EXPECT_EQ(Errors(), "");
}

// Each script is opened and saved, twice: it stays sound, and does what it did.
TEST_F(EditedScripts, ScriptsByHandStaySound) {
  SceneObject& cube = Add("Cube", "u-1");
  const std::string line =
      "Coroutine.start(Tween.positionUID, { \"u-1\", {0, 3, 0}, 0, 0, \"Linear\" }); -- up\n";
  const std::string trigger = "--@:<<:0:\"u-1\":>>\nif who == \"u-1\" then\n" + line;
  const std::string tap = "function __S_u_1.OnTapUID(who) Tell(who) end\n";
  for (const std::string& module : std::vector<std::string>{
           "local __S_u_1 = {}\n" + tap + "return __S_u_1;",
           "local __S_u_1 = {}\n" + tap + "return __S_u_1 -- the end\n-- really\n",
           "-- first a comment\nlocal __S_u_1 = { } ; " + tap + "return __S_u_1",
           "local __S_u_1 = {\n  speed = 2\n} -- mine\n" + tap + "return setmetatable(__S_u_1, {})",
           "local __S_u_1 = {}\n-- function __S_u_1.OnTapUID(old)\nlocal help = \"function "
           "__S_u_1.OnTapUID(x)\"\n" +
               tap + "return __S_u_1",
           "local __S_u_1 = {}\n__S_u_1.OnTapUID = function(who) Tell(who) end\nreturn __S_u_1",
           "local __S_u_1 = {}\nfunction __S_u_1.OnTapUID(who)\n--@<:OnTapUID:>\n" + trigger +
               "  if true then\n    Tell(who)\n  "
               "end\nend\n--@:<</:0:\"u-1\":>>\n--@</:OnTapUID:>\nend\nreturn __S_u_1",
           "local __S_u_1 = {}\nfunction __S_u_1.OnTapUID(who)\n--@<:OnTapUID:>\n" + trigger +
               "end\n--@:<</:0:\"u-1\":>>\nTell(who)\nend\nreturn __S_u_1",  // without the closing mark
           "local __S_u_1 = {}\nfunction __S_u_1.OnTapUID(who)\n--@<:OnTapUID:>\n" + trigger +
               "Tell(who)\nend\n--@</:OnTapUID:>\nend\nreturn __S_u_1",
       }) {
    const bool hasTrigger = module.find("--@") != module.npos;
    ScriptFile script{"__S_u_1.lua", module};
    std::string saved[2];
    for (std::string& text : saved) {
      auto triggers = Open(script);
      EXPECT_EQ(triggers.size(), hasTrigger ? 1u : 0u) << script.script;
      Save(script, triggers);
      text = script.script;
    }
    EXPECT_EQ(saved[1], saved[0]) << "of\n" << module;

    auto triggers = Open(script);
    triggers.push_back({"", "", TriggerType::OnStart, Tap("", "u-1", 5).Actions});
    Save(script, triggers);
    SCOPED_TRACE(script.script);
    StartWith(script);
    app.Run(0.1, 0.02f);
    EXPECT_FLOAT_EQ(cube.LocalPosition().y, 5);
    Touch(cube);
    EXPECT_EQ(Told(), "\tu-1\n");
    if (hasTrigger) EXPECT_FLOAT_EQ(cube.LocalPosition().y, 3);
    EXPECT_EQ(Errors(), "");
  }
}

TEST_F(EditedScripts, AMainScriptByHandStaysSound) {
  Add("Cube", "u-1");
  for (const std::string& own : std::vector<std::string>{
           "-- function Start()\nTell(\"function OnTap(x)\")",
           "Stitcher.LoadModules({\"__S_u_1\", --[[ the :) ones ]] \"Own\"})\nTell(\"function OnTap(x)\")",
           "require \"Mokura\";\nfunction Start()\n--@<:Start:>\nStitcher.Trigger(\"Start\")\n"
           "Tell(\"function OnTap(x)\")\nend",
           "OnTap = function(name) end\nTell(\"function OnTap(x)\")\ndo return end",
       }) {
    std::string once = own, twice;
    MainScriptParser::Create(once, {std::make_shared<ScriptFile>("__S_u_1.lua")});
    MainScriptParser::Create(twice = once, {std::make_shared<ScriptFile>("__S_u_1.lua")});
    EXPECT_EQ(twice, once);
    SCOPED_TRACE(once);
    EXPECT_EQ(once.find("\"Own\"") != once.npos, own.find("\"Own\"") != own.npos);
    Start({{"Main.lua", once}, {"__S_u_1.lua", "return {}"}, {"Own.lua", "return {}"}});
    app.Run(0.1, 0.02f);
    EXPECT_EQ(Told(), "\tfunction OnTap(x)\n");
    EXPECT_EQ(Errors(), "");
  }
}

TEST_F(EditedScripts, TriggersGoAndComeBackWithTheirObject) {
  SceneObject& cube = Add("Cube", "u-1");
  auto script = std::make_shared<ScriptFile>(parser->GetScriptName("u-1"));
  auto project = model->GetProjectScene("p");
  project->Scripts = {script};
  InteractionTrigger elsewhere = Tap("u-1", "u-1", 2);
  elsewhere.TriggeringSceneId = "2";
  Save(*script, {Tap("u-1", "u-1", 1), elsewhere});
  const std::string before = script->script;
  script->script.insert(script->script.find("return"), "changed = true\n");  // by other means

  auto* instance = cube.GetComponent<CreationInstance>();
  instance->MarkDeleted("1");
  EXPECT_EQ(Open(*script), std::vector{elsewhere});
  EXPECT_NE(script->script.find("changed = true\n"), std::string::npos);

  instance->SceneOwnerFileIds.clear();
  app.Run(0.1, 0.02f);
  EXPECT_TRUE(Scripts().empty());

  Add("Cube", "u-1");  // as undoing does
  ASSERT_EQ(Scripts().size(), 1u);
  EXPECT_EQ(Open(*Scripts()[0]), (std::vector{elsewhere, Tap("u-1", "u-1", 1)}));
  EXPECT_EQ(Errors(), "");
}

TEST_F(EditedScripts, AFolderTakesThePlaceOfAllScriptsOrOfNone) {
  TemporaryHome home;
  auto& dumper = app.CreateObject("dumper").AddComponent<InteractionCodeDumper>();
  Scripts() = {std::make_shared<ScriptFile>("Main.lua", "a = 1"),
               std::make_shared<ScriptFile>("../b.lua", "b")};
  const std::string folder = home.Path() + "/scripts";
  ASSERT_TRUE(dumper.ExportFolder(folder));
  EXPECT_EQ(*Files::ReadText(folder + "/b.lua"), "b");

  ASSERT_TRUE(Files::Write(folder + "/Main.lua", "a = 2"));
  ASSERT_TRUE(dumper.ImportFolder(folder));
  ASSERT_EQ(Scripts().size(), 2u);
  EXPECT_EQ(Scripts()[0]->script, "a = 2");
  ASSERT_TRUE(dumper.ImportFolder(folder + "/missing"));
  EXPECT_EQ(Scripts().size(), 2u);
  std::filesystem::create_symlink(folder + "/nowhere", folder + "/unreadable.lua");
  EXPECT_FALSE(dumper.ReimportLastImportedFolder());
  EXPECT_EQ(Scripts().size(), 2u);
}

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
