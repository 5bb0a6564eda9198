#pragma once
#include <span>
#include <vector>

#include "core/Engine.h"
#include "engine/images/Picture.h"
#include "engine/math/Math.h"

namespace Mokura::Games {

// One stroke: the finger's checkpoints in their order. A dot has a single one.
struct LetterStroke {
  std::vector<Vec2> points;
  int priority = 1;
  bool IsDot() const { return points.size() == 1; }
  std::vector<Vec2> Path() const;  // the smooth way through the checkpoints
};

// The shape, the checkpoints, what a finger may touch and the button's picture all follow from the strokes.
// Letters are some 7 units high, around (0, 0).
struct LetterShape {
  const char* name;
  std::vector<LetterStroke> strokes;
};

inline constexpr float strokeWidth = 0.8f;
std::span<const LetterShape> LetterShapes();
float DistanceToLine(Vec2 point, Vec2 from, Vec2 to);       // it ends at both
Picture DrawLetter(const LetterShape& letter, int pixels);  // white, on nothing

}  // namespace Mokura::Games
