#include "editor/contents/KeepInSight.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "core/events/CameraEvents.h"
#include "core/events/EventManager.h"
#include "core/events/PictureEvents.h"
#include "editor/gizmo/SelectionBounds.h"
#include "editor/menus/EditorLook.h"
#include "engine/device/Screen.h"
#include "engine/scene/App.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "scene_objects/annotations/Billboard.h"
#include "scene_objects/text/TextBase.h"
#include "ui/screen/ScreenShape.h"

namespace Mokura::Editor {

Rect FreePartOfScreen(const UIRect& sheet) {
  Vec2 screen = sheet.FindCanvas()->Root().Frame().Size(), taken = sheet.Size() / screen;
  if (IsNarrow(screen)) return {0, taken.y, 1, 1 - taken.y};  // the sheet covers the scenes
  float scenes = stripHeight / screen.y;
  return {0, scenes, 1 - taken.x, 1 - scenes};
}

namespace {

bool IsIn(Rect part, Vec3 seen) {
  constexpr float margin = 0.12f;  // of the part
  Vec2 place = (Vec2(seen) - Vec2(part.x, part.y)) / Vec2(part.width, part.height);
  return seen.z > 0 && glm::all(glm::greaterThan(place, Vec2(margin))) &&
         glm::all(glm::lessThan(place, Vec2(1 - margin)));
}

// What the camera sees at a distance of 1, from the middle of the picture to its edges.
Vec2 HalfView(const Camera& camera) {
  Vec2 screen = camera.GetApp().Service<Screen>().Size();
  return std::tan(glm::radians(camera.fieldOfView) / 2) * Vec2(screen.x / screen.y, 1);
}

// From where something of that size fills a good part of what is free.
float DistanceFor(const Camera& camera, Vec3 size, Rect part) {
  constexpr Vec2 share{0.55f, 0.4f};
  Vec2 free = HalfView(camera) * Vec2(part.width, part.height) * share;
  return std::max(glm::length(Vec2(size.x, size.z)) / free.x, size.y / free.y) / 2;
}

// Texts of older projects look the other way.
Vec3 FrontOf(const SceneObject& object) {
  auto* text = object.GetComponent<TextBase>();
  return object.ForwardDirection() * (text && text->GetVersion() < 2 ? -1.0f : 1.0f);
}

// In front of the object, as far to the side and as high as the eye is now, within reason.
Vec3 PlaceBefore(const SceneObject& object, Vec3 eye, Vec3 middle, float distance) {
  constexpr float farthestAside = 20, lowest = 8, highest = 25;  // degrees
  Vec3 front = ToEuler(LookRotation(FrontOf(object))), now = ToEuler(LookRotation(eye - middle));
  float aside = std::remainder(now.y - front.y, 360.0f), up = -std::remainder(now.x, 360.0f);
  Quaternion direction = FromEuler(
      {-std::clamp(up, lowest, highest), front.y + std::clamp(aside, -farthestAside, farthestAside), 0});
  return middle + direction * Vec3(0, 0, distance);
}

bool IsReadable(const SceneObject& object, Vec3 eye, Vec3 middle, float distance) {
  constexpr float widestAngle = 40, farthest = 1.5f;
  Vec3 way = eye - middle;
  return glm::length(way) < distance * farthest &&
         glm::dot(glm::normalize(way), FrontOf(object)) > std::cos(glm::radians(widestAngle));
}

// So that the middle of the object is seen in the middle of that part.
Quaternion RotationFor(const Camera& camera, Vec3 eye, Vec3 object, Rect part) {
  Vec2 place = (part.Center() * 2.0f - 1.0f) * HalfView(camera);
  Vec3 angles = ToEuler(LookRotation(object - eye));
  float down = angles.x > 180 ? angles.x - 360 : angles.x;
  constexpr float steepest = 85;
  return FromEuler({std::min(down + glm::degrees(std::atan(place.y)), steepest),
                    angles.y - glm::degrees(std::atan(place.x)), 0});
}

}  // namespace

void MovedView::OnComponentCreated() {
  Own(Listen<PictureEvents::PictureBeginEvent>([this](auto&) { BeginPicture(); }));
  Own(Listen<PictureEvents::PictureEndEvent>([this](auto&) { EndPicture(); }));
}

bool MovedView::IsThere() const {
  if (!camera_) return false;
  const Eye now = Eye::Of(*camera_);
  return AngleBetween(now.rotation, moved_.rotation) < 0.1f &&
         glm::distance(now.position, moved_.position) < 0.01f;
}

void MovedView::MoveTo(const Eye& eye) {
  constexpr float seconds = 0.4f;
  SceneObject& camera = camera_->Owner();
  moved_ = Eye::Of(*camera_);
  Tween::KillAllOf(camera);
  Tween::Position(camera, eye.position, seconds).SetEase(Ease::OutQuad);
  Tween::Rotation(camera, eye.rotation, seconds)
      .SetEase(Ease::OutQuad)
      .OnUpdate([self = Ref(*this)] {
        if (self) self->moved_ = Eye::Of(*self->camera_);
        Raise(CameraEvents::CameraMovedEvent{true});
      })
      .OnComplete([] { Raise(CameraEvents::CameraMovedEvent{false}); });
}

void MovedView::Show(Camera& camera, const SceneObject& object, Rect part, bool isRead) {
  Bounds bounds = BoundsOf(object);
  if (bounds.Size() == Zero) return;  // a text without letters
  Vec3 middle = bounds.Center();
  const Eye now = Eye::Of(camera);
  Eye next = now;
  float distance = DistanceFor(camera, bounds.Size(), part);
  if (isRead && !(IsReadable(object, now.position, middle, distance) && camera.ShowsWhole(bounds, part))) {
    next.position = PlaceBefore(object, now.position, middle, distance);
  } else if (IsIn(part, camera.WorldToViewport(middle))) {
    return;
  }
  next.rotation = RotationFor(camera, next.position, middle, part);
  if (!isAway_ && !IsThere()) before_ = now;  // else it is still on its way back
  camera_ = camera;
  isAway_ = true;
  MoveTo(next);
}

void MovedView::Return() {
  if (std::exchange(isAway_, false) && IsThere()) MoveTo(before_);
}

void MovedView::PutCamera(const Eye& eye) {
  eye.Place(*camera_);
  for (auto* note : GetApp().FindComponents<Billboard>()) note->Snap();  // not only in the next frame
}

void MovedView::BeginPicture() {
  if (!IsThere()) return;
  beforePicture_ = Eye::Of(*camera_);
  PutCamera(before_);
}

void MovedView::EndPicture() {
  if (!beforePicture_) return;
  PutCamera(*beforePicture_);
  beforePicture_.reset();
}

}  // namespace Mokura::Editor
