#include "scene_objects/instances/Motions.h"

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
    if (shortest != 0) turn[axis] = shortest;
  }
  return turn;
}

}  // namespace

Tween Motions::Begin(Kind kind, Component& placed, Vec3 vector, bool isRelative, float seconds) {
  Course& course = courses_[kind];
  Item motion = course.motions.emplace(course.motions.end());
  bool isTurnTo = kind == Turn && !isRelative;
  motion->tween = isTurnTo ? TurnTo(placed, motion, vector, seconds)
                           : Move(kind, placed, motion, vector, isRelative, seconds);
  auto end = [&course, motion] {
    course.start += motion->part;
    SetPart(course, motion, Zero);
    course.motions.erase(motion);
  };
  return motion->tween.OnComplete(end).OnKill(end);
}

Tween Motions::Move(Kind kind, Component& placed, Item motion, Vec3 vector, bool isRelative, float seconds) {
  SceneObject& object = placed.Owner();
  auto begin = [=, this, &object] {
    if (!isRelative) {
      Lead(kind, motion, vector);
      return Now(kind, object) - vector;
    }
    if (motion == courses_[kind].motions.begin()) FindStart(kind, object);
    return Zero;
  };
  auto change = [=, this, &object](Vec3 part) {
    SetPart(courses_[kind], motion, part);
    Show(kind, object);
  };
  Vec3 way = kind == Turn ? ShortestTurn(vector) : vector;
  return Tween::To(placed, begin, change, isRelative ? way : Zero, seconds);
}

Tween Motions::TurnTo(Component& placed, Item motion, Vec3 end, float seconds) {
  SceneObject& object = placed.Owner();
  auto begin = [=, this, &object] {
    Lead(Turn, motion, end);
    return glm::inverse(FromEuler(end)) * object.LocalRotation();
  };
  auto change = [this, &object](Quaternion left) {
    courses_[Turn].leftToTurn = left;
    Show(Turn, object);
  };
  return Tween::To(placed, begin, change, Identity, seconds);
}

void Motions::Lead(Kind kind, Item motion, Vec3 end) {
  Course& course = courses_[kind];
  while (course.motions.begin() != motion) Tween(course.motions.front().tween).Kill();
  course.start = end;
}

// Where ended motions have led is exact, and angles can be added to it: 100 about x may read as 80, 180, 180.
void Motions::FindStart(Kind kind, const SceneObject& object) {
  Course& course = courses_[kind];
  course.leftToTurn = Identity;
  bool isThere = kind == Turn ? AngleBetween(object.LocalRotation(), FromEuler(Sum(Turn))) < 0.1f
                              : Now(kind, object) == Sum(kind);
  if (!isThere) course.start = Now(kind, object);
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

void Motions::Show(Kind kind, SceneObject& object) const {
  if (kind == Place) object.SetLocalPosition(Sum(Place));
  if (kind == Turn) object.SetLocalRotation(FromEuler(Sum(Turn)) * courses_[Turn].leftToTurn);
  if (kind == Size) object.SetLocalScale(Sum(Size));
}

}  // namespace Mokura
