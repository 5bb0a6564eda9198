#include "interaction_editor/markup/TriggerParsers.h"

#include <algorithm>
#include <iterator>

#include "interaction_editor/markup/ActionParsers.h"
#include "interaction_editor/markup/LuaText.h"

namespace Mokura::InteractionEditor {

namespace {

std::string FirstName(const std::string& parameters) {
  static const Regex name = LuaText::Pattern(R"([^\s,]+)");
  std::optional<RegexMatch> match = name.Find(parameters);
  return match ? match->Text() : "";
}

}  // namespace

// --- Patterns and pieces of text

// Group 1: the parameters.
std::string TriggerParser::GetMinimumFunctionPattern() const {
  return "function " + LuaText::Literally(GetModulePrefix() + name_) + R"( *\(([^)]*)\))";
}

// Group 2: what the user has written before the block, 3: what the block holds.
std::string TriggerParser::GetGeneratedFunctionPattern() const {
  return GetMinimumFunctionPattern() + "(.*)--@<:" + name_ + ":>\n(.*?)--@</:" + name_ + ":>\n*";
}

std::string TriggerParser::WrapGeneratedScript(const std::string& content) const {
  return "--@<:" + name_ + ":>\n" + content + "--@</:" + name_ + ":>";
}

std::string TriggerParser::NewFunction(const std::string& content) const {
  return "function " + GetModulePrefix() + name_ + "(" + parameter_ + ")\n" + WrapGeneratedScript(content) +
         "\nend\n";
}

std::string TriggerParser::GetMainScriptDefaultContent(const std::string& parameter) const {
  if (parameter_.empty()) return "Stitcher.Trigger(\"" + name_ + "\")\n";
  return "Stitcher.CheckSceneAndTrigger(\"" + name_ + "\", " + (parameter.empty() ? parameter_ : parameter) +
         ")\n";
}

// --- Writing

// False when the script lacks the function. A block without content goes.
bool TriggerParser::ReplaceBlock(std::string& script, const Content& content) const {
  Regex function = LuaText::Pattern(GetGeneratedFunctionPattern(), RegexMode::DotAll);
  bool hasBlock = function.Matches(script);
  if (!hasBlock) function = LuaText::Pattern(GetMinimumFunctionPattern());
  bool isFound = hasBlock || function.Matches(script);
  script = function.Replace(script, [&](const RegexMatch& match) {
    const std::string& parameters = match.groups[1];
    const std::string userText = hasBlock ? match.groups[2] : "";
    std::string head = "function " + GetModulePrefix() + name_ + "(" + parameters + ")";
    std::string block = content(parameter_.empty() ? "" : FirstName(parameters));
    if (block.empty()) return head + userText;
    // The closing marker is a comment up to the end of its line.
    char next = userText.empty() ? script[match.End()] : userText[0];
    return head + "\n" + WrapGeneratedScript(block) + (next == '\n' ? "" : "\n") + userText;
  });
  return isFound;
}

void TriggerParser::ParseTriggersToFunction(std::string& script,
                                            const std::vector<InteractionTrigger>& triggers) const {
  std::vector<InteractionTrigger> selected;
  std::ranges::copy_if(triggers, std::back_inserter(selected),
                       [&](auto& trigger) { return trigger.Trigger == type_; });
  auto content = [&](const std::string& parameter) { return ActionParser::ToString(parameter, selected); };
  if (ReplaceBlock(script, content) || selected.empty()) return;
  LuaText::EndLine(script);
  script += NewFunction(content(parameter_));
}

void TriggerParser::MakeMainFunction(std::string& script) const {
  auto content = [&](const std::string& parameter) { return GetMainScriptDefaultContent(parameter); };
  if (ReplaceBlock(script, content)) return;
  LuaText::EndLine(script);
  script += NewFunction(content(parameter_)) + "\n";
}

// --- Reading

void TriggerParser::ToTriggers(const std::string& script, std::vector<InteractionTrigger>& triggers) const {
  static const Regex block = LuaText::Pattern(
      R"re(--@:<<:\d*:"*((?:\\.|.)*?)"*:>>\n*(.*?)--@:<</:\d*:"*.*?"*>>)re", RegexMode::DotAll);
  static const Regex scene = LuaText::Pattern("--@:ifscene:(.*?)\n");
  static const Regex actionLine = LuaText::Pattern("(.*)--@:\\d*:\n");

  auto function = LuaText::Pattern(GetGeneratedFunctionPattern(), RegexMode::DotAll).Find(script);
  if (!function) return;
  for (const RegexMatch& match : block.FindAll(function->groups[3])) {
    const std::string& body = match.groups[2];
    InteractionTrigger trigger{.TriggeringObjectId = LuaText::Unescape(match.groups[1]), .Trigger = type_};
    if (auto found = scene.Find(body)) trigger.TriggeringSceneId = LuaText::Unescape(found->groups[1]);
    for (const RegexMatch& line : actionLine.FindAll(body)) {
      std::ranges::move(ActionParser::ToActions(line.Text()), std::back_inserter(trigger.Actions));
    }
    triggers.push_back(std::move(trigger));
  }
}

}  // namespace Mokura::InteractionEditor
