/*
 * Reads the keys and the mouse each frame and turns them into actions on the scene. Keys act while
 * IsEditing() holds; when a text field takes them, only Ctrl+S is left, which saves with the text
 * entered so far. The hand cursor doesn't depend on that: it follows the gizmo's handles while no
 * finger is down. hasWritten_ carries over from frame to frame, so that Backspace after typing
 * spares the selection.
 */
#include "editor/gestures/DesktopGesturesManager.h"

#include <algorithm>

#include "core/events/EventManager.h"
#include "editor/CreationManager.h"
#include "editor/contents/ContentMenu.h"
#include "editor/gestures/GesturesManager.h"
#include "editor/transform/TransformTool.h"
#include "engine/device/Cursor.h"
#include "engine/scene/App.h"
#include "engine/ui/EventSystem.h"
#include "project/ProjectManager.h"
#include "ui/menus/BackKey.h"
#include "ui/panels/CursorManager.h"

namespace Mokura::Editor {

void DesktopGesturesManager::Constructor(CreationManager& creationManager, TransformTool& transformTool,
                                         GesturesManager& gestures, Ref<ProjectManager> project) {
  creationManager_ = creationManager;
  transformTool_ = transformTool;
  gestures_ = gestures;
  project_ = project;
}

void DesktopGesturesManager::OnFirstFrame() {
  Listen(*this, &DesktopGesturesManager::OnInputEnabled);
  Listen(*this, &DesktopGesturesManager::OnInputDisabled);
}

void DesktopGesturesManager::OnUpdate() {
  auto& input = GetApp().Service<Input>();
  if (input.Touches().empty()) ShowHand(IsOverHandle());
  // Stays true after the field lets go of the keys, until a touch comes. It is worked out before
  // the return below, so that typing counts even while editing is off.
  hasWritten_ = input.AreKeysTaken() || (hasWritten_ && input.Touches().empty());
  if (input.KeyPresses().empty() || !IsEditing()) return;
  for (const KeyPress& press : input.KeyPresses()) {
    // A held key acts once: keeping Ctrl+D down makes one copy.
    if (press.isRepeat) continue;
    if (!input.AreKeysTaken()) {
      Press(press);
    } else if (press.key == "s" && press.control) {
      SaveWhileWriting();
    }
  }
}

void DesktopGesturesManager::OnComponentDisabled() {
  // Leaves the cursor alone unless the hand is showing, so a shape set elsewhere stays.
  if (std::exchange(isHand_, false)) GetApp().Service<Cursor>().Set(CursorShape::Default);
}

// A change in the middle of a gesture would be lost in what the gesture does next.
bool DesktopGesturesManager::IsEditing() const {
  return inputEnabled && creationManager_->CurrentState() != CreationState::Preview &&
         !transformTool_->IsTransforming && !IsPopupShown(GetApp());
}

// Then keys that erase are meant for what is written there.
bool DesktopGesturesManager::IsSheetOpen() const {
  CreationState state = creationManager_->CurrentState();
  return (state != CreationState::Select && state != CreationState::Transform) ||
         std::ranges::any_of(GetApp().FindComponents<ContentMenu>(), &ContentMenu::IsShown);
}

void DesktopGesturesManager::Press(const KeyPress& press) {
  bool isSelected = creationManager_->AnchorObject() != nullptr;
  // Either key deletes in Select and Transform while no menu is shown. After typing, only Delete
  // still does.
  if (press.key == "Delete" || press.key == "BackSpace") {
    // Who corrects what was just entered means no object.
    bool isForText = IsSheetOpen() || (hasWritten_ && press.key == "BackSpace");
    if (isSelected && !isForText) creationManager_->DeleteObject();
    return;
  }
  auto& input = GetApp().Service<Input>();
  bool isCommand = press.control || input.IsKeyDown("Meta_L") || input.IsKeyDown("Meta_R");
  if (!isCommand) return;
  // Redo is tested first, since Ctrl+Shift+Z would otherwise end in the undo branch.
  if (press.key == "y" || (press.key == "z" && press.shift)) {
    Raise(BuildModeEvents::RedoEvent{});
  } else if (press.key == "z") {
    Raise(BuildModeEvents::UndoEvent{});
  }
  if (press.key == "s" && project_) project_->SaveGame();
  if (press.key == "d" && isSelected) {
    creationManager_->DuplicateObject();
    hasWritten_ = false;  // Backspace means the copy
  }
}

// What is written so far counts as soon as the field loses the focus. The user goes on writing there.
void DesktopGesturesManager::SaveWhileWriting() {
  auto& events = GetApp().Service<EventSystem>();
  // Remembered before the focus goes, because Focused() can't name the field afterwards.
  Ref<Control> field(events.Focused());
  events.SetFocus(nullptr);
  events.SetFocus(field.Get());
  if (project_) project_->SaveGame();
}

bool DesktopGesturesManager::IsOverHandle() const {
  if (creationManager_->CurrentState() != CreationState::Transform) return false;
  Vec2 mouse = GetApp().Service<Input>().MousePosition();
  // A handle behind a part of the interface doesn't count, as a press there would not reach it.
  return gestures_->FindHandle(mouse) && !GetApp().Service<EventSystem>().IsOverUI(mouse);
}

void DesktopGesturesManager::ShowHand(bool isHand) {
  if (isHand == isHand_) return;
  isHand_ = isHand;
  using enum CursorManager::CursorType;
  CursorManager::Instance().SetCursor(isHand ? Hand : Normal);
}

}  // namespace Mokura::Editor
