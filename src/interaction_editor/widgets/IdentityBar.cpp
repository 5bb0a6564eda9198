/*
 * Switches a bar between showing a name and editing it. The label and the field are active in
 * turn, and ShowField swaps them; a finished edit is only reported, and the label changes when a
 * listener answers with SetItemName.
 */
#include "interaction_editor/widgets/IdentityBar.h"

#include "engine/scene/App.h"

namespace Mokura::InteractionEditor::Widgets {

void IdentityBar::OnComponentCreated() {
  ShowField(false);
  SetEditable(isEditable_);
  editButton->Clicked.Subscribe(*this, [this] {
    if (isEditable_) ShowField(!inputField->Owner().IsActiveSelf());
  });
  inputField->EndEdit.Subscribe(*this, [this](const std::string& text) { Finish(text); });
}

void IdentityBar::SetItemName(const std::string& name) {
  itemName->text = name;
  // An open field takes the new name too, quietly; text that already matches is left alone.
  if (inputField->Owner().IsActiveSelf() && inputField->Text() != name) inputField->SetTextQuietly(name);
}

void IdentityBar::Notify(float duration) {
  BaseUI::Notify(duration);
  if (isEditable_) ShowField(true);
}

void IdentityBar::SetIcon(SpritePtr sprite) {
  itemIcon->icon = Icon::None;
  itemIcon->sprite = std::move(sprite);
}

void IdentityBar::SetIcon(SpritePtr sprite, Color color) {
  SetIcon(std::move(sprite));
  itemIcon->color = color;
}

void IdentityBar::SetEditable(bool isEditable) {
  isEditable_ = isEditable;
  editButton->Owner().SetActive(isEditable);
}

void IdentityBar::ShowField(bool isShown) {
  // Starting from the label drops whatever an earlier edit left in the field.
  if (isShown) inputField->SetTextQuietly(itemName->text);
  inputField->Owner().SetActive(isShown);
  itemName->Owner().SetActive(!isShown);
  if (!isShown) return;
  // Without the focus, OnLateUpdate would hide the field again.
  inputField->Focus();
  inputField->SelectAll();
}

void IdentityBar::Finish(std::string name) {
  std::erase_if(name, [](char c) { return c == '\n' || c == '\r'; });
  OnEndEdit.Raise(name);
}

// Not at once: after saving, one goes on writing.
void IdentityBar::OnLateUpdate() {
  if (inputField->Owner().IsActiveSelf() && !inputField->HasFocus()) ShowField(false);
}

}  // namespace Mokura::InteractionEditor::Widgets
