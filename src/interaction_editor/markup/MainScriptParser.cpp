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
  return "Stitcher.LoadModules({\n" + names + "})\n";
}

std::vector<std::string> ModuleNames(const ScriptFiles& files) {
  std::vector<std::string> names;
  for (auto& file : files) names.push_back(SceneModuleParser::GetModuleName(file->fileId));
  return names;
}

// Takes the lists out. Modules of the user's own, which may stand in them, are added to `modules`.
void RemoveModuleLists(std::string& text, std::vector<std::string>& modules) {
  static const Regex list = LuaText::Pattern(R"(\bStitcher\.LoadModules\s*(\((?:[^()]|(?1))*\)) *;?)"
                                             "\n*");
  static const Regex name = LuaText::Pattern(R"re(["']([^"'\n]*)["'])re");
  while (auto match = list.Find(LuaCode(text).Bare())) {
    for (const RegexMatch& own : name.FindAll(text.substr(match->position, match->Text().size()))) {
      const bool isOurs = own.groups[1].starts_with("__S_");
      if (!isOurs && std::ranges::find(modules, own.groups[1]) == modules.end())
        modules.push_back(own.groups[1]);
    }
    text.erase(match->position, match->Text().size());
  }
}

}  // namespace

std::string GetInitializedModules(const ScriptFiles& files) { return ModuleList(ModuleNames(files)); }

void Create(std::string& text, const ScriptFiles& stitchedFiles) {
  static const Regex library = LuaText::Pattern("(?m)^require *\"[^\"]{6}\" *;?\n");
  text = LuaText::WithLineFeeds(std::move(text));
  std::vector<std::string> modules = ModuleNames(stitchedFiles);
  RemoveModuleLists(text, modules);
  const std::vector<RegexMatch> lines = library.FindAll(LuaCode(text).Bare());
  for (auto line = lines.rbegin(); line != lines.rend(); ++line) {
    if (text.compare(text.find('"', line->position), 8, "\"Mokura\"") == 0) {
      text.erase(line->position, line->Text().size());
    }
  }
  text = "require \"Mokura\"\n" + ModuleList(modules) + text;
  IMConfig::SetTriggersModuleName("");
  for (auto& parser : IMConfig::TriggerParsers()) parser->MakeMainFunction(text);
}

}  // namespace Mokura::InteractionEditor::MainScriptParser
