/*
 * Keeps the module list of a main script in step with the project's files and leaves the user's
 * other code in place. File ids become module names, which are compared with those in the text;
 * only a difference is written. Then each trigger parser gets the same text.
 */
#include "interaction_editor/markup/MainScriptParser.h"

#include <algorithm>

#include "interaction_editor/markup/IMConfig.h"
#include "interaction_editor/markup/LuaCode.h"
#include "interaction_editor/markup/LuaText.h"
#include "interaction_editor/markup/SceneModuleParser.h"

namespace Mokura::InteractionEditor::MainScriptParser {

namespace {

std::string ModuleList(const std::vector<std::string>& modules) {
  std::string names;
  for (const std::string& name : modules) names += (names.empty() ? "" : ",\n") + LuaText::Quote(name);
  LuaText::EndLine(names);
  return "\n" + names;
}

std::vector<std::string> ModuleNames(const ScriptFiles& files) {
  std::vector<std::string> names;
  for (auto& file : files) names.push_back(SceneModuleParser::GetModuleName(file->fileId));
  return names;
}

bool Has(const std::vector<std::string>& names, const std::string& name) {
  return std::ranges::find(names, name) != names.end();
}

// Brings the list up to date, in which modules of the user's own may stand, too.
void UpdateModules(std::string& text, const std::vector<std::string>& modules) {
  static const Regex list = LuaText::Pattern(R"(\bStitcher\.LoadModules\s*\(?\s*\{([^{}]*)\})");
  static const Regex name = LuaText::Pattern(R"re(["']([^"'\n]*)["'])re");
  const LuaCode code(text);
  // Searched in the bare text, so that a list in a comment isn't taken. Its places hold for the
  // real text, too, where the names can be read.
  const auto match = list.Find(code.Bare());
  if (!match) {
    text = "require \"Mokura\"\nStitcher.LoadModules({" + ModuleList(modules) + "})\n" + text;
    return;
  }
  // The match ends with the closing brace. For Stitcher.LoadModules({"a"}) that is 26, and the
  // group has 3 characters, so the list begins at 22.
  const size_t length = match->groups[1].size(), begin = match->End() - 1 - length;
  std::vector<std::string> before, now;
  for (const RegexMatch& quoted : name.FindAll(text.substr(begin, length))) {
    if (code.Bare()[begin + quoted.position] != LuaCode::comment) before.push_back(quoted.groups[1]);
  }
  // Names with this prefix go when their module is gone. With __S_1 and ui in the list and only
  // __S_2 in the project, ui and __S_2 remain.
  std::ranges::copy_if(before, std::back_inserter(now),
                       [&](auto& known) { return !known.starts_with("__S_") || Has(modules, known); });
  std::ranges::copy_if(modules, std::back_inserter(now), [&](auto& module) { return !Has(before, module); });
  // While the names are the same, the list keeps its layout and comments.
  if (now != before) text.replace(begin, length, ModuleList(now));
}

}  // namespace

std::string GetInitializedModules(const ScriptFiles& files) {
  return "Stitcher.LoadModules({" + ModuleList(ModuleNames(files)) + "})\n";
}

void Create(std::string& text, const ScriptFiles& stitchedFiles) {
  static const Regex library = LuaText::Pattern(R"re((?m)^(?!\s*--).*\brequire\s*\(?\s*["']Mokura["'])re");
  UpdateModules(text, ModuleNames(stitchedFiles));
  // Comes after UpdateModules(), whose new list brings this line along; the other way round it
  // would stand twice.
  if (!library.Matches(text)) text.insert(0, "require \"Mokura\"\n");
  for (auto& parser : IMConfig::TriggerParsers()) parser->MakeMainFunction(text);
}

}  // namespace Mokura::InteractionEditor::MainScriptParser
