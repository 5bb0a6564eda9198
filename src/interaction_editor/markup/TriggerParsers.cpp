/*
 * Moves triggers between records and the marked block of one function in a script's text. Each
 * operation first finds the function, then reads its block, replaces it or adds a new function. A
 * Function's positions hold only for the text in which it was found, so edits run from back to
 * front: the block first, then the parameter before it. The main script goes the same way, but its
 * block holds a call to Stitcher instead of triggers.
 */
#include "interaction_editor/markup/TriggerParsers.h"

#include <algorithm>
#include <iterator>

#include "interaction_editor/markup/LuaText.h"

namespace Mokura::InteractionEditor {

namespace {

std::string FieldOf(const std::string& table, const std::string& name) {
  return table.empty() ? name : table + "." + name;
}

}  // namespace

std::string TriggerParser::GetMainScriptDefaultContent(const std::string& parameter) const {
  // A kind without a parameter hands on only its name. The others also pass the object, under the
  // name that the function in the script gives it.
  if (parameter_.empty()) return "Stitcher.Trigger(\"" + name_ + "\")\n";
  return "Stitcher.CheckSceneAndTrigger(\"" + name_ + "\", " + parameter + ")\n";
}

// --- Finding

std::optional<TriggerParser::Function> TriggerParser::FindFunction(const std::string& script,
                                                                   const LuaCode& code,
                                                                   const std::string& table) const {
  const std::string name = LuaText::Literally(name_);
  const std::string path = (table.empty() ? "(?:_G\\.)?" : "") + LuaText::Literally(FieldOf(table, name_));
  // Both `function M.OnTap(x)` and `M.OnTap = function(x)` count. Just one of the two groups takes
  // part in a match, so the parameters can be read from both joined together.
  const Regex definition = LuaText::Pattern("\\bfunction\\s+" + path + R"(\s*\(([^)]*)\)|\b)" + path +
                                            R"(\s*=\s*function\s*\(([^)]*)\))");
  // Whatever gives the name a value, in any table: two of these leave it open which function will
  // be called.
  const Regex value =
      LuaText::Pattern("\\bfunction\\s+[\\w.:]*\\b" + name + "\\s*\\(|\\b" + name + "\\s*=(?!=)");
  static const Regex firstName = LuaText::Pattern(R"([^\s,\x01]+)");
  std::optional<Function> found;
  for (const RegexMatch& match : definition.FindAll(code.Bare())) {
    if (!code.CanBeginStatement(match.position)) continue;
    // The body begins right behind the closing parenthesis; AddParameter relies on that.
    Function function{.bodyBegin = match.End(), .bodyEnd = code.EndOfBlock(match.End())};
    if (auto parameter = firstName.Find(match.groups[1] + match.groups[2]))
      function.parameter = parameter->Text();
    function.block = MarkedBlock::Find(script, code, name_, function.bodyBegin, function.bodyEnd);
    // The editor's block or the call to Stitcher settles it at once, even for a nested function or
    // a name with several values.
    if (function.block.IsMarked() || FindMainCall(script, code, function)) return function;
    if (code.Depth(match.position) == 0) found = function;
  }
  // A function without either is accepted only at the top level and if nothing else gives the name
  // a value.
  return value.FindAll(code.Bare()).size() == 1 ? found : std::nullopt;
}

std::optional<RegexMatch> TriggerParser::FindMainCall(const std::string& script, const LuaCode& code,
                                                      const Function& function) const {
  const Regex call = LuaText::Pattern(R"(\bStitcher\.(?:Trigger|CheckSceneAndTrigger)\s*\(\s*["'])" +
                                      LuaText::Literally(name_) + R"(["']\s*(?:,\s*(\w+))?)");
  for (auto match = call.Find(script, function.bodyBegin); match && match->position < function.bodyEnd;
       match = call.Find(script, match->End())) {
    // The search runs over the script itself. In the bare code a comment has other characters in
    // this place, so a call that is commented out is passed over.
    if (code.Bare()[match->position] == 'S') return match;
  }
  return std::nullopt;
}

// --- Writing

// A block without content keeps its marks among the user's own lines: what comes into it later has its place
// there. Alone in its function it goes.
void TriggerParser::WriteBlock(std::string& script, const Function& function,
                               const std::string& content) const {
  const MarkedBlock::Place& place = function.block;
  // The body without the block. If only blanks are left and there is no content, the marks go,
  // too.
  const std::string others = script.substr(function.bodyBegin, place.begin - function.bodyBegin) +
                             script.substr(place.end, function.bodyEnd - place.end);
  size_t end = place.end;
  std::string block;
  if (!content.empty() || !LuaText::IsBlank(others)) {
    block = (place.IsMarked() ? "" : "\n") + MarkedBlock::Wrap(name_, content);
    // The closing mark is a comment up to the end of its line.
    if (!place.IsClosed() && script[end] != '\n') block += '\n';
  } else if (script[end] == '\n') {
    // The line's end goes with the block, so that no empty line stays behind.
    ++end;
  }
  script.replace(place.begin, end - place.begin, block);
}

void TriggerParser::AddParameter(std::string& script, const Function& function) const {
  // One before the body is the closing parenthesis: `OnTap()` becomes `OnTap(objectName)`. This
  // place lies before the block, so writing the block first doesn't shift it.
  if (function.parameter.empty()) script.insert(function.bodyBegin - 1, parameter_);
}

// For a script without such a function, or with one that can't be told for sure, as in `M.OnTap = tapped`.
// What had the name before goes on being called, as a coroutine, so that neither waits for the other:
//   local ownOnTap = M.OnTap
//   function M.OnTap(objectName)
//   if ownOnTap then Coroutine.start(ownOnTap, {objectName}) end
//   --@<:OnTap:> ...
void TriggerParser::AddFunction(std::string& script, const std::string& table, const std::string& content,
                                const char* after) const {
  const LuaCode code(script);
  const std::vector<RegexMatch> mentions =
      LuaText::Pattern("\\b" + LuaText::Literally(name_) + "\\b").FindAll(script);
  // The name is looked for in the script itself, so that one in quotes, as in `M["OnTap"] = f`,
  // counts as well. Only mentions in comments don't.
  const bool mayHaveValue = std::ranges::any_of(
      mentions, [&](auto& match) { return code.Bare()[match.position] != LuaCode::comment; });
  std::string name = FieldOf(table, name_), before, call;
  if (mayHaveValue) {
    // With `_G.` the global is meant even where a local of the same name is in scope.
    if (table.empty()) name = "_G." + name;
    // The old value must be read before the new function takes the name, or the function would
    // start itself again and again.
    before = "local own" + name_ + " = " + name + "\n";
    call = "if own" + name_ + " then Coroutine.start(own" + name_ + ", {" + parameter_ + "}) end\n";
  }
  // Lua allows no statement after a block's return, so the function has to come before it.
  LuaCode::AddBeforeReturn(script, before + "function " + name + "(" + parameter_ + ")\n" + call +
                                       MarkedBlock::Wrap(name_, content) + "\nend\n" + after);
}

void TriggerParser::ParseTriggersToFunction(std::string& script, const std::string& table,
                                            const std::vector<InteractionTrigger>& triggers) const {
  const std::optional<Function> function = FindFunction(script, LuaCode(script), table);
  const std::string parameter = function ? ParameterOf(*function) : parameter_;
  std::vector<InteractionTrigger> selected;
  std::ranges::copy_if(triggers, std::back_inserter(selected),
                       [&](auto& trigger) { return trigger.Trigger == type_; });
  const std::string content = MarkedBlock::Write(selected, parameter);
  const bool hasBlock = function && function->block.IsMarked();
  // Nothing to write and nothing to replace: the script stays as it is.
  if (!hasBlock && content.empty()) return;
  if (!function) return AddFunction(script, table, content, "");
  // What the block holds is read and written again for the comparison. If both texts agree, the
  // block keeps its layout in the script, even where that differs from what Write would give.
  if (!hasBlock || content != MarkedBlock::Write(ReadBlock(script, *function), parameter))
    WriteBlock(script, *function, content);
  AddParameter(script, *function);
}

// Wherever the call stands already, it stays.
void TriggerParser::MakeMainFunction(std::string& script) const {
  const LuaCode code(script);
  const std::optional<Function> function = FindFunction(script, code, "");
  if (!function) return AddFunction(script, "", GetMainScriptDefaultContent(parameter_), "\n");
  const std::string& parameter = ParameterOf(*function);
  if (auto call = FindMainCall(script, code, *function)) {
    const std::string& object = call->groups[1];
    // For `function OnTap(name)` a call that passes `objectName` gets `name` instead, while any
    // other argument stays. The group ends the match, so its place is counted back from there. For
    // a kind without a parameter this replaces nothing with nothing.
    if (object == parameter_) script.replace(call->End() - object.size(), object.size(), parameter);
  } else {
    // The call goes ahead of what the block holds already, which is kept.
    WriteBlock(script, *function, GetMainScriptDefaultContent(parameter) + function->block.Content(script));
  }
  AddParameter(script, *function);
}

// --- Reading

std::vector<InteractionTrigger> TriggerParser::ReadBlock(const std::string& script,
                                                         const Function& function) const {
  return MarkedBlock::Read(function.block.Content(script), type_, ParameterOf(function));
}

void TriggerParser::ToTriggers(const std::string& script, const std::string& table,
                               std::vector<InteractionTrigger>& triggers) const {
  // Appended, so that several parsers can fill one list in turn. If no function can be told for
  // sure, the list stays as it was.
  if (auto function = FindFunction(script, LuaCode(script), table))
    std::ranges::move(ReadBlock(script, *function), std::back_inserter(triggers));
}

}  // namespace Mokura::InteractionEditor
