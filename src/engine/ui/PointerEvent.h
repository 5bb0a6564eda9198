#pragma once
#include "engine/math/Geometry.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

// A touch or the mouse, as UI elements see it. Positions are pixels on the screen.
struct PointerEvent {
  int id = 0;  // of the touch
  Vec2 position{0};
  Vec2 delta{0};  // since the last event
  Vec2 pressPosition{0};
  Vec2 scroll{0};  // of the wheel, in steps; up is positive
  bool isDragging = false;
  bool isHandedOver = false;  // the drag comes from another receiver
  Ref<SceneObject> hit;       // what lies below the pointer
  Ref<SceneObject> pressed;   // what it went down on
  Ref<SceneObject> dragged;   // who gets the drag

  // The running drag ends for its receiver and begins for this one. Also with an event that was kept.
  void HandDragTo(SceneObject& receiver) const;
};

// For components that take part. An event goes to the hit object or to its nearest ancestor that has an
// enabled component for it.
class PressHandler {
 public:
  virtual ~PressHandler() = default;
  virtual void HandlePointerDown(PointerEvent&) {}
  virtual void HandlePointerUp(PointerEvent&) {}  // wherever the pointer is then, also when a drag begins
};

class ClickHandler {  // down and up on the same element, without a drag between
 public:
  virtual ~ClickHandler() = default;
  virtual void HandleClick(PointerEvent& event) = 0;
};

class LongPressHandler {  // held for half a second without moving; no click follows
 public:
  virtual ~LongPressHandler() = default;
  virtual void HandleLongPress(PointerEvent& event) = 0;
};

class HoverHandler {  // every element below the pointer, ancestors included
 public:
  virtual ~HoverHandler() = default;
  virtual void HandlePointerEnter(PointerEvent&) {}
  virtual void HandlePointerExit(PointerEvent&) {}
};

class DragHandler {
 public:
  virtual ~DragHandler() = default;
  virtual void HandleDragPrepare(PointerEvent&) {}  // the pointer went down; a drag may follow
  virtual void HandleDragBegin(PointerEvent&) {}
  virtual void HandleDrag(PointerEvent& event) = 0;
  virtual void HandleDragEnd(PointerEvent&) {}
};

class ScrollHandler {  // the mouse wheel
 public:
  virtual ~ScrollHandler() = default;
  virtual void HandleScroll(PointerEvent& event) = 0;
};

// Hand the events of their object to whoever listens.
class PointerSignals final : public Component, public PressHandler, public HoverHandler {
 public:
  Signal<PointerEvent&> Pressed, Released, Entered, Exited;

  void HandlePointerDown(PointerEvent& event) override { Pressed.Raise(event); }
  void HandlePointerUp(PointerEvent& event) override { Released.Raise(event); }
  void HandlePointerEnter(PointerEvent& event) override { Entered.Raise(event); }
  void HandlePointerExit(PointerEvent& event) override { Exited.Raise(event); }
};

class DragSignals final : public Component, public DragHandler {
 public:
  Signal<PointerEvent&> Began, Moved, Ended;

  void HandleDragBegin(PointerEvent& event) override { Began.Raise(event); }
  void HandleDrag(PointerEvent& event) override { Moved.Raise(event); }
  void HandleDragEnd(PointerEvent& event) override { Ended.Raise(event); }
};

}  // namespace Engine
