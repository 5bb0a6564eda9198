/*
 * Turns an object's place and the lens settings into matrices, and converts points between world,
 * viewport and screen with them. Graphics holds the enabled cameras and does the drawing; a camera
 * registers itself there and describes its view. Screen conversions go through viewport
 * coordinates, and rays are built from ViewportToWorld, so both kinds of projection share one
 * path.
 */
#include "engine/render/Camera.h"

#include <glm/gtc/matrix_transform.hpp>

#include "engine/device/Screen.h"
#include "engine/render/Graphics.h"

namespace Engine {

Camera* Camera::Main(const App& app) {
  for (Camera* camera : const_cast<App&>(app).Service<Graphics>().Cameras()) {
    if (camera->IsActiveAndEnabled() && camera->Owner().Tag() == "MainCamera") return camera;
  }
  return nullptr;
}

Camera* Camera::Main() { return Main(App::Current()); }

void Camera::OnComponentEnabled() { GetApp().Service<Graphics>().Add(*this); }
void Camera::OnComponentDisabled() { GetApp().Service<Graphics>().Remove(*this); }

void Camera::Render() { GetApp().Service<Graphics>().Render(*this); }

Vec2 Camera::TargetSize() const {
  return target ? Vec2(target->Width(), target->Height()) : GetApp().Service<Screen>().Size();
}

Rect Camera::PixelArea() const {
  Vec2 size = TargetSize();
  return {viewport.x * size.x, viewport.y * size.y, viewport.width * size.x, viewport.height * size.y};
}

Matrix4 Camera::WorldToView() const {
  // The object's scale is left out, so it doesn't stretch the picture.
  return glm::inverse(Compose(Owner().Position(), Owner().Rotation(), One));
}

Matrix4 Camera::Projection() const {
  if (projection) return *projection;
  Vec2 size = PixelArea().Size();
  // An area without height would divide by zero.
  float aspect = size.y > 0 ? size.x / size.y : 1;
  if (isOrthographic) {
    float height = orthographicSize, width = height * aspect;
    return glm::ortho(-width, width, -height, height, nearPlane, farPlane);
  }
  return glm::perspective(ToRadians(fieldOfView), aspect, nearPlane, farPlane);
}

ViewPoint Camera::GetViewPoint() const {
  ViewPoint from;
  from.position = Owner().Position();
  from.forward = Owner().ForwardDirection();
  from.isOrthographic = isOrthographic;
  Matrix4 toClip = Projection();
  // How much the projection enlarges vertically: about 1.73 for a field of view of 60 degrees, 0.2
  // for an orthographic size of 5.
  from.zoom = toClip[1][1];
  from.worldToClip = toClip * WorldToView();
  from.clipToWorld = glm::inverse(from.worldToClip);
  return from;
}

Vec3 Camera::WorldToViewport(Vec3 point) const {
  Vec4 inView = WorldToView() * Vec4(point, 1);
  Vec4 clip = Projection() * inView;
  // z comes from view space, since the depth in clip space isn't in metres.
  return {clip.x / clip.w * 0.5f + 0.5f, clip.y / clip.w * 0.5f + 0.5f, inView.z};
}

bool Camera::ShowsWhole(const Bounds& bounds, Rect part) const {
  for (int corner = 0; corner < 8; ++corner) {
    // The three bits of the number choose min or max for each axis: 5 is max x, min y, max z.
    Vec3 isMax(corner & 1, corner >> 1 & 1, corner >> 2);
    Vec3 seen = WorldToViewport(glm::mix(bounds.min, bounds.max, isMax));
    // Behind a perspective camera, the division by w would mirror a point back into the picture,
    // so the depth is tested too.
    if (seen.z <= 0 || !part.Contains(seen)) return false;
  }
  return true;
}

Vec3 Camera::ViewportToWorld(Vec3 point) const {
  Matrix4 toClip = Projection();
  // A point straight ahead at this depth gives the w that undoes the perspective division: x =
  // 0.75 with w = 10 becomes 5 in clip space.
  Vec4 depthInClip = toClip * Vec4(0, 0, point.z, 1);
  Vec4 clip((point.x * 2 - 1) * depthInClip.w, (point.y * 2 - 1) * depthInClip.w, depthInClip.z,
            depthInClip.w);
  Vec4 inView = glm::inverse(toClip) * clip;
  return TransformPoint(glm::inverse(WorldToView()), Vec3(inView) / inView.w);
}

Vec3 Camera::ScreenToViewport(Vec3 point) const {
  Rect area = PixelArea();
  return {(point.x - area.x) / area.width, (point.y - area.y) / area.height, point.z};
}

Vec3 Camera::ViewportToScreen(Vec3 point) const {
  Rect area = PixelArea();
  return {area.x + point.x * area.width, area.y + point.y * area.height, point.z};
}

Vec3 Camera::WorldToScreen(Vec3 point) const { return ViewportToScreen(WorldToViewport(point)); }
Vec3 Camera::ScreenToWorld(Vec3 point) const { return ViewportToWorld(ScreenToViewport(point)); }

Ray Camera::ViewportRay(Vec2 point) const {
  Vec3 start = ViewportToWorld({point, nearPlane});
  // A second point one metre deeper gives the direction: spread out in perspective, parallel in
  // orthographic views.
  Vec3 further = ViewportToWorld({point, nearPlane + 1});
  return {start, glm::normalize(further - start)};
}

Ray Camera::ScreenRay(Vec2 point) const { return ViewportRay(Vec2(ScreenToViewport({point, 0}))); }

}  // namespace Engine
