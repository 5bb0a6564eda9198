#include "interaction_editor/markup/MainScriptParser.h"

#include "interaction_editor/markup/IMConfig.h"
#include "interaction_editor/markup/LuaText.h"
#include "interaction_editor/markup/SceneModuleParser.h"

namespace Mokura::InteractionEditor::MainScriptParser {

std::string GetInitializedModules(const ScriptFiles& files) {
  std::string names;
  for (auto& file : files) {
    names += (names.empty() ? "" : ",\n") + LuaText::Quote(SceneModuleParser::GetModuleName(file->fileId));
  }
  LuaText::EndLine(names);
  return "Stitcher.LoadModules({\n" + names + "})\n";
}

void Create(std::string& text, const ScriptFiles& stitchedFiles) {
  static const Regex modules = LuaText::Pattern(R"(Stitcher\.LoadModules\((.*?)\))"
                                                "\n*",
                                                RegexMode::DotAll);
  static const Regex library = LuaText::Pattern("(?m)^require \"Mokura\"\n");
  text = library.Replace(modules.Replace(LuaText::WithLineFeeds(std::move(text)), ""), "");
  text = "require \"Mokura\"\n" + GetInitializedModules(stitchedFiles) + text;
  IMConfig::SetTriggersModuleName("");
  for (auto& parser : IMConfig::TriggerParsers()) parser->MakeMainFunction(text);
}

}  // namespace Mokura::InteractionEditor::MainScriptParser
