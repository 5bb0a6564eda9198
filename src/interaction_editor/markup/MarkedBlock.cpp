#include "interaction_editor/markup/MarkedBlock.h"

#include <algorithm>
#include <set>

#include "interaction_editor/markup/ActionParsers.h"
#include "interaction_editor/markup/LuaText.h"

namespace Mokura::InteractionEditor::MarkedBlock {

using LuaText::Quote;

namespace {

// --- A trigger's marks

// With all between them, and the rest of the last line.
const Regex& MarkedTrigger() {
  static const Regex pattern =
      LuaText::Pattern(R"([ \t]*(--@:<<:)(?:(?!--@:<<:).)*?--@:<</:[^\n]*\n?)", RegexMode::DotAll);
  return pattern;
}

std::string NumberMark(size_t number) { return "--@:" + std::to_string(number) + ":\n"; }

std::string ObjectOf(const std::string& text) {
  static const Regex mark = LuaText::Pattern(R"re(--@:<<:\d*:"*((?:\\.|.)*?)"*:>>)re");
  auto match = mark.Find(text);
  return match ? LuaText::Unescape(match->groups[1]) : "";
}

// --- A trigger that nobody has touched

// `branch` is "if" or "elseif".
std::string WriteTrigger(const InteractionTrigger& trigger, const std::string& variable, size_t position,
                         const std::string& branch) {
  const std::string& scene = trigger.TriggeringSceneId;
  const std::string object = Quote(trigger.TriggeringObjectId), number = std::to_string(position);
  std::string text = "    --@:<<:" + number + ":" + object + ":>>\n";
  if (!scene.empty()) {
    text += "      " + branch + " Mokura_GetCurrentSceneFileId() == " + Quote(scene) +
            " then --@:ifscene:" + LuaText::Escape(scene) + "\n";
  }
  if (!variable.empty()) text += "        if " + variable + " == " + object + " then\n";
  for (size_t k = 0; k < trigger.Actions.size(); ++k)
    text += ActionParser::ToString(trigger.Actions[k]) + NumberMark(k);
  if (!variable.empty()) text += "        end\n";
  return text + "    --@:<</:" + number + ":" + object + ":>>\n";
}

// Without what differs between such triggers: numbers, the branch, the variable.
std::string Shape(const std::string& text) {
  static const Regex loose = LuaText::Pattern(R"((?<=:)\d+(?=:)|else(?=if )|(?<=if )\w+(?= == ))");
  return loose.Replace(text, "");
}

InteractionTrigger ReadTrigger(const std::string& text, TriggerType type, const std::string& variable) {
  static const Regex sceneMark = LuaText::Pattern(R"((?m)^\s*(?:else)?if\b.*--@:ifscene:(.*))");
  InteractionTrigger trigger{.TriggeringObjectId = ObjectOf(text), .Trigger = type};
  if (auto scene = sceneMark.Find(text)) trigger.TriggeringSceneId = LuaText::Unescape(scene->groups[1]);
  for (const std::string& line : LuaCode(text).Lines(text)) {
    if (auto action = ActionParser::ToAction(line)) trigger.Actions.push_back(std::move(*action));
  }
  if (Shape(WriteTrigger(trigger, variable, 0, "if")) != Shape(text)) trigger.Written = text;
  return trigger;
}

// --- A trigger in which the user has written

// The line before which an action comes that has no other above it: the last end of a branch.
size_t PlaceForFirst(const std::vector<std::string>& lines) {
  static const Regex end = LuaText::Pattern(R"(^\s*end\b)");
  auto last = std::find_if(lines.rbegin(), lines.rend(), [](auto& line) { return end.Matches(line); });
  return last == lines.rend() ? lines.size() - 1 : lines.rend() - last - 1;
}

// The line before which an action comes that follows the one in line `above`. It doesn't get into a branch
// that the user has put around that one, and stays in the trigger's own:
//   if objectUID == "u-1" then
//     if not paused then
//       Coroutine.start(...)  -- above
//     end
//     -- here
//   end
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

// Changed actions take the places of those that were there, and new ones come behind the one above them. What
// `before` and `now` begin and end with alike stays: between, `first` to `oldEnd` become `first` to `newEnd`.
std::string ReplaceActions(const std::string& text, const std::vector<InteractionAction>& actions) {
  std::vector<std::string> lines = LuaCode(text).Lines(text), before, now;
  std::vector<size_t> places;
  for (size_t i = 0; i < lines.size(); ++i) {
    auto action = ActionParser::ToAction(lines[i]);
    if (!action) continue;
    before.push_back(ActionParser::ToString(*action));
    places.push_back(i);
  }
  for (auto& action : actions) now.push_back(ActionParser::ToString(action));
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

// The text with the object and the actions that the trigger has now. Below its marks there may be lines for
// its scene only; lines between triggers have no marks at all.
std::string Update(const InteractionTrigger& trigger, const std::string& branch) {
  static const Regex sceneBranch = LuaText::Pattern(R"((?m)^(\s*)(?:else)?if\b(?=.*--@:ifscene:))");
  std::string text, others = trigger.Written;
  if (auto marked = MarkedTrigger().Find(others); marked && marked->position == 0) {
    others.erase(0, marked->End());
    text = sceneBranch.Replace(marked->Text(), [&](auto& match) { return match.groups[1] + branch; });
    if (const std::string object = ObjectOf(text); object != trigger.TriggeringObjectId) {
      const Regex asked = LuaText::Pattern("(:|== *)" + LuaText::Literally(Quote(object)));
      text = asked.Replace(text,
                           [&](auto& match) { return match.groups[1] + Quote(trigger.TriggeringObjectId); });
    }
    text = ReplaceActions(text, trigger.Actions);
    LuaText::EndLine(text);
  }
  LuaText::EndLine(others);
  return text + others;
}

// What the user has written between the opening mark and the branch of the trigger's scene, where that is an
// "if" or an "elseif". Comments alone don't count.
std::string CodeAboveBranch(const std::string& text, const std::string& branch) {
  const Regex pattern = LuaText::Pattern(
      "^[ \\t]*--@:<<:[^\n]*\n(.*?\n)[ \\t]*" + branch + "\\b[^\n]*--@:ifscene:", RegexMode::DotAll);
  auto match = pattern.Find(text);
  if (!match) return "";
  std::string bare = LuaCode(match->groups[1]).Bare();
  std::erase(bare, LuaCode::comment);
  return LuaText::IsBlank(bare) ? "" : match->groups[1];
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

// --- The block

Place Find(const std::string& script, const LuaCode& code, const std::string& function, size_t begin,
           size_t end) {
  const std::string opening = "--@<:" + function + ":>\n", closing = "--@</:" + function + ":>";
  const size_t first = code.FindMark(opening, script, begin);
  if (first >= end) return {begin, begin, begin, begin};
  const size_t content = first + opening.size(), last = code.FindMark(closing, script, content);
  if (last >= end) return {first, content, end, end};  // somebody has deleted the closing mark
  return {first, content, last, last + closing.size()};
}

std::string Wrap(const std::string& function, const std::string& content) {
  return "--@<:" + function + ":>\n" + content + "--@</:" + function + ":>";
}

std::vector<InteractionTrigger> Read(const std::string& content, TriggerType type,
                                     const std::string& variable) {
  static const Regex endOfBranches = LuaText::Pattern("^end\\b[ \\t]*\n?");
  const LuaCode code(content);
  std::vector<InteractionTrigger> triggers;
  std::string last;  // its marks and what is between them
  size_t end = 0;
  auto keepUpTo = [&](size_t next, const std::string& further = "") {
    std::string text = content.substr(end, next - end) + further;
    if (!triggers.empty() && !triggers.back().TriggeringSceneId.empty()) {
      // Up to the next branch, or to the end of the last one, lines run only in the scene of that trigger.
      const size_t length = code.EndOfBlock(end) - end;
      if (const std::string below = text.substr(0, length); !LuaText::IsBlank(below)) {
        triggers.back().Written = last + below.substr(0, below.find_last_not_of(" \t") + 1);
      }
      text = endOfBranches.Replace(text.erase(0, length), "");
    }
    if (!LuaText::IsBlank(text)) triggers.push_back({.Trigger = type, .Written = text});
  };
  for (const RegexMatch& match : MarkedTrigger().FindAll(content)) {
    const size_t mark = match.position + match.Text().find('-');
    if (code.FindMark(match.groups[1], content, mark) != mark) continue;  // commented out
    // Above its "elseif", lines still run in the scene of the trigger before.
    std::string text = match.Text();
    const std::string above = CodeAboveBranch(text, "elseif");
    if (!above.empty()) text.erase(text.find('\n') + 1, above.size());
    keepUpTo(match.position, above);
    end = match.End();
    triggers.push_back(ReadTrigger(last = text, type, variable));
  }
  keepUpTo(content.size());
  return triggers;
}

std::string Write(const std::vector<InteractionTrigger>& triggers, const std::string& variable) {
  std::string content;
  // The scenes asked for since the last "if": a second branch for one of them would never be taken.
  std::set<std::string> scenes;
  auto endBranches = [&] {
    if (!scenes.empty()) content += "      end\n";
    scenes.clear();
  };
  for (size_t i = 0; i < triggers.size(); ++i) {
    const InteractionTrigger& trigger = triggers[i];
    if (trigger.Actions.empty() && trigger.Written.empty()) continue;
    const std::string& scene = trigger.TriggeringSceneId;
    const bool isApart = !CodeAboveBranch(trigger.Written, "if").empty();  // which runs in all scenes
    if (scene.empty() || scenes.contains(scene) || isApart) endBranches();
    const std::string branch = scenes.empty() ? "if" : "elseif";
    content += trigger.Written.empty() ? WriteTrigger(trigger, variable, i, branch) : Update(trigger, branch);
    if (!scene.empty()) scenes.insert(scene);
    if (EndsWithElse(trigger.Written)) endBranches();
  }
  endBranches();
  return content;
}

}  // namespace Mokura::InteractionEditor::MarkedBlock
