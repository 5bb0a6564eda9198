#pragma once
#include <optional>

#include "engine/render/Texture.h"
#include "engine/render/View.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

// Looks forward from its object and draws what it sees: each frame while it is active, or when told to.
// Screen points are pixels, viewport points run from 0 to 1 over the camera's part of the picture, both from
// the bottom left; their z is the distance in front of the camera.
class Camera : public Component {
 public:
  bool isOrthographic = false;
  float fieldOfView = 60;      // degrees, vertical
  float orthographicSize = 5;  // half the height of what it sees, metres
  float nearPlane = 0.1f, farPlane = 1000;
  // Of a real lens, in place of the values above: view space (z forward) to clip space.
  std::optional<Matrix4> projection;

  uint32_t cullingMask = Layer::All;
  ClearMode clearMode = ClearMode::Sky;
  Color background{0.19f, 0.3f, 0.47f, 1};
  float depth = 0;  // cameras with lower depth draw first
  Rect viewport{0, 0, 1, 1};
  TexturePtr target;       // none: the screen
  bool isCovered = false;  // whoever hides all of its picture says so: then it isn't drawn

  // The first active camera whose object is tagged "MainCamera"; null when there is none.
  static Camera* Main(const App& app);
  static Camera* Main();

  void Render();  // now, into the target or the screen

  Vec2 TargetSize() const;  // pixels
  Rect PixelArea() const;   // its part of the target
  Matrix4 WorldToView() const;
  Matrix4 Projection() const;
  ViewPoint GetViewPoint() const;

  Vec3 WorldToViewport(Vec3 point) const;
  bool ShowsWhole(const Bounds& bounds, Rect part = {0, 0, 1, 1}) const;  // in that part of the viewport
  Vec3 WorldToScreen(Vec3 point) const;
  Vec3 ViewportToWorld(Vec3 point) const;
  Vec3 ScreenToWorld(Vec3 point) const;
  Vec3 ScreenToViewport(Vec3 point) const;
  Vec3 ViewportToScreen(Vec3 point) const;
  Ray ViewportRay(Vec2 point) const;  // starts at the near plane
  Ray ScreenRay(Vec2 point) const;

  void OnComponentEnabled() override;
  void OnComponentDisabled() override;
};

}  // namespace Engine
