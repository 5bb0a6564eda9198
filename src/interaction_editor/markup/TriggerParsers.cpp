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

const Regex& BranchEnd() {
  static const Regex end = LuaText::Pattern("^\\s*end\\b[ \\t]*\n?");
  return end;
}

}  // namespace

// --- Pieces of text

std::string TriggerParser::WrapGeneratedScript(const std::string& content) const {
  return "--@<:" + name_ + ":>\n" + content + "--@</:" + name_ + ":>";
}

std::string TriggerParser::GetMainScriptDefaultContent(const std::string& parameter) const {
  if (parameter_.empty()) return "Stitcher.Trigger(\"" + name_ + "\")\n";
  return "Stitcher.CheckSceneAndTrigger(\"" + name_ + "\", " + (parameter.empty() ? parameter_ : parameter) +
         ")\n";
}

// --- Finding

// If one of them has a block, only that one.
std::vector<TriggerParser::Function> TriggerParser::FindFunctions(const std::string& script,
                                                                  const LuaCode& code) const {
  const std::string name = GetModulePrefix() + name_, literal = LuaText::Literally(name);
  const Regex definition = LuaText::Pattern("\\bfunction\\s+" + literal + R"(\s*\(([^)]*)\)|\b)" + literal +
                                            R"(\s*=\s*function\s*\(([^)]*)\))");
  std::vector<Function> functions;
  for (const RegexMatch& match : definition.FindAll(code.Bare())) {
    if (!code.CanBeginStatement(match.position)) continue;
    const bool isAssigned = !match.Text().starts_with("function");
    Function function{.begin = match.position, .bodyBegin = match.End()};
    const size_t length = match.groups[isAssigned ? 2 : 1].size();
    function.parameters = script.substr(match.End() - 1 - length, length);
    function.head = isAssigned ? script.substr(match.position, match.Text().size())
                               : "function " + name + "(" + function.parameters + ")";
    FindBlock(script, code, function);
    if (function.hasBlock) return {function};
    functions.push_back(std::move(function));
  }
  return functions;
}

void TriggerParser::FindBlock(const std::string& script, const LuaCode& code, Function& function) const {
  const std::string opening = "--@<:" + name_ + ":>\n", closing = "--@</:" + name_ + ":>";
  const size_t end = code.EndOfFunction(code.Bare().find("function", function.begin));
  function.markBegin = code.FindMark(opening, script, function.bodyBegin);
  if (function.markBegin >= end) return;
  function.hasBlock = true;
  function.contentBegin = function.markBegin + opening.size();
  function.contentEnd = code.FindMark(closing, script, function.contentBegin);
  if (function.contentEnd < end) {
    function.markEnd =
        std::min(script.find_first_not_of('\n', function.contentEnd + closing.size()), script.size());
    return;
  }
  // Somebody has deleted the closing mark: the block ends with its last trigger and the branches around that.
  const std::string content = script.substr(function.contentBegin, end - function.contentBegin);
  size_t last = content.rfind("--@:<</:");
  if (last == content.npos) last = content.find("Stitcher.");
  if (last != content.npos) last = std::min(content.find('\n', last), content.size() - 1) + 1;
  function.contentEnd = function.contentBegin + (last == content.npos ? 0 : last);
  while (code.Depth(function.contentEnd) > code.Depth(function.markBegin)) {
    auto match = BranchEnd().Find(script.substr(function.contentEnd, end - function.contentEnd));
    if (!match) break;
    function.contentEnd += match->End();
  }
  function.markEnd = function.contentEnd;
}

// --- Writing

