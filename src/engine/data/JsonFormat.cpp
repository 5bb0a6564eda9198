#include "engine/data/JsonFormat.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <nlohmann/json.hpp>

namespace Engine {
namespace {

bool IsPlain(char character) {
  return character >= 0x20 && character < 0x7f && character != '"' && character != '\\';
}

template <class Number>
void AppendFraction(std::string& out, Number value) {
  if (!std::isfinite(value)) {
    out += "null";
    return;
  }
  char digits[64];
  Number size = std::abs(value);
  bool readableInFull = size == 0 || (size >= Number(1e-5) && size < Number(1e15));
  auto format = readableInFull ? std::chars_format::fixed : std::chars_format::scientific;
  char* end = std::to_chars(digits, std::end(digits), value, format).ptr;
  out.append(digits, end);
  if (readableInFull && std::find(digits, end, '.') == end) out += ".0";
}

}  // namespace

void AppendJsonText(std::string& out, std::string_view text) {
  if (std::all_of(text.begin(), text.end(), IsPlain)) {
    out += '"';
    out += text;
    out += '"';
  } else {
    out += nlohmann::json(text).dump(-1, ' ', false, nlohmann::json::error_handler_t::replace);
  }
}

void AppendJsonNumber(std::string& out, float value) { AppendFraction(out, value); }
void AppendJsonNumber(std::string& out, double value) { AppendFraction(out, value); }

void AppendJsonNumber(std::string& out, int64_t value) {
  char digits[24];
  out.append(digits, std::to_chars(digits, std::end(digits), value).ptr);
}

}  // namespace Engine
