#pragma once
#include <array>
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
  void Suggest(Vec3 value);  // until somebody types, or an action is shown
  void Show(const InteractionAction& action);
  void Write(InteractionAction& action) const;

 private:
  using Texts = std::array<std::string, 3>;
  Texts Read() const;
  void Fill(const Texts& texts);

  Ref<Widgets::MultiInputBar> row_;
  std::optional<Texts> suggested_{std::in_place};
};

// A list of names from the project. A stored name that isn't in it, any more or not yet, shows as nothing
// chosen and stays until the user takes another.
class NameList {
 public:
  void Add(InspectorWidgetLibrary& widgetLib, const std::string& label,
           const std::vector<std::string>& names);
  // What was chosen stays when it is among them. `whyNone` stands in the place of an empty list.
  void SetNames(const std::vector<std::string>& names, const std::string& whyNone = "");
  void Select(const std::string& name);
  std::string Value() const;

 private:
  Ref<Widgets::Dropdown> list_;
  std::string missing_;
};

}  // namespace Mokura::InteractionEditor::ActionFields
