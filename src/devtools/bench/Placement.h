#pragma once
#include <optional>
#include <string>

#include "core/Engine.h"
#include "engine/math/Math.h"

namespace Mokura::DevTools {

enum class HitDirection { None, Top, Bottom, Forward, Back, Left, Right };
HitDirection ReturnDirection(Vec3 localNormal);  // None: it leans

// Where a copy of one block stands on another one.
struct PlacementQuestion {
  enum class Shape { Box, Mesh, Other };

  Shape hit = Shape::Box, placed = Shape::Box;  // by their colliders
  HitDirection direction = HitDirection::None;
  bool snap = true;  // in the middle of the face, else where it was clicked

  // The block that was clicked.
  std::string hitName = "";
  Vec3 hitPoint{0};  // in its frame
  Vec3 hitBox{1}, hitScale{1};
  bool hasSeveralBoxes = false;
  Vec3 hitExtent{0.5f};  // of the clicked one of several boxes: half its size in the world

  // The one that is placed.
  Vec3 box{1}, scale{1}, itemSize{1};
  std::optional<float> sideLength = {};  // of one that joins with a side, in place of its box
};

struct PlacementAnswer {
  enum class Base { HitPoint, Block, HitBox, SnapPoint, Origin };
  Base base = Base::Origin;
  float offset = 0;  // along the normal
  float tilt = 0;    // about z, degrees
  bool operator==(const PlacementAnswer&) const = default;
};

PlacementAnswer Place(const PlacementQuestion& question);
int FaceAxis(Vec3 hitPoint);  // of a mesh: 0, 1 or 2; -1 on a slope

}  // namespace Mokura::DevTools
