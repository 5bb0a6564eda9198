#pragma once
#include <optional>

#include "core/Engine.h"
#include "core/events/AREvents.h"
#include "engine/input/GestureHost.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"

namespace Mokura::Viewer {

// What touches do with a project that stands in the room: one finger on it pulls it over the ground, two
// lift, turn and scale it.
class ARGestures : public Component {
 public:
  Wired<SceneObject> objectEdit{"objectEdit"};  // what is pulled
  Ref<SceneObject> objectAREdit;                // what is lifted, turned and scaled: the project, once placed
  Wired<SceneObject> indicator{"indicator"};    // on the ground below it while a gesture lasts
  Wired<Camera> cam{"cam"};

  float minsize = 0.1f, maxsize = 100;
  float scallingSpeed = 1;               // 1: the project grows as the fingers spread
  float unitsPerPoint = 0.1f;            // when it is lifted
  bool canMove = true, canScale = true;  // by the kind of AR
  bool allowPan = true, allowRotate = true, allowScale = true;

  virtual void RepositionAR();  // the user looks for another place

  void OnFirstFrame() override;
  void OnComponentEnabled() override;
  void OnComponentDisabled() override;
  void OnLateUpdate() override;

 protected:
  virtual void ShowPulled(bool) {}  // the project follows a finger, or doesn't any longer

 private:
  void AddGestures();
  void Gesture_Updated(GestureRecognizer& gesture);
  void RotateGesture_Updated(GestureRecognizer& gesture);
  void PanMoveGesture_Updated(GestureRecognizer& gesture);
  void PanGesture_Updated(GestureRecognizer& gesture);
  void OnGestureChange(const AREvents::ARGestureEvent& event);

  bool CanMove() const { return canMove && allowPan && objectAREdit; }
  bool IsOnProject(Vec2 point) const;
  std::optional<Vec3> FindGround(Vec2 point) const;
  void EndPulling();
  void ShowIndicator();

  bool move_ = false;             // the finger went down on the project
  std::optional<Vec3> pulledTo_;  // and pulls it: the ground below the finger, beside the project
  PerLife<std::shared_ptr<ScaleGesture>> scaleGesture_;
  PerLife<std::shared_ptr<RotateGesture>> rotateGesture_;
  float wheelRest_ = 0;  // seconds for which the ring stays after the wheel has turned
};

}  // namespace Mokura::Viewer
