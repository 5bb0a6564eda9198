#pragma once
#include <vector>

#include "engine/render/Overlay.h"
#include "engine/ui/Layout.h"

namespace Engine {

class Canvas;
class CanvasGroup;
class ClipArea;
class Control;
class Graphic;

// What layout, drawing and picking know of one element from frame to frame. Nothing here has to be told of a
// change: each frame compares what it finds with what it saw last.
struct UINode {
  static UINode& Of(const UIRect& rect) { return rect.Node(); }

  // The components of the same object that matter here.
  Graphic* graphic = nullptr;
  LayoutGroup* group = nullptr;
  LayoutElement* element = nullptr;
  SizeFitter* fitter = nullptr;
  AspectFitter* aspect = nullptr;
  CanvasGroup* canvasGroup = nullptr;
  ClipArea* clip = nullptr;
  Canvas* canvas = nullptr;
  Control* control = nullptr;

  std::vector<UIRect*> children;  // the active ones, in order
  std::vector<UIRect*> arranged;  // those of them that take part in the group's layout

  SizeWish width, height;
  float heightFor = -1;  // the width for which `height` holds
  bool hasWishes = false;

  // As last laid out.
  Vec2 size{-1};
  Vec3 position{0}, scale{0};
  Quaternion rotation{0, 0, 0, 0};

  bool isResized = true;       // by a setter, since the last layout
  bool needsArranging = true;  // its group has to place the children
  bool hasWork = true;         // it or something below has to be placed

  // The element's own picture, as drawn last.
  OverlayList drawing;
  bool isDrawingOld = true;
  Matrix4 drawnAt{0};
  Color drawnIn;
  Rect drawnBounds;
  bool isDrawnWhole = true;        // else only what was in sight:
  std::optional<Rect> drawnSight;  // in the list's space

  // Notices components and children that have come or gone. Also for picking, between two layouts.
  void Refresh(const SceneObject& object);
  void FindArranged();

  // Since the last layout.
  bool hasNewComponents = false, hasNewChildren = false;

 private:
  void FindComponents(const SceneObject& object);
  void FindChildren(const SceneObject& object);

  struct Child {
    SceneObject* object;
    uint64_t id;
    Ref<UIRect> rect;
    bool isActive;
  };
  std::vector<Child> known_;
  uint64_t components_ = 0;  // a signature of those there are
};

}  // namespace Engine
