#pragma once
// The pieces of JSON text that records and trees share.
#include <cstdint>
#include <string>
#include <string_view>

namespace Engine {

class Json;

// With quotes and escapes. Bytes that are no UTF-8 become U+FFFD.
void AppendJsonText(std::string& out, std::string_view text);
// The shortest digits that read back to the same number, always with a point or an exponent: 0.1, 3.0, 1e+20.
// JSON knows neither infinity nor NaN: they become null.
void AppendJsonNumber(std::string& out, float value);
void AppendJsonNumber(std::string& out, double value);
void AppendJsonNumber(std::string& out, int64_t value);
void AppendJson(std::string& out, const Json& value);

// JSON text in which everything that is no character, such as a stray byte or half an emoji, is U+FFFD, and
// numbers that are none or too large are null.
std::string WellFormedJson(std::string_view json);

}  // namespace Engine
