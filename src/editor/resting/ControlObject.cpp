/*
 * Turns touches into rotation, movement, lifting and scaling of one object. OnLateUpdate passes a
 * lone finger to WatchHold, which switches move_ on after a long enough hold; from then on Drag
 * places the object on the ground instead of turning it, and Lift does nothing. Once no touch is
 * left, the hold, the moving state and the indicator are reset. The static helpers stand apart
 * from this and shift children around their parent's origin.
 */
#include "editor/resting/ControlObject.h"

#include <limits>

#include "engine/physics/PhysicsWorld.h"
#include "engine/scene/App.h"
#include "scene_objects/PlacedObjectAt.h"
#include "viewer/ar/ARSystem.h"

namespace Mokura::Editor {

void ControlObject::OnFirstFrame() {
  auto& host = GetApp().Service<GestureHost>();
  auto add = [&]<class Kind>(std::shared_ptr<Kind> gesture, void (ControlObject::*handler)(Kind&)) {
    gesture->RunWithAll();
    // The handler keeps a raw pointer, because a shared one would let the gesture own itself
    // through its own subscription and never be freed.
    gesture->Updated.Subscribe(*this, [this, handler, kind = gesture.get()](GestureRecognizer& updated) {
      if (updated.IsRunning()) (this->*handler)(*kind);
    });
    return gesture;
  };
  add(host.Add<ScaleGesture>(*this), &ControlObject::Scale);
  add(host.Add<PanGesture>(*this), &ControlObject::Drag);
  auto lift = add(host.Add<PanGesture>(*this), &ControlObject::Lift);
  lift->minimumTouches = lift->maximumTouches = 2;
}

void ControlObject::OnLateUpdate() {
  const auto& touches = GetApp().Service<Input>().Touches();
  // Once the object moves, the hold is no longer checked, so the finger may leave it. A second
  // finger pauses the count without resetting it.
  if (touches.size() == 1 && !move_) WatchHold(touches[0].position);
  if (!touches.empty()) return;
  held_ = nullptr;
  SetMoving(false);
  indicator->SetActive(false);
}

void ControlObject::WatchHold(Vec2 finger) {
  // The inverted mask leaves out these two layers, so the ground that Drag casts against is not
  // taken for a held object.
  uint32_t others = Layer::Mask(Layer::FromName("TempLayer")) | Layer::Mask(Viewer::BaseMoveLayer());
  Camera* camera = Camera::Main(GetApp());
  SceneObject* touched =
      camera ? PlacedObjectAt(camera->ScreenRay(finger), {TouchRule::Collider, ~others}) : nullptr;
  if (!touched) return;
  // A different object restarts the count. With frames of 0.25 s, the first stores the object, the
  // sixth brings the sum to 1.25 and the seventh starts the move.
  if (held_.Get() != touched) {
    held_ = touched;
    heldFor_ = 0;
  } else if (heldFor_ > 1) {
    SetMoving(true);
  } else {
    heldFor_ += GetApp().Time().Delta();
  }
}

void ControlObject::SetMoving(bool isMoving) {
  // OnLateUpdate calls this in each frame without touches, so an unchanged state must leave before
  // the highlight is touched.
  if (move_ == isMoving) return;
  move_ = isMoving;
  isMoving ? highlight_.Show(*objectEdit, *highlightMaterial) : highlight_.Remove(*objectEdit);
  indicator->SetActive(isMoving);
}

void ControlObject::Drag(PanGesture& gesture) {
  if (!move_) return objectEdit->Rotate({0, -gesture.Delta().x, 0});
  Camera* camera = Camera::Main(GetApp());
  if (!camera) return;
  auto ground =
      GetApp().Service<PhysicsWorld>().Cast(camera->ScreenRay(gesture.Focus()), PhysicsWorld::Unlimited,
                                            {.layers = Layer::Mask(Viewer::BaseMoveLayer())});
  // Where the ray meets no ground, the object stays at its last place.
  if (!ground) return;
  objectEdit->SetPosition(ground->point);
  indicator->SetPosition(ground->point);
}

void ControlObject::Lift(PanGesture& gesture) {
  if (move_) return;
  constexpr float unitsPerPoint = 0.02f;
  indicator->SetActive(true);
  // A vertical delta of 50 raises the object by 50 * 0.02 = 1 unit.
  objectEdit->SetLocalPosition(objectEdit->LocalPosition() + Vec3(0, gesture.Delta().y * unitsPerPoint, 0));
}

void ControlObject::Scale(ScaleGesture& gesture) {
  indicator->SetActive(true);
  // The change is added, not multiplied: a multiplier of 1.1 turns 2 into 2.1. This way an object
  // that has shrunk to 0 can grow again.
  Vec3 scale = objectEdit->LocalScale() + Vec3(gesture.ScaleMultiplier() - 1);
  objectEdit->SetLocalScale(scale.x < 0 ? Vec3(0) : scale);
}

// --- Groups

void ControlObject::calculateCentroid(SceneObject& group) {
  Vec3 sum(0);
  int count = 0;
  for (SceneObject* child : group.Children()) {
    sum += child->LocalPosition();
    ++count;
  }
  // The extra one counts the group's own origin and keeps an empty group from dividing by zero.
  // Children at x 0 and 6 give 6 / 3 = 2 and move to -2 and 4.
  Vec3 middle = sum / float(count + 1);
  for (SceneObject* child : group.Children()) child->SetLocalPosition(child->LocalPosition() - middle);
}

void ControlObject::FindCentroid(SceneObject& root) {
  SceneObject* holder = root.FindDescendant("CreationHolder");
  // Without a child, min and max would keep their extreme starting values.
  if (!holder || !holder->Child(0)) return;
  Vec3 min(std::numeric_limits<float>::max()), max(-min);
  for (SceneObject* child : holder->Children()) {
    min = glm::min(min, child->LocalPosition());
    max = glm::max(max, child->LocalPosition());
  }
  // This is the middle of the extent, not the average: x values of 0, 1 and 8 give 4, not 3.
  // Heights are kept, since y is set to 0.
  Vec3 middle = (min + max) / 2.0f;
  middle.y = 0;
  for (SceneObject* child : holder->Children()) child->SetLocalPosition(child->LocalPosition() - middle);
}

}  // namespace Mokura::Editor
