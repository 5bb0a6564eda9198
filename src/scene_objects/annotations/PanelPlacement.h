#pragma once
#include "core/Engine.h"
#include "engine/math/Math.h"

namespace Mokura {

// On which side of a point on the screen a panel opens. It stays there until the point has moved well past
// the middle, so that a panel doesn't jump to and fro.
struct PanelPlacement {
  Vec2 anchor{0, 0.5f};  // the place in the panel that lies on the point; 0 and 1 are its edges

  // The point as seen from the middle of the screen.
  void Update(Vec2 point, Vec2 panelSize, Vec2 screenSize);

 private:
  bool ChooseSide(float offset, float width);  // false: above or below is better
};

}  // namespace Mokura
