/*
 * Each helper builds a tween from a getter, a setter, a target and a time, so the start value is
 * read from the element itself and need not be passed in. The lambdas hold the element by
 * reference and must not run once it is gone.
 */
#pragma once
#include "core/Engine.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Graphic.h"

namespace Mokura {

// What UI elements tween all the time.

inline Tween TweenAnchoredPosition(UIRect& element, Vec2 to, float seconds) {
  return Tween::To(
      element, [&element] { return element.AnchoredPosition(); },
      [&element](Vec2 position) { element.SetAnchoredPosition(position); }, to, seconds);
}

inline Tween TweenSizeDelta(UIRect& element, Vec2 to, float seconds) {
  return Tween::To(
      element, [&element] { return element.SizeDelta(); },
      [&element](Vec2 size) { element.SetSizeDelta(size); }, to, seconds);
}

inline Tween TweenColorOf(Graphic& graphic, Color to, float seconds) {
  return Tween::To(
      graphic, [&graphic] { return graphic.color; }, [&graphic](Color color) { graphic.color = color; }, to,
      seconds);
}

// Writes alpha alone, so a change of red, green or blue during the fade is kept. TweenColorOf
// writes all four channels, so the two would fight over alpha if run together on one graphic.
inline Tween TweenAlphaOf(Graphic& graphic, float to, float seconds) {
  return Tween::To(
      graphic, [&graphic] { return graphic.color.a; }, [&graphic](float alpha) { graphic.color.a = alpha; },
      to, seconds);
}

}  // namespace Mokura
