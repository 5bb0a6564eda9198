#pragma once
#include <string>

#include "core/Engine.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/TextInput.h"

namespace Mokura::InteractionEditor {

// A field of an input row.
class InputItem : public UIComponent {
 public:
  Wired<TextInput> InputField{"InputField"};  // listen here to what is typed
  Ref<CanvasGroup> canvasGroup;

  virtual void SetEditable(bool isEditable);
  virtual void SetLabelValue(const std::string& text) = 0;
  void SetContentType(ContentType type);
  void SetInputValue(const std::string& text) { InputField->SetText(text); }
  const std::string& GetInputValue() const { return InputField->Text(); }
};

// The label stands left of the field, and a unit such as "Second" right of it.
class InlineLabelInputItem final : public InputItem {
 public:
  Wired<Engine::Label> label{"label"}, unit{"unit"};

  void SetEditable(bool isEditable) override { InputField->interactable = isEditable; }
  void SetLabelValue(const std::string& text) override;
  void SetUnitValue(const std::string& text);
};

}  // namespace Mokura::InteractionEditor
