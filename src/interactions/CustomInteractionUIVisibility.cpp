/*
 * Shows or hides the listed objects through their CanvasGroup, invisible and deaf to touches while
 * hidden; entries without an object or group are passed over.
 */
#include "interactions/CustomInteractionUIVisibility.h"

#include "engine/ui/Canvas.h"

namespace Mokura::Interactions {

void CustomInteractionUIVisibility::SetUIVisible(bool visible) {
  for (auto& target : targetObjects) {
    auto* group = target ? target->GetComponent<CanvasGroup>() : nullptr;
    if (!group) continue;
    group->alpha = visible ? 1 : 0;
    group->interactable = group->blocksTouches = visible;
  }
}

}  // namespace Mokura::Interactions
