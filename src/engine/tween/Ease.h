#pragma once
#include <string_view>

namespace Engine {

// How a tween gets from its start to its end. Scripts and stored projects know eases by these names and
// numbers.
// clang-format off
enum class Ease {
  Unset,  // the default ease
  Linear,
  InSine, OutSine, InOutSine,
  InQuad, OutQuad, InOutQuad,
  InCubic, OutCubic, InOutCubic,
  InQuart, OutQuart, InOutQuart,
  InQuint, OutQuint, InOutQuint,
  InExpo, OutExpo, InOutExpo,
  InCirc, OutCirc, InOutCirc,
  InElastic, OutElastic, InOutElastic,
  InBack, OutBack, InOutBack,
  InBounce, OutBounce, InOutBounce,
  Flash, InFlash, OutFlash, InOutFlash,  // to the end, a little back, and to the end again
};
// clang-format on
inline constexpr Ease DefaultEase = Ease::OutQuad;
inline constexpr int EaseCount = 36;

// How far the value is at this share of the time: 0 at 0, 1 at 1, beyond both on the way for some eases.
float Evaluate(Ease ease, float progress);

std::string_view EaseName(Ease ease);  // "" for a number that is no ease
// From a name or a number written as text, exactly; Unset for any other text.
Ease ParseEase(std::string_view text);

}  // namespace Engine
