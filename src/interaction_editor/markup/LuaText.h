#pragma once
#include <string>
#include <string_view>

#include "core/Engine.h"
#include "engine/data/Regex.h"

// Pieces of Lua that the editor writes into scripts and finds there again.
namespace Mokura::InteractionEditor::LuaText {

// The inside of a quoted text. Only \, " and line breaks are written differently.
std::string Escape(std::string_view text);
std::string Unescape(std::string_view text);
inline std::string Quote(std::string_view text) { return "\"" + Escape(text) + "\""; }

// At most seven digits that count, and never an exponent: 0.5, 1, -12000000.
std::string Number(float value);

bool IsBlank(std::string_view text);
void EndLine(std::string& text);  // a newline behind it, unless it is empty or has one

// For patterns written in code.
Regex Pattern(const std::string& pattern, RegexMode mode = RegexMode::Plain);
std::string Literally(std::string_view text);  // for names within a pattern

}  // namespace Mokura::InteractionEditor::LuaText
