/*
 * Multiplies the position by five on leaving, so (1, 0, 2) becomes (5, 0, 10), while the origin
 * stays where it is.
 */
#include "interactions/library_objects/BoundingBox.h"

#include "engine/physics/Collider.h"

namespace Mokura::Interactions {

void BoundingBox::OnTriggerExit(Collider& other) {
  if (other.Owner().Name() == "BoundingBox") Owner().SetPosition(Owner().Position() * 5.0f);
}

}  // namespace Mokura::Interactions
