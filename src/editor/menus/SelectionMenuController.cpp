/*
 * Runs the bar of commands for the selected object and gives way to the SimpleBuildMenu once
 * nothing is selected. Selection events decide which content button is seen, and the commands go
 * to the CreationManager. The flip toggle holds the state of the flip panel: code that wants the
 * panel closed switches the toggle off, and the subscription in OnFirstFrame does the rest. Each
 * check for a lost selection waits for the end of the frame.
 */
#include "editor/menus/SelectionMenuController.h"

#include "core/events/EventManager.h"
#include "core/events/UIEvents.h"
#include "editor/CreationManager.h"
#include "editor/transform/TransformTool.h"
#include "ui/menus/MenuManager.h"

namespace Mokura::Editor {

void SelectionMenuController::Constructor(CreationManager& creationManager, TransformTool& transformTool) {
  creationManager_ = creationManager;
  transformTool_ = transformTool;
}

void SelectionMenuController::OnFirstFrame() {
  EditorMenu::OnFirstFrame();
  // Found by its id among the menus below the manager. If there is none, transformMenu_ stays
  // empty and flipping works without it.
  for (auto* menu : Manager().Owner().GetComponentsInChildren<MenuController>(true)) {
    if (menu->MenuId == MenuIds::TransformMenu) transformMenu_ = *menu;
  }
  flipButton->ValueChanged.Subscribe(*this, [this](bool isOn) {
    if (transformMenu_) transformMenu_->OnClose(false);  // both have the same place
    ShowFlipButton(isOn);
  });
  creationManager_->OnAnchorChanged.Subscribe(*this, [this](SceneObject* anchor) {
    if (!anchor) StartRoutine(LeaveWithoutSelection());
  });
  Listen(*this, &SelectionMenuController::OnObjectSelected);
  // Moving, rotating or scaling puts the flip panel away. EndFlip looks at nothing in the event,
  // so one template serves all three kinds.
  Listen(*this, &SelectionMenuController::EndFlip<TransformEvents::TransformMoveStartEvent>);
  Listen(*this, &SelectionMenuController::EndFlip<TransformEvents::TransformRotateStartEvent>);
  Listen(*this, &SelectionMenuController::EndFlip<TransformEvents::TransformScaleStartEvent>);
}

void SelectionMenuController::OnShow() {
  EditorMenu::OnShow();
  // Every showing begins with the flip panel closed.
  flipButton->SetIsOn(false);
  SetState(CreationState::Transform);
  Raise(UIEvents::HideNotchEvent());
  // The menu may be opened while nothing is selected, and no change of the anchor would then be
  // reported to close it.
  StartRoutine(LeaveWithoutSelection());
}

// By the end of the frame another object may be selected.
Routine SelectionMenuController::LeaveWithoutSelection() {
  co_await EndOfFrame();
  // Both are asked only now: an anchor that came in the meantime keeps the menu, and a menu that
  // has since opened on top is not replaced.
  if (!creationManager_->AnchorObject() && Manager().GetTopMenu() == this) OpenMenu(MenuIds::SimpleBuildMenu);
}

void SelectionMenuController::OnHide() {
  EditorMenu::OnHide();
  // The flip panel is not among the menu's panels, so hiding those would leave it standing. The
  // toggle closes it.
  flipButton->SetIsOn(false);
}

// Does not close the menu itself. If cancelling leaves no anchor, OnAnchorChanged starts the way
// out.
void SelectionMenuController::OnBackPressed() { creationManager_->CancelEdit(); }

void SelectionMenuController::OnObjectSelected(const BuildModeEvents::ObjectSelectedEvent& event) {
  // A selected video leaves only the "Video" button, and that only if its menu exists. A type that
  // is not in the table hides all of them.
  for (auto& [type, button, menuId] : contentButtons)
    button->Owner().SetActive(type == event.Type && HasMenu(menuId));
}

void SelectionMenuController::ShowFlipButton(bool show) {
  if (show) {
    flipPanel->Show(false);
  } else {
    flipPanel->Hide(false);
  }
}

void SelectionMenuController::Flip(Axis axis) {
  // The object and the tool both have to hear of a flip, and with the same axis.
  creationManager_->FlipObject(axis);
  transformTool_->Flip(axis);
}

namespace {

void AddContentButtons(SelectionMenuController& menu, const Bar& bar) {
  struct Content {
    CreationType type;
    CreationState state;
    Icon icon;
    const char *label, *menuId;
  };
  // A further kind of content needs one more line here, with the state that belongs to its menu.
  constexpr Content contents[] = {
      {CreationType::Text, CreationState::Text, Icon::Text, "Text", MenuIds::TextMenu},
      {CreationType::Image, CreationState::Image, Icon::Picture, "Picture", MenuIds::ImageMenu},
      {CreationType::Video, CreationState::Video, Icon::Video, "Video", MenuIds::VideoMenu},
      {CreationType::Annotation, CreationState::Annotation, Icon::Comment, "Note", MenuIds::AnnotationMenu}};
  for (const Content& content : contents) {
    Button& button = AddBarButton(bar, content.icon, content.label);
    // Off until OnObjectSelected finds the type that fits.
    button.Owner().SetActive(false);
    menu.contentButtons.push_back({content.type, button, content.menuId});
    // The content is copied into the lambda, because the table is gone once this function returns.
    menu.Bind(button, [content] {
      OpenMenu(content.menuId);
      // Set after the opening, so that a state set while the menus change does not replace it.
      // This menu's own OnShow, for one, sets Transform.
      SetState(content.state);
    });
  }
}

// Beside the bar: the directions as they are seen, which is what the tool goes by.
void AddFlipPanel(SelectionMenuController& menu) {
  Bar bar = AddBar(menu.Owner(), "FlipPanel", barHeight + 8);
  bar.row->spacing = 6;
  menu.flipPanel = *bar.panel;
  auto add = [&](Axis axis, Icon icon, const char* label) -> Button& {
    return menu.Bind(AddBarButton(bar, icon, label), [&menu, axis] { menu.Flip(axis); });
  };
  add(Axis::X, Icon::Flip, "Left-right");
  Button& upright = add(Axis::Y, Icon::Flip, "Top-bottom");
  // Both directions share one icon; a quarter turn makes it point up and down.
  upright.Owner().FindChild("Icon")->SetLocalEulerAngles({0, 0, 90});
  add(Axis::Z, Icon::Layers, "Front-back");
}

}  // namespace

void AddSelectionMenu(SceneObject& parent) {
  auto& menu = AddMenu<SelectionMenuController>(parent, MenuIds::SelectionMenu);
  Bar bar = AddBar(menu.Owner(), "SelectionBar");
  menu.panels = {bar.panel};
  auto add = [&](const Command& command) {
    menu.Bind(AddBarButton(bar, command.icon, command.label), command);
  };
  // Added first, so the button for the contents stands at the start of the bar, before the
  // commands that all objects have.
  AddContentButtons(menu, bar);
  add({Icon::Lightning, "Interactions", Opens(MenuIds::InteractionMenu), MenuIds::InteractionMenu});
  add({Icon::Copy, "Duplicate", [&menu] { menu.Creation().DuplicateObject(); }});
  add({Icon::Delete, "Delete", [&menu] { menu.Creation().DeleteObject(); }});
  // A toggle and not a command, since it stays on while the flip panel is open. OnFirstFrame
  // subscribes to it.
  menu.flipButton = AddBarToggle(bar, Icon::Flip, "Flip");
  add({Icon::SelectNone, "Deselect", [&menu] { menu.Creation().DeselectAllObject(); }});
  add({Icon::SelectMore, "Select more", Opens(MenuIds::MultiselectMenu)});
  add({Icon::SelectAll, "All 3D objects", [&menu] { menu.Creation().SelectAllObject(); }});
  AddFlipPanel(menu);
}

}  // namespace Mokura::Editor
