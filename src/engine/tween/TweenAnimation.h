#pragma once
#include <type_traits>
#include <utility>

#include "engine/math/Color.h"
#include "engine/math/Math.h"

namespace Engine {

// What a tween does to its target.
class TweenAnimation {
 public:
  virtual ~TweenAnimation() = default;
  virtual void Begin() = 0;  // reads the start value
  // `progress` is 0 at the start value and 1 at the end value; each increment adds the whole way once more.
  virtual void Apply(float progress, int increments) = 0;
};

// A value on its way; the share of the way may lie outside [0, 1].
template <class T>
T MixValues(const T& from, const T& to, float share) {
  return from + (to - from) * share;
}
inline Color MixValues(const Color& from, const Color& to, float share) {
  Vec4 value = MixValues(from.AsVec4(), to.AsVec4(), share);
  return {value.r, value.g, value.b, value.a};
}
Quaternion MixValues(const Quaternion& from, const Quaternion& to, float share);  // the shortest way

template <class T, class Get, class Set>
class ValueAnimation final : public TweenAnimation {
  static_assert(!std::is_integral_v<T>, "tween a float, and round it in the setter");

 public:
  ValueAnimation(Get get, Set set, T to)
      : get_(std::move(get)), set_(std::move(set)), from_(to), to_(std::move(to)) {}

  void Begin() override { from_ = get_(); }
  void Apply(float progress, int increments) override {
    set_(progress == 1 && increments == 0 ? to_ : MixValues(from_, to_, progress + increments));
  }

 private:
  Get get_;
  Set set_;
  T from_, to_;
};

}  // namespace Engine
