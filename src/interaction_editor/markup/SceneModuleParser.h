#pragma once
#include <string>

#include "core/Engine.h"

// A script of the editor is a Lua module. These lines around it are written and removed here:
//   local __S_u_1 = {}
//   __S_u_1.IsGlobal = true            or  __S_u_1.TargetSceneId = "<file id>"  or neither
//   ...
//   return __S_u_1
// Names of files may be given with or without their extension.
namespace Mokura::InteractionEditor::SceneModuleParser {

std::string GetModuleName(const std::string& fileName);
std::string DecodeFileName(const std::string& fileName);  // back to the id of the object or scene

// The name of the table that the script returns. Users may have chosen another one.
std::string FindTable(const std::string& text, const std::string& moduleFileId);

// Adds what the script lacks.
void AddWrapper(std::string& text, const std::string& moduleFileId, bool isGlobal,
                const std::string& currentTargetScene);
void RemoveWrapper(std::string& text, const std::string& moduleFileId);

void CreateGlobalScript(std::string& text, const std::string& moduleFileId);
// The scene that the text names already stays.
void CreateLocalScript(std::string& text, const std::string& moduleFileId, const std::string& targetSceneId);
std::string ParseSceneTargetId(const std::string& text);  // "" when it names none

}  // namespace Mokura::InteractionEditor::SceneModuleParser
