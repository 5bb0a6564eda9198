#include "interaction_editor/markup/ActionParsers.h"

#include <algorithm>
#include <set>
#include <string_view>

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
const std::string numberPattern = R"re(\s*([-+]?[0-9]*\.?[0-9]+)\s*)re";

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

Argument Number(const std::string& key) {
  return {numberPattern,
          [key](auto& action) { return LuaText::Number(ReadNumber(action.GetParameter(key))); },
          [key](auto& action, Groups next) { action.AddParameter(key, *next++); }};
}

Argument Seconds(float InteractionAction::*field) {
  return {numberPattern, [field](auto& action) { return LuaText::Number(action.*field); },
          [field](auto& action, Groups next) { action.*field = ReadNumber(*next++); }};
}

Argument Vector() {
  return {"\\s*\\{" + numberPattern + "," + numberPattern + "," + numberPattern + "\\}\\s*",
          [](auto& action) {
            std::string vector;
            for (auto* axis : {"x", "y", "z"}) {
              const std::string number = action.GetParameter(axis);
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
            return Quote(name.empty() ? std::to_string(int(action.Easing)) : name);
          },
          [](auto& action, Groups next) {
            int number = 0;
            bool isNumber = ParseInteger(*next, number);
            action.Easing = isNumber ? Ease(number) : ParseEase(*next);
            ++next;
          }};
}

Argument ChangeBy() {
  return {textPattern,
          [](auto& action) { return Quote(action.ChangeBy == Change::Relative ? "Relative" : "Absolute"); },
          [](auto& action, Groups next) {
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

std::vector<Argument> With(std::vector<Argument> arguments, const std::vector<Argument>& more) {
  arguments.insert(arguments.end(), more.begin(), more.end());
  return arguments;
}

std::string PatternOf(const std::vector<Argument>& arguments) {
  std::string pattern;
  for (const Argument& argument : arguments) {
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

std::string BaseActionParser::ToString(const InteractionAction& action) const {
  std::string table;
  for (const Argument& argument : arguments_) table += (table.empty() ? "" : ",") + argument.write(action);
  return "            Coroutine.start(" + methodName_ + ",{" + table + "})";
}

std::optional<InteractionAction> BaseActionParser::ToAction(const std::string& parameters) const {
  InteractionAction action{.Action = type_};
  std::optional<RegexMatch> match = pattern_.Find(parameters);
  if (!match) return std::nullopt;
  const std::string* next = &match->groups[1];
  for (const Argument& argument : arguments_) argument.read(action, next);
  return action;
}

SceneChangeActionParser::SceneChangeActionParser()
    : BaseActionParser(ActionType::SwitchScene, "Scene.change",
                       {Text("sceneName"), Seconds(&InteractionAction::Delay)}) {}
PlayAnimationActionParser::PlayAnimationActionParser()
    : BaseActionParser(ActionType::PlayAnimation, "Scene.playAnimation", Animation()) {}
PlayAnimationUIDActionParser::PlayAnimationUIDActionParser()
    : BaseActionParser(ActionType::PlayAnimationByUID, "Scene.playAnimationUID",
                       With(Animation(), {Text("wrapMode"), Number("speed")})) {}
TweenPositionActionParser::TweenPositionActionParser()
    : BaseActionParser(ActionType::Move, "Tween.position", Tween()) {}
TweenRotationActionParser::TweenRotationActionParser()
    : BaseActionParser(ActionType::Rotate, "Tween.rotation", Tween()) {}
TweenScaleActionParser::TweenScaleActionParser()
    : BaseActionParser(ActionType::Scale, "Tween.scale", Tween()) {}
TweenPositionUIDActionParser::TweenPositionUIDActionParser()
    : BaseActionParser(ActionType::MoveByUID, "Tween.positionUID", With(Tween(), {ChangeBy()})) {}
TweenRotationUIDActionParser::TweenRotationUIDActionParser()
    : BaseActionParser(ActionType::RotateByUID, "Tween.rotationUID", With(Tween(), {ChangeBy()})) {}
TweenScaleUIDActionParser::TweenScaleUIDActionParser()
    : BaseActionParser(ActionType::ScaleByUID, "Tween.scaleUID", With(Tween(), {ChangeBy()})) {}

// --- Lines and blocks of them

namespace ActionParser {

namespace {

std::string ToLine(const InteractionAction& action) {
  auto* parser = IMConfig::FindActionParser(action.Action);
  return parser ? parser->ToString(action) : "";
}

std::string NumberMark(size_t number) { return "--@:" + std::to_string(number) + ":\n"; }

std::string ObjectOf(const std::string& text) {
  static const Regex mark = LuaText::Pattern(R"re(--@:<<:\d*:"*((?:\\.|.)*?)"*:>>)re");
  auto match = mark.Find(text);
  return match ? LuaText::Unescape(match->groups[1]) : "";
}

// `branch` is "if" or "elseif".
std::string Write(const InteractionTrigger& trigger, const std::string& variable, size_t position,
                  const std::string& branch) {
  const std::string& scene = trigger.TriggeringSceneId;
  const std::string object = Quote(trigger.TriggeringObjectId), number = std::to_string(position);
  std::string text = "    --@:<<:" + number + ":" + object + ":>>\n";
  if (!scene.empty()) {
    text += "      " + branch + " Mokura_GetCurrentSceneFileId() == " + Quote(scene) +
            " then --@:ifscene:" + LuaText::Escape(scene) + "\n";
  }
  if (!variable.empty()) text += "        if " + variable + " == " + object + " then\n";
  for (size_t k = 0; k < trigger.Actions.size(); ++k) text += ToLine(trigger.Actions[k]) + NumberMark(k);
  if (!variable.empty()) text += "        end\n";
  return text + "    --@:<</:" + number + ":" + object + ":>>\n";
}

// Without what differs between triggers that nobody has touched: numbers, the branch, the variable.
std::string Shape(const std::string& text) {
  static const Regex loose = LuaText::Pattern(R"((?<=:)\d+(?=:)|else(?=if )|(?<=if )\w+(?= == ))");
  return loose.Replace(text, "");
}

// The line before which an action comes that is the only one: the last end of a branch.
size_t PlaceForFirst(const std::vector<std::string>& lines) {
  static const Regex end = LuaText::Pattern(R"(^\s*end\b)");
  auto last = std::find_if(lines.rbegin(), lines.rend(), [](auto& line) { return end.Matches(line); });
  return last == lines.rend() ? lines.size() - 1 : lines.rend() - last - 1;
}

// The same for one below that of line `above`: behind the branches that the user has put around that, within
// the trigger's own.
size_t PlaceBelow(const std::vector<std::string>& lines, size_t above, size_t end) {
  std::string text;
  std::vector<size_t> begins;
  for (const std::string& line : lines) {
    begins.push_back(text.size());
    text += line;
  }
  const LuaCode code(text);
  const int inside = std::min(code.Depth(begins[above]), code.Depth(text.npos) + 1);
  size_t place = above + 1;
  while (place < end && code.Depth(begins[place]) > inside) ++place;
  return place;
}

// Another call in the same line: how far it stands in, and what stands behind it, stay.
std::string WithCall(const std::string& line, const std::string& call) {
  const size_t comment = LuaCode(line).Bare().find(LuaCode::comment);
  const size_t rest = comment == line.npos ? line.find('\n') : line.find_last_not_of(' ', comment - 1) + 1;
  return line.substr(0, line.find_first_not_of(" \t")) + call.substr(call.find_first_not_of(' ')) +
         line.substr(std::min(rest, line.size()));
}

// Changed actions take the places of those that were there, and new ones come behind the one above them.
std::string ReplaceActions(const std::string& text, const std::vector<InteractionAction>& actions) {
  std::vector<std::string> lines = LuaCode(text).Lines(text), before, now;
  std::vector<size_t> places;
  for (size_t i = 0; i < lines.size(); ++i) {
    auto action = ToAction(lines[i]);
    if (!action) continue;
    before.push_back(ToLine(*action));
    places.push_back(i);
  }
  for (auto& action : actions) now.push_back(ToLine(action));
  const size_t first = std::ranges::mismatch(before, now).in1 - before.begin();
  size_t oldEnd = before.size(), newEnd = now.size();
  while (oldEnd > first && newEnd > first && before[oldEnd - 1] == now[newEnd - 1]) --oldEnd, --newEnd;

  const size_t below = oldEnd < places.size() ? places[oldEnd] : lines.size();
  const size_t next = places.empty() ? PlaceForFirst(lines)
                      : oldEnd == 0  ? below
                                     : PlaceBelow(lines, places[oldEnd - 1], below);
  for (size_t i = first; i < oldEnd; ++i) {
    std::string& line = lines[places[i]];
    line = i < newEnd ? WithCall(line, now[i]) : "";
  }
  std::string result;
  for (size_t i = 0; i <= lines.size(); ++i) {
    for (size_t k = std::max(first, oldEnd); i == next && k < newEnd; ++k) result += now[k] + NumberMark(k);
    if (i < lines.size()) result += lines[i];
  }
  return result;
}

std::string Update(const InteractionTrigger& trigger, const std::string& branch) {
  static const Regex marked = LuaText::Pattern("^[ \\t]*--@:<<:.*?--@:<</:[^\n]*\n?", RegexMode::DotAll);
  static const Regex sceneBranch = LuaText::Pattern(R"((?m)^(\s*)(?:else)?if\b(?=.*--@:ifscene:))");
  std::string text, others = trigger.Written;  // the lines below the marks, or between triggers
  if (auto match = marked.Find(others)) {
    others.erase(0, match->End());
    text = sceneBranch.Replace(match->Text(), [&](auto& found) { return found.groups[1] + branch; });
    if (const std::string object = ObjectOf(text); object != trigger.TriggeringObjectId) {
      const Regex asked = LuaText::Pattern("(:|== *)" + LuaText::Literally(Quote(object)));
      text = asked.Replace(text,
                           [&](auto& found) { return found.groups[1] + Quote(trigger.TriggeringObjectId); });
    }
    text = ReplaceActions(text, trigger.Actions);
    LuaText::EndLine(text);
  }
  LuaText::EndLine(others);
  return text + others;
}

// Behind an "else" of the user's, no further scene can be asked for.
bool EndsWithElse(const std::string& text) {
  static const Regex pattern = LuaText::Pattern("\\belse\\b");
  const LuaCode code(text);
  return std::ranges::any_of(pattern.FindAll(code.Bare()), [&](auto& match) {
    return code.Depth(match.position) == code.Depth(text.npos);
  });
}

}  // namespace

std::optional<InteractionAction> ToAction(const std::string& line) {
  static const Regex call =
      LuaText::Pattern(R"(^\s*Coroutine\.start\s*\(\s*([\w.]+)\s*,\s*(.+\})\s*\)[\s;]*$)");
  auto match = call.Find(line.substr(0, LuaCode(line).Bare().find(LuaCode::comment)));
  auto* parser = match ? IMConfig::FindActionParser(match->groups[1]) : nullptr;
  return parser ? parser->ToAction(match->groups[2]) : std::nullopt;
}

InteractionTrigger ToTrigger(const std::string& text, const std::string& variable) {
  static const Regex sceneMark = LuaText::Pattern(R"((?m)^\s*(?:else)?if\b.*--@:ifscene:(.*))");
  InteractionTrigger trigger{.TriggeringObjectId = ObjectOf(text)};
  if (auto scene = sceneMark.Find(text)) trigger.TriggeringSceneId = LuaText::Unescape(scene->groups[1]);
  for (const std::string& line : LuaCode(text).Lines(text)) {
    if (auto action = ToAction(line)) trigger.Actions.push_back(std::move(*action));
  }
  if (Shape(Write(trigger, variable, 0, "if")) != Shape(text)) trigger.Written = text;
  return trigger;
}

std::string ToString(const std::string& variable, const std::vector<InteractionTrigger>& triggers) {
  std::string text;
  // The scenes asked for since the last "if": a second branch for one of them would never be taken.
  std::set<std::string> chain;
  auto endChain = [&] {
    if (!chain.empty()) text += "      end\n";
    chain.clear();
  };
  for (size_t i = 0; i < triggers.size(); ++i) {
    const InteractionTrigger& trigger = triggers[i];
    if (trigger.Actions.empty() && trigger.Written.empty()) continue;
    const std::string& scene = trigger.TriggeringSceneId;
    if (scene.empty() || chain.contains(scene)) endChain();
    const std::string branch = chain.empty() ? "if" : "elseif";
    text += trigger.Written.empty() ? Write(trigger, variable, i, branch) : Update(trigger, branch);
    if (!scene.empty()) chain.insert(scene);
    if (EndsWithElse(trigger.Written)) endChain();
  }
  endChain();
  return text;
}

}  // namespace ActionParser

}  // namespace Mokura::InteractionEditor
