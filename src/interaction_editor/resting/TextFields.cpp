/*
 * Wires text fields to the signals of their widgets. TextArea mirrors the typed text in
 * inputText_, so that Finish can write it back to the field before raising it. TextAreaWide takes
 * input only between a click on EditButton and Finish.
 */
#include "interaction_editor/resting/TextFields.h"

#include "engine/device/Clipboard.h"
#include "engine/scene/App.h"

namespace Mokura::InteractionEditor::Widgets {

void TextArea::OnComponentCreated() {
  InputField->ValueChanged.Subscribe(*this, [this](const std::string& text) { *inputText_ = text; });
  InputField->Selected.Subscribe(*this, [this](const std::string& text) {
    *inputText_ = text;
    OnSelect.Raise(text);
  });
  InputField->Deselected.Subscribe(*this, [this](auto&) { Finish(); });
  InputField->EndEdit.Subscribe(*this, [this](auto&) { Finish(); });
}

void TextArea::Finish() {
  // A copy, as SetText may come back through ValueChanged and write to inputText_.
  const std::string text = *inputText_;
  InputField->SetText(text);
  OnEndEdit.Raise(text);
}

void TextAreaWide::OnComponentCreated() {
  TextArea::OnComponentCreated();
  Deselect();
  EditButton->Clicked.Subscribe(*this, [this] {
    InputField->interactable = true;
    EditButton->Owner().SetActive(false);
    InputField->Focus();
  });
}

void TextAreaWide::Deselect() {
  EditButton->Owner().SetActive(true);
  InputField->interactable = false;
}

void TextAreaWide::Finish() {
  Deselect();
  TextArea::Finish();
}

void PasteableTextInput::OnComponentCreated() {
  inputField->EndEdit.Subscribe(*this, [this](const std::string& text) { OnFinishEdit.Raise(text); });
  inputField->Selected.Subscribe(*this, [this](const std::string& text) { OnSelected.Raise(text); });
  pasteButton->Clicked.Subscribe(*this, [this] {
    inputField->SetText(GetApp().Service<Clipboard>().Text());
    // Read back from the field, so that listeners get the text as the field holds it, not the raw
    // clipboard.
    const std::string pasted = GetText();
    OnTextPasted.Raise(pasted);
  });
}

}  // namespace Mokura::InteractionEditor::Widgets
