#pragma once
#include "core/Engine.h"
#include "engine/math/Geometry.h"
#include "engine/scene/SceneObject.h"

namespace Mokura {

// Moves a camera as gestures ask for it, and says so by CameraMovedEvent. What they ask for is spread over
// the next frames, so that the camera neither jerks with the fingers nor stops dead; nothing of it is lost.
class CameraGlide {
 public:
  // In degrees: about the vertical, and up or down. It never turns over the top.
  void Turn(const SceneObject& camera, Vec2 degrees);
  void Shift(Vec2 metres) { Add({.shift = metres}); }  // to the right and up, as the camera sees it
  void Zoom(float metres) { Add({.zoom = metres}); }   // forward

  float ZoomToCome() const { return rest_.zoom; }
  bool IsMoving() const { return isMoving_; }
  void Stop() { *this = {}; }

  // Once a frame. It turns about the pivot, but not below the limits, which are those of its place in its
  // parent. Shifts and zooms end at them; a camera that was put beyond them may stay there and come nearer.
  void Update(SceneObject& camera, Vec3 pivot, const Bounds& limits);

 private:
  struct Step {
    Vec2 turn{0};
    Vec2 shift{0};
    float zoom = 0;
  };
  friend Step operator*(const Step& step, float share);

  void Add(const Step& step);
  Step Take(float seconds);

  Step rest_;
  bool isMoving_ = false;
};

// Billboards and annotations turn to a camera that has come into use.
Routine IEAnnounceCamera();

}  // namespace Mokura
