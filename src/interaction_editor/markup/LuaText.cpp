/*
 * Turns names and numbers into Lua text, and escaped names back, and helps to build the patterns
 * that find them. Nothing here keeps state.
 */
#include "interaction_editor/markup/LuaText.h"

#include <cassert>
#include <charconv>
#include <cmath>

namespace Mokura::InteractionEditor::LuaText {

namespace {

// Paired by place: a character of the first is written as a backslash and the character at the
// same index of the second.
constexpr std::string_view special = "\\\"\n\r", escapes = "\\\"nr";

}  // namespace

std::string Escape(std::string_view text) {
  std::string result;
  for (char c : text) {
    size_t place = special.find(c);
    if (place == special.npos)
      result += c;
    else
      result += {'\\', escapes[place]};
  }
  return result;
}

std::string Unescape(std::string_view text) {
  std::string result;
  for (size_t i = 0; i < text.size(); ++i) {
    // Other escapes, such as \t, and a lone backslash at the end stay as they are.
    size_t place = text[i] == '\\' && i + 1 < text.size() ? escapes.find(text[i + 1]) : escapes.npos;
    result += place == escapes.npos ? text[i] : special[place];
    if (place != escapes.npos) ++i;
  }
  return result;
}

std::string Number(float value) {
  if (!std::isfinite(value) || value == 0) return "0";
  char text[400];
  auto end = std::to_chars(text, std::end(text), value, std::chars_format::scientific, 6).ptr;
  // The float 0.1 is about 0.1000000015 as a double. Read back from "1.000000e-01", it is the
  // double nearest to 0.1, which prints as 0.1.
  double rounded = 0;
  std::from_chars(text, end, rounded);
  return {text, std::to_chars(text, std::end(text), rounded, std::chars_format::fixed).ptr};
}

bool IsBlank(std::string_view text) { return text.find_first_not_of(" \t\n") == text.npos; }

void EndLine(std::string& text) {
  if (!text.empty() && text.back() != '\n') text += '\n';
}

Regex Pattern(const std::string& pattern, RegexMode mode) {
  Result<Regex> regex = Regex::Compile(pattern, mode);
  assert(regex);
  return regex.Take();
}

std::string Literally(std::string_view text) {
  std::string result;
  for (char c : text) {
    if (std::string_view("\\^$.[]|()?*+{}#").find(c) != std::string_view::npos) result += '\\';
    result += c;
  }
  return result;
}

}  // namespace Mokura::InteractionEditor::LuaText
