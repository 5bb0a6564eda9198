/*
 * Writes texts and numbers as JSON and repairs JSON text that is already written. Both rest on
 * Utf8Length, which decides whether bytes go through unchanged or become U+FFFD. Writing a text
 * copies runs of plain characters whole and gives AppendSpecial the character that stops a run.
 * Repairing goes over the input once and tracks whether it is inside quotes, since number words
 * count only outside. It does not check the grammar, so brackets and commas pass as they are.
 */
#include "engine/data/JsonFormat.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <cmath>
#include <cstdint>
#include <cstdlib>

namespace Engine {
namespace {

bool IsPlain(char character) {
  return character >= 0x20 && character < 0x7f && character != '"' && character != '\\';
}

// The bytes of the UTF-8 character at the start of `text`; 0 when there is none.
size_t Utf8Length(std::string_view text) {
  // Past the end reads as 0, which is no continuation byte, so a cut-off character counts as
  // invalid.
  auto byte = [&](size_t i) { return i < text.size() ? static_cast<uint8_t>(text[i]) : 0; };
  auto follows = [&](size_t i, int lowest = 0x80, int highest = 0xBF) {
    return byte(i) >= lowest && byte(i) <= highest;
  };
  int first = byte(0);
  if (first < 0x80) return 1;
  if (first >= 0xC2 && first <= 0xDF) return follows(1) ? 2 : 0;
  if (first >= 0xE0 && first <= 0xEF) {
    // The narrower second byte shuts out overlong forms after E0 and the surrogates U+D800 to
    // U+DFFF after ED. Below, F0 and F4 are narrowed likewise, against overlong forms and anything
    // above U+10FFFF.
    bool second = follows(1, first == 0xE0 ? 0xA0 : 0x80, first == 0xED ? 0x9F : 0xBF);
    return second && follows(2) ? 3 : 0;
  }
  if (first >= 0xF0 && first <= 0xF4) {
    bool second = follows(1, first == 0xF0 ? 0x90 : 0x80, first == 0xF4 ? 0x8F : 0xBF);
    return second && follows(2) && follows(3) ? 4 : 0;
  }
  return 0;
}

// The number in "\\uXXXX" at the start of `text`; -1 when there is none.
int EscapedUnit(std::string_view text) {
  unsigned unit = 0;
  if (text.size() < 6 || !text.starts_with("\\u")) return -1;
  return std::from_chars(&text[2], &text[2] + 4, unit, 16).ptr == &text[2] + 4 ? int(unit) : -1;
}

// The bytes of the character at the start of `json`, escaped or not; 0 when it is none.
size_t CharacterLength(std::string_view json) {
  if (json[0] != '\\') return Utf8Length(json);
  int unit = EscapedUnit(json);
  if (unit < 0) return std::min<size_t>(2, json.size());
  bool isFirstHalf = unit >= 0xD800 && unit < 0xDC00, isSecondHalf = unit >= 0xDC00 && unit < 0xE000;
  if (!isFirstHalf) return isSecondHalf ? 0 : 6;
  int second = EscapedUnit(json.substr(6));
  return second >= 0xDC00 && second < 0xE000 ? 12 : 0;
}

// How long the number or word at the start of `json` is.
size_t WordLength(std::string_view json) {
  auto isPart = [](char c) {
    return std::isalnum(static_cast<uint8_t>(c)) || c == '+' || c == '-' || c == '.';
  };
  return size_t(std::find_if_not(json.begin(), json.end(), isPart) - json.begin());
}

// Some programs write "NaN" or "1e999".
bool IsNoNumber(std::string_view word) {
  // Fewer than 300 decimal digits stay under the double limit of about 1.8e308, so strtod is
  // needed only for the rest. The words "true" and "null" get there too, but read as 0 and are
  // kept.
  bool isOrdinary = word.size() < 300 && word.find_first_of("eEiInN") == word.npos;
  return !isOrdinary && !std::isfinite(std::strtod(std::string(word).c_str(), nullptr));
}

// Returns how many bytes of `text` are done.
size_t AppendSpecial(std::string& out, std::string_view text) {
  static constexpr std::string_view escaped = "\"\\\b\f\n\r\t", letters = "\"\\bfnrt";
  if (size_t letter = escaped.find(text[0]); letter != escaped.npos) {
    out += '\\';
    out += letters[letter];
  } else if (static_cast<uint8_t>(text[0]) < 0x20) {
    static constexpr char hex[] = "0123456789abcdef";
    out += "\\u00";
    out += hex[text[0] >> 4];
    out += hex[text[0] & 15];
  } else if (size_t length = Utf8Length(text)) {
    out += text.substr(0, length);
    return length;
  } else {
    out += "\uFFFD";
  }
  return 1;
}

template <class Number>
void AppendFraction(std::string& out, Number value) {
  if (!std::isfinite(value)) {
    out += "null";
    return;
  }
  char digits[64];
  Number size = std::abs(value);
  // 1e20 is written as 1e+20, while 3.0 gives the digits "3" and gets ".0" below, which keeps it a
  // fraction when read back. Zero is named apart because it lies under the lower bound.
  bool readableInFull = size == 0 || (size >= Number(1e-5) && size < Number(1e15));
  auto format = readableInFull ? std::chars_format::fixed : std::chars_format::scientific;
  char* end = std::to_chars(digits, std::end(digits), value, format).ptr;
  out.append(digits, end);
  if (readableInFull && std::find(digits, end, '.') == end) out += ".0";
}

}  // namespace

void AppendJsonText(std::string& out, std::string_view text) {
  out += '"';
  while (!text.empty()) {
    size_t plain = std::find_if_not(text.begin(), text.end(), IsPlain) - text.begin();
    out += text.substr(0, plain);
    text.remove_prefix(plain);
    if (!text.empty()) text.remove_prefix(AppendSpecial(out, text));
  }
  out += '"';
}

std::string WellFormedJson(std::string_view json) {
  std::string out;
  out.reserve(json.size());
  bool isInText = false;
  while (!json.empty()) {
    size_t word = isInText ? 0 : WordLength(json);
    if (word > 0) {
      out += IsNoNumber(json.substr(0, word)) ? "null" : json.substr(0, word);
      json.remove_prefix(word);
      continue;
    }
    // An escaped quote does not flip this, since CharacterLength takes the backslash and the quote
    // together.
    isInText ^= json[0] == '"';
    size_t length = CharacterLength(json);
    if (length > 0) {
      out += json.substr(0, length);
    } else {
      out += "\uFFFD";
      // CharacterLength gives 0 at a backslash only for a surrogate escape without its partner,
      // and that escape is six bytes long.
      length = json[0] == '\\' ? 6 : 1;
    }
    json.remove_prefix(length);
  }
  return out;
}

void AppendJsonNumber(std::string& out, float value) { AppendFraction(out, value); }
void AppendJsonNumber(std::string& out, double value) { AppendFraction(out, value); }

void AppendJsonNumber(std::string& out, int64_t value) {
  char digits[24];
  out.append(digits, std::to_chars(digits, std::end(digits), value).ptr);
}

}  // namespace Engine
