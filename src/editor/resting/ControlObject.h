#pragma once
#include <string>

#include "core/Engine.h"
#include "editor/selection/SelectionHighlight.h"
#include "engine/input/GestureHost.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"

namespace Mokura::Editor {

// Turns, moves, lifts and scales one object by touches, for screens that show only that one. One finger turns
// it; held on the object for a second, the finger pulls it over the ground.
class ControlObject final : public Component {
 public:
  Wired<SceneObject> objectEdit{"objectEdit"};
  Wired<SceneObject> indicator{"indicator"};  // on the ground below it, while it is moved
  MaterialPtr highlightMaterial = std::make_shared<Material>("Mokura/Highlight", "Highlight");

  bool IsMoving() const { return move_; }

  // Puts the middle of what `root` holds below "CreationHolder" into the holder's own, on the ground.
  static void FindCentroid(SceneObject& root);
  static void calculateCentroid(SceneObject& group);  // of its children, as if it were one of them

  void OnFirstFrame() override;
  void OnLateUpdate() override;

 private:
  void WatchHold(Vec2 finger);
  void SetMoving(bool isMoving);
  void Drag(PanGesture& gesture);
  void Lift(PanGesture& gesture);
  void Scale(ScaleGesture& gesture);

  bool move_ = false;
  Ref<SceneObject> held_;  // what the finger lies on
  float heldFor_ = 0;      // seconds
  SelectionHighlight highlight_;
};

}  // namespace Mokura::Editor
