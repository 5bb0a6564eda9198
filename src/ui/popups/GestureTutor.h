#pragma once
#include <vector>

#include "core/Engine.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"

namespace Mokura {

// Shows gestures: marks that slide and fade, again and again.
class GestureTutor final : public Component {
 public:
  struct GestureMark {
    Vec2 Start{0}, End{0};  // from the middle of the screen
    float Duration = 1;     // seconds, as is the delay
    Engine::Ease Ease = Engine::Ease::Unset;
    float Delay = 0;
  };

  Wired<CanvasGroup> GestureMarkTemplate{"GestureMarkTemplate"};  // inactive

  void Show(const std::vector<GestureMark>& gestureMarks);
  void Clear();
  void Hide() { Clear(); }

 private:
  std::vector<Ref<CanvasGroup>> gestureMarks_;
};

}  // namespace Mokura
