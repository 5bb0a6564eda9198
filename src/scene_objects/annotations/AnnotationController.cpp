/*
 * Puts the view or edit panel beside the selected annotation, late in each frame, by projecting
 * the point onto the screen and keeping the panel within margins. Point, mode and menu are read
 * from AnnotationManager; the camera comes from camera events or is the main one. The same pass
 * scales the editor's handle with its distance. Constructor has to hand over the manager before
 * the first frame, which subscribes to it.
 */
#include "scene_objects/annotations/AnnotationController.h"

#include <algorithm>

#include "core/events/EventManager.h"
#include "engine/input/Input.h"
#include "engine/scene/App.h"
#include "scene_objects/annotations/AnnotationPanel.h"

namespace Mokura {

void AnnotationController::OnFirstFrame() {
  Listen(*this, &AnnotationController::OnCameraChanged);
  manager->OnModeChanged.Subscribe(*this, [this](AnnotationMode mode) {
    if (mode == AnnotationMode::Edit) manager->ShowEditAnnotation();
  });
}

void AnnotationController::OnCameraChanged(const CameraEvents::ChangeViewCameraEvent& event) {
  // An event without a camera leaves the present one in use.
  if (event.Camera) activeCamera = event.Camera;
}

// Clears the manager's state but closes no panel; with no point selected, placing stops.
void AnnotationController::HideAnnotation() {
  manager->IsShowingAnnotation = false;
  manager->SelectedPoint = nullptr;
}

// After everything has moved, so that panels don't trail behind.
void AnnotationController::OnLateUpdate() {
  if (!activeCamera) activeCamera = Camera::Main(GetApp());
  if (!activeCamera || !manager) return;
  AdjustMover();
  // Nothing moves away below a finger.
  auto& touches = GetApp().Service<Input>().Touches();
  bool isInUse = std::any_of(touches.begin(), touches.end(), [](auto& touch) { return touch.isOnControl; });
  if (!isInUse) AdjustAnnotationPosition();
}

void AnnotationController::AdjustAnnotationPosition() {
  if (!manager->SelectedPoint || !manager->MenuController) return;
  IAnnotationMenu& menu = *manager->MenuController;
  // In modes other than these three both panels stay where they are.
  AnnotationMode mode = manager->Mode();
  AnnotationPanel* panel = mode == AnnotationMode::View                                   ? menu.ViewPanel()
                           : mode == AnnotationMode::Edit || mode == AnnotationMode::Idle ? menu.EditPanel()
                                                                                          : nullptr;
  if (panel) Place(*panel, menu.CloseButtonFrame());
}

void AnnotationController::Place(AnnotationPanel& panel, UIRect* closeButton) {
  constexpr float margin = 12;  // to the edges of the screen
  UIRect& frame = panel.Frame();
  Vec2 screen = frame.FindCanvas()->Root().Frame().Size(), size = frame.Size();
  Vec3 seen = activeCamera->WorldToViewport(manager->SelectedPoint->Owner().Position());
  if (seen.z <= 0) return;  // behind the camera
  // The viewport runs from 0 to 1, the canvas is measured from its middle: 0.75 on a screen 800
  // wide becomes 200.
  Vec2 point = (Vec2(seen) - 0.5f) * screen;
  placement_.Update(point, size, screen);
  Vec2 anchor = placement_.anchor, toMiddle = (0.5f - anchor) * size;
  // How far the panel's middle may go either way: 238 for a panel of 300 on a screen of 800. One
  // too big for the screen gets 0 and is centred; a negative room would swap the limits of the
  // clamp.
  Vec2 room = glm::max((screen - size) * 0.5f - margin, Vec2(0));
  // Limits the middle, then goes back to the pivot. With anchor 0 and the point at 200 the middle
  // would be at 350; it is held at 238, which puts the pivot at 88.
  Vec2 place = glm::clamp(point + toMiddle, -room, room) - toMiddle;
  frame.SetPivot(anchor);
  frame.SetAnchoredPosition(place);
  if (!closeButton) return;
  // On the panel's edge, where the point is.
  Vec2 edge = glm::max(size * 0.5f - closeButton->Size(), Vec2(0));
  closeButton->SetAnchors(anchor, anchor);
  // Where the anchor is 0.5, place is the panel's middle, so the difference is the point's
  // distance from it and the button slides along that axis. On the other axis it stays at the
  // anchor.
  closeButton->SetAnchoredPosition({anchor.x == 0.5f ? std::clamp(point.x - place.x, -edge.x, edge.x) : 0,
                                    anchor.y == 0.5f ? std::clamp(point.y - place.y, -edge.y, edge.y) : 0});
}

void AnnotationController::AdjustMover() const {
  if (!objectMover) return;
  constexpr float distanceOfOwnSize = 20, share = 10;  // of the way, in a second
  float distance = glm::distance(activeCamera->Owner().Position(), objectMover->Position());
  // The goal is a scale of 1 per 20 units of distance, so 40 away gives 2. A frame of 1/60 s
  // covers a sixth of what remains.
  objectMover->SetLocalScale(
      Lerp(objectMover->LocalScale(), Vec3(distance / distanceOfOwnSize), share * GetApp().Time().Delta()));
}

}  // namespace Mokura
