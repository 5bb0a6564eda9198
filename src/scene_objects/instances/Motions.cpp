/*
 * Adds up the running motions of a placed object, in one course each for position, angles and
 * size. A tween changes its own part, and `Show` then sets the object to the course's start plus
 * all parts. A motion to a target makes that the start and lets its part shrink to zero; one by an
 * amount grows its part from zero. When a motion ends or is killed, its part moves into the start.
 * Turns made in one go keep what is left in `leftToTurn` instead of a part.
 */
#include "scene_objects/instances/Motions.h"

#include <algorithm>
#include <cmath>

namespace Mokura {

namespace {

Vec3 Now(Motions::Kind kind, const SceneObject& object) {
  if (kind == Motions::Place) return object.LocalPosition();
  return kind == Motions::Turn ? object.LocalEulerAngles() : object.LocalScale();
}

// About each axis for itself. Whole turns go round: their shortest way would end before it began.
Vec3 ShortestTurn(Vec3 turn) {
  for (int axis = 0; axis < 3; ++axis) {
    float shortest = std::remainder(turn[axis], 360.0f);
    // 270 becomes -90 and 370 becomes 10; 360 leaves 0 and so stays 360.
    if (shortest != 0) turn[axis] = shortest;
  }
  return turn;
}

// About several axes, less than half round each: then one turn about an axis between them is shorter.
bool IsSlanting(Vec3 turn) {
  int axes = (turn.x != 0) + (turn.y != 0) + (turn.z != 0);
  return axes > 1 && std::max({std::abs(turn.x), std::abs(turn.y), std::abs(turn.z)}) < 180;
}

}  // namespace

Tween Motions::Begin(Kind kind, Component& placed, Vec3 vector, bool isRelative, float seconds) {
  Course& course = courses_[kind];
  Item motion = course.motions.emplace(course.motions.end());
  // An earlier motion's next step would undo the placement, so this is checked now and not only
  // when the tween begins.
  if (wasPlaced_) FindStart(kind, motion, placed.Owner());
  if (kind == Turn && isRelative) vector = ShortestTurn(vector);
  // Only angles add up, so a turn that joins others goes about each axis for itself.
  bool isOneTurn = kind == Turn && (!isRelative || (course.motions.size() == 1 && IsSlanting(vector)));
  motion->tween = isOneTurn ? TurnAtOnce(placed, motion, vector, isRelative, seconds)
                            : Move(kind, placed, motion, vector, isRelative, seconds);
  auto end = [&course, motion] {
    // The part is added to the start before `SetPart` clears it, which leaves the sum unchanged: 5
    // + 3 becomes 8 + 0.
    course.start += motion->part;
    SetPart(course, motion, Zero);
    course.motions.erase(motion);
  };
  return motion->tween.OnComplete(end).OnKill(end);
}

Tween Motions::Move(Kind kind, Component& placed, Item motion, Vec3 vector, bool isRelative, float seconds) {
  SceneObject& object = placed.Owner();
  auto begin = [=, this, &object] {
    if (isRelative) {
      FindStart(kind, motion, object);
      return Zero;
    }
    // Killed motions still add to the start, so they go first. From 2 to 10, the start becomes 10
    // and the part runs from -8 to 0.
    EndBefore(kind, motion);
    courses_[kind].start = vector;
    return Now(kind, object) - vector;
  };
  auto change = [=, this, &object](Vec3 part) {
    SetPart(courses_[kind], motion, part);
    Show(kind, object);
  };
  return Tween::To(placed, begin, change, isRelative ? vector : Zero, seconds);
}

Tween Motions::TurnAtOnce(Component& placed, Item motion, Vec3 vector, bool isRelative, float seconds) {
  SceneObject& object = placed.Owner();
  auto begin = [=, this, &object] {
    if (isRelative) {
      FindStart(Turn, motion, object);
      courses_[Turn].start += vector;
    } else {
      EndBefore(Turn, motion);
      courses_[Turn].start = vector;
    }
    // What `SumOfTurns` must multiply the target by to get the present rotation, so the first step
    // doesn't jump.
    return glm::inverse(FromEuler(Sum(Turn))) * object.LocalRotation();
  };
  auto change = [this, &object](Quaternion left) {
    courses_[Turn].leftToTurn = left;
    Show(Turn, object);
  };
  return Tween::To(placed, begin, change, Identity, seconds);
}

void Motions::EndBefore(Kind kind, Item motion) {
  // `Kill` runs the callback from `Begin`, which erases the front motion; hence the copy of the
  // tween, and hence the loop's progress.
  auto& motions = courses_[kind].motions;
  while (motions.begin() != motion) Tween(motions.front().tween).Kill();
}

// Where ended motions have led is exact, and angles can be added to it: 100 about x may read as 80, 180, 180.
void Motions::FindStart(Kind kind, Item motion, const SceneObject& object) {
  Course& course = courses_[kind];
  // A turn killed midway leaves a stale remainder. Without it the rotation differs from the
  // target, so the start is read afresh.
  if (motion == course.motions.begin()) course.leftToTurn = Identity;
  bool isThere = kind == Turn ? AngleBetween(object.LocalRotation(), SumOfTurns()) < 0.1f
                              : Now(kind, object) == Sum(kind);
  if (isThere) return;
  EndBefore(kind, motion);
  course.leftToTurn = Identity;
  course.start = Now(kind, object);
}

void Motions::SetPart(Course& course, Item motion, Vec3 part) {
  course.parts += glm::dvec3(part) - glm::dvec3(motion->part);
  motion->part = part;
  if (course.motions.size() == 1) course.parts = part;  // sums are not exact
}

Vec3 Motions::Sum(Kind kind) const {
  glm::dvec3 sum = courses_[kind].start + courses_[kind].parts;
  return kind == Turn ? glm::mod(sum, 360.0) : sum;
}

Quaternion Motions::SumOfTurns() const { return FromEuler(Sum(Turn)) * courses_[Turn].leftToTurn; }

void Motions::Show(Kind kind, SceneObject& object) {
  wasPlaced_ = false;
  if (kind == Place) object.SetLocalPosition(Sum(Place));
  if (kind == Turn) object.SetLocalRotation(SumOfTurns());
  if (kind == Size) object.SetLocalScale(Sum(Size));
}

}  // namespace Mokura
