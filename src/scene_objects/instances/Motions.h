#pragma once
#include <list>

#include "core/Engine.h"
#include "engine/tween/Tween.h"

namespace Mokura {

// What moves a placed object over time: its glide to its place in a scene, and what scripts ask for. Motions
// by something run side by side and add up. One to something ends all of its kind that began before it.
class Motions {
 public:
  enum Kind { Place, Turn, Size };

  // To `vector`, or by that much. Angles in degrees; they turn the shortest way, but for whole turns. Motions
  // begin in the order in which they were asked for.
  Tween Begin(Kind kind, Component& placed, Vec3 vector, bool isRelative, float seconds);
  bool IsRunning(Kind kind) const { return !courses_[kind].motions.empty(); }
  // Somebody else puts the object somewhere. The next motion begins there, and ends those before it.
  void NotePlaced() { wasPlaced_ = true; }

 private:
  struct Motion {
    Tween tween;
    Vec3 part{0};  // in where the object is: the way that it has made, or what it is still off its end
  };
  struct Course {
    glm::dvec3 start{0};  // where ended motions have led
    glm::dvec3 parts{0};  // of all that run
    std::list<Motion> motions;
    Quaternion leftToTurn = Identity;  // of a turn that doesn't go by angles
  };
  using Item = std::list<Motion>::iterator;

  Tween Move(Kind kind, Component& placed, Item motion, Vec3 vector, bool isRelative, float seconds);
  Tween TurnAtOnce(Component& placed, Item motion, Vec3 vector, bool isRelative, float seconds);
  void EndBefore(Kind kind, Item motion);
  void FindStart(Kind kind, Item motion, const SceneObject& object);
  static void SetPart(Course& course, Item motion, Vec3 part);
  Vec3 Sum(Kind kind) const;
  Quaternion SumOfTurns() const;
  void Show(Kind kind, SceneObject& object);

  Course courses_[3];
  bool wasPlaced_ = false;  // since the last step of a motion
};

}  // namespace Mokura
