#pragma once
#include <optional>
#include <string>
#include <vector>

#include "interaction_editor/actions/DropdownLabelHelper.h"
#include "interaction_editor/widgets/DropdownWidgets.h"
#include "interaction_editor/widgets/InputRows.h"

// The rows that the views of actions are made of.
namespace Mokura::InteractionEditor::ActionFields {

void AddText(InspectorWidgetLibrary& widgetLib, const std::string& text);
// A row with one field.
InputItem& AddField(InspectorWidgetLibrary& widgetLib, const std::string& label, ContentType type,
                    const std::string& unit = "");
Widgets::Dropdown& AddList(InspectorWidgetLibrary& widgetLib, const std::string& label,
                           const std::vector<std::string>& texts, const std::string& id = "");
template <class Value>
std::vector<std::string> TextsOf(const LabelTable<Value>& table) {
  std::vector<std::string> texts;
  for (auto& entry : table) texts.push_back(entry.text);
  return texts;
}

float ReadNumber(const InputItem& field);  // 0 for a text that is none
// As it was typed where a script's reader takes it like that, else the number it reads as, else "0".
std::string ReadNumberText(const InputItem& field);
void ShowNumber(InputItem& field, float number);

// Three fields.
class Vector {
 public:
  void Add(InspectorWidgetLibrary& widgetLib, const std::string& label);
  void Show(const InteractionAction& action);
  void Write(InteractionAction& action) const;

 private:
  Ref<Widgets::MultiInputBar> row_;
};

// A list of names from the project. A stored name that isn't in it, any more or not yet, shows as nothing
// chosen and stays until the user takes another.
class NameList {
 public:
  void Add(InspectorWidgetLibrary& widgetLib, const std::string& label,
           const std::vector<std::string>& names);
  void SetNames(const std::vector<std::string>& names);  // what was chosen stays when it is among them
  void Select(const std::string& name);
  std::string Value() const;

 private:
  Ref<Widgets::Dropdown> list_;
  std::string missing_;
};

}  // namespace Mokura::InteractionEditor::ActionFields
