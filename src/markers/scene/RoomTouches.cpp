/*
 * Shares touches in the simulated room between looking around and turning projects. It gives the
 * room a callback that decides by whether the touch lies on a project, and switches the projects'
 * controllers off while the room has the finger. OnUpdate switches them on again.
 */
#include "markers/scene/RoomTouches.h"

#include "engine/ar/ARSession.h"
#include "engine/ar/SimulatedRoom.h"
#include "engine/render/Picking.h"
#include "engine/scene/App.h"
#include "viewer/touch/TouchTurning.h"

namespace Mokura::Markers {

void RoomTouches::OnComponentEnabled() {
  SimulatedRoom* room = GetApp().Service<ARSession>().Room();
  // Without a simulated room the component switches itself off; OnComponentDisabled copes with the
  // missing room.
  if (!room) return SetEnabled(false);
  room->isTouchTaken = [self = Ref(*this)](const Touch& touch) {
    if (!self) return false;
    self->isLookingAround_ = !self->IsOnProject(touch.position);
    self->SetTurning(!self->isLookingAround_);
    return !self->isLookingAround_;
  };
}

void RoomTouches::OnComponentDisabled() {
  if (auto* room = GetApp().Service<ARSession>().Room()) room->isTouchTaken = nullptr;
}

void RoomTouches::OnUpdate() {
  size_t fingers = GetApp().Service<Input>().Touches().size();
  // Lifting the finger or adding a second one ends the looking around.
  if (isLookingAround_ && fingers != 1) {  // two scale the project, wherever they are
    isLookingAround_ = false;
    SetTurning(true);
  }
}

bool RoomTouches::IsOnProject(Vec2 point) const {
  auto hit = PickRenderer(camera->ScreenRay(point), Layer::AllButTools);
  return hit && hit->renderer->Owner().IsChildOf(*targets);
}

void RoomTouches::SetTurning(bool isAllowed) {
  for (auto* turning : targets->GetComponentsInChildren<Viewer::ARMarkerController>(true)) {
    turning->SetEnabled(isAllowed);
  }
}

}  // namespace Mokura::Markers
