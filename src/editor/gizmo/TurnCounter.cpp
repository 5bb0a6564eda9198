/*
 * Turns successive angles into a direction and a share of a full turn, both counted from the angle
 * given to Start.
 */
#include "editor/gizmo/TurnCounter.h"

#include <cmath>

#include "engine/math/Math.h"

namespace Mokura::Editor {

void TurnCounter::Start(float degrees) {
  Reset();
  isStarted_ = true;
  start_ = Engine::WrapAngle(degrees);
}

void TurnCounter::Follow(float degrees) {
  float relative = Engine::WrapAngle(degrees - start_);
  if (Engine::Approximately(relative, relative_)) return;
  // Started at 10 and followed to 350, relative jumps from 0 to 340: the angle is falling, and
  // Share gives 20 / 360.
  bool hasCrossedStart = std::abs(relative - relative_) > 180;
  if (!hasMoved_) {
    growsAngle_ = !hasCrossedStart;
  } else if (hasCrossedStart) {
    growsAngle_ = !growsAngle_;
  }
  hasMoved_ = true;
  relative_ = relative;
}

float TurnCounter::Share() const {
  if (!hasMoved_) return 0;
  return (growsAngle_ ? relative_ : 360 - relative_) / 360;
}

}  // namespace Mokura::Editor
