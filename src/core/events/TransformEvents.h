#pragma once

namespace Mokura {

class TextBase;

// The start and end of a move, lift, scale or rotate gesture on the selection, and text editing.
namespace TransformEvents {

struct EditTextEvent {
  TextBase* SelectedText;
};

struct TransformLiftFinishEvent {};
struct TransformLiftStartEvent {};
struct TransformMoveFinishEvent {
  bool IsImmediate = false;
};

struct TransformMoveStartEvent {};
struct TransformRotateFinishEvent {
  bool IsImmediate = false;
};

struct TransformRotateStartEvent {};
struct TransformScaleFinishEvent {
  bool IsImmediate = false;
};

struct TransformScaleStartEvent {};

}  // namespace TransformEvents

}  // namespace Mokura
