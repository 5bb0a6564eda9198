/*
 * Shows the position, angle or size of the selection's anchor in number chips during a transform,
 * and applies numbers typed there. Start events show a chip and finish events hide it, at once or
 * after a while. NumericMenu refills the chips in each frame of a transform, and after undo, redo
 * or a change of anchor. A typed number passes through EnterFrom, which records the selection
 * before the subclass changes it; an applied change ends with the finish event of its gesture.
 * TransformMenuController hides the chips that don't belong to the gesture just started.
 */
#include "editor/numbers/NumericMenus.h"

#include <cmath>

#include "editor/CreationManager.h"
#include "editor/gizmo/GizmoController.h"
#include "editor/gizmo/HandleLooks.h"
#include "editor/menus/EditorMenu.h"
#include "editor/transform/TransformTool.h"

namespace Mokura::Editor {

using namespace TransformEvents;

namespace {

// Rectangle selection counts as well: entering it starts the countdown of the chips, where other
// states make TransformMenuController hide them at once.
bool IsTransformState(CreationState state) {
  return state == CreationState::Transform || state == CreationState::RectangleSelect;
}

}  // namespace

// --- What they have in common

void NumericMenu::Constructor(CreationManager& creationManager, TransformTool& transformTool) {
  creationManager_ = creationManager;
  transformTool_ = transformTool;
}

void NumericMenu::OnFirstFrame() {
  creationManager_->OnAnchorChanged.Subscribe(*this, [this](SceneObject*) { FillFromAnchor(); });
  Listen(*this, &NumericMenu::OnState);
  Own(Listen<BuildModeEvents::UndoProcessedEvent>([this](auto&) { FillFromAnchor(); }));
  Own(Listen<BuildModeEvents::RedoProcessedEvent>([this](auto&) { FillFromAnchor(); }));
}

void NumericMenu::OnLateUpdate() {
  // Filling each frame only during a transform leaves text that is being typed alone at other
  // times.
  if (transformTool_->IsTransforming) FillFromAnchor();
}

void NumericMenu::FillFromAnchor() {
  if (SceneObject* anchor = creationManager_->AnchorObject()) Fill(*anchor);
}

void NumericMenu::EnterFrom(NumberChip& chip, std::function<void(int index, float value)> change) {
  chip.OnEntered.Subscribe(*this, [this, change = std::move(change)](int index, float value) {
    if (!creationManager_->AnchorObject()) return;
    // Recorded before the change, so that undo has a state to go back to. A typed number may move
    // nothing, for instance when the object is already there, which is why the record can be
    // cancelled below.
    creationManager_->RecordSelection();
    change(index, value);
    creationManager_->ActivityManager->CancelLastUnlessTransformed();
  });
}

void NumericMenu::OnState(const BuildModeEvents::CreationStateEvent& event) {
  if (IsTransformState(event.CreationState)) Chip().HideLater();
}

// --- Places

void MoveMenuController::OnFirstFrame() {
  NumericMenu::OnFirstFrame();
  ShowOn<TransformMoveStartEvent>(*movePanel);
  HideOn<TransformMoveFinishEvent>(*movePanel);
  if (transformTool_->MoveSetting == TransformTool::MoveMode::XZAxis) {
    ShowOn<TransformLiftStartEvent>(*liftPanel);
    HideOn<TransformLiftFinishEvent>(*liftPanel);
  } else {
    // Along the view nothing can be dragged.
    transformTool_->globalGizmo->CurrentAxis.Subscribe(*this, [this](Axis faced) {
      for (int axis = 0; axis < 3; ++axis) {
        // Values three apart mean the same row: 1 and 4 both hide row 1 and show rows 0 and 2.
        movePanel->numbers[size_t(axis)].row->SetActive(int(faced) % 3 != axis);
      }
    });
  }
  // The lambda copies the chip pointer, since the loop variable is gone by the time a number is
  // typed.
  for (NumberChip* chip : {movePanel.Get(), liftPanel.Get()}) {
    EnterFrom(*chip, [this, chip](int axis, float value) { Enter(*chip, axis, value); });
  }
}

void MoveMenuController::Hide() {
  movePanel->Hide(false);
  liftPanel->Hide(false);
}

void MoveMenuController::Fill(const SceneObject& anchor) {
  for (int axis = 0; axis < 3; ++axis) {
    movePanel->ShowNumber(axis, anchor.Position()[axis]);
    liftPanel->ShowNumber(axis, anchor.Position()[axis]);
  }
}

// The centre of the selection goes there, and only along that axis.
void MoveMenuController::Enter(NumberChip& chip, int axis, float value) {
  creationManager_->UpdateSelectedObject();
  MultiSelectManager& selection = creationManager_->MSelectManager;
  Vec3 center = selection.CenterPoint(), target = center;
  target[axis] = value;
  transformTool_->Move(target);
  // The other two axes keep their old values, even if the move has shifted them. With the centre
  // at (1, 2, 3) and 5 typed for X, a move that ends at (4.8, 2.1, 3) gives (4.8, 2, 3).
  center[axis] = selection.CenterPoint()[axis];  // within the boundary and, with snapping, on a step
  selection.MoveByAnchor(center);
  transformTool_->SetGlobalGizmoPosition(creationManager_->AnchorObject()->Position());
  // Shows the value that was reached, which can differ from the typed one.
  chip.ShowNumber(axis, center[axis]);
  if (&chip == liftPanel.Get()) {
    Raise(TransformLiftFinishEvent());
  } else {
    Raise(TransformMoveFinishEvent());
  }
}

// --- Angles

void RotateMenuController::OnFirstFrame() {
  NumericMenu::OnFirstFrame();
  ShowOn<TransformRotateStartEvent>(*rotatePanel);
  HideOn<TransformRotateFinishEvent>(*rotatePanel);
  // Turns are about the axis along which the camera looks.
  transformTool_->globalGizmo->CurrentAxis.Subscribe(*this, [this](Axis faced) {
    for (int axis = 0; axis < 3; ++axis) {
      // The reverse of the move chip: for the values 1 and 4 only row 1 is shown.
      rotatePanel->numbers[size_t(axis)].row->SetActive(int(faced) % 3 == axis);
    }
  });
  EnterFrom(*rotatePanel, [this](int axis, float degrees) { Enter(axis, degrees); });
}

void RotateMenuController::Fill(const SceneObject& anchor) {
  for (int axis = 0; axis < 3; ++axis) rotatePanel->ShowNumber(axis, anchor.LocalEulerAngles()[axis]);
}

// A turn from where the selection was when it was last touched.
void RotateMenuController::Enter(int axis, float degrees) {
  // Indexed by row, 0 to 2. The first axis points the other way, so 30 typed there turns the
  // selection by 30 degrees about (-1, 0, 0).
  constexpr Vec3 axes[] = {{-1, 0, 0}, {0, 1, 0}, {0, 0, 1}};
  creationManager_->MSelectManager.RotateAroundAnchor(degrees, axes[axis]);
  Raise(TransformRotateFinishEvent());
}

// --- Sizes

void ScaleMenuController::OnFirstFrame() {
  NumericMenu::OnFirstFrame();
  ShowOn<TransformScaleStartEvent>(*scalePanel);
  HideOn<TransformScaleFinishEvent>(*scalePanel);
  EnterFrom(*scalePanel, [this](int, float percent) { Enter(percent); });
}

// Mirrored objects have their size, too.
void ScaleMenuController::Fill(const SceneObject& anchor) {
  // A scale of -1.5 is shown as 150.
  scalePanel->ShowNumber(0, std::abs(anchor.LocalScale().x) * 100, 0);
}

void ScaleMenuController::Enter(float percent) {
  const SceneObject& anchor = *creationManager_->AnchorObject();
  if (percent > 0) {
    // ScaleDelta takes a difference, not a size. From a scale of 2, typing 300 gives 3 - 2 = 1; if
    // Count is above 0 and the anchor's initial scale was 2, that becomes 1 / 2 = 0.5, a share of
    // the initial size.
    float change = percent / 100 - std::abs(anchor.LocalScale().x);
    const MultiSelectManager& selection = creationManager_->MSelectManager;
    // Several objects grow in proportion to the sizes that they had.
    if (selection.Count > 0) change /= std::abs(selection.AnchorObject().InitialScale.x);
    transformTool_->ScaleDelta(change);
    transformTool_->globalGizmo->AdjustScale();
    Raise(TransformScaleFinishEvent());
  }
  // Zero and negative numbers change nothing, and this puts the present size back in the field.
  Fill(anchor);
}

// --- All of them

void TransformMenuController::OnFirstFrame() {
  Own(Listen<TransformMoveStartEvent>([this](auto&) {
    // Moving and lifting share one menu, so only the other chip is hidden. Its Hide() would also
    // take away the chip that this gesture shows.
    moveMenu->liftPanel->Hide(false);
    rotateMenu->Hide();
    scaleMenu->Hide();
  }));
  Own(Listen<TransformLiftStartEvent>([this](auto&) {
    moveMenu->movePanel->Hide(false);
    rotateMenu->Hide();
    scaleMenu->Hide();
  }));
  Own(Listen<TransformRotateStartEvent>([this](auto&) {
    moveMenu->Hide();
    scaleMenu->Hide();
  }));
  Own(Listen<TransformScaleStartEvent>([this](auto&) {
    moveMenu->Hide();
    rotateMenu->Hide();
  }));
  Listen(*this, &TransformMenuController::OnState);
}

void TransformMenuController::OnClose(bool) {
  moveMenu->Hide();
  rotateMenu->Hide();
  scaleMenu->Hide();
}

void TransformMenuController::OnState(const BuildModeEvents::CreationStateEvent& event) {
  // Called just to hide the chips without a countdown; the menu itself stays open.
  if (!IsTransformState(event.CreationState)) OnClose(false);
}

void AddTransformMenu(SceneObject& parent) {
  auto& menu = AddMenu<TransformMenuController>(parent, MenuIds::TransformMenu);
  SceneObject& object = menu.Owner();
  // The order matters: the menus use axis numbers 0 to 2 as indexes into these rows, so swapping
  // two would put a coordinate into the wrong field.
  const std::vector<ChipNumber> axes{{"X", axisColors[0]}, {"Y", axisColors[1]}, {"Z", axisColors[2]}};
  menu.moveMenu = object.AddComponent<MoveMenuController>();
  menu.moveMenu->movePanel = AddNumberChip(object, "MovePanel", axes);
  menu.moveMenu->liftPanel = AddNumberChip(object, "LiftPanel", axes);
  menu.rotateMenu = object.AddComponent<RotateMenuController>();
  // The rows can share a caption because only the one for the faced axis is shown once that axis
  // is reported.
  menu.rotateMenu->rotatePanel = AddNumberChip(
      object, "RotatePanel", {{"Angle", axisColors[0]}, {"Angle", axisColors[1]}, {"Angle", axisColors[2]}});
  menu.scaleMenu = object.AddComponent<ScaleMenuController>();
  menu.scaleMenu->scalePanel = AddNumberChip(object, "ScalePanel", {{"Size", CurrentTheme().text, "%"}});
}

}  // namespace Mokura::Editor
