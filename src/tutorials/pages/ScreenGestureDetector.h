#pragma once
#include "core/Engine.h"
#include "engine/events/Signal.h"
#include "engine/ui/PointerEvent.h"
#include "engine/ui/UIComponent.h"

namespace Mokura::Tutorials {

enum class SwipeDirection { Up, Down, Left, Right, None };

// What a press and a release on its element were together: one swipe, one tap or nothing.
class ScreenGestureDetector final : public UIComponent, public PressHandler, public DragHandler {
 public:
  Signal<> OnTap;
  Signal<SwipeDirection> OnSwipe;
  // Pixels. A swipe is more than that to one side than to the other; a tap ends nearer to where it began.
  float swipeThreshold = 0.5f, tapThreshold = 0.1f;

  void Activate() { isActive_ = true; }
  void Deactivate() { isActive_ = false; }
  // The same for any screen, in place of the pixels above.
  void SetThresholdsInCentimetres(float length);

  void HandlePointerDown(PointerEvent& event) override;
  void HandlePointerUp(PointerEvent& event) override;
  void HandleDrag(PointerEvent&) override {}  // nothing around it may take the press away
  void OnUpdate() override;

 private:
  Vec2 startPosition_{0};
  bool isOneFinger_ = false;  // two that spread turn no page
  bool isActive_ = false;
};

}  // namespace Mokura::Tutorials
