/*
 * Moves a block with the mouse, freely or from corner to corner. OnUpdate drives it: a press
 * outside the UI calls Grab, which stores the block, its nearest corner, a plane and the offset to
 * the mouse. Later movement follows the mouse on that plane, or goes to Snap while a key is held.
 * Release, on button up or when the component is disabled, restores the colours and forgets the
 * block.
 */
#include "devtools/bench/MouseVertexSnapping.h"

#include "devtools/bench/Names.h"
#include "devtools/bench/VertexMaths.h"
#include "engine/base/Logger.h"
#include "engine/physics/Collider.h"
#include "engine/scene/App.h"
#include "engine/ui/EventSystem.h"

namespace Mokura::DevTools {

void MouseVertexSnapping::Note(const std::string& text) const {
  if (debug) Logger::Info(text);
}

void MouseVertexSnapping::OnUpdate() {
  auto& input = GetApp().Service<Input>();
  // Stored ahead of the returns below, so that movement covers one update and not several.
  Vec2 mouse = input.MousePosition(), movement = mouse - std::exchange(mouse_, mouse);
  if (input.WasMouseButtonPressed(dragKey) && !GetApp().Service<EventSystem>().IsOverUI(mouse)) {
    Note("drag key down");
    Grab();
    return;
  }
  if (input.WasMouseButtonReleased(dragKey)) {
    Note("drag key up");
    return Release();
  }
  constexpr float smallestMovement = 0.02f;  // squared, in pixels
  if (!dragged_ || glm::dot(movement, movement) <= smallestMovement) return;
  if (IsHeld(GetApp(), vertexClosestSnapKey)) return Snap(false);
  if (IsHeld(GetApp(), vertexFarthestSnapKey)) return Snap(true);
  dragged_->SetPosition(PointUnderMouse() - dragOffset_);
}

void MouseVertexSnapping::Grab() {
  auto hit = GetApp().Service<PhysicsWorld>().Cast(MouseRay(GetApp()), PhysicsWorld::Unlimited, {workLayers});
  if (!hit) return;
  dragged_ = hit->collider->Owner();
  Note("[MouseVertexSnapping] Hit an object! " + dragged_->Name());
  grabbedVertex_ = ClosestVertex(*dragged_, hit->point);
  // The plane must be set before PointUnderMouse uses it. It keeps its direction for the whole
  // drag, even if the camera turns.
  planeNormal_ = -Camera::Main(GetApp())->Owner().ForwardDirection();
  dragOffset_ = PointUnderMouse() - dragged_->Position();
  if (higlightWhileDragging) SetHighlight(true);
}

void MouseVertexSnapping::Release() {
  SetHighlight(false);
  dragged_ = nullptr;
  dragOffset_ = Zero;
}

Vec3 MouseVertexSnapping::PointUnderMouse() const {
  Ray ray = MouseRay(GetApp());
  float approach = glm::dot(ray.direction, planeNormal_);
  // The distance along the ray is the gap along the normal divided by the approach: -10 over -1
  // gives 10. A ray parallel to the plane, or a plane behind its origin, yields the block's own
  // position.
  float distance = approach == 0 ? -1 : glm::dot(dragged_->Position() - ray.origin, planeNormal_) / approach;
  return distance < 0 ? dragged_->Position() : ray.origin + ray.direction * distance;
}

// Of the first two things below the mouse, the last one that is another block decides.
void MouseVertexSnapping::Snap(bool isFarthest) {
  auto hits =
      GetApp().Service<PhysicsWorld>().CastAll(MouseRay(GetApp()), PhysicsWorld::Unlimited, {workLayers});
  for (size_t i = 0; i < std::min<size_t>(hits.size(), 2); ++i) {
    const PhysicsHit& hit = hits[i];
    SceneObject& other = hit.collider->Owner();
    if (dragged_ == &other) continue;
    Vec3 target = other.Position() + ClosestVertex(other, hit.point);
    Vec3 own =
        isFarthest ? ClosestVertex(*dragged_, hit.point - hit.normal * farthestVertexRange) : grabbedVertex_;
    // Corners are offsets from a block's position, so taking away its own puts that corner on the
    // target: 2 less 0.5 gives 1.5.
    dragged_->SetPosition(target - own);
    Note("Hits buffer " + std::to_string(i) + ":" + TextOf(hit.point) + "\nsnap Pos:" + TextOf(target) +
         "\nGO: " + other.Name());
  }
}

void MouseVertexSnapping::SetHighlight(bool isOn) {
  // Old colours go back first; otherwise a second call with true would store the highlight as the
  // original.
  for (auto& [renderer, color] : highlighted_) {
    if (renderer) renderer->color = color;
  }
  highlighted_.clear();
  if (!isOn) return;
  for (Renderer* renderer : dragged_->GetComponentsInChildren<Renderer>()) {
    highlighted_.push_back({renderer, renderer->color});
    renderer->color = highlightColor;
  }
}

}  // namespace Mokura::DevTools
