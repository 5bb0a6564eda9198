#pragma once
#include <memory>

#include "engine/tween/Tween.h"

namespace Mokura {

// What moves a placed object over time: its glide to its place in a scene, and what scripts ask for. Of each
// kind, the motion that began last has the say; those before it run on to their end, but move nothing.
class Motions {
 public:
  enum Kind { Place, Turn, Size };

  // To `vector`, or by that much from where the motion before would have ended. Angles in degrees.
  Tween Begin(Kind kind, SceneObject& object, Vec3 vector, bool isRelative, float seconds);
  bool IsRunning(Kind kind) const { return last_[kind].tween.IsRunning(); }

 private:
  struct Motion {
    Tween tween;
    Vec3 end{0};
    std::shared_ptr<bool> hasSay;
  };

  Vec3 EndOf(Kind kind, const SceneObject& object) const;
  Tween BeginTurn(SceneObject& object, const Motion& motion, Vec3 way, float seconds);

  Motion last_[3];
  std::shared_ptr<Vec3> leftToTurn_;  // of the last turn, if it was a relative one
};

}  // namespace Mokura
