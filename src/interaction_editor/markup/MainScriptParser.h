#pragma once
#include <memory>
#include <string>
#include <vector>

#include "core/project/PmokLoader.h"

// "Main.lua" begins with the list of the project's modules, and hands taps and the start on to them.
namespace Mokura::InteractionEditor::MainScriptParser {

using ScriptFiles = std::vector<std::shared_ptr<PmokLoader::ScriptFile>>;

std::string GetInitializedModules(const ScriptFiles& files);
// Brings the text of a main script up to date, or makes it from an empty text.
void Create(std::string& text, const ScriptFiles& stitchedFiles);

}  // namespace Mokura::InteractionEditor::MainScriptParser
