/*
 * Describes each kind of action as a list of arguments, from which both directions follow:
 * ToString joins what they write into a Lua table, and ToAction matches one pattern made of theirs
 * and lets each take its groups in turn. The small functions at the top build these arguments, and
 * the parser classes merely combine them. For a whole line, ActionParser cuts off the comment,
 * finds the parser by method name and hands it the table; for an action it finds the parser by
 * type.
 */
#include "interaction_editor/markup/ActionParsers.h"

#include "engine/math/Math.h"
#include "interaction_editor/markup/IMConfig.h"
#include "interaction_editor/markup/LuaCode.h"
#include "interaction_editor/markup/LuaText.h"

namespace Mokura::InteractionEditor {

using LuaText::Quote;

namespace {

using Argument = BaseActionParser::Argument;
using Groups = const std::string*&;
using Change = InteractionAction::Change;

// With the blanks that a user may have put around them.
const std::string textPattern = R"re(\s*"((?:[^"\\]|\\.)*+)"\s*)re";
// Takes "-3", "0.5" and ".5", but neither "5." nor "1e3". It has exactly one group, which the read
// functions count on.
const std::string numberPattern = R"re(\s*([-+]?[0-9]*\.?[0-9]+)\s*)re";

// Text that is no number, such as that of a parameter never set, becomes 0.
float ReadNumber(const std::string& text) {
  float value = 0;
  return ParseNumber(text, value) ? value : 0;
}

Argument Target() {
  return {textPattern, [](auto& action) { return Quote(action.TargetObject); },
          [](auto& action, Groups next) { action.TargetObject = LuaText::Unescape(*next++); }};
}

Argument Text(const std::string& key) {
  return {textPattern, [key](auto& action) { return Quote(action.GetParameter(key)); },
          [key](auto& action, Groups next) { action.AddParameter(key, LuaText::Unescape(*next++)); }};
}

// Reading keeps the digits as the user wrote them; only writing turns them into a number and back,
// so a missing parameter is written as 0.
Argument Number(const std::string& key) {
  return {numberPattern,
          [key](auto& action) { return LuaText::Number(ReadNumber(action.GetParameter(key))); },
          [key](auto& action, Groups next) { action.AddParameter(key, *next++); }};
}

Argument Seconds(float InteractionAction::*field) {
  return {numberPattern, [field](auto& action) { return LuaText::Number(action.*field); },
          [field](auto& action, Groups next) { action.*field = ReadNumber(*next++); }};
}

// The only argument with three groups, so its read steps three times. It accepts numbers alone,
// not expressions.
Argument Vector() {
  return {"\\s*\\{" + numberPattern + "," + numberPattern + "," + numberPattern + "\\}\\s*",
          [](auto& action) {
            std::string vector;
            for (auto* axis : {"x", "y", "z"}) {
              const std::string number = action.GetParameter(axis);
              // Missing axes become 0: with x "1", no y and z "2.5" the result is "{1,0,2.5}".
              vector += (vector.empty() ? "{" : ",") + (number.empty() ? "0" : number);
            }
            return vector + "}";
          },
          [](auto& action, Groups next) {
            for (auto* axis : {"x", "y", "z"}) action.AddParameter(axis, *next++);
          }};
}

// An ease that has no name here keeps its number.
Argument Easing() {
  return {textPattern,
          [](auto& action) {
            std::string name(EaseName(action.Easing));
            // Written as a quoted number, such as "42", so that the text pattern still fits it.
            return Quote(name.empty() ? std::to_string(int(action.Easing)) : name);
          },
          [](auto& action, Groups next) {
            int number = 0;
            // Tried before the names, to take back the numbers that write puts in for eases
            // without a name.
            bool isNumber = ParseInteger(*next, number);
            action.Easing = isNumber ? Ease(number) : ParseEase(*next);
            ++next;
          }};
}

Argument ChangeBy() {
  return {textPattern,
          [](auto& action) { return Quote(action.ChangeBy == Change::Relative ? "Relative" : "Absolute"); },
          [](auto& action, Groups next) {
            // Accepts "1" as well as the word; any other text reads as Absolute.
            action.ChangeBy = *next == "Relative" || *next == "1" ? Change::Relative : Change::Absolute;
            ++next;
          },
          true};
}

std::vector<Argument> Animation() {
  return {Target(), Text("animationName"), Seconds(&InteractionAction::Delay)};
}

std::vector<Argument> Tween() {
  return {Target(), Vector(), Seconds(&InteractionAction::Duration), Seconds(&InteractionAction::Delay),
          Easing()};
}

// Takes the first list by value, so the caller's list stays as it is while this copy grows.
std::vector<Argument> With(std::vector<Argument> arguments, const std::vector<Argument>& more) {
  arguments.insert(arguments.end(), more.begin(), more.end());
  return arguments;
}

std::string PatternOf(const std::vector<Argument>& arguments) {
  std::string pattern;
  for (const Argument& argument : arguments) {
    // The comma belongs to the optional part: two arguments and a newer third give
    // "^\{a,b(?:,c)?\}$", which fits a table that ends after b. The added group doesn't capture,
    // so the count of groups stays right.
    std::string next = (pattern.empty() ? "" : ",") + argument.pattern;
    pattern += argument.isNewer ? "(?:" + next + ")?" : next;
  }
  return "^\\{" + pattern + "\\}$";
}

}  // namespace

// --- One kind of action

BaseActionParser::BaseActionParser(ActionType type, std::string methodName, std::vector<Argument> arguments)
    : type_(type),
      methodName_(std::move(methodName)),
      arguments_(std::move(arguments)),
      pattern_(LuaText::Pattern(PatternOf(arguments_))) {}

// The order of arguments_ is the order in the table, and ToAction expects the same one.
std::string BaseActionParser::ToString(const InteractionAction& action) const {
  std::string table;
  for (const Argument& argument : arguments_) table += (table.empty() ? "" : ",") + argument.write(action);
  return "            Coroutine.start(" + methodName_ + ",{" + table + "})";
}

std::optional<InteractionAction> BaseActionParser::ToAction(const std::string& parameters) const {
  InteractionAction action{.Action = type_};
  std::optional<RegexMatch> match = pattern_.Find(parameters);
  if (!match) return std::nullopt;
  // Group 0 is the whole match. From 1 on, each read must advance next by exactly the groups in
  // its own pattern, or all later arguments get wrong values.
  const std::string* next = &match->groups[1];
  for (const Argument& argument : arguments_) argument.read(action, next);
  return action;
}

// The order of the arguments is the format of the scripts: changing it here makes existing lines
// unreadable or gives them another meaning.
SceneChangeActionParser::SceneChangeActionParser()
    : BaseActionParser(ActionType::SwitchScene, "Scene.change",
                       {Text("sceneName"), Seconds(&InteractionAction::Delay)}) {}
PlayAnimationActionParser::PlayAnimationActionParser()
    : BaseActionParser(ActionType::PlayAnimation, "Scene.playAnimation", Animation()) {}
// Neither added argument is marked as newer, so a table without wrapMode and speed doesn't match.
PlayAnimationUIDActionParser::PlayAnimationUIDActionParser()
    : BaseActionParser(ActionType::PlayAnimationByUID, "Scene.playAnimationUID",
                       With(Animation(), {Text("wrapMode"), Number("speed")})) {}
TweenPositionActionParser::TweenPositionActionParser()
    : BaseActionParser(ActionType::Move, "Tween.position", Tween()) {}
TweenRotationActionParser::TweenRotationActionParser()
    : BaseActionParser(ActionType::Rotate, "Tween.rotation", Tween()) {}
TweenScaleActionParser::TweenScaleActionParser()
    : BaseActionParser(ActionType::Scale, "Tween.scale", Tween()) {}
// Reads tables of five arguments as well as six, because ChangeBy may be absent; writing always
// puts out all six.
TweenPositionUIDActionParser::TweenPositionUIDActionParser()
    : BaseActionParser(ActionType::MoveByUID, "Tween.positionUID", With(Tween(), {ChangeBy()})) {}
TweenRotationUIDActionParser::TweenRotationUIDActionParser()
    : BaseActionParser(ActionType::RotateByUID, "Tween.rotationUID", With(Tween(), {ChangeBy()})) {}
TweenScaleUIDActionParser::TweenScaleUIDActionParser()
    : BaseActionParser(ActionType::ScaleByUID, "Tween.scaleUID", With(Tween(), {ChangeBy()})) {}

// --- All kinds

std::optional<InteractionAction> ActionParser::ToAction(const std::string& line) {
  // Group 1 is the method, group 2 the table up to the last brace.
  // "Coroutine.start(Scene.change,{"scene-2",0.5});" gives "Scene.change" and "{"scene-2",0.5}".
  static const Regex call =
      LuaText::Pattern(R"(^\s*Coroutine\.start\s*\(\s*([\w.]+)\s*,\s*(.+\})\s*\)[\s;]*$)");
  // The position comes from the bare form but cuts the line itself, so Bare has to keep all
  // positions. Without a comment, find gives npos and substr takes the whole line.
  auto match = call.Find(line.substr(0, LuaCode(line).Bare().find(LuaCode::comment)));
  auto* parser = match ? IMConfig::FindActionParser(match->groups[1]) : nullptr;
  return parser ? parser->ToAction(match->groups[2]) : std::nullopt;
}

std::string ActionParser::ToString(const InteractionAction& action) {
  auto* parser = IMConfig::FindActionParser(action.Action);
  return parser ? parser->ToString(action) : "";
}

}  // namespace Mokura::InteractionEditor
