/*
 * Turns the editor's triggers into Lua and back again, and checks that the code users wrote around
 * the generated lines survives. Write and Read run each trigger parser over one module's text;
 * comments that begin with --@ mark the generated blocks and number the actions, which is how a
 * later run finds its own lines. Many checks are round trips: what was written is read, and
 * writing it again must change nothing. The last two tests cover the frame of a module and the
 * main script that loads the modules.
 */
#include <gtest/gtest.h>

#include "interaction_editor/markup/IMConfig.h"
#include "interaction_editor/markup/MainScriptParser.h"
#include "interaction_editor/markup/SceneModuleParser.h"

namespace Mokura::InteractionEditor {
namespace {

using Change = InteractionAction::Change;

// As the tap-by-uid function of a module.
std::string Write(const std::string& module, std::vector<InteractionTrigger> triggers,
                  std::string text = "") {
  // The parsers work one after another on the same text, each putting in the triggers of its kind.
  // Given a text, Write updates it; given none, it begins a new one.
  for (auto& parser : IMConfig::TriggerParsers()) parser->ParseTriggersToFunction(text, module, triggers);
  return text;
}

// Each parser adds to the same list, so triggers come out kind by kind; a list to compare with has
// to be in that order.
std::vector<InteractionTrigger> Read(const std::string& module, const std::string& text) {
  std::vector<InteractionTrigger> triggers;
  for (auto& parser : IMConfig::TriggerParsers()) parser->ToTriggers(text, module, triggers);
  return triggers;
}

TEST(Markup, WritesTheFunctionOfATriggerLineByLine) {
  InteractionAction move{ActionType::MoveByUID, "u-1",           {{"x", "0"}, {"y", "1"}, {"z", "0"}}, 1, 0,
                         Ease::OutQuad,         Change::Relative};
  InteractionAction change{.Action = ActionType::SwitchScene, .Parameter = {{"sceneName", "scene-2"}}};
  change.Delay = 0.5f;
  // The if for the scene is there because the trigger names one. Its end stands behind the
  // trigger's closing marker, since a further trigger would go on there with elseif. Of the
  // parameters only the values are written, x, y, z as {0,1,0}.
  EXPECT_EQ(Write("__S_u_1", {{"u-1", "s-1", TriggerType::OnTapUID, {move, change}}}),
            R"(function __S_u_1.OnTapUID(objectUID)
--@<:OnTapUID:>
    --@:<<:0:"u-1":>>
      if Mokura_GetCurrentSceneFileId() == "s-1" then --@:ifscene:s-1
        if objectUID == "u-1" then
            Coroutine.start(Tween.positionUID,{"u-1",{0,1,0},1,0,"OutQuad","Relative"})--@:0:
            Coroutine.start(Scene.change,{"scene-2",0.5})--@:1:
        end
    --@:<</:0:"u-1":>>
      end
--@</:OnTapUID:>
end
)");
}

TEST(Markup, KeepsEveryActionWithAwkwardTextsAndNumbers) {
  const std::vector<InteractionAction::ParameterModel> vector = {{"x", "-0.5"}, {"y", ".25"}, {"z", "+12"}};
  // Texts that could end a string, a table or a line too early, or pass for a marker, if they were
  // written without escapes.
  const std::vector<std::string> names = {"",        "u-1",        "say \"hi\"",   "\"",  "back\\slash\\",
                                          "a\",\"b", "{\"x\",1})", "two\nlines\r", "\\n", "Kotak é 箱",
                                          "--@:0:"};
  // Each number with the text it must have in the script, without exponents: 12000000 and not
  // 1.2e+07.
  const std::vector<std::pair<float, std::string>> numbers = {
      {0.5f, "0.5"},         {1, "1"}, {0.1f, "0.1"}, {-3, "-3"}, {12000000, "12000000"},
      {0.00001f, "0.00001"}, {0, "0"}};

  for (size_t i = 0; i < names.size(); ++i) {
    auto& [number, numberText] = numbers[i % numbers.size()];
    const std::string& name = names[i];
    std::vector<InteractionAction> actions = {
        {ActionType::SwitchScene, "", {{"sceneName", name}}, 0, number},
        {ActionType::PlayAnimation, name, {{"animationName", name}}, 0, number},
        {ActionType::PlayAnimationByUID,
         name,
         {{"animationName", name}, {"wrapMode", "Loop"}, {"speed", numberText}},
         0,
         number},
        {ActionType::Move, name, vector, number, 2, Ease::InOutBounce},
        {ActionType::Rotate, name, vector, 2, number, Ease::Unset},
        {ActionType::Scale, name, vector, number, number, Ease(37)},
        {ActionType::MoveByUID, name, vector, number, 2, Ease::Linear, Change::Relative},
        {ActionType::RotateByUID, name, vector, 2, number, Ease::OutQuad, Change::Absolute},
        {ActionType::ScaleByUID, name, vector, number, number, Ease::Flash, Change::Relative},
    };
    std::vector<InteractionTrigger> triggers = {{name, "s-" + name, TriggerType::OnTap, actions},
                                                {"", "", TriggerType::OnStart, actions},
                                                {name, "", TriggerType::OnTapUID, actions}};
    std::string text = Write("M", triggers);
    EXPECT_EQ(Read("M", text), triggers) << text;
    EXPECT_NE(text.find("," + numberText + "}"), text.npos) << text;
    EXPECT_EQ(Write("M", Read("M", text), text), text);
  }
}

TEST(Markup, ReadsLinesThatUsersOrOlderVersionsWrote) {
  struct Case {
    std::string line;
    std::optional<InteractionAction> action;
  };
  // Lines without a change mode, or with numbers in place of the names, have to give this same
  // action: "1" is read as Linear and "0" as the mode that holds when none is written.
  InteractionAction older{ActionType::MoveByUID, "u", {{"x", "1"}, {"y", "2"}, {"z", "3"}}, 1, 0,
                          Ease::Linear};
  for (auto& [line, action] : std::vector<Case>{
           {"Coroutine.start(Tween.positionUID,{\"u\",{1,2,3},1,0,\"Linear\"})", older},
           {"Coroutine.start(Tween.positionUID,{\"u\",{1,2,3},1,0,\"1\",\"0\"})", older},
           {"Coroutine.start( Tween.positionUID, { \"u\", {1, 2, 3}, 1, 0, \"Linear\" } ); -- up", older},
           {"Coroutine.start(Scene.change,{nextScene(),0})", {}},
           {"Coroutine.start(Tween.color,{\"u\",1})", {}},
           {"print('hello')", {}}}) {
    EXPECT_EQ(ActionParser::ToAction(line), action) << line;
  }
}

TEST(Markup, ChangesOnlyItsBlockInAFunction) {
  const std::vector<InteractionTrigger> one = {
      {"u", "", TriggerType::OnTap, {{ActionType::SwitchScene, "", {{"sceneName", "2"}}}}}};
  // Without a scene there is no test for it. The variable is the name of the function's first
  // parameter, whatever the user called it.
  auto block = [](const std::string& variable) {
    return "--@<:OnTap:>\n    --@:<<:0:\"u\":>>\n        if " + variable +
           " == \"u\" then\n            Coroutine.start(Scene.change,{\"2\",0})--@:0:\n        end\n"
           "    --@:<</:0:\"u\":>>\n--@</:OnTap:>";
  };
  struct Case {
    std::string before, after;
  };
  // In turn: no function yet, so one is added at the end; a function with a parameter of its own
  // name; one without, which gets objectName; one with two, of which the first counts, on a single
  // line; and one whose empty markers say where the block belongs.
  for (auto& [before, after] :
       std::vector<Case>{{"x = 1", "x = 1\nfunction M.OnTap(objectName)\n" + block("objectName") + "\nend\n"},
                         {"function M.OnTap (who)\n  f(who)\nend\n",
                          "function M.OnTap (who)\n" + block("who") + "\n  f(who)\nend\n"},
                         {"function M.OnTap( )\n  f()\nend\n",
                          "function M.OnTap( objectName)\n" + block("objectName") + "\n  f()\nend\n"},
                         {"function M.OnTap(who, when) f() end",
                          "function M.OnTap(who, when)\n" + block("who") + "\n f() end"},
                         {"function M.OnTap(who)\n  before()\n--@<:OnTap:>\n--@</:OnTap:>\n  after()\nend\n",
                          "function M.OnTap(who)\n  before()\n" + block("who") + "\n  after()\nend\n"}}) {
    EXPECT_EQ(Write("M", one, before), after);
    EXPECT_EQ(Write("M", one, after), after);
    EXPECT_EQ(Write("M", one, Write("M", {}, after)), after) << "without triggers it keeps its place";
  }
  auto function = [](const std::string& body) { return "function M.OnTap(who)\n" + body + "end\n"; };
  // Markers go only when the function holds nothing else. Beside a user's line they stay and hold
  // the place for the next block.
  EXPECT_EQ(Write("M", {}, function(block("who") + "\n")), function(""));
  EXPECT_EQ(Write("M", {}, function(block("who") + "\n  f()\n")),
            function("--@<:OnTap:>\n--@</:OnTap:>\n  f()\n"));
  EXPECT_EQ(Write("M", {}, "x = 1"), "x = 1");
}

TEST(Markup, KeepsTheUsersLinesAroundChangedActions) {
  auto change = [](const std::string& scene) {
    return InteractionAction{.Action = ActionType::SwitchScene, .Parameter = {{"sceneName", scene}}};
  };
  auto line = [](const std::string& scene) { return "Coroutine.start(Scene.change,{\"" + scene + "\",0})"; };
  // The second block has been edited by hand: a further condition, calls between the actions, a
  // comment, and an action without a number.
  const std::string text = R"(function M.OnTapUID(who)
--@<:OnTapUID:>
    --@:<<:0:"a":>>
      if Mokura_GetCurrentSceneFileId() == "1" then --@:ifscene:1
        if who == "a" then
            Coroutine.start(Scene.change,{"x",0})--@:0:
        end
    --@:<</:0:"a":>>
    --@:<<:1:"b":>>
      elseif Mokura_GetCurrentSceneFileId() == "2" then --@:ifscene:2
        if who == "b" and count > 2 then
Wait.seconds(1)
)" + line("1") + " -- first\nTell(2)\n" +
                           line("2") + "--@:1:\nTell(3)\n" + line("3") + R"(--@:2:
        end
    --@:<</:1:"b":>>
      end
Tell("last")
--@</:OnTapUID:>
end
)";
  auto triggers = Read("M", text);
  ASSERT_EQ(triggers.size(), 3u);
  EXPECT_EQ(Write("M", triggers, text), text);
  triggers.erase(triggers.begin());
  triggers[0].TriggeringObjectId = "c";
  // With as many actions as before, each takes the place of the one at its position, even "3",
  // which had a line of its own further down. The further condition stays, and elseif becomes if,
  // since the block is now the first.
  triggers[0].Actions = {change("new"), change("3"), change("4")};
  EXPECT_EQ(Write("M", triggers, text), R"(function M.OnTapUID(who)
--@<:OnTapUID:>
    --@:<<:1:"c":>>
      if Mokura_GetCurrentSceneFileId() == "2" then --@:ifscene:2
        if who == "c" and count > 2 then
Wait.seconds(1)
)" + line("new") + " -- first\nTell(2)\n" + line("3") +
                                            "--@:1:\nTell(3)\n" + line("4") +
                                            R"(--@:2:
        end
    --@:<</:1:"c":>>
      end
Tell("last")
--@</:OnTapUID:>
end
)");
  // With fewer actions, "2" and "3" are known again and keep their lines; the line of "1" goes,
  // along with the comment on it.
  triggers[0].Actions = {change("2"), change("3")};
  const std::string fewer = Write("M", triggers, text);
  EXPECT_NE(fewer.find("Wait.seconds(1)\nTell(2)\n" + line("2") + "--@:1:\nTell(3)\n" + line("3")),
            fewer.npos)
      << fewer;
}

