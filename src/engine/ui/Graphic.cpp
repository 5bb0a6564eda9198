/*
 * Finds a change of colour or tint by comparing with the last call's.
 */
#include "engine/ui/Graphic.h"

namespace Engine {

Graphic::Change Graphic::TakeChange() {
  Change change = TakeOwnChange();
  change.look |= !(color == seenColor_) || !(tint_ == seenTint_);
  seenColor_ = color;
  seenTint_ = tint_;
  return change;
}

}  // namespace Engine
