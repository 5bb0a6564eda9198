#include "editor/contents/KeepInSight.h"

#include <algorithm>
#include <cmath>

#include "core/events/CameraEvents.h"
#include "core/events/EventManager.h"
#include "editor/gizmo/SelectionBounds.h"
#include "editor/menus/EditorLook.h"
#include "engine/device/Screen.h"
#include "engine/scene/App.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"

namespace Mokura::Editor {

Rect FreePartOfScreen(const UIRect& sheet) {
  Vec2 screen = sheet.FindCanvas()->Root().Frame().Size(), taken = sheet.Size() / screen;
  return screen.x < sheetsBelow ? Rect{0, taken.y, 1, 1 - taken.y} : Rect{0, 0, 1 - taken.x, 1};
}

namespace {

bool IsIn(Rect part, Vec3 seen) {
  constexpr float margin = 0.12f;  // of the part
  Vec2 place = (Vec2(seen) - Vec2(part.x, part.y)) / Vec2(part.width, part.height);
  return seen.z > 0 && glm::all(glm::greaterThan(place, Vec2(margin))) &&
         glm::all(glm::lessThan(place, Vec2(1 - margin)));
}

// So that the middle of the object is seen in the middle of that part.
Quaternion RotationFor(Camera& camera, Vec3 object, Rect part) {
  SceneObject& eye = camera.Owner();
  Vec2 screen = eye.GetApp().Service<Screen>().Size();
  float half = std::tan(glm::radians(camera.fieldOfView) / 2);  // of the height, at a distance of 1
  Vec2 place = (part.Center() * 2.0f - 1.0f) * half * Vec2(screen.x / screen.y, 1);
  Vec3 angles = ToEuler(LookRotation(object - eye.Position()));
  float down = angles.x > 180 ? angles.x - 360 : angles.x;
  constexpr float steepest = 85;
  return FromEuler({std::min(down + glm::degrees(std::atan(place.y)), steepest),
                    angles.y - glm::degrees(std::atan(place.x)), 0});
}

void Turn(Camera& camera, Quaternion rotation) {
  Tween::Rotation(camera.Owner(), rotation, 0.4f)
      .SetEase(Ease::OutQuad)
      .OnUpdate([] { Raise(CameraEvents::CameraMovedEvent{true}); })
      .OnComplete([] { Raise(CameraEvents::CameraMovedEvent{false}); });
}

}  // namespace

void TurnedView::TurnToShow(Camera& camera, const SceneObject& object, Rect part) {
  Vec3 middle = BoundsOf(object).Center();
  if (IsIn(part, camera.WorldToViewport(middle))) return;
  if (!camera_) before_ = camera.Owner().Rotation();
  camera_ = camera;
  after_ = RotationFor(camera, middle, part);
  Turn(camera, after_);
}

void TurnedView::TurnBack() {
  Camera* camera = camera_.Get();
  camera_ = nullptr;
  if (camera && AngleBetween(camera->Owner().Rotation(), after_) < 0.1f) Turn(*camera, before_);
}

}  // namespace Mokura::Editor
