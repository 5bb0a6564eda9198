/*
 * Maps a share of time to a share of the way, and eases to and from their names. Evaluate settles
 * the ends and the special eases first, then finds the curve by arithmetic on the ease's number.
 * The tables here therefore depend on the order of the enum: names follow it one by one, families
 * in steps of three.
 */
#include "engine/tween/Ease.h"

#include <array>
#include <charconv>
#include <cmath>

#include "engine/math/Math.h"

namespace Engine {
namespace {

constexpr std::array<std::string_view, EaseCount> names = {
    "Unset",      "Linear",       "InSine",  "OutSine",  "InOutSine",  "InQuad",
    "OutQuad",    "InOutQuad",    "InCubic", "OutCubic", "InOutCubic", "InQuart",
    "OutQuart",   "InOutQuart",   "InQuint", "OutQuint", "InOutQuint", "InExpo",
    "OutExpo",    "InOutExpo",    "InCirc",  "OutCirc",  "InOutCirc",  "InElastic",
    "OutElastic", "InOutElastic", "InBack",  "OutBack",  "InOutBack",  "InBounce",
    "OutBounce",  "InOutBounce",  "Flash",   "InFlash",  "OutFlash",   "InOutFlash"};

// The "in" form of each family; "out" is the same curve turned round.
float Sine(float t) { return 1 - std::cos(t * Pi / 2); }
float Quad(float t) { return t * t; }
float Cubic(float t) { return t * t * t; }
float Quart(float t) { return t * t * t * t; }
float Quint(float t) { return t * t * t * t * t; }
// Gives about 0.001 at 0, not 0; Evaluate answers for both ends itself, so no jump is left in the
// result there.
float Expo(float t) { return std::exp2(10 * (t - 1)); }
float Circ(float t) { return 1 - std::sqrt(1 - t * t); }
float Elastic(float t) {
  constexpr float period = 0.3f;
  return -std::exp2(10 * (t - 1)) * std::sin((t - 1 - period / 4) * 2 * Pi / period);
}
// Runs below 0 until t is about 0.63, then rises to 1.
float Back(float t) {
  constexpr float overshoot = 1.70158f;
  return t * t * ((overshoot + 1) * t - overshoot);
}
float Bounce(float t) {
  constexpr float curve = 7.5625f;
  float left = 1 - t;  // the jumps get higher towards the end; each is a parabola
  if (left < 1 / 2.75f) return 1 - curve * left * left;
  if (left < 2 / 2.75f) return 1 - (curve * (left - 1.5f / 2.75f) * (left - 1.5f / 2.75f) + 0.75f);
  if (left < 2.5f / 2.75f) return 1 - (curve * (left - 2.25f / 2.75f) * (left - 2.25f / 2.75f) + 0.9375f);
  return 1 - (curve * (left - 2.625f / 2.75f) * (left - 2.625f / 2.75f) + 0.984375f);
}
constexpr std::array families = {Sine, Quad, Cubic, Quart, Quint, Expo, Circ, Elastic, Back, Bounce};

enum Form { In, Out, InOut };

// InOut squeezes the curve into the first half and its turned copy into the second: with Quad,
// 0.25 gives 0.125 and 0.75 gives 0.875.
float Shaped(float (*in)(float), Form form, float t) {
  if (form == In) return in(t);
  if (form == Out) return 1 - in(1 - t);
  return t < 0.5f ? in(2 * t) / 2 : 1 - in(2 - 2 * t) / 2;
}

// Reaches 1 at 0.6, falls back to 0.7 at 0.8 and is at 1 again at the end.
float FlashWave(float t) {
  constexpr float arrival = 0.6f, turn = 0.8f, depth = 0.3f;
  if (t < arrival) return t / arrival;
  return 1 - depth * (1 - std::abs(t - turn) / (turn - arrival));
}

}  // namespace

float Evaluate(Ease ease, float t) {
  int number = static_cast<int>(ease);
  if (number <= 0 || number >= EaseCount) ease = DefaultEase, number = static_cast<int>(ease);
  if (t <= 0) return 0;
  if (t >= 1) return 1;
  if (ease == Ease::Linear) return t;
  if (ease == Ease::Flash) return FlashWave(t);
  if (ease > Ease::Flash) return FlashWave(Shaped(Quad, Form(number - int(Ease::InFlash)), t));
  // OutCubic is number 9, so place is 7: family 2 is Cubic, form 1 is Out.
  int place = number - int(Ease::InSine);
  return Shaped(families[place / 3], Form(place % 3), t);
}

std::string_view EaseName(Ease ease) {
  // A negative number becomes a huge one here and fails the same test.
  auto number = static_cast<size_t>(ease);
  return number < names.size() ? names[number] : "";
}

Ease ParseEase(std::string_view text) {
  for (size_t i = 0; i < names.size(); ++i) {
    if (names[i] == text) return Ease(i);
  }
  int number = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  // The number must fill the whole text: "6" is OutQuad, "6x" is Unset.
  bool isEase = error == std::errc() && end == text.data() + text.size() && number > 0 && number < EaseCount;
  return isEase ? Ease(number) : Ease::Unset;
}

}  // namespace Engine
