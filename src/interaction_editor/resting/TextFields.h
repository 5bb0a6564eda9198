#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/TextInput.h"
#include "interaction_editor/widgets/InspectorWidgetLibrary.h"

namespace Mokura::InteractionEditor::Widgets {

// A text of several lines. It keeps what was typed, also when its list scrolls away below the finger.
class TextArea : public BaseUI {
 public:
  Wired<Engine::Label> label{"label"};
  Wired<TextInput> InputField{"InputField"};
  Signal<const std::string&> OnSelect;
  Signal<const std::string&> OnEndEdit;  // once for the end of the editing, once for the lost focus

  void SetText(const std::string& text) { InputField->SetText(text); }
  void SetLabel(const std::string& text) { label->text = text; }
  void OnScroll() { InputField->SetText(*inputText_); }

  void OnComponentCreated() override;

 protected:
  virtual void Finish();

 private:
  PerLife<std::string> inputText_;  // typed or selected last
};

// The same behind a button, so that scrolling over it doesn't begin to edit.
class TextAreaWide final : public TextArea {
 public:
  Wired<Button> EditButton{"EditButton"};

  bool IsFocused() const { return InputField->HasFocus(); }
  void Deselect();

  void OnComponentCreated() override;

 protected:
  void Finish() override;
};

// For a link or a code that the user has copied elsewhere.
class PasteableTextInput final : public BaseUI {
 public:
  Wired<Engine::Label> label{"label"};
  Wired<TextInput> inputField{"inputField"};
  Wired<Button> pasteButton{"pasteButton"};
  Signal<const std::string&> OnTextPasted, OnFinishEdit, OnSelected;

  void SetText(const std::string& text) { inputField->SetText(text); }
  const std::string& GetText() const { return inputField->Text(); }
  void SetPlaceHolderText(const std::string& text) { inputField->placeholder->text = text; }
  void SetLabel(const std::string& text) { label->text = text; }

  void OnComponentCreated() override;
};

}  // namespace Mokura::InteractionEditor::Widgets
