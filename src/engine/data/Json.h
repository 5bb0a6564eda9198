#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <variant>
#include <vector>

#include "engine/base/Result.h"

namespace Engine {

// A JSON value whose members keep their order. It keeps the whole number 3, the fraction 3.0 and the text "3"
// apart, in memory, in comparisons and in writing.
//
// Reading needs no checks: what is missing or of another kind reads as the fallback, at any depth:
//   int count = json["result"]["count"].AsInt(1);
class Json {
 public:
  using Member = std::pair<std::string, Json>;

  Json() = default;  // null
  template <class Number>
  requires std::is_arithmetic_v<Number> Json(Number value) : value_(Stored(value)) {}
  Json(std::string text) : value_(std::move(text)) {}
  Json(std::string_view text) : value_(std::string(text)) {}
  Json(const char* text) : value_(std::string(text)) {}
  static Json Array(std::vector<Json> elements = {});
  static Json Object(std::vector<Member> members = {});

  static Result<Json> Parse(std::string_view text);
  std::string Write() const;          // compact
  std::string WriteIndented() const;  // two spaces a level

  bool IsNull() const { return Is<std::monostate>(); }
  bool IsBool() const { return Is<bool>(); }
  bool IsInteger() const { return Is<int64_t>(); }
  bool IsFraction() const { return Is<double>(); }
  bool IsNumber() const { return IsInteger() || IsFraction(); }
  bool IsText() const { return Is<std::string>(); }
  bool IsArray() const { return Is<std::vector<Json>>(); }
  bool IsObject() const { return Is<std::vector<Member>>(); }

  bool AsBool(bool fallback = false) const;
  int AsInt(int fallback = 0) const;            // also a fraction without decimals, such as 3.0
  int64_t AsInt64(int64_t fallback = 0) const;  // likewise
  double AsDouble(double fallback = 0) const;
  float AsFloat(float fallback = 0) const { return static_cast<float>(AsDouble(fallback)); }
  std::string AsText(std::string_view fallback = {}) const;
  // A text as it is, null as "", anything else as its JSON.
  std::string ToText() const;

  // Elements of an array and members of an object; none for other kinds.
  size_t Count() const;
  const std::vector<Json>& Elements() const;
  const std::vector<Member>& Members() const;
  // The same for changing. They turn a value of another kind into an empty array or object.
  std::vector<Json>& MakeArray();
  std::vector<Member>& MakeObject();

  bool Has(std::string_view key) const { return Find(key) != nullptr; }
  const Json* Find(std::string_view key) const;
  const Json& operator[](std::string_view key) const;  // null when missing
  const Json& operator[](size_t index) const;          // null when missing
  // Replaces the member in its place, or adds it at the end. Turns other kinds into an object.
  Json& Set(std::string_view key, Json value);
  // Turns other kinds into an array.
  Json& Add(Json element);
  bool Remove(std::string_view key);

  bool operator==(const Json&) const = default;

 private:
  template <class T>
  bool Is() const {
    return std::holds_alternative<T>(value_);
  }
  template <class Number>
  static auto Stored(Number value) {
    if constexpr (std::is_same_v<Number, bool>)
      return value;
    else if constexpr (std::is_floating_point_v<Number>)
      return static_cast<double>(value);
    else
      return static_cast<int64_t>(value);
  }

  std::variant<std::monostate, bool, int64_t, double, std::string, std::vector<Json>, std::vector<Member>>
      value_;
};

}  // namespace Engine
