/*
 * Builds the rows of input widgets in which the values of an action are edited, and moves text
 * between them and the action's parameters. Add makes the widgets and so comes before the other
 * methods of Vector and NameList, which work through row_ or list_. Numbers travel as text, so
 * what was typed can be kept as it is.
 */
#include "interaction_editor/actions/ActionFields.h"

#include <algorithm>
#include <cmath>

#include "engine/math/Math.h"
#include "interaction_editor/markup/LuaText.h"
#include "interaction_editor/widgets/TextWidgets.h"

namespace Mokura::InteractionEditor::ActionFields {

namespace {

constexpr std::array axes = {"x", "y", "z"};

Widgets::MultiInputBar& AddBar(InspectorWidgetLibrary& widgetLib, const std::string& label) {
  auto& row = *widgetLib.CreateWidget<Widgets::MultiInputBar>();
  row.SetUniformable(false);
  row.SetLabel(label);
  return row;
}

}  // namespace

void AddText(InspectorWidgetLibrary& widgetLib, const std::string& text) {
  widgetLib.CreateWidget<Widgets::Label>()->SetText(text);
}

InputItem& AddField(InspectorWidgetLibrary& widgetLib, const std::string& label, ContentType type,
                    const std::string& unit) {
  InputItem& item = AddBar(widgetLib, label).CreateInputItem();
  item.SetContentType(type);
  // Holds only as long as CreateInputItem makes an InlineLabelInputItem, for static_cast checks
  // nothing.
  static_cast<InlineLabelInputItem&>(item).SetUnitValue(unit);
  return item;
}

Widgets::Dropdown& AddList(InspectorWidgetLibrary& widgetLib, const std::string& label,
                           const std::vector<std::string>& texts, const std::string& id) {
  auto& list = *widgetLib.CreateWidget<Widgets::Dropdown>(id);
  list.SetLabel(label);
  list.ClearOptions();
  list.dropdown->AddOptions(texts);
  return list;
}

float ReadNumber(const InputItem& field) {
  float number = 0;
  return ParseNumber(field.GetInputValue(), number) ? number : 0;
}

std::string ReadNumberText(const InputItem& field) {
  // Text such as 0.10 or -.5 passes as typed; 1e3 doesn't match and is parsed and written anew, or
  // becomes 0 if it can't be parsed.
  static const Regex readable = LuaText::Pattern(R"(^[-+]?[0-9]*\.?[0-9]+\z)");
  const std::string& text = field.GetInputValue();
  return readable.Find(text) ? text : LuaText::Number(ReadNumber(field));
}

void ShowNumber(InputItem& field, float number) { field.SetInputValue(LuaText::Number(number)); }

// --- Vector

void Vector::Add(InspectorWidgetLibrary& widgetLib, const std::string& label) {
  row_ = AddBar(widgetLib, label);
  for (auto* axis : axes) row_->CreateInputItem(axis).SetContentType(ContentType::DecimalNumber);
}

Vector::Texts Vector::Read() const {
  Texts texts;
  for (size_t i = 0; i < axes.size(); ++i) texts[i] = row_->GetInputItem(i).GetInputValue();
  return texts;
}

void Vector::Fill(const Texts& texts) {
  for (size_t i = 0; i < axes.size(); ++i) row_->GetInputItem(i).SetInputValue(texts[i]);
}

void Vector::Suggest(Vec3 value) {
  // Replaces only its own last suggestion: once a field was edited, or Show has emptied
  // suggested_, the values stay.
  if (suggested_ != Read()) return;
  // Rounds to two decimals: 1.236 becomes 1.24. Adding 0.0f turns the -0 that -0.001 rounds to
  // into 0.
  for (int i = 0; i < 3; ++i) (*suggested_)[i] = LuaText::Number(std::round(value[i] * 100) / 100 + 0.0f);
  Fill(*suggested_);
}

void Vector::Show(const InteractionAction& action) {
  suggested_.reset();
  Fill({action.GetParameter(axes[0]), action.GetParameter(axes[1]), action.GetParameter(axes[2])});
}

void Vector::Write(InteractionAction& action) const {
  for (size_t i = 0; i < axes.size(); ++i)
    action.AddParameter(axes[i], ReadNumberText(row_->GetInputItem(i)));
}

// --- Names

void NameList::Add(InspectorWidgetLibrary& widgetLib, const std::string& label,
                   const std::vector<std::string>& names) {
  list_ = AddList(widgetLib, label, names);
}

void NameList::SetNames(const std::vector<std::string>& names, const std::string& whyNone) {
  list_->SetNote(names.empty() ? whyNone : "");
  // Read before the options go, because Value looks at the dropdown or missing_. A name kept by
  // Select is chosen here once the new names contain it.
  const std::string former = Value();
  list_->ClearOptions();
  list_->dropdown->AddOptions(names);
  if (std::ranges::find(names, former) != names.end()) list_->SetValue(former);
  missing_.clear();
}

void NameList::Select(const std::string& name) {
  // While nothing is chosen in the dropdown, Value returns this, so a name without an option isn't
  // lost.
  missing_ = name;
  list_->dropdown->SetValueQuietly(Dropdown::NothingChosen);
  list_->SetValue(name);
}

std::string NameList::Value() const {
  return list_->dropdown->Value() == Dropdown::NothingChosen ? missing_ : list_->GetValue();
}

}  // namespace Mokura::InteractionEditor::ActionFields
