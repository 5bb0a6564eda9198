/*
 * Sizes a canvas, converts points between it and the screen, and decides whether elements take
 * input. Only the outermost canvas is fitted: the pixels per unit are found first, then the frame
 * is laid over the screen or into a camera's view. Nested canvases follow their root for space and
 * camera.
 */
#include "engine/ui/Canvas.h"

#include <cmath>

#include "engine/device/Screen.h"
#include "engine/scene/App.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/UISystem.h"

namespace Engine {

void Canvas::OnComponentCreated() {
  GetApp().Service<EventSystem>();
  Fit();
}

void Canvas::OnComponentEnabled() { GetApp().Service<UISystem>().Add(*this); }

bool Canvas::IsInside() const {
  const SceneObject* parent = Owner().Parent();
  return parent && parent->GetComponentInParent<Canvas>();
}

Canvas& Canvas::Root() const {
  const SceneObject* parent = Owner().Parent();
  const Canvas* around = parent ? parent->GetComponentInParent<Canvas>() : nullptr;
  return around ? around->Root() : const_cast<Canvas&>(*this);
}

Camera* Canvas::FindCamera() const { return camera ? camera.Get() : Camera::Main(GetApp()); }

bool Canvas::IsOnScreen() const {
  const Canvas& root = Root();
  return root.space == CanvasSpace::Screen || (root.space == CanvasSpace::Camera && !root.FindCamera());
}

void Canvas::FitOutermost() {
  const auto& screen = GetApp().Service<Screen>();
  // A camera canvas without a camera has no view and falls back to filling the screen.
  const Camera* view = space == CanvasSpace::Camera ? FindCamera() : nullptr;
  Vec2 size = view ? view->PixelArea().Size() : screen.Size();
  const auto* scaler = GetComponent<CanvasScaler>();
  pixelsPerUnit_ = scaler ? scaler->PixelsPerUnit(size, screen) : 1;
  if (view) {
    FillView(*view);
  } else if (space != CanvasSpace::World) {
    FillScreen(size);
  }
}

// With 1170 x 2532 pixels and 3 pixels per unit, the frame measures 390 x 844 units, is scaled by
// 3 and has its centre at (585, 1266).
void Canvas::FillScreen(Vec2 size) {
  UIRect& frame = Frame();
  frame.SetAnchors(Anchor::BottomLeft, Anchor::BottomLeft);
  frame.SetPivot(Anchor::Center);
  frame.SetSizeDelta(size / pixelsPerUnit_);
  frame.SetAnchoredPosition(size * 0.5f);
  Vec3 scale(pixelsPerUnit_);
  if (Owner().LocalScale() != scale) Owner().SetLocalScale(scale);
}

void Canvas::FillView(const Camera& camera) {
  Vec2 size = camera.PixelArea().Size() / pixelsPerUnit_;
  Vec3 bottom = camera.ViewportToWorld({0.5f, 0, distance}),
       top = camera.ViewportToWorld({0.5f, 1, distance});
  UIRect& frame = Frame();
  frame.SetPivot(Anchor::Center);
  frame.SetSize(size);
  SceneObject& object = Owner();
  object.SetPosition((bottom + top) * 0.5f);
  object.SetRotation(camera.Owner().Rotation());
  // World height of the view divided by its height in units: 10 over 500 gives a scale of 0.02.
  // The lower bound of 1 avoids dividing by zero.
  object.SetWorldScale(Vec3(glm::distance(bottom, top) / std::max(size.y, 1.0f)));
}

Vec2 Canvas::ToScreen(Vec3 worldPoint) const {
  const Camera* view = IsOnScreen() ? nullptr : Root().FindCamera();
  return view ? view->WorldToScreen(worldPoint) : worldPoint;
}

Vec3 Canvas::FromScreen(Vec2 point) const {
  const Camera* view = IsOnScreen() ? nullptr : Root().FindCamera();
  if (!view) return Vec3(point, 0);
  Ray ray = view->ScreenRay(point);
  // The ray meets the plane of this canvas, which may be turned differently from its root's.
  auto distance = Plane(Owner().ForwardDirection(), Owner().Position()).Cast(ray);
  return distance ? ray.At(*distance) : Vec3(1e30f);  // beside everything
}

float CanvasScaler::PixelsPerUnit(Vec2 size, const Screen& screen) const {
  switch (scaleMode) {
    case CanvasScaleMode::ConstantPixelSize:
      return std::max(scaleFactor, 0.01f);
    case CanvasScaleMode::ScaleWithScreenSize: {
      // Between the two in proportions, so that twice as wide and half as high cancel out.
      Vec2 ratio = glm::max(size / glm::max(referenceResolution, Vec2(1)), Vec2(0.001f));
      // Ratios of 4 and 1 with a match of 0.5 give 2, the geometric mean. The lower bounds above
      // keep the division and the logarithms finite.
      return std::exp2(std::lerp(std::log2(ratio.x), std::log2(ratio.y), matchWidthOrHeight));
    }
    case CanvasScaleMode::ConstantPhysicalSize:
      return screen.PixelsPerUnit(unitsPerInch);
  }
  return 1;
}

bool CanvasGroup::IsInteractable(const SceneObject& element) {
  for (const SceneObject* object = &element; object; object = object->Parent()) {
    const auto* group = object->GetComponent<CanvasGroup>();
    if (!group || !group->IsEnabled()) continue;
    // Checked before ignoreParentGroups, so a group that ignores its parents still counts itself;
    // disabled groups are passed over.
    if (!group->interactable) return false;
    if (group->ignoreParentGroups) return true;
  }
  return true;
}

}  // namespace Engine
