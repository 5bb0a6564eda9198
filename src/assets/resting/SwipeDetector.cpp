/*
 * Follows the first touch frame by frame and, when it ends, decides whether it was a swipe that
 * opens or closes the panel. A pause rules the swipe out until the finger moves again beyond the
 * comfort zone.
 */
#include "assets/resting/SwipeDetector.h"

#include <cmath>

#include "engine/device/Screen.h"
#include "engine/input/Input.h"
#include "engine/scene/App.h"

namespace Mokura {

void SwipeDetector::OnUpdate() {
  const auto& touches = GetApp().Service<Input>().Touches();
  if (touches.empty()) return;
  const Touch& touch = touches[0];
  if (!touch.element || touch.element->Tag() != "material") return;
  if (touch.phase == TouchPhase::Began) couldBeSwipe_ = true;
  if (touch.phase == TouchPhase::Stationary) couldBeSwipe_ = false;
  // In points, so that distances feel alike on all screens: 120 pixels at 2 per point are 60,
  // which isn't yet more than minSwipeDist.
  Vec2 way = (touch.position - touch.startPosition) / GetApp().Service<Screen>().pixelsPerPoint;
  if (touch.phase == TouchPhase::Moved && std::abs(way.y) > comfortZone) couldBeSwipe_ = true;
  if (touch.phase != TouchPhase::Ended || !couldBeSwipe_) return;
  bool isQuick = GetApp().Time().RealNow() - touch.startTime < maxSwipeTime;
  if (!isQuick || glm::length(way) <= minSwipeDist) return;
  if (way.y >= 0) {
    materialManager->OpenMatSelector();
  } else if (materialManager->IsOpen()) {
    materialManager->ToggleOpenMatSelector();
  } else {
    materialManager->ClosePanel();
  }
}

}  // namespace Mokura
