/*
 * Folds values into one 64-bit number, so that two states can be compared without keeping them.
 * Each value is mixed into the result so far, so order counts as well. Equal numbers make equal
 * input very likely, not certain.
 */
#pragma once
#include <cstdint>
#include <cstring>
#include <string>
#include <type_traits>

#include "engine/math/Color.h"
#include "engine/math/Geometry.h"

namespace Engine {

// A number that stays the same as long as all that was added does.
class Fingerprint {
 public:
  template <class T>
  requires std::is_arithmetic_v<T> || std::is_enum_v<T> || std::is_pointer_v<T>
  void Add(T value) {
    // The bytes that a smaller value leaves free must be zero, or equal values would differ.
    // Pointers count by address, not by content.
    uint64_t bits = 0;
    std::memcpy(&bits, &value, sizeof(value));
    Mix(bits);
  }
  void Add(Vec3 value) { AddFloats(&value.x, 3); }
  void Add(Vec4 value) { AddFloats(&value.x, 4); }
  void Add(Color value) { AddFloats(&value.r, 4); }
  void Add(const Rect& value) { AddFloats(&value.x, 4); }
  void Add(const Matrix4& value) { AddFloats(&value[0].x, 16); }
  void Add(const std::string& value) { Mix(std::hash<std::string>()(value)); }
  template <class First, class Second, class... More>
  void Add(const First& first, const Second& second, const More&... more) {
    Add(first);
    Add(second);
    (Add(more), ...);
  }

  uint64_t Value() const { return value_; }

 private:
  void AddFloats(const float* values, int count) {
    for (int i = 0; i < count; ++i) Add(values[i]);
  }
  void Mix(uint64_t bits) {
    value_ = (value_ ^ bits) * 0x9E3779B97F4A7C15ull;
    value_ ^= value_ >> 29;
  }

  uint64_t value_ = 0x243F6A8885A308D3ull;
};

}  // namespace Engine
