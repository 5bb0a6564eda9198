#include "interaction_editor/markup/SceneModuleParser.h"

#include <algorithm>
#include <filesystem>

#include "interaction_editor/markup/LuaText.h"

namespace Mokura::InteractionEditor::SceneModuleParser {

namespace {

struct Wrapper {
  explicit Wrapper(const std::string& fileName) : name(GetModuleName(fileName)) {}

  std::string name;
  std::string literal = LuaText::Literally(name);
  Regex beginning = LuaText::Pattern("^local " + literal + " = \\{\\}\n");
  Regex ending = LuaText::Pattern("return " + literal + "\n*$");
  Regex global = LuaText::Pattern("(?m)^" + literal + "\\.IsGlobal = .*\n*");
  Regex targetScene = LuaText::Pattern("(?m)^" + literal + "\\.TargetSceneId *=(?!=).*\n*");
};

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
  if (!wrapper.ending.Matches(text)) {
    LuaText::EndLine(text);
    text += "return " + wrapper.name;
  }
  if (isGlobal) {
    if (!wrapper.global.Matches(text)) text = wrapper.name + ".IsGlobal = true\n" + text;
  } else if (!currentTargetScene.empty()) {
    text = wrapper.name + ".TargetSceneId = " + LuaText::Quote(currentTargetScene) + "\n" + text;
  }
  if (!wrapper.beginning.Matches(text)) text = "local " + wrapper.name + " = {}\n" + text;
}

void RemoveWrapper(std::string& text, const std::string& moduleFileId) {
  Wrapper wrapper(moduleFileId);
  text = LuaText::WithLineFeeds(std::move(text));
  for (auto* line : {&wrapper.ending, &wrapper.global, &wrapper.targetScene, &wrapper.beginning}) {
    text = line->Replace(text, "");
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
