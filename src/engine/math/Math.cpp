/*
 * Converts between Euler angles, quaternions and matrices, measures and wraps angles, and turns
 * numbers into text and back. ToEuler undoes FromEuler by reading the angles off the rotation
 * matrix, and both it and DeltaAngle rely on WrapAngle for their range. NumberText trims what
 * FixedNumberText writes, and the three public parsers share one template. Text goes through
 * to_chars and from_chars, which ignore the locale.
 */
#include "engine/math/Math.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#define GLM_ENABLE_EXPERIMENTAL
#include <glm/gtx/quaternion.hpp>

namespace Engine {

Quaternion AngleAxis(float degrees, Vec3 axis) {
  float length = glm::length(axis);
  return length > 0 ? glm::angleAxis(ToRadians(degrees), axis / length) : Identity;
}

Quaternion FromEuler(Vec3 degrees) {
  return glm::angleAxis(ToRadians(degrees.y), Up) * glm::angleAxis(ToRadians(degrees.x), Right) *
         glm::angleAxis(ToRadians(degrees.z), Forward);
}

Vec3 ToEuler(Quaternion rotation) {
  glm::mat3 m = glm::mat3_cast(rotation);  // columns; equals Ry * Rx * Rz
  // The third column is (sin y cos x, -sin x, cos y cos x), so its x and z parts give the size of
  // cos x. As that is never negative, x comes out between -90 and 90 before wrapping: -30 becomes
  // 330.
  float cosX = std::hypot(m[2][0], m[2][2]);
  Vec3 radians{std::atan2(-m[2][1], cosX), 0, 0};
  if (cosX > 1e-5f) {
    radians.y = std::atan2(m[2][0], m[2][2]);
    // What is left after the turn about y, so that an error in y near the poles is made good by z.
    float cosY = std::cos(radians.y), sinY = std::sin(radians.y);
    radians.z = std::atan2(sinY * m[1][2] - cosY * m[1][0], cosY * m[0][0] - sinY * m[0][2]);
  } else {  // looking straight up or down: y and z turn about the same axis
    // z stays 0 and y takes the whole turn. With z at 0 the first column is (cos y, 0, -sin y).
    radians.y = std::atan2(-m[0][2], m[0][0]);
  }
  return {WrapAngle(ToDegrees(radians.x)), WrapAngle(ToDegrees(radians.y)), WrapAngle(ToDegrees(radians.z))};
}

Quaternion LookRotation(Vec3 forward, Vec3 up) {
  float length = glm::length(forward);
  if (length < 1e-12f) return Identity;
  Vec3 z = forward / length;
  Vec3 x = glm::cross(up, z);
  // Here up runs along the view. Looking straight up, the substitute is -Forward, and looking
  // straight down it is Forward; both make x equal to Right.
  if (glm::dot(x, x) < 1e-10f) x = glm::cross(std::abs(z.y) > 0.9f ? Forward * -z.y : Up, z);
  if (glm::dot(x, x) < 1e-10f) x = Right;
  x = glm::normalize(x);
  return glm::normalize(glm::quat_cast(glm::mat3(x, glm::cross(z, x), z)));
}

Quaternion FromTo(Vec3 from, Vec3 to) {
  if (glm::length(from) == 0 || glm::length(to) == 0) return Identity;
  return glm::rotation(glm::normalize(from), glm::normalize(to));
}

float AngleBetween(Quaternion a, Quaternion b) {
  Quaternion turn = glm::inverse(a) * b;
  // A quaternion and its negative are the same rotation, so the sign of w is dropped and the
  // result stays within 0 to 180. Unlike acos, atan2 stays exact for tiny angles.
  return ToDegrees(2 * std::atan2(glm::length(Vec3(turn.x, turn.y, turn.z)), std::abs(turn.w)));
}

float AngleBetween(Vec3 a, Vec3 b) {
  return ToDegrees(std::atan2(glm::length(glm::cross(a, b)), glm::dot(a, b)));
}

float SignedAngle(Vec3 from, Vec3 to, Vec3 axis) {
  // A product of 0 counts as positive, so opposite vectors give 180, not -180.
  return AngleBetween(from, to) * (glm::dot(axis, glm::cross(from, to)) < 0 ? -1.0f : 1.0f);
}

Matrix4 Compose(Vec3 position, Quaternion rotation, Vec3 scale) {
  glm::mat3 turn = glm::mat3_cast(rotation);
  // Scaling the columns applies the scale first, then the turn, then the move.
  return {Vec4(turn[0] * scale.x, 0), Vec4(turn[1] * scale.y, 0), Vec4(turn[2] * scale.z, 0),
          Vec4(position, 1)};
}

Vec3 TransformPoint(const Matrix4& matrix, Vec3 point) { return Vec3(matrix * Vec4(point, 1)); }
Vec3 TransformDirection(const Matrix4& matrix, Vec3 direction) { return glm::mat3(matrix) * direction; }

float Clamp01(float value) { return std::clamp(value, 0.0f, 1.0f); }
float Lerp(float a, float b, float t) { return a + (b - a) * Clamp01(t); }
Vec3 Lerp(Vec3 a, Vec3 b, float t) { return a + (b - a) * Clamp01(t); }

float WrapAngle(float degrees) {
  float wrapped = std::fmod(degrees, 360.0f);
  if (wrapped < 0) wrapped += 360.0f;
  // A tiny negative angle plus 360 rounds to 360 itself, which is outside the range.
  return wrapped >= 360.0f ? 0.0f : wrapped + 0.0f;  // + 0 turns -0 into 0
}

float DeltaAngle(float from, float to) {
  // From 350 to 10, -340 wraps to 20; from 10 to 350, 340 becomes -20.
  float delta = WrapAngle(to - from);
  return delta > 180.0f ? delta - 360.0f : delta;
}

bool Approximately(float a, float b) {
  // The tolerance grows with the values, about 0.001 at 1000; the fixed part serves values near 0.
  return std::abs(a - b) <= std::max(1e-6f * std::max(std::abs(a), std::abs(b)), 1e-7f);
}

// Relies on the default rounding mode of the floating-point environment: 2.5 gives 2 and 3.5 gives
// 4.
float RoundHalfToEven(float value) { return std::nearbyint(value); }
float RoundToStep(float value, float step) {
  if (step == 0) return value;
  return static_cast<float>(std::floor(static_cast<double>(value) / step + 0.5) * step);
}

std::string FixedNumberText(double value, int decimals) {
  if (std::isnan(value)) return "NaN";
  if (std::isinf(value)) return value > 0 ? "Infinity" : "-Infinity";
  // The largest double has 309 digits before the point, so with sign and point there is room for
  // 89 decimals.
  char text[400];
  auto end = std::to_chars(text, text + sizeof text, value, std::chars_format::fixed, decimals).ptr;
  std::string number(text, end);
  bool isZero = number.find_first_of("123456789") == std::string::npos;
  // -0.0004 with 3 decimals is written as "-0.000" and loses its sign here.
  return isZero && number[0] == '-' ? number.substr(1) : number;
}

std::string NumberText(double value, int decimals) {
  std::string text = FixedNumberText(value, decimals);
  // Without a point there is nothing to trim, and the zeros of "100" must stay.
  if (text.find('.') == std::string::npos) return text;
  text.erase(text.find_last_not_of('0') + 1);
  if (text.back() == '.') text.pop_back();
  return text;
}

std::string RoundTripText(float value) {
  if (!std::isfinite(value)) return FixedNumberText(value, 0);
  char text[64];
  return {text, std::to_chars(text, text + sizeof text, value).ptr};
}

namespace {

template <class Number>
bool Parse(std::string_view text, Number& value) {
  auto first = text.find_first_not_of(" \t\r\n");
  if (first == text.npos) return false;
  text = text.substr(first, text.find_last_not_of(" \t\r\n") - first + 1);
  // from_chars takes no leading plus. In "+-5" it is left in place, so that the text is still
  // refused.
  if (text.size() > 1 && text[0] == '+' && text[1] != '-') text.remove_prefix(1);
  Number parsed;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), parsed);
  // Text left over, as in "12px", is a failure too; the caller's value then stays as it was.
  if (error != std::errc() || end != text.data() + text.size()) return false;
  if constexpr (std::is_floating_point_v<Number>) {
    // from_chars also reads "inf" and "nan".
    if (!std::isfinite(parsed)) return false;
  }
  value = parsed;
  return true;
}

}  // namespace

bool ParseNumber(std::string_view text, double& value) { return Parse(text, value); }
bool ParseNumber(std::string_view text, float& value) { return Parse(text, value); }
bool ParseInteger(std::string_view text, int& value) { return Parse(text, value); }

}  // namespace Engine
