/*
 * Finds the elements under a point of the screen by walking each canvas's tree. FindElementsAt
 * turns the screen point into the canvas's own space; Collect carries it down from parent to
 * child, along with the order, blocking and clipping that the ancestors set, and notes hits in
 * drawing order. Reversing and sorting then put the topmost first.
 */
#include "engine/ui/HitTest.h"

#include <algorithm>
#include <tuple>

#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/UINode.h"

namespace Engine {

namespace {

struct Hit {
  bool isOnScreen;  // or in the world, behind all that is on the screen
  int order;
  SceneObject* object;
};

struct Surroundings {
  bool isOnScreen;
  int order;
  bool blocksTouches = true;
  bool isVisible = true;  // the point isn't clipped away
};

// From the parent's space into the element's.
Vec3 Into(const SceneObject& object, Vec3 point) {
  Vec3 scale = object.LocalScale();
  // A flattened element has no inverse: the point goes far away, so that it misses.
  if (scale.x == 0 || scale.y == 0) return Vec3(1e30f);
  if (scale.z == 0) scale.z = 1;
  return (glm::inverse(object.LocalRotation()) * (point - object.LocalPosition())) / scale;
}

void Collect(const UIRect& element, Vec3 point, Surroundings around, std::vector<Hit>& hits) {
  UINode& node = UINode::Of(element);
  node.Refresh(element.Owner());
  // A nested canvas brings its own order and starts unclipped, but keeps the touch blocking from
  // above.
  if (node.canvas) around = {around.isOnScreen, node.canvas->order, around.blocksTouches, true};
  if (const CanvasGroup* group = node.canvasGroup) {
    around.blocksTouches = group->blocksTouches && (around.blocksTouches || group->ignoreParentGroups);
  }
  Rect area = element.Area();
  bool isInside = area.Contains(point);
  if (node.graphic && node.graphic->catchesTouches && around.blocksTouches && around.isVisible && isInside) {
    hits.push_back({around.isOnScreen, around.order, &element.Owner()});
  }
  if (node.clip) {
    const Insets& margin = node.clip->margin;
    area = {area.x + margin.left, area.y + margin.bottom, area.width - margin.left - margin.right,
            area.height - margin.top - margin.bottom};
    // Tested after the element's own hit, so a clip area cuts only its descendants.
    around.isVisible &= area.Contains(point);
  }
  for (UIRect* child : node.children) Collect(*child, Into(child->Owner(), point), around, hits);
}

}  // namespace

std::vector<SceneObject*> FindElementsAt(const std::vector<Canvas*>& canvases, Vec2 screenPoint) {
  std::vector<Hit> hits;
  for (const Canvas* canvas : canvases) {
    Vec3 point = canvas->Owner().ToLocal(canvas->FromScreen(screenPoint));
    Collect(canvas->Frame(), point, {canvas->IsOnScreen(), canvas->order}, hits);
  }
  std::reverse(hits.begin(), hits.end());  // found in the order of drawing
  // Stable, so that hits of equal order keep the later drawn one first.
  std::stable_sort(hits.begin(), hits.end(), [](const Hit& a, const Hit& b) {
    return std::tie(a.isOnScreen, a.order) > std::tie(b.isOnScreen, b.order);
  });
  std::vector<SceneObject*> objects;
  for (const Hit& hit : hits) objects.push_back(hit.object);
  return objects;
}

}  // namespace Engine
