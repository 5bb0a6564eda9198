#include "interaction_editor/markup/TriggerParsers.h"

#include <algorithm>
#include <iterator>

#include "interaction_editor/markup/ActionParsers.h"
#include "interaction_editor/markup/LuaText.h"

namespace Mokura::InteractionEditor {

// --- Pieces of text

std::string TriggerParser::WrapGeneratedScript(const std::string& content) const {
  return "--@<:" + name_ + ":>\n" + content + "--@</:" + name_ + ":>";
}

std::string TriggerParser::GetMainScriptDefaultContent(const std::string& parameter) const {
  if (parameter_.empty()) return "Stitcher.Trigger(\"" + name_ + "\")\n";
  return "Stitcher.CheckSceneAndTrigger(\"" + name_ + "\", " + parameter + ")\n";
}

// --- Finding

std::optional<TriggerParser::Function> TriggerParser::FindFunction(const std::string& script,
                                                                   const LuaCode& code) const {
  const std::string name = LuaText::Literally(name_);
  const std::string path =
      (moduleName_.empty() ? "(?:_G\\.)?" : LuaText::Literally(GetModulePrefix())) + name;
  const Regex definition = LuaText::Pattern("\\bfunction\\s+" + path + R"(\s*\(([^)]*)\)|\b)" + path +
                                            R"(\s*=\s*function\s*\(([^)]*)\))");
  const Regex value =
      LuaText::Pattern("\\bfunction\\s+[\\w.:]*\\b" + name + "\\s*\\(|\\b" + name + "\\s*=(?!=)");
  static const Regex firstName = LuaText::Pattern(R"([^\s,\x01]+)");
  std::optional<Function> found;
  for (const RegexMatch& match : definition.FindAll(code.Bare())) {
    if (!code.CanBeginStatement(match.position)) continue;
    Function function{.bodyBegin = match.End(), .bodyEnd = code.EndOfBlock(match.End())};
    if (auto parameter = firstName.Find(match.groups[1] + match.groups[2]))
      function.parameter = parameter->Text();
    FindBlock(script, code, function);
    if (function.hasBlock || FindMainCall(script, code, function)) return function;
    if (code.Depth(match.position) == 0) found = function;
  }
  return value.FindAll(code.Bare()).size() == 1 ? found : std::nullopt;
}

void TriggerParser::FindBlock(const std::string& script, const LuaCode& code, Function& function) const {
  const std::string opening = "--@<:" + name_ + ":>\n", closing = "--@</:" + name_ + ":>";
  function.markBegin = code.FindMark(opening, script, function.bodyBegin);
  if (function.markBegin >= function.bodyEnd) return;
  function.hasBlock = true;
  function.contentBegin = function.markBegin + opening.size();
  function.contentEnd = code.FindMark(closing, script, function.contentBegin);
  function.markEnd = function.contentEnd + closing.size();
  // Somebody has deleted the closing mark.
  if (function.contentEnd >= function.bodyEnd) function.contentEnd = function.markEnd = function.bodyEnd;
}

std::optional<RegexMatch> TriggerParser::FindMainCall(const std::string& script, const LuaCode& code,
                                                      const Function& function) const {
  const Regex call = LuaText::Pattern(R"(\bStitcher\.(?:Trigger|CheckSceneAndTrigger)\s*\(\s*["'])" +
                                      LuaText::Literally(name_) + R"(["']\s*(?:,\s*(\w+))?)");
  for (auto match = call.Find(script, function.bodyBegin); match && match->position < function.bodyEnd;
       match = call.Find(script, match->End())) {
    if (code.Bare()[match->position] == 'S') return match;
  }
  return std::nullopt;
}

// --- Writing

// A block without content keeps its marks among the user's own lines: what comes into it later has its place
// there. Alone in its function it goes.
void TriggerParser::WriteBlock(std::string& script, const Function& function,
                               const std::string& content) const {
  const size_t begin = function.hasBlock ? function.markBegin : function.bodyBegin;
  size_t end = function.hasBlock ? function.markEnd : begin;
  const std::string others = script.substr(function.bodyBegin, begin - function.bodyBegin) +
                             script.substr(end, function.bodyEnd - end);
  std::string block;
  if (!content.empty() || !LuaText::IsBlank(others)) {
    block = (function.hasBlock ? "" : "\n") + WrapGeneratedScript(content);
    const bool isClosed = function.markEnd > function.contentEnd;
    if (!isClosed && script[end] != '\n') block += '\n';  // the mark is a comment up to the end of its line
  } else if (script[end] == '\n') {
    ++end;
  }
  script.replace(begin, end - begin, block);
}

void TriggerParser::AddParameter(std::string& script, const Function& function) const {
  if (function.parameter.empty()) script.insert(function.bodyBegin - 1, parameter_);
}

// What else has that name goes on being called: by its own, so that neither waits for the other.
void TriggerParser::AddFunction(std::string& script, const std::string& content, const char* after) const {
  const LuaCode code(script);
  const std::vector<RegexMatch> mentions =
      LuaText::Pattern("\\b" + LuaText::Literally(name_) + "\\b").FindAll(script);
  const bool mayHaveValue = std::ranges::any_of(
      mentions, [&](auto& match) { return code.Bare()[match.position] != LuaCode::comment; });
  std::string name = GetModulePrefix() + name_, before, call;
  if (mayHaveValue) {
    if (moduleName_.empty()) name = "_G." + name;
    before = "local own" + name_ + " = " + name + "\n";
    call = "if own" + name_ + " then Coroutine.start(own" + name_ + ", {" + parameter_ + "}) end\n";
  }
  LuaCode::AddBeforeReturn(script, before + "function " + name + "(" + parameter_ + ")\n" + call +
                                       WrapGeneratedScript(content) + "\nend\n" + after);
}

void TriggerParser::ParseTriggersToFunction(std::string& script,
                                            const std::vector<InteractionTrigger>& triggers) const {
  const std::optional<Function> function = FindFunction(script, LuaCode(script));
  const std::string parameter = function ? ParameterOf(*function) : parameter_;
  auto write = [&](std::vector<InteractionTrigger> selected) {
    std::erase_if(selected, [&](auto& trigger) { return trigger.Trigger != type_; });
    return ActionParser::ToString(parameter, selected);
  };
  const std::string content = write(triggers);
  const bool hasBlock = function && function->hasBlock;
  if (!hasBlock && content.empty()) return;
  if (!function) return AddFunction(script, content, "");
  if (!hasBlock || content != write(ReadBlock(script, *function))) WriteBlock(script, *function, content);
  AddParameter(script, *function);
}

// Wherever the call stands already, it stays.
void TriggerParser::MakeMainFunction(std::string& script) const {
  const LuaCode code(script);
  const std::optional<Function> function = FindFunction(script, code);
  if (!function) return AddFunction(script, GetMainScriptDefaultContent(parameter_), "\n");
  const std::string& parameter = ParameterOf(*function);
  if (auto call = FindMainCall(script, code, *function)) {
    const std::string& object = call->groups[1];
    if (object == parameter_) script.replace(call->End() - object.size(), object.size(), parameter);
  } else {
    WriteBlock(script, *function,
               GetMainScriptDefaultContent(parameter) +
                   script.substr(function->contentBegin, function->contentEnd - function->contentBegin));
  }
  AddParameter(script, *function);
}

// --- Reading

void TriggerParser::ToTriggers(const std::string& script, std::vector<InteractionTrigger>& triggers) const {
  auto function = FindFunction(script, LuaCode(script));
  if (function && function->hasBlock)
    std::ranges::move(ReadBlock(script, *function), std::back_inserter(triggers));
}

std::vector<InteractionTrigger> TriggerParser::ReadBlock(const std::string& script,
                                                         const Function& function) const {
  static const Regex block =
      LuaText::Pattern(R"([ \t]*(--@:<<:)(?:(?!--@:<<:).)*?--@:<</:[^\n]*\n?)", RegexMode::DotAll);
  static const Regex endOfBranches = LuaText::Pattern("^end\\b[ \\t]*\n?");
  const std::string content =
      script.substr(function.contentBegin, function.contentEnd - function.contentBegin);
  const LuaCode code(content);
  std::vector<InteractionTrigger> triggers;
  size_t triggerBegin = 0, last = 0;
  auto keepBetween = [&](size_t end) {
    std::string text = content.substr(last, end - last);
    if (!triggers.empty() && !triggers.back().TriggeringSceneId.empty()) {
      // Up to the next branch, or to the end of the last one, lines run only in the scene of the trigger
      // above.
      const size_t length = code.EndOfBlock(last) - last;
      if (const std::string below = text.substr(0, length); !LuaText::IsBlank(below)) {
        triggers.back().Written = content.substr(triggerBegin, last - triggerBegin) +
                                  below.substr(0, below.find_last_not_of(" \t") + 1);
      }
      text = endOfBranches.Replace(text.erase(0, length), "");
    }
    if (!LuaText::IsBlank(text)) triggers.push_back({.Trigger = type_, .Written = text});
  };
  for (const RegexMatch& match : block.FindAll(content)) {
    const size_t mark = match.position + match.Text().find('-');
    if (code.FindMark(match.groups[1], content, mark) != mark) continue;  // commented out
    keepBetween(match.position);
    triggerBegin = match.position;
    last = match.End();
    triggers.push_back(ActionParser::ToTrigger(match.Text(), ParameterOf(function)));
    triggers.back().Trigger = type_;
  }
  keepBetween(content.size());
  return triggers;
}

}  // namespace Mokura::InteractionEditor
