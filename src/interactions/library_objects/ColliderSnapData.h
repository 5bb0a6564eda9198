#pragma once
#include <vector>

#include "core/Engine.h"
#include "engine/data/Record.h"
#include "engine/math/Math.h"
#include "engine/scene/Component.h"

namespace Mokura::Interactions {

// Where other blocks can join a building block: a place and a turn for each triangle of its mesh. The
// developers' tools write it.
class ColliderSnapData final : public Component {
 public:
  std::vector<Vec3> snapDataPosition, snapDataRotation;
  Vec3 itemSize{1};
  bool oneSideSnap = false;
  float sideLength = 0;
  Vec3 snapSideRotation{0};
  bool createOnSide = false;
  RECORD_FIELDS(oneSideSnap, sideLength, createOnSide)
};

}  // namespace Mokura::Interactions
