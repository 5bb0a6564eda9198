/*
 * Finds the world box of one object or of the whole selection.
 */
#include "editor/gizmo/SelectionBounds.h"

#include "core/project/MeshBoundaryFinder.h"
#include "editor/CreationManager.h"

namespace Mokura::Editor {

Bounds BoundsOf(const SceneObject& object) {
  if (object.GetComponent<BoxCollider>()) {
    auto outermost = MeshBoundaryFinder::CalculateColliderBoundaries(object);
    // Front is the smaller z and back the larger one.
    return {{outermost.left.x, outermost.bottom.y, outermost.front.z},
            {outermost.right.x, outermost.top.y, outermost.back.z}};
  }
  Bounds bounds;
  for (Renderer* renderer : object.GetComponentsInChildren<Renderer>()) bounds.Add(renderer->WorldBounds());
  // Without renderers the box shrinks to the object's position, so its size is 0 but it isn't
  // empty.
  if (bounds.IsEmpty()) bounds.Add(object.Position());
  return bounds;
}

Bounds SelectionBounds(const CreationManager& creationManager) {
  Bounds bounds;
  // An anchor that is also in the list does no harm, as adding the same box again changes nothing.
  if (SceneObject* anchor = creationManager.AnchorObject()) bounds = BoundsOf(*anchor);
  for (auto& selected : creationManager.MSelectManager.SelectedObjects()) {
    if (selected.TargetObject) bounds.Add(BoundsOf(*selected.TargetObject));
  }
  return bounds;
}

}  // namespace Mokura::Editor
