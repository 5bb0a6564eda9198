#include "scene_objects/instances/Motions.h"

#include <algorithm>
#include <cmath>

namespace Mokura {

namespace {

// The shortest way, but for whole turns, which would end before they began.
Vec3 WayOf(Vec3 turn) {
  for (int axis = 0; axis < 3; ++axis) {
    float shortest = std::remainder(turn[axis], 360.0f);
    if (shortest != 0) turn[axis] = shortest;
  }
  return turn;
}

}  // namespace

Tween Motions::Begin(Kind kind, SceneObject& object, Vec3 vector, bool isRelative, float seconds) {
  Motion next{.end = isRelative ? EndOf(kind, object) + vector : vector,
              .hasSay = std::make_shared<bool>(true)};
  if (kind == Turn) {
    Vec3 way = isRelative ? WayOf(vector) : Zero;
    // Turns that are added up go on in their direction, also beyond half a turn.
    if (isRelative && IsRunning(Turn)) way += *leftToTurn_;
    next.tween = BeginTurn(object, next, way, seconds);
  } else {
    auto get = kind == Place ? &SceneObject::LocalPosition : &SceneObject::LocalScale;
    auto set = kind == Place ? &SceneObject::SetLocalPosition : &SceneObject::SetLocalScale;
    auto change = [&object, set, hasSay = next.hasSay](Vec3 value) {
      if (*hasSay) (object.*set)(value);
    };
    next.tween = Tween::To(
        object, [&object, get] { return (object.*get)(); }, change, next.end, seconds);
  }
  if (last_[kind].hasSay) *last_[kind].hasSay = false;
  last_[kind] = next;
  return next.tween;
}

Vec3 Motions::EndOf(Kind kind, const SceneObject& object) const {
  const Vec3& end = last_[kind].end;
  if (IsRunning(kind)) return end;
  if (kind == Place) return object.LocalPosition();
  if (kind == Size) return object.LocalScale();
  // The same turn may read as other angles, to which nothing can be added: 100 about x as 80, 180, 180.
  bool isThere = AngleBetween(object.LocalRotation(), FromEuler(end)) < 0.1f;
  return isThere ? end : object.LocalEulerAngles();
}

Tween Motions::BeginTurn(SceneObject& object, const Motion& motion, Vec3 way, float seconds) {
  leftToTurn_ = std::make_shared<Vec3>(way);
  bool isLong = std::max({std::abs(way.x), std::abs(way.y), std::abs(way.z)}) >= 180;
  auto turnBefore = [isLong, end = motion.end](Vec3 left) { return FromEuler(isLong ? end - left : end); };
  auto rest = std::make_shared<Quaternion>();  // between that and the object, which goes the shortest way
  auto begin = [&object, turnBefore, rest, way] {
    *rest = glm::inverse(turnBefore(way)) * object.LocalRotation();
    return 0.0f;
  };
  auto turn = [&object, turnBefore, rest, way, left = leftToTurn_, hasSay = motion.hasSay](float share) {
    if (!*hasSay) return;
    *left = way * (1 - share);
    object.SetLocalRotation(turnBefore(*left) * (share == 1 ? Identity : MixValues(*rest, Identity, share)));
  };
  return Tween::To(object, begin, turn, 1.0f, seconds);
}

}  // namespace Mokura
