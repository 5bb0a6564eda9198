/*
 * Keeps a list of scene objects, a tap picker and typed uids in agreement about one chosen object.
 * All three ways end in ShowObject, and a tap or a list choice is then reported by its own signal.
 * uidList_ and the dropdown's options are filled in the same order, so an index into one fits the
 * other.
 */
#include "interaction_editor/widgets/ObjectPickerRow.h"

#include <algorithm>

#include "backend/NotImplementedError.h"

namespace Mokura::InteractionEditor::Widgets {

void ObjectPickerInputItem::SetLabelValue(const std::string&) {
  throw NotImplementedError("the label of an object's field");
}

void MultiInputBarObjectPicker::OnComponentCreated() {
  InputRow::OnComponentCreated();
  selectObjectButtonBackground->color = normalColor;
  selectObjectButton->Clicked.Subscribe(*this, [this] { picker->Toggle(); });
  picker->OnPickingChanged.Subscribe(*this, [this](bool isPicking) {
    selectObjectButtonBackground->color = isPicking ? selectingColor : normalColor;
  });
  picker->OnPicked.Subscribe(*this, [this](ComponentMetaData& object) {
    ShowObject(object.metaData.uid, object.metaData.aliasName);
    onIMRaycasterChoosed.Raise(object);
  });
  objectListDropdown->ValueChanged.Subscribe(*this, [this](int index) { Choose(index); });
}

void MultiInputBarObjectPicker::SetUp(InputItem& item, const std::string& text) {
  item.SetInputValue(text);
  // A uid is looked up when the edit ends, not at each letter typed.
  item.InputField->EndEdit.Subscribe(*this, [this](const std::string& uid) { TakeTyped(uid); });
}

void MultiInputBarObjectPicker::UpdateObjectList(const SceneInfoData& sceneInfoData) {
  uidList_->clear();
  objectListDropdown->ClearOptions();
  // Quietly, so that clearing the list doesn't count as a choice.
  objectListDropdown->SetValueQuietly(Engine::Dropdown::NothingChosen);
  if (!sceneInfoData.SceneData) return;
  std::vector<std::string> names;
  for (const InstantiablePtr& object : sceneInfoData.SceneData->GetAllInstantiables()) {
    uidList_->push_back(object->uid);
    names.push_back(object->aliasName);
  }
  objectListDropdown->AddOptions(names);
  // Not quietly: the change runs through Choose, which shows the object and reports it.
  if (names.size() == 1) objectListDropdown->SetValue(0);
}

void MultiInputBarObjectPicker::SetSelectedItem(const std::string& itemName) {
  const auto& options = objectListDropdown->options;
  auto found = std::ranges::find(options, itemName, &DropdownOption::text);
  if (found != options.end()) objectListDropdown->SetValue(static_cast<int>(found - options.begin()));
}

void MultiInputBarObjectPicker::ShowObject(const std::string& uid, const std::string& aliasName) {
  shownUid_ = uid;
  auto found = std::ranges::find(*uidList_, uid);
  objectListDropdown->SetValueQuietly(found == uidList_->end() ? Engine::Dropdown::NothingChosen
                                                               : static_cast<int>(found - uidList_->begin()));
  for (int i = 0; i < GetInputCount(); ++i) {
    // The cast holds as long as the row's template is an ObjectPickerInputItem, as Furnish makes
    // it.
    auto& item = static_cast<ObjectPickerInputItem&>(GetInputItem(i));
    item.SetInputValue(uid);
    item.SetInputAliasValue(aliasName);
  }
}

void MultiInputBarObjectPicker::Choose(int index) {
  if (index < 0) return;
  // Copies, because a listener may refill the list while they are still in use.
  const std::string uid = uidList_->at(index), aliasName = objectListDropdown->options.at(index).text;
  ShowObject(uid, aliasName);
  onObjectListChanged.Raise(uid, aliasName);
}

void MultiInputBarObjectPicker::TakeTyped(const std::string& uid) {
  // Ending an edit without a change does nothing; otherwise a tapped object that isn't in the list
  // would lose its name here.
  if (uid == *shownUid_) return;
  auto found = std::ranges::find(*uidList_, uid);
  // A known uid goes the way of a list choice, with its report.
  if (found != uidList_->end()) return Choose(static_cast<int>(found - uidList_->begin()));
  ShowObject(uid, "");
}

}  // namespace Mokura::InteractionEditor::Widgets
