/*
 * Recognises, adds and removes the lines that make a script's text a Lua module: its empty table,
 * its scene setting and its return. Patterns are matched against the bare code that LuaCode gives
 * for a text, and the positions found there are then used to edit the text itself. An edit makes
 * those positions stale, so the text is parsed again after each change. To turn a script global or
 * local, the old lines are removed first and the missing ones added afterwards.
 */
#include "interaction_editor/markup/SceneModuleParser.h"

#include <algorithm>
#include <filesystem>
#include <optional>

#include "interaction_editor/markup/LuaCode.h"
#include "interaction_editor/markup/LuaText.h"

namespace Mokura::InteractionEditor::SceneModuleParser {

namespace {

// The lines around a module, in code without comments. Users may write them with other blanks, or a ";".
struct Wrapper {
  explicit Wrapper(const std::string& moduleName) : name(moduleName) {}

  // The line's end is taken only if nothing but blanks stands before it. In `local M = {} x = 1`
  // the match stops before the `x`, and the rest of the line stays.
  static Regex Line(const std::string& pattern, const char* lineEnds) {
    return LuaText::Pattern(pattern + "[ \\t]*;?(?:[ \\t]*(?=\n|$)" + lineEnds + ")?");
  }

  // Members are initialised in this order: the literal needs the name and the patterns need the
  // literal, so none may move above what it uses.
  std::string name;
  std::string literal = LuaText::Literally(name);
  Regex beginning = Line("\\blocal\\s+" + literal + "\\s*=\\s*\\{\\s*\\}", "\n?");
  Regex ending = Line("\\breturn\\s+" + literal + "(?=[\\s\\x01]*;?[\\s\\x01]*$)", "\n*");
  // A value like `true and debug` is the user's own expression and isn't taken for the editor's
  // line.
  Regex global = Line("\\b" + literal + "\\.IsGlobal\\s*=\\s*(?:true|false)\\b(?!\\s*(?:and|or)\\b)", "\n*");
  Regex targetScene = Line("\\b" + literal + "\\.TargetSceneId\\s*=\\s*[\"'][^\"']*[\"']", "\n*");
  // With any value.
  Regex anyTable = LuaText::Pattern("\\blocal\\s+" + literal + "\\s*=\\s*");
  // The last lookahead keeps a comparison with `==` from passing for an assignment.
  Regex anyGlobal = LuaText::Pattern("\\b" + literal + "\\.IsGlobal\\s*=(?!=)");
  Regex anyTargetScene = LuaText::Pattern("\\b" + literal + "\\.TargetSceneId\\s*=(?!=)");
};

// Only statements of the script itself, not those within its functions.
std::optional<RegexMatch> FindStatement(const LuaCode& code, const Regex& pattern) {
  for (RegexMatch& match : pattern.FindAll(code.Bare())) {
    if (code.Depth(match.position) == 0 && code.CanBeginStatement(match.position)) return std::move(match);
  }
  return std::nullopt;
}

// "" when the script returns nothing, or a value without a name.
std::string ReturnedName(const std::string& text) {
  static const Regex named = LuaText::Pattern(R"(^return\s+([A-Za-z_]\w*)[\s\x01]*;?[\s\x01]*$)");
  const LuaCode code(text);
  // Without a return the position is npos, on which substr would throw. Limited to the size, it
  // gives an empty text, which the pattern can't match.
  auto match = named.Find(code.Bare().substr(std::min(code.LastReturn(), text.size())));
  return match ? match->groups[1] : "";
}

}  // namespace

std::string GetModuleName(const std::string& fileName) {
  // Lua names can't contain a hyphen: "u-1.lua" becomes "u_1".
  std::string name = std::filesystem::path(fileName).stem();
  std::ranges::replace(name, '-', '_');
  return name;
}

std::string DecodeFileName(const std::string& fileName) {
  static const Regex mark = LuaText::Pattern("__S_");
  // "__S_u_1.lua" loses its extension and the mark, and the "u_1" that is left becomes "u-1".
  std::string id = mark.Replace(std::filesystem::path(fileName).stem().string(), "");
  std::ranges::replace(id, '_', '-');
  return id;
}

std::string FindTable(const std::string& text, const std::string& moduleFileId) {
  const std::string name = ReturnedName(text);
  return name.empty() ? GetModuleName(moduleFileId) : name;
}

void AddWrapper(std::string& text, const std::string& moduleFileId, bool isGlobal,
                const std::string& currentTargetScene) {
  const std::string own = GetModuleName(moduleFileId);
  const size_t result = LuaCode(text).LastReturn();
  const Wrapper wrapper(FindTable(text, moduleFileId));
  if (result == text.npos) {
    LuaText::EndLine(text);
    text += "return " + own;
  } else if (ReturnedName(text).empty()) {
    // `return {x = 1}` becomes `local u_1 = {x = 1}` with `return u_1` at the end, so that the
    // value has a name to which fields can be added.
    text.replace(result, std::string_view("return").size(), "local " + own + " =");
    text += "\nreturn " + own;
  }
  const LuaCode code(text);
  std::string lines;
  if (isGlobal) {
    // A value of any kind counts as present here, so one that the user has written is neither
    // doubled nor overwritten.
    if (!FindStatement(code, wrapper.anyGlobal)) lines = wrapper.name + ".IsGlobal = true\n";
  } else if (!currentTargetScene.empty() && !FindStatement(code, wrapper.anyTargetScene)) {
    lines = wrapper.name + ".TargetSceneId = " + LuaText::Quote(currentTargetScene) + "\n";
  }
  // Only the editor's own name gets a new table, at the top and with its setting right below.
  // Where the table exists already, under this name or another, the setting goes before the
  // return, by which time the table has been made.
  if (wrapper.name == own && !FindStatement(code, wrapper.anyTable)) {
    text.insert(0, "local " + own + " = {}\n" + lines);
  } else if (!lines.empty()) {
    LuaCode::AddBeforeReturn(text, lines);
  }
}

void RemoveWrapper(std::string& text, const std::string& moduleFileId) {
  const Wrapper wrapper(GetModuleName(moduleFileId));
  for (auto* line : {&wrapper.ending, &wrapper.global, &wrapper.targetScene, &wrapper.beginning}) {
    // Parsed anew for each removal, since erasing shifts what follows. The loop also takes a line
    // that occurs more than once.
    while (auto match = FindStatement(LuaCode(text), *line))
      text.erase(match->position, match->Text().size());
  }
}

void CreateGlobalScript(std::string& text, const std::string& moduleFileId) {
  // Otherwise a target scene from the script's time as a local one would stay beside the global
  // flag.
  RemoveWrapper(text, moduleFileId);
  AddWrapper(text, moduleFileId, true, "");
}

void CreateLocalScript(std::string& text, const std::string& moduleFileId, const std::string& targetSceneId) {
  // Read before the removal, which may erase the very line that names the scene.
  std::string named = ParseSceneTargetId(text);
  RemoveWrapper(text, moduleFileId);
  AddWrapper(text, moduleFileId, false, named.empty() ? targetSceneId : named);
}

std::string ParseSceneTargetId(const std::string& text) {
  // The group is greedy, so an escaped quote within the value doesn't end it.
  static const Regex line = LuaText::Pattern(R"re(\.TargetSceneId *= *"(.*)")re");
  std::optional<RegexMatch> match = line.Find(text);
  return match ? LuaText::Unescape(match->groups[1]) : "";
}

}  // namespace Mokura::InteractionEditor::SceneModuleParser
