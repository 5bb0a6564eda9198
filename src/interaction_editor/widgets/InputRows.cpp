/*
 * Builds rows of input items by copying a hidden template, and keeps the items equal while the
 * lock is on. One item leads: FollowDefault copies its text to the others when it changes and
 * after the user turns the lock on.
 */
#include "interaction_editor/widgets/InputRows.h"

#include "engine/math/Math.h"
#include "engine/scene/App.h"

namespace Mokura::InteractionEditor {

// --- Items

void InputItem::SetContentType(ContentType type) {
  InputField->SetContentType(type);
  if (type == ContentType::DecimalNumber)
    InputField->placeholder->text = "0";  // what an empty field counts as
}

void InputItem::SetEditable(bool isEditable) {
  InputField->readOnly = !isEditable;
  if (canvasGroup) canvasGroup->alpha = isEditable ? 1 : 0.3f;
}

namespace {

void SetOrHide(Engine::Label& label, const std::string& text) {
  label.text = text;
  label.Owner().SetActive(!text.empty());
}

}  // namespace

void InlineLabelInputItem::SetLabelValue(const std::string& text) { SetOrHide(*label, text); }
void InlineLabelInputItem::SetUnitValue(const std::string& text) { SetOrHide(*unit, text); }

namespace Widgets {

// --- Rows

void InputRow::OnComponentCreated() {
  inputItemTemplate->Owner().SetActive(false);
  SetUniformable(false);
  SetUniformInput(isUniformInput_);
  lockButton->Clicked.Subscribe(*this, [this] {
    // Listeners hear of the new state before the values are copied. SetUniformInput itself copies
    // nothing, so a call from code leaves the texts as they are.
    SetUniformInput(!isUniformInput_);
    Ref<InputRow> self(this);  // a listener may destroy it
    onUniformInputToggled.Raise(isUniformInput_);
    if (self) FollowDefault();
  });
}

void InputRow::SetLabel(const std::string& text) { SetOrHide(*label, text); }

InputItem& InputRow::CreateInputItem(const std::string& text) {
  SceneObject& object = Instantiate(inputItemTemplate->Owner(), inputItemTemplate->Owner().Parent());
  object.SetActive(true);
  auto& item = *object.GetComponent<InputItem>();
  SetUp(item, text);
  inputItems_->push_back(item);
  // The second item moves the body out of the caption's line to the row's own object; later items
  // find it there.
  if (GetInputCount() == 2 && body) body->Owner().SetParent(&Owner(), false);
  if (!*defaultUniformInput_) SetUniformInput(item);
  // Every item is listened to, and the leader is compared at the time of the change, so it can be
  // replaced later. Changes of followers end here, which keeps the copying from going round.
  item.InputField->ValueChanged.Subscribe(*this, [this, self = Ref(item)](auto&) {
    if (self == *defaultUniformInput_) FollowDefault();
  });
  return item;
}

void InputRow::SetUniformInput(bool isUniform) {
  isUniformInput_ = isUniform;
  lockImage->Owner().SetActive(isUniform);
  unlockImage->Owner().SetActive(!isUniform);
  for (auto& item : *inputItems_) {
    if (item != *defaultUniformInput_) item->SetEditable(!isUniform);
  }
}

void InputRow::FollowDefault() {
  if (!isUniformInput_ || !*defaultUniformInput_) return;
  const std::string value = (*defaultUniformInput_)->GetInputValue();
  for (auto& item : *inputItems_) {
    if (item != *defaultUniformInput_) item->SetInputValue(value);
  }
}

}  // namespace Widgets

}  // namespace Mokura::InteractionEditor
