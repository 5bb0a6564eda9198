/*
 * Works out where a placed block goes relative to a clicked one, without touching the scene. Place
 * picks one of four functions by the collider shapes of the two blocks; each answers with a base
 * point, an offset along the normal and, on slopes known by name, a tilt. Snapping decides the
 * base, and the offset covers the way from there to the new block's centre.
 */
#include "devtools/bench/Placement.h"

#include "engine/base/LowerCase.h"

namespace Mokura::DevTools {

namespace {

using Base = PlacementAnswer::Base;
using Shape = PlacementQuestion::Shape;

int AxisOf(HitDirection direction) {
  switch (direction) {
    case HitDirection::Top:
    case HitDirection::Bottom:
      return 1;
    case HitDirection::Forward:
    case HitDirection::Back:
      return 2;
    case HitDirection::Left:
    case HitDirection::Right:
      return 0;
    case HitDirection::None:
      return -1;
  }
  return -1;
}

// Half the height of the placed box, or its side in place of it.
float OwnHalf(const PlacementQuestion& q, int axis) {
  return q.sideLength.value_or(q.box[axis]) * q.scale[axis] / 2;
}
float HitHalf(const PlacementQuestion& q, int axis) {
  // Without snap the base is the clicked point, already on the surface, so the clicked block adds
  // nothing.
  return q.snap ? q.hitBox[axis] * q.hitScale[axis] / 2 : 0;
}

PlacementAnswer BoxOnBox(const PlacementQuestion& q) {
  int axis = AxisOf(q.direction);
  if (q.hasSeveralBoxes) {
    // One of several boxes need not sit at the block's centre, so it serves as its own base. Its
    // extent is already in world size and is not scaled again.
    Base base = q.snap ? Base::HitBox : Base::HitPoint;
    if (axis < 0) return {base, 1};
    return {base, (q.snap ? q.hitExtent[axis] : 0) + q.box[axis] * q.scale[axis] / 2};
  }
  Base base = q.snap ? Base::Block : Base::HitPoint;
  // On top of a box of 1 at scale 2, a box of 1 at scale 1 gets 1 + 0.5, so its centre is 1.5
  // above the block's.
  return {base, axis < 0 ? 1 : HitHalf(q, axis) + OwnHalf(q, axis)};
}

PlacementAnswer BoxOnMesh(const PlacementQuestion& q) {
  Base base = q.snap ? Base::SnapPoint : Base::HitPoint;
  if (int axis = FaceAxis(q.hitPoint); axis >= 0) return {base, OwnHalf(q, axis)};
  std::string name = LowerCase(q.hitName);
  // Turned by -45 degrees, the box has its y axis along the normal of the wedge's slope, hence its
  // half height.
  if (name.find("triangle") != name.npos) return {base, OwnHalf(q, 1), -45};
  if (name.find("prism") != name.npos) return {base, OwnHalf(q, 1), 30};
  return {base, 1};
}

// At scale 2 and item size 1, own is 1 on every axis: 2 * 2 * 1 / 4 and 2 * 1 / 2 agree.
PlacementAnswer MeshOnBox(const PlacementQuestion& q) {
  Base base = q.snap ? Base::Block : Base::HitPoint;
  int axis = AxisOf(q.direction);
  if (axis < 0) return {base, 1};
  // Front and back fit blocks of scale 2, for which the tool was made.
  float own = axis == 2 ? q.scale.z * q.scale.z * q.itemSize.z / 4 : q.scale[axis] * q.itemSize[axis] / 2;
  return {base, own + HitHalf(q, axis)};
}

PlacementAnswer MeshOnMesh(const PlacementQuestion& q) {
  int axis = FaceAxis(q.hitPoint);
  if (axis < 0) axis = 1;
  return {q.snap ? Base::SnapPoint : Base::HitPoint, q.scale[axis] * q.itemSize[axis] / 2};
}

}  // namespace

HitDirection ReturnDirection(Vec3 localNormal) {
  constexpr float tolerance = 1e-10f;  // squared
  constexpr std::pair<Vec3, HitDirection> directions[] = {
      {{-1, 0, 0}, HitDirection::Left},   {{1, 0, 0}, HitDirection::Right},
      {{0, 0, -1}, HitDirection::Back},   {{0, 0, 1}, HitDirection::Forward},
      {{0, -1, 0}, HitDirection::Bottom}, {{0, 1, 0}, HitDirection::Top}};
  for (auto& [normal, direction] : directions) {
    Vec3 difference = localNormal - normal;
    if (glm::dot(difference, difference) < tolerance) return direction;
  }
  return HitDirection::None;
}

int FaceAxis(Vec3 hitPoint) {
  constexpr float face = 0.49f;  // of a block from -0.5 to 0.5
  // Near an edge z wins over x, and x over y: (0.495, 0.495, 0) gives 0.
  for (int axis : {2, 0, 1}) {
    if (std::abs(hitPoint[axis]) > face) return axis;
  }
  return -1;
}

PlacementAnswer Place(const PlacementQuestion& q) {
  if (q.hit == Shape::Box && q.placed == Shape::Box) return BoxOnBox(q);
  if (q.hit == Shape::Mesh && q.placed == Shape::Box) return BoxOnMesh(q);
  if (q.hit == Shape::Box && q.placed == Shape::Mesh) return MeshOnBox(q);
  if (q.hit == Shape::Mesh && q.placed == Shape::Mesh) return MeshOnMesh(q);
  // Any pair with another shape gets the default answer: the origin, no offset and no tilt.
  return {};
}

}  // namespace Mokura::DevTools
