#pragma once
#include "core/Engine.h"
#include "engine/math/Math.h"

namespace Mokura::Viewer {

// Spreads the movements that gestures ask for over the next frames, so that the camera neither jerks with the
// fingers nor stops dead. Nothing is lost: all steps together are what was asked for.
class CameraGlide {
 public:
  struct Step {
    Vec2 turn{0};    // degrees: about the vertical, and up or down
    Vec2 shift{0};   // metres to the right and up, as the camera sees it
    float zoom = 0;  // metres forward
  };

  void Add(const Step& step);
  const Step& Rest() const { return rest_; }  // what is still to come
  bool IsMoving() const { return isMoving_; }
  void Stop() { *this = {}; }
  Step Take(float seconds);

 private:
  Step rest_;
  bool isMoving_ = false;
};

}  // namespace Mokura::Viewer