TEST(Markup, WrapsModules) {
  std::string global;
  SceneModuleParser::CreateGlobalScript(global, "__S_Global.lua");
  EXPECT_EQ(global, "local __S_Global = {}\n__S_Global.IsGlobal = true\nreturn __S_Global");

  // Wrapping twice must not add a second frame nor replace the scene by "other". The user's line
  // also mentions TargetSceneId and must not be taken for the frame's. A hyphen becomes an
  // underscore, as Lua allows none in names.
  std::string scene = "if __S_s_1.TargetSceneId == \"s\" then f() end";
  for (int i = 0; i < 2; ++i) SceneModuleParser::CreateLocalScript(scene, "__S_s-1.lua", i ? "other" : "s-1");
  EXPECT_EQ(scene,
            "local __S_s_1 = {}\n__S_s_1.TargetSceneId = \"s-1\"\n"
            "if __S_s_1.TargetSceneId == \"s\" then f() end\nreturn __S_s_1");
  SceneModuleParser::RemoveWrapper(scene, "__S_s-1.lua");
  EXPECT_EQ(scene, "if __S_s_1.TargetSceneId == \"s\" then f() end\n");
  EXPECT_EQ(SceneModuleParser::DecodeFileName("__S_a_b_c.lua"), "a-b-c");
}

TEST(Markup, KeepsTheMainScriptUpToDate) {
  auto file = [](const char* name) { return std::make_shared<PmokLoader::ScriptFile>(name); };
  std::string text;
  MainScriptParser::Create(text, {file("__S_Global.lua"), file("__S_u-1.lua")});
  const std::string fresh = R"(require "Mokura"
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

)";
  EXPECT_EQ(text, fresh);
  text += "own = 1";
  // The 17 characters are those of OnTap(objectName). Only the function's head is renamed here;
  // its body still passes objectName until Create writes it anew.
  text.replace(text.find("OnTap(objectName)"), 17, "OnTap(name)");
  MainScriptParser::Create(text, {});
  EXPECT_TRUE(text.starts_with("require \"Mokura\"\nStitcher.LoadModules({\n})\nfunction OnTap(name)\n"));
  EXPECT_NE(text.find("CheckSceneAndTrigger(\"OnTap\", name)"), text.npos);
  EXPECT_TRUE(text.ends_with("end\n\nown = 1"));
  std::string again = text;
  MainScriptParser::Create(again, {});
  EXPECT_EQ(again, text);
}

}  // namespace
}  // namespace Mokura::InteractionEditor
