/*
 * Two camera helpers that work frame by frame: one follows the last child of a target, the other
 * orbits the main camera by keys.
 */
#include "viewer/resting/CameraFollow.h"

#include "engine/input/Input.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/render/Camera.h"
#include "engine/scene/App.h"

namespace Mokura::Viewer {

void CameraFollow::OnComponentEnabled() {
  // Children that are already there only get looked at; the move waits for the count to change.
  currentIndex_ = ChildCount();
  if (currentIndex_ > 0) Owner().LookAt(target->Children().back()->Position());
}

void CameraFollow::OnUpdate() {
  size_t count = ChildCount();
  if (count == 0) return;
  Vec3 newPosition = target->Children().back()->Position();
  // Only the count is compared, so a removal moves the camera as well. With the default offset, a
  // last child at (1, 0, 0) sends it to (1, 2, -5).
  if (count != currentIndex_) {
    currentIndex_ = count;
    move_->Kill();
    move_ = Tween::Position(Owner(), newPosition + offset, 0.3f).SetEase(Ease::OutQuad);
  }
  Owner().LookAt(newPosition);
}

void CameraRotate::OnUpdate() {
  constexpr float degreesPerSecond = 150;
  auto& input = GetApp().Service<Input>();
  // A gives 1, D gives -1, and both together cancel out.
  float direction = float(input.IsKeyDown("a")) - float(input.IsKeyDown("d"));
  Camera* camera = direction != 0 ? Camera::Main(GetApp()) : nullptr;
  if (!camera) return;
  SceneObject& object = camera->Owner();
  auto hit =
      GetApp().Service<PhysicsWorld>().Cast({object.Position(), object.ForwardDirection()},
                                            PhysicsWorld::Unlimited, {.layers = Layer::Mask(Layer::Default)});
  // With nothing hit, it turns about the world's origin. A frame of 1/60 s turns it 2.5 degrees.
  object.RotateAround(hit ? hit->point : Zero, Up, direction * degreesPerSecond * GetApp().Time().Delta());
}

}  // namespace Mokura::Viewer
