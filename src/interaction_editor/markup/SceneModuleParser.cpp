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
  explicit Wrapper(const std::string& fileName) : name(GetModuleName(fileName)) {}

  static Regex Line(const std::string& pattern, const char* lineEnds) {
    return LuaText::Pattern(pattern + "[ \\t]*;?(?:[ \\t]*(?=\n|$)" + lineEnds + ")?");
  }

  std::string name;
  std::string literal = LuaText::Literally(name);
  Regex beginning = Line("\\blocal\\s+" + literal + "\\s*=\\s*\\{\\s*\\}", "\n?");
  Regex ending = Line("\\breturn\\s+" + literal + "(?=[\\s\\x01]*;?[\\s\\x01]*$)", "\n*");
  Regex global = Line("\\b" + literal + "\\.IsGlobal\\s*=\\s*(?:true|false)\\b(?!\\s*(?:and|or)\\b)", "\n*");
  Regex targetScene = Line("\\b" + literal + "\\.TargetSceneId\\s*=\\s*[\"'][^\"']*[\"']", "\n*");
  // With other contents it stays where it is.
  Regex anyTable = LuaText::Pattern("\\blocal\\s+" + literal + "\\s*=\\s*");
  Regex anyGlobal = LuaText::Pattern("\\b" + literal + "\\.IsGlobal\\s*=(?!=)");
};

// Only statements of the script itself, not those within its functions.
std::optional<RegexMatch> FindStatement(const LuaCode& code, const Regex& pattern) {
  for (RegexMatch& match : pattern.FindAll(code.Bare())) {
    if (code.Depth(match.position) == 0 && code.CanBeginStatement(match.position)) return std::move(match);
  }
  return std::nullopt;
}

// Behind the statement whose value begins at `value`: at the first line end outside of its brackets.
size_t EndOfStatement(const std::string& bare, size_t value) {
  int brackets = 0;
  for (size_t i = value; i < bare.size(); ++i) {
    if (std::string_view("({[").find(bare[i]) != std::string_view::npos) ++brackets;
    if (std::string_view(")}]").find(bare[i]) != std::string_view::npos) --brackets;
    if (bare[i] == '\n' && brackets <= 0) return i + 1;
  }
  return bare.size();
}

}  // namespace

std::string GetModuleName(const std::string& fileName) {
  std::string name = std::filesystem::path(fileName).stem();
  std::ranges::replace(name, '-', '_');
  return name;
}

std::string DecodeFileName(const std::string& fileName) {
  static const Regex mark = LuaText::Pattern("__S_");
  std::string id = mark.Replace(std::filesystem::path(fileName).stem().string(), "");
  std::ranges::replace(id, '_', '-');
  return id;
}

void AddWrapper(std::string& text, const std::string& moduleFileId, bool isGlobal,
                const std::string& currentTargetScene) {
  Wrapper wrapper(moduleFileId);
  text = LuaText::WithLineFeeds(std::move(text));
  if (LuaCode(text).LastReturn() == text.npos) {
    LuaText::EndLine(text);
    text += "return " + wrapper.name;
  }
  LuaCode code(text);
  std::string lines;
  if (isGlobal) {
    if (!FindStatement(code, wrapper.anyGlobal)) lines = wrapper.name + ".IsGlobal = true\n";
  } else if (!currentTargetScene.empty()) {
    lines = wrapper.name + ".TargetSceneId = " + LuaText::Quote(currentTargetScene) + "\n";
  }
  auto table = FindStatement(code, wrapper.anyTable);
  if (!table) lines = "local " + wrapper.name + " = {}\n" + lines;
  text.insert(table ? EndOfStatement(code.Bare(), table->End()) : 0, lines);
}

void RemoveWrapper(std::string& text, const std::string& moduleFileId) {
  Wrapper wrapper(moduleFileId);
  text = LuaText::WithLineFeeds(std::move(text));
  for (auto* line : {&wrapper.ending, &wrapper.global, &wrapper.targetScene, &wrapper.beginning}) {
    while (auto match = FindStatement(LuaCode(text), *line))
      text.erase(match->position, match->Text().size());
  }
}

void CreateGlobalScript(std::string& text, const std::string& moduleFileId) {
  RemoveWrapper(text, moduleFileId);
  AddWrapper(text, moduleFileId, true, "");
}

void CreateLocalScript(std::string& text, const std::string& moduleFileId, const std::string& targetSceneId) {
  std::string named = ParseSceneTargetId(text);
  RemoveWrapper(text, moduleFileId);
  AddWrapper(text, moduleFileId, false, named.empty() ? targetSceneId : named);
}

std::string ParseSceneTargetId(const std::string& text) {
  static const Regex line = LuaText::Pattern(R"re(\.TargetSceneId *= *"(.*)")re");
  std::optional<RegexMatch> match = line.Find(text);
  return match ? LuaText::Unescape(match->groups[1]) : "";
}

}  // namespace Mokura::InteractionEditor::SceneModuleParser