// False when the script lacks the function. A block without content goes.
bool TriggerParser::ReplaceBlock(std::string& script, const Content& content) const {
  const LuaCode code(script);
  const std::vector<Function> functions = FindFunctions(script, code);
  for (auto function = functions.rbegin(); function != functions.rend(); ++function) {
    const std::string parameter = parameter_.empty() ? "" : FirstName(function->parameters);
    const std::string block = content(parameter);
    size_t begin = function->begin, end = function->bodyBegin;
    std::string head = function->head, userText;
    if (function->hasBlock) {
      std::vector<InteractionTrigger> ignored;
      end = function->markEnd;
      userText =
          ReadBlock(script.substr(function->contentBegin, function->contentEnd - function->contentBegin),
                    parameter, ignored);
      if (code.Depth(function->markBegin) == code.Depth(function->bodyBegin)) {
        userText = script.substr(function->bodyBegin, function->markBegin - function->bodyBegin) + userText;
      } else {  // within a branch of the user's, where it stays
        begin = function->markBegin;
        head.clear();
      }
    }
    std::string text = head;
    if (!block.empty()) {
      // The closing mark is a comment up to the end of its line.
      char next = userText.empty() ? script[end] : userText[0];
      text += (head.empty() ? "" : "\n") + WrapGeneratedScript(block) + (next == '\n' ? "" : "\n");
    }
    script.replace(begin, end - begin, text + userText);
  }
  return !functions.empty();
}

// Nothing may follow the script's own "return".
void TriggerParser::AddFunction(std::string& script, const std::string& content, const char* after) const {
  const size_t end = std::min(LuaCode(script).LastReturn(), script.size());
  std::string before = script.substr(0, end);
  LuaText::EndLine(before);
  script = before + "function " + GetModulePrefix() + name_ + "(" + parameter_ + ")\n" +
           WrapGeneratedScript(content) + "\nend\n" + after + script.substr(end);
}

void TriggerParser::ParseTriggersToFunction(std::string& script,
                                            const std::vector<InteractionTrigger>& triggers) const {
  std::vector<InteractionTrigger> selected;
  std::ranges::copy_if(triggers, std::back_inserter(selected),
                       [&](auto& trigger) { return trigger.Trigger == type_; });
  auto content = [&](const std::string& parameter) { return ActionParser::ToString(parameter, selected); };
  if (!ReplaceBlock(script, content) && !selected.empty()) AddFunction(script, content(parameter_), "");
}

void TriggerParser::MakeMainFunction(std::string& script) const {
  auto content = [&](const std::string& parameter) { return GetMainScriptDefaultContent(parameter); };
  if (!ReplaceBlock(script, content)) AddFunction(script, content(parameter_), "\n");
}

// --- Reading

void TriggerParser::ToTriggers(const std::string& script, std::vector<InteractionTrigger>& triggers) const {
  for (const Function& function : FindFunctions(script, LuaCode(script))) {
    if (!function.hasBlock) continue;
    ReadBlock(script.substr(function.contentBegin, function.contentEnd - function.contentBegin),
              parameter_.empty() ? "" : FirstName(function.parameters), triggers);
  }
}

std::string TriggerParser::ReadBlock(const std::string& content, const std::string& parameter,
                                     std::vector<InteractionTrigger>& triggers) const {
  // Without its closing mark a trigger ends where the next one begins.
  static const Regex block = LuaText::Pattern(
      R"re([ \t]*--@:<<:\d*:"*((?:\\.|.)*?)"*:>>\n*(.*?)(?:--@:<</:\d*:"*[^\n]*?"*>>[^\n]*\n?|(?=[ \t]*--@:<<:)|\z))re",
      RegexMode::DotAll);
  std::string others;  // what stands between triggers
  size_t last = 0;
  auto keep = [&](size_t end) {
    std::string text = content.substr(last, end - last);
    if (LuaCode(text).Depth(text.npos) < 0) text = BranchEnd().Replace(text, "");  // of the trigger before it
    others += text;
  };
  for (const RegexMatch& match : block.FindAll(content)) {
    keep(match.position);
    last = match.End();
    triggers.push_back(
        ActionParser::ToTrigger(match.groups[2], parameter, LuaText::Unescape(match.groups[1])));
    triggers.back().Trigger = type_;
  }
  keep(content.size());
  static const Regex generated =
      LuaText::Pattern("(?m)^[ \\t]*(?:Stitcher\\.(?:Trigger|CheckSceneAndTrigger)\\(.*)?(?:\n|\\z)");
  return generated.Replace(others, "");
}

}  // namespace Mokura::InteractionEditor
