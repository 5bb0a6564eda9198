/*
 * Lets the user edit the selected note's number, text and colour. Every getter and setter asks the
 * manager for the selected note anew, so the controls follow the selection without being tied
 * again. ContentMenu decides when Fill runs and keeps the steps for undo.
 */
#include "editor/contents/AnnotationMenuController.h"

#include "core/events/EventManager.h"
#include "editor/CreationManager.h"
#include "editor/contents/ContentMenus.h"

namespace Mokura::Editor {

void AnnotationMenuController::Constructor(CreationManager& creationManager, AnnotationManager& manager) {
  Use(creationManager);
  manager_ = manager;
}

Component* AnnotationMenuController::Edited() const { return manager_->SelectedPoint.Get(); }
// Needs a selected note. Refresh makes sure of one before it calls Fill.
AnnotationPoint& AnnotationMenuController::Note() const { return *manager_->SelectedPoint; }

void AnnotationMenuController::OnFirstFrame() {
  ContentMenu::OnFirstFrame();
  Listen(*this, &AnnotationMenuController::OnObjectSelected);
  // A number that is taken, or empty, leaves the note as it was. If another note has 1, the text 1
  // shows the hint and sets nothing; going on to 12, if free, hides it and sets 12.
  auto setNumber = [this](const std::string& number) {
    bool isTaken = !manager_->IsLabelAvailable(number);
    takenHint->Owner().SetActive(isTaken);
    if (!isTaken && !number.empty()) Note().SetNumber(number, true);
  };
  Tie(*numberField, {[this] { return Note().Number(); }, setNumber});
  // What wasn't taken over goes.
  numberField->EndEdit.Subscribe(*this, [this](const std::string&) { Refresh(); });
  Tie(*textField, {[this] { return Note().Annotation; },
                   [this](const std::string& text) { Note().SetAnnotation(text, true); }});
  colors->Chosen.Subscribe(*this, [this](Color color) {
    ChangeAtOnce<Color>(
        {[this] { return Note().Color; }, [this](Color chosen) { Note().SetColor(chosen, true); }}, color);
    // A click on a colour doesn't mark it, so the ring is moved here.
    colors->Show(color);
  });
}

// Notes are pale while something else is at hand.
void AnnotationMenuController::OnShow() {
  manager_->ChangeMode(AnnotationMode::Edit);
  ContentMenu::OnShow();
}

// The reverse of OnShow: an open step ends while the notes are still in Edit mode.
void AnnotationMenuController::OnHide() {
  ContentMenu::OnHide();
  manager_->ChangeMode(AnnotationMode::None);
}

void AnnotationMenuController::Fill() {
  // Set quietly, so that filling in isn't taken for the user's typing.
  numberField->SetTextQuietly(Note().Number());
  textField->SetTextQuietly(Note().Annotation);
  takenHint->Owner().SetActive(false);
  // Clear stands for no colour chosen. Light blue is then marked, but not written to the note.
  bool isChosen = Note().Color != Color::Clear;
  colors->Show(isChosen ? Note().Color : ParseAnnotationColor(AnnotationColor::LightBlue));
}

void AddAnnotationMenu(SceneObject& parent) {
  auto& menu = AddMenu<AnnotationMenuController>(parent, MenuIds::AnnotationMenu);
  Sheet sheet = AddSheet(menu.Owner(), "NoteSheet", "Note");
  // KeepInSight takes the first panel as the one that covers the screen.
  menu.panels = {sheet.panel};
  menu.Bind(*sheet.closeButton, Closes(MenuIds::AnnotationMenu));
  HorizontalLayout& row = AddRow(*sheet.content);
  AddLabel(row, "Number");
  menu.numberField = AddTextInput(row);
  menu.numberField->Frame().Prefer({72, CurrentTheme().controlHeight});
  menu.numberField->SetCharacterLimit(4);
  menu.takenHint = AddLabel(row, "Another note has it", TextLook::Small);
  menu.takenHint->color = CurrentTheme().danger;
  menu.textField = AddTextArea(*sheet.content, "What there is to know", 96);
  menu.AddHint(*sheet.content);
  std::vector<Color> colors;
  for (size_t i = 0; i < annotationColors.size(); ++i) {
    // The index itself becomes the AnnotationColor, so its values must run from 0 without gaps.
    colors.push_back(ParseAnnotationColor(AnnotationColor(i)));
  }
  menu.colors = AddColorChoice(*sheet.content, colors);
}

}  // namespace Mokura::Editor
