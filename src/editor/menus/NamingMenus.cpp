/*
 * Runs three dialogs with one text field each, for renaming, for duplicating and for the first
 * name of a project. AddNamingMenu builds them alike and ties the confirming button and the
 * field's submission to the same member function. OnOpen puts a proposed name into the field, and
 * the action passes on to the ProjectManager whatever stands there then. The dialog for the first
 * name also opens itself on its first frame.
 */
#include "editor/menus/NamingMenus.h"

#include "backend/projects/StoredProject.h"
#include "core/project/NameUtility.h"
#include "engine/input/Input.h"
#include "engine/scene/App.h"
#include "project/ProjectManager.h"
#include "ui/menus/MenuManager.h"
#include "ui/popups/WidgetProxy.h"

namespace Mokura::Editor {

void NamingMenu::Constructor(ProjectManager& projectManager) { projectManager_ = projectManager; }

namespace {

// Ready to be written over.
void Offer(TextInput& input, const std::string& name) {
  input.SetText(name);
  input.Focus();
  input.SelectAll();
}

}  // namespace

void RenameMenuController::OnOpen(bool) {
  // The dialog is shown before its field is filled and focused. Each opening sets the text anew,
  // so what was typed and cancelled earlier is gone.
  OnShow();
  Offer(*inputField, projectManager_->RoomData().Name);
}

void RenameMenuController::Rename() {
  Closes(MenuIds::RenameMenu)();
  WidgetProxy::Root().ShowSpinner(0, 0, "Renaming", false);
  // Given for both callbacks, so that the spinner goes whichever of the two RenameProject calls.
  auto hide = [] { WidgetProxy::Root().HideSpinner(); };
  projectManager_->RenameProject(inputField->Text(), hide, hide);
}

void DuplicateMenuController::OnOpen(bool) {
  OnShow();
  Offer(*inputField, projectManager_->NameForCopy());
}

void DuplicateMenuController::Duplicate() {
  if (!panels.front()->IsShow()) return;  // a second click, while it closes
  // Closing comes before the copying, so that the test above turns away a repeat, from the button
  // or from the field.
  Closes(MenuIds::DuplicateMenu)();
  projectManager_->Duplicate(inputField->Text());
}

void SetNameMenuController::OnOpen(bool) {
  OnShow();
  // The one that it has when nobody changes it.
  const std::string& name = projectManager_->RoomData().Name;
  Offer(*inputField, name.empty() ? NameUtility::GenerateName() : name);
}

void SetNameMenuController::OnFirstFrame() {
  EditorMenu::OnFirstFrame();
  const std::string& project = projectManager_->RoomData().ID;
  // Without an ID there is no project to name yet. With a file the project has been stored before,
  // and the question is not put again.
  if (!project.empty() && !StoredProject(project).HasFile()) Manager().Open(*this, false);
}

void SetNameMenuController::Rename() {
  // No callbacks here: this naming shows no spinner, and the dialog closes without waiting for a
  // result.
  projectManager_->RenameProject(inputField->Text(), {}, {});
  Closes(MenuIds::SetNameMenu)();
}

namespace {

// A dialog with one line to write.
template <class Menu>
void AddNamingMenu(SceneObject& parent, const char* menuId, const char* title, const char* confirm,
                   const char* wayOut, void (Menu::*act)()) {
  // Menu is deduced from the type of act, which is why AddNamingMenus never names the class as a
  // template argument.
  auto& menu = AddMenu<Menu>(parent, menuId);
  Dialog dialog = AddDialog(menu.Owner(), "NameForm", title);
  menu.panels = {dialog.veil, dialog.panel};
  menu.inputField = AddTextInput(*dialog.content, "Name");
  menu.inputField->Submitted.Subscribe(menu, [&menu, act](auto&) { (menu.*act)(); });
  menu.inputField->EndEdit.Subscribe(menu, [&menu, menuId](auto&) {
    // The end of an edit closes the dialog only when Escape was pressed; after any other end it
    // stays open with its text. The extra word template is needed because the type of menu depends
    // on the template parameter.
    if (menu.GetApp().template Service<Input>().WasKeyPressed("Escape")) Closes(menuId)();
  });
  HorizontalLayout& buttons = AddRow(*dialog.content);
  Button& leave = menu.Bind(AddButton(buttons, wayOut, ButtonLook::Quiet), Closes(menuId));
  // Both buttons grow, so that together they fill the row.
  leave.Frame().Grow();
  menu.Bind(AddButton(buttons, confirm), [&menu, act] { (menu.*act)(); }).Frame().Grow();
}

}  // namespace

void AddNamingMenus(SceneObject& parent) {
  AddNamingMenu(parent, MenuIds::RenameMenu, "Rename project", "Rename", "Cancel",
                &RenameMenuController::Rename);
  AddNamingMenu(parent, MenuIds::DuplicateMenu, "Duplicate project", "Duplicate", "Cancel",
                &DuplicateMenuController::Duplicate);
  AddNamingMenu(parent, MenuIds::SetNameMenu, "Name your project", "Use this name", "Not now",
                &SetNameMenuController::Rename);
}

}  // namespace Mokura::Editor
