/*
 * Shows or hides everything below one object through the renderers alone, leaving the objects
 * themselves active.
 */
#include "scene_objects/resting/MokuraWorld.h"

#include "engine/render/Renderer.h"

namespace Mokura {

void MokuraWorld::SetRendererActive(bool active) {
  for (Renderer* renderer : Owner().GetComponentsInChildren<Renderer>(true)) renderer->SetEnabled(active);
}

}  // namespace Mokura
