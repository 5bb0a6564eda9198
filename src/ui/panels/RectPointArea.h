#pragma once
#include <vector>

#include "core/Engine.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/UIComponent.h"

namespace Mokura {

// Lets an arrow on the edge of a panel point at something else on the screen. Where the arrow can't go any
// farther, the panel follows.
class RectPointArea final : public UIComponent {
 public:
  Ref<UIRect> trianglePoint;                        // the arrow; held by the middle of its parent
  std::vector<Ref<UIRect>> followingInSlideRects;   // go on where the arrow has to stop
  std::vector<Ref<UIRect>> followingDirectlyRects;  // stay where the target is
  float OffsetSide = 20;                            // from the arrow to the ends of this element
  Ref<SceneObject> targetPosition;
  bool UpdatePositionToTarget = true;  // false: all return to the middle

  void SetTarget(SceneObject& target) { targetPosition = target; }

  void OnLateUpdate() override;
};

}  // namespace Mokura
