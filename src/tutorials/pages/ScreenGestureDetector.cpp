/*
 * Compares the place of a release with that of its press and raises one signal at most. A second
 * finger seen in between spoils the press, and releases are then ignored until a new one begins.
 */
#include "tutorials/pages/ScreenGestureDetector.h"

#include <cmath>

#include "engine/device/Screen.h"
#include "engine/input/Input.h"
#include "engine/scene/App.h"

namespace Mokura::Tutorials {

void ScreenGestureDetector::SetThresholdsInCentimetres(float length) {
  constexpr float inch = 2.54f;
  // At 254 dots per inch, 1 cm becomes 1 / 2.54 * 254 = 100 pixels for both thresholds.
  swipeThreshold = tapThreshold = length / inch * GetApp().Service<Screen>().Dpi();
}

void ScreenGestureDetector::HandlePointerDown(PointerEvent& event) {
  if (!isActive_) return;
  startPosition_ = event.position;
  isOneFinger_ = true;
}

void ScreenGestureDetector::OnUpdate() {
  if (GetApp().Service<Input>().Touches().size() > 1) isOneFinger_ = false;
}

void ScreenGestureDetector::HandlePointerUp(PointerEvent& event) {
  if (!isActive_ || !isOneFinger_) return;
  Vec2 way = event.position - startPosition_;
  if (std::abs(way.x - way.y) > swipeThreshold) {
    using enum SwipeDirection;
    bool isSideways = std::abs(way.x) > std::abs(way.y);
    OnSwipe.Raise(isSideways ? (way.x > 0 ? Right : Left) : (way.y > 0 ? Up : Down));
  } else if (glm::length(way) <= tapThreshold) {
    OnTap.Raise();
  }
}

}  // namespace Mokura::Tutorials
