#pragma once
// The engine's frame is left-handed: x right, y up, z forward; metres and degrees.
// A rotation given as Euler angles turns about z first, then x, then y.

#define GLM_FORCE_LEFT_HANDED
#include <glm/gtc/quaternion.hpp>
#include <glm/mat4x4.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>
#include <string>
#include <string_view>

namespace Engine {

using Vec2 = glm::vec2;
using Vec3 = glm::vec3;
using Vec4 = glm::vec4;
using Quaternion = glm::quat;  // constructor order: w, x, y, z
using Matrix4 = glm::mat4;     // column-major

inline constexpr float Pi = 3.14159265358979f;
inline constexpr Vec3 Up{0, 1, 0}, Right{1, 0, 0}, Forward{0, 0, 1}, Zero{0, 0, 0}, One{1, 1, 1};
inline const Quaternion Identity{1, 0, 0, 0};

inline float ToRadians(float degrees) { return degrees * (Pi / 180.0f); }
inline float ToDegrees(float radians) { return radians * (180.0f / Pi); }

Quaternion FromEuler(Vec3 degrees);
Vec3 ToEuler(Quaternion rotation);  // each angle in [0, 360)
Quaternion AngleAxis(float degrees, Vec3 axis);
Quaternion LookRotation(Vec3 forward, Vec3 up = Up);  // Identity for a zero direction
Quaternion FromTo(Vec3 from, Vec3 to);                // the shortest turn
float AngleBetween(Quaternion a, Quaternion b);
float AngleBetween(Vec3 a, Vec3 b);
float SignedAngle(Vec3 from, Vec3 to, Vec3 axis);

Matrix4 Compose(Vec3 position, Quaternion rotation, Vec3 scale);
Vec3 TransformPoint(const Matrix4& matrix, Vec3 point);
Vec3 TransformDirection(const Matrix4& matrix, Vec3 direction);  // without the translation

float Clamp01(float value);
// For lengths of time from outside: what isn't a number, such as 0/0, counts as 0.
inline double NumberOr0(double value) { return value == value ? value : 0; }
float Lerp(float a, float b, float t);  // t is clamped to [0, 1]
Vec3 Lerp(Vec3 a, Vec3 b, float t);
float WrapAngle(float degrees);          // into [0, 360)
float DeltaAngle(float from, float to);  // the shorter way, in (-180, 180]
bool Approximately(float a, float b);

float RoundHalfToEven(float value);
float RoundToStep(float value, float step);  // halves go up

// Texts that read the same in every language setting: "0.###" style with at most `decimals` digits after the
// point, never "-0". A value that is no number becomes "NaN", "Infinity" or "-Infinity".
std::string NumberText(double value, int decimals = 3);
// With exactly `decimals` digits.
std::string FixedNumberText(double value, int decimals);
// The shortest text that reads back as the same float.
std::string RoundTripText(float value);
// False when the text (spaces around it allowed) is not a finite number as a whole.
bool ParseNumber(std::string_view text, double& value);
bool ParseNumber(std::string_view text, float& value);
bool ParseInteger(std::string_view text, int& value);

}  // namespace Engine
