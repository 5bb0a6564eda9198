#pragma once
#include "core/events/CreationTypes.h"
#include "core/events/Event.h"

class TextBase;

// The start and end of a move, lift, scale or rotate gesture on the selection, and text editing.
namespace TransformEvents {

struct EditTextEvent : Qvx::Events::Event {
  ::TextBase* SelectedText;

  explicit EditTextEvent(::TextBase* SelectedText) : SelectedText(SelectedText) {}
};

struct TransformLiftFinishEvent : Qvx::Events::Event {};
struct TransformLiftStartEvent : Qvx::Events::Event {};
struct TransformMoveFinishEvent : Qvx::Events::Event {
  bool IsImmediate;

  explicit TransformMoveFinishEvent(bool IsImmediate = false) : IsImmediate(IsImmediate) {}
};

struct TransformMoveStartEvent : Qvx::Events::Event {};
struct TransformRotateFinishEvent : Qvx::Events::Event {
  bool IsImmediate;

  explicit TransformRotateFinishEvent(bool IsImmediate = false) : IsImmediate(IsImmediate) {}
};

struct TransformRotateStartEvent : Qvx::Events::Event {};
struct TransformScaleFinishEvent : Qvx::Events::Event {
  bool IsImmediate;

  explicit TransformScaleFinishEvent(bool IsImmediate = false) : IsImmediate(IsImmediate) {}
};

struct TransformScaleStartEvent : Qvx::Events::Event {};

}  // namespace TransformEvents

// A change of the gizmo axis.
namespace GizmoEvents {

struct AxisChanged : Qvx::Events::Event {
  Mokura::SimpleBuildMode::Axis OldAxis;
  Mokura::SimpleBuildMode::Axis NewAxis;

  AxisChanged(Mokura::SimpleBuildMode::Axis OldAxis, Mokura::SimpleBuildMode::Axis NewAxis)
      : OldAxis(OldAxis), NewAxis(NewAxis) {}
};

}  // namespace GizmoEvents
