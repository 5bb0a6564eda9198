#pragma once
#include <vector>

#include "engine/render/Camera.h"
#include "engine/render/Overlay.h"
#include "engine/ui/UIComponent.h"

namespace Engine {

class Screen;

enum class CanvasSpace {
  Screen,  // over the picture; the elements' world is that of the screen's pixels
  Camera,  // in the world, filling the view of a camera
  World,   // in the world, where its object stands
};

struct CanvasSettings {
  CanvasSpace space = CanvasSpace::Screen;
  int order = 0;           // higher ones lie above lower ones
  float distance = 1;      // from the camera, for CanvasSpace::Camera
  bool isInFront = false;  // in the world: drawn over everything that would hide it
  Ref<Camera> camera;      // whose view it fills or whose picture is touched; none: the main one
  bool operator==(const CanvasSettings&) const = default;
};

// Draws the elements below it and receives their touches. A canvas inside another one has its own order and
// is not clipped by what surrounds it; lists that open over everything else are made so.
class Canvas final : public UIComponent, public Watched<CanvasSettings> {
 public:
  // Takes the size of the screen (or view) at once; otherwise done each frame.
  void Fit() {
    if (!IsInside()) FitOutermost();
  }
  float PixelsPerUnit() const { return pixelsPerUnit_; }
  bool IsInside() const;  // another canvas
  Canvas& Root() const;   // the outermost one

  bool IsOnScreen() const;  // also one for a camera's view while there is no camera
  Vec2 ToScreen(Vec3 worldPoint) const;
  Vec3 FromScreen(Vec2 point) const;  // on the canvas's plane

  // What it shows, as of the last layout: its own list, then those of the canvases inside it.
  const std::vector<std::shared_ptr<OverlayList>>& Lists() const { return lists_; }
  void MarkDrawingOld() { Root().isDrawingOld_ = true; }

  void OnComponentCreated() override;
  void OnComponentEnabled() override;

 private:
  friend class UISystem;
  void FitOutermost();
  Camera* FindCamera() const;
  void FillScreen(Vec2 size);
  void FillView(const Camera& camera);

  float pixelsPerUnit_ = 1;
  bool isDrawingOld_ = true;
  PerLife<bool> isKnown_;  // to the UISystem
  std::vector<std::shared_ptr<OverlayList>> lists_;
};

enum class CanvasScaleMode {
  ConstantPixelSize,     // a unit is `scaleFactor` pixels
  ScaleWithScreenSize,   // the screen measures as many units as the reference resolution
  ConstantPhysicalSize,  // a unit is a part of an inch, but never less than a point
};

struct CanvasScalerSettings {
  CanvasScaleMode scaleMode = CanvasScaleMode::ConstantPhysicalSize;
  float scaleFactor = 1;
  Vec2 referenceResolution{390, 844};
  float matchWidthOrHeight = 0;  // which one fits the reference: 0 the width, 1 the height, or between
  float unitsPerInch = 160;
  bool operator==(const CanvasScalerSettings&) const = default;
};

// How large a unit of the canvas on the same object is on the screen.
class CanvasScaler final : public UIComponent, public CanvasScalerSettings {
 public:
  float PixelsPerUnit(Vec2 size, const Screen& screen) const;
};

struct CanvasGroupSettings {
  float alpha = 1;
  bool interactable = true;   // controls below take input
  bool blocksTouches = true;  // elements below are hit
  bool ignoreParentGroups = false;
  bool operator==(const CanvasGroupSettings&) const = default;
};

// Fades, disables or lets touches through for everything below it.
class CanvasGroup final : public UIComponent, public Watched<CanvasGroupSettings> {
 public:
  // Through all groups from the element upwards.
  static bool IsInteractable(const SceneObject& element);
};

// Hides what lies outside the element's rectangle, shrunk by the margin.
struct ClipSettings {
  Insets margin;
  bool operator==(const ClipSettings&) const = default;
};
class ClipArea final : public UIComponent, public Watched<ClipSettings> {};

}  // namespace Engine
