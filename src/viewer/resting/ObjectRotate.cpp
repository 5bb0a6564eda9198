/*
 * Turns a selected object by dragging one of three handles. ActivateGizmo shows the handles and
 * places the gizmo on the object; from then on OnUpdate follows the first touch: its start picks
 * an axis, its moves go to Drag, and its end goes to Release. currentAxis_ holds the axis between
 * frames, with noAxis while no handle is held.
 */
#include "viewer/resting/ObjectRotate.h"

#include "engine/input/Input.h"
#include "engine/physics/Collider.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/render/Camera.h"
#include "engine/scene/App.h"

namespace Mokura::Viewer {

void ObjectRotate::OnFirstFrame() {
  // Taken before any drag, as Release puts the handles back to these places.
  for (int axis = 0; axis < 3; ++axis) initialPositions_[axis] = Handles()[axis]->LocalPosition();
  // An activation that came before the first frame is kept.
  if (!isActive_) DeactivateGizmo();
}

void ObjectRotate::ActivateGizmo(SceneObject* selectedObject) {
  if (!selectedObject) return;
  isActive_ = true;
  ShowHandles(true);
  SetSelectedObject(selectedObject);
}

void ObjectRotate::SetSelectedObject(SceneObject* selectedObject) {
  if (!selectedObject) return;
  SelectedObject = selectedObject;
  Owner().SetPosition(selectedObject->Position());
}

void ObjectRotate::DeactivateGizmo() {
  isActive_ = false;
  ShowHandles(false);
}

void ObjectRotate::ShowHandles(bool isShown) {
  for (SceneObject* handle : Handles()) handle->SetActive(isShown);
}

void ObjectRotate::MoveObject() {
  if (SelectedObject) SelectedObject->SetPosition(Owner().Position());
}

void ObjectRotate::Reset() {
  auto* collider = SelectedObject ? SelectedObject->GetComponent<Collider>() : nullptr;
  Vec3 size = collider ? collider->WorldBounds().Size() : Vec3(0);
  for (int axis = 0; axis < 3; ++axis) {
    Vec3 place(0);
    // A larger object pushes its handles further out: a size of 2 along an axis gives 2.401, and
    // without a collider each stands at 1.995.
    place[axis] = 0.203f * size[axis] + 1.995f;
    Handles()[axis]->SetLocalPosition(place);
  }
}

void ObjectRotate::OnUpdate() {
  Camera* camera = isActive_ ? Camera::Main(GetApp()) : nullptr;
  const auto& touches = GetApp().Service<Input>().Touches();
  if (!camera || touches.empty()) return;
  const Touch& touch = touches[0];
  if (touch.phase == TouchPhase::Began) currentAxis_ = FindAxis(touch.position);
  if (touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled) return Release();
  if (currentAxis_ == noAxis) return;
  // A touch has no depth, so it gets the gizmo's own: the dragged point then moves at that
  // distance from the camera.
  float depth = camera->WorldToScreen(Owner().Position()).z;
  Drag(camera->ScreenToWorld({touch.position, depth}));
}

int ObjectRotate::FindAxis(Vec2 point) const {
  constexpr float reach = 1000;
  auto hit = GetApp().Service<PhysicsWorld>().Cast(Camera::Main(GetApp())->ScreenRay(point), reach,
                                                   {.layers = GizmoLayer});
  // A miss, or a hit on something that isn't a handle, ends in noAxis, and the rest of that touch
  // does nothing.
  for (int axis = 0; hit && axis < 3; ++axis) {
    if (Handles()[axis] == &hit->collider->Owner()) return axis;
  }
  return noAxis;
}

void ObjectRotate::Drag(Vec3 place) {
  Vec3 movement(0);
  // The first call only notes where the drag begins; its movement stays zero, so nothing jumps.
  // Later calls use the difference to the last place, along the held axis alone.
  if (std::exchange(startDrag_, true))
    movement[currentAxis_] = place[currentAxis_] - touchBegin_[currentAxis_];
  touchBegin_ = place;
  Handles()[currentAxis_]->Translate(movement, true);
  // With a sensitivity of 10, a drag of 0.5 along x turns the object 5 degrees about x.
  if (SelectedObject) SelectedObject->Rotate(movement * DragSensitivity);
}

void ObjectRotate::Release() {
  startDrag_ = false;
  currentAxis_ = noAxis;
  // Only the handles go back; the object keeps its turn.
  for (int axis = 0; axis < 3; ++axis) Handles()[axis]->SetLocalPosition(initialPositions_[axis]);
}

}  // namespace Mokura::Viewer
