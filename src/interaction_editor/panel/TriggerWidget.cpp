/*
 * Builds and edits the view of one trigger: its type, its object and the rows of its actions.
 * Changes by the user end in OnSave, while the setters for code only update the view. Actions that
 * come from a script wait in a queue, and CreateNextAction turns them into rows one call at a
 * time; GetActions joins rows and queue, so a trigger read halfway is still complete. Initialize
 * has to come before any object is set or row is made, because both use the tracker it stores.
 */
#include "interaction_editor/panel/TriggerWidget.h"

#include "core/utilities/MokuraColor.h"
#include "engine/base/Logger.h"
#include "engine/scene/App.h"
#include "engine/text/RichText.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Theme.h"
#include "interaction_editor/actions/DropdownLabelHelper.h"
#include "interaction_editor/markup/IMConfig.h"
#include "interaction_editor/widgets/ContextMenu.h"
#include "ui/popups/WidgetProxy.h"

namespace Mokura::InteractionEditor::Widgets {

void TriggerWidget::Initialize(ComponentTracker& tracker, SceneProjectDataManager& model) {
  componentTracker = tracker;
  dataManager = model;
}

void TriggerWidget::OnComponentCreated() {
  auto& types = *TriggerTypeDropdown;
  types.ClearOptions();
  // The options carry nothing but their text, so the type of an option is found again by looking
  // its label up in the same table.
  for (auto& [type, text] : DropdownLabelHelper::TriggerViewLabels) types.AddOptions({text});
  types.ValueChanged.Subscribe(*this, [this](int) { TriggerTypeDropdown_OnValueChanged(); });
  // Run once by hand, so that the target container fits the option selected at the start.
  TriggerTypeDropdown_OnValueChanged();

  selectTargetButton->Clicked.Subscribe(*this, [this] { picker->Toggle(); });
  picker->OnPickingChanged.Subscribe(*this, [this](bool isPicking) {
    selectTargetButton->GetComponent<RoundedRect>()->color =
        isPicking ? Lerp(CurrentTheme().panel, CurrentTheme().accent, 0.35f) : CurrentTheme().panel;
  });
  picker->OnPicked.Subscribe(*this,
                             [this](ComponentMetaData& data) { ChangeTriggeringObject(data.metaData.uid); });
  TriggeringObjectId->EndEdit.Subscribe(*this, [this](const std::string& uid) {
    // Leaving the field without a change must not save. The last uid set is kept apart from the
    // text for this comparison.
    if (uid != *triggeringObject_) ChangeTriggeringObject(uid);
  });
  contextButton->Clicked.Subscribe(*this, [this] { ShowContextMenu(); });
  deleteButton->Clicked.Subscribe(*this, [this] { DeleteButton(); });
  addActionButton->Clicked.Subscribe(*this, [this] {
    // The list of types is opened first, so that the scrolling below aims at the container with
    // its open height asked for.
    ShowActionTypes(true);
    if (auto* list = Owner().GetComponentInParent<ScrollView>())
      list->ScrollTo(*addActionsContainer, ActionButton::neighbourhood);
  });
  closeAddActionButton->Clicked.Subscribe(*this, [this] { ShowActionTypes(false); });
  ShowActionTypes(false);
}

// --- Type and object

void TriggerWidget::SetTriggerType(TriggerType triggerType) {
  // Counts along with the options, as the dropdown is set by position: if the wanted label is the
  // third, index is 2 when it matches. A text missing from the table counts as None.
  int index = 0;
  for (auto& option : TriggerTypeDropdown->options) {
    auto type = DropdownLabelHelper::TriggerViewLabels.ValueOf(option.text).value_or(TriggerType::None);
    if (type == triggerType) return TriggerTypeDropdown->SetValue(index);
    ++index;
  }
}

TriggerType TriggerWidget::GetTriggerType() const {
  const std::string text = TriggerTypeDropdown->SelectedText();
  if (auto type = DropdownLabelHelper::TriggerViewLabels.ValueOf(text)) return *type;
  Logger::Warning("Can't find trigger type " + text + "! Default callback to OnStart");
  return TriggerType::OnStart;
}

void TriggerWidget::TriggerTypeDropdown_OnValueChanged() {
  auto type = DropdownLabelHelper::TriggerViewLabels.ValueOf(TriggerTypeDropdown->SelectedText());
  if (!type) return;
  // Two conditions have to hold: the owner allows a target at all, and this type takes one. A
  // change of type therefore can't bring back a container that the owner has hidden.
  triggerTargetContainer->Owner().SetActive(isTriggerTargetContainerVisible &&
                                            IMConfig::TriggerHasInput(*type));
}

void TriggerWidget::SetTriggerTargetContainerVisible(bool isVisible) {
  triggerTargetContainer->Owner().SetActive(isVisible);
  // Kept for later changes of type, which decide about the container anew.
  isTriggerTargetContainerVisible = isVisible;
}

void TriggerWidget::SetTriggeringObject(const std::string& uid) {
  triggeringObject_ = uid;
  // Set quietly, so that loading a trigger isn't taken for an edit by the user.
  TriggeringObjectId->SetTextQuietly(uid);
  // A uid without an object stays in the field and in the trigger; just the name beside it is
  // hidden.
  SceneObject* object = componentTracker->GetObjectByUID(uid);
  auto* data = object ? object->GetComponent<ComponentMetaData>() : nullptr;
  triggeringObjectName->text = data ? WithoutTags(data->metaData.aliasName.Get()) : "";
  triggeringObjectName->Owner().SetActive(data != nullptr);
}

void TriggerWidget::ChangeTriggeringObject(const std::string& uid) {
  SetTriggeringObject(uid);
  OnSave.Raise();
}

// --- Actions

ActionButton& TriggerWidget::CreateAction(ActionType actionType, const std::string& targetUid) {
  auto& row = Instantiate(*actionButtonTemplate, &actionButtonsContainer->Owner());
  row.Owner().SetActive(true);
  // The view of the action is tested right after this, so the type has to be set before the target
  // can be.
  row.SetActionType(*componentTracker, *dataManager, *TriggeringObjectId, actionType);
  if (*row.ActionView && !targetUid.empty()) (*row.ActionView)->SetTargetObjectByUID(targetUid);
  row.IsActive = true;
  row.OnDoneButtonClick.Subscribe(*this, [this] { OnSave.Raise(); });
  row.OnDeleteButtonClick.Subscribe(*this, [this] { OnSave.Raise(); });
  // New rows are added at the end of the container. Moving this block behind them keeps it below
  // the newest row.
  addActionsContainer->Owner().MoveToFront();
  return row;
}

void TriggerWidget::AddActions(const std::vector<InteractionAction>& actions) {
  comingActions_->insert(comingActions_->end(), actions.begin(), actions.end());
}

bool TriggerWidget::CreateNextAction() {
  if (comingActions_->empty()) return false;
  // A reference into the queue, so the entry may be removed only after the row has taken its data.
  const InteractionAction& action = comingActions_->front();
  ActionButton& row = CreateAction(action.Action);
  if (*row.ActionView) (*row.ActionView)->SetData(action);
  row.SetCollapsed(true);
  comingActions_->pop_front();
  return true;
}

std::vector<InteractionAction> TriggerWidget::GetActions() const {
  std::vector<InteractionAction> actions;
  for (SceneObject* child : actionButtonsContainer->Owner().Children()) {
    auto* row = child->GetComponent<ActionButton>();
    // Children that aren't rows, and rows that are switched off, don't count.
    if (!row || !*row->IsActive) continue;
    if (auto action = row->GetInteractionAction()) actions.push_back(std::move(*action));
  }
  // What still waits follows the rows made so far. With rows for A and B, and C and D in the
  // queue, the result is A, B, C, D, so saving during loading loses nothing.
  actions.insert(actions.end(), comingActions_->begin(), comingActions_->end());
  return actions;
}

InteractionTrigger TriggerWidget::GetTrigger() const {
  return {TriggeringObjectId->Text(), TriggeringSceneId, GetTriggerType(), GetActions(), Written};
}

// --- Commands

void TriggerWidget::ShowActionTypes(bool isShown) {
  // The buttons have to exist before their container is shown.
  if (isShown) AddActionTypes();
  addActionButtonsContainer->Owner().SetActive(isShown);
  closeAddActionButton->Owner().SetActive(isShown);
  addActionButton->Owner().SetActive(!isShown);
  // One height for each label and one more. Ten labels would ask for 11 * 21.55 = 237.05, against
  // 25 while closed.
  const float openHeight = (DropdownLabelHelper::ActionViewLabels.size() + 1) * heightOfActionType;
  addActionsContainer->Prefer({-1, isShown ? openHeight : addActionHeight});
}

void TriggerWidget::AddActionTypes() {
  // The buttons are made at the first opening and kept. Each later call finds the flag set and
  // returns, so none is made twice.
  if (std::exchange(*hasActionTypes_, true)) return;
  SceneObject& model = newActionTypeButtonTemplate->Owner();
  for (auto& [type, text] : DropdownLabelHelper::ActionViewLabels) {
    Button& button = Instantiate(*newActionTypeButtonTemplate, model.Parent());
    button.Owner().SetActive(true);
    button.Owner().GetComponentInChildren<Engine::Label>(true)->text = text;
    // The type is copied into the listener, because the loop is long over when the button is
    // clicked.
    button.Clicked.Subscribe(*this, [this, type = type] {
      ShowActionTypes(false);
      // A new action aims at the trigger's own object at first. If that field is empty, no target
      // is set.
      ActionButton& row = CreateAction(type, TriggeringObjectId->Text());
      row.SetCollapsed(false);
      row.ShowInList();
    });
  }
  // Hidden only after the copies are made; each of them is switched on by itself above.
  model.SetActive(false);
  closeAddActionButton->Owner().MoveToFront();
}

void TriggerWidget::ShowContextMenu() {
  auto entry = [this](const char* text, void (TriggerWidget::*action)()) {
    // The menu may still be open when the widget is gone. The reference is then empty and the
    // click does nothing.
    return ContextMenuButton{.Text = text, .OnClick = [self = Ref(*this), action] {
                               if (self) (self.Get()->*action)();
                             }};
  };
  ContextMenu::Show(
      {entry("Copy", &TriggerWidget::CopyButton_OnClick),
       entry("Paste", &TriggerWidget::PasteButton_OnClick)},
      {.Parent = contextButton->Frame(), .Boundary = boundary, .BackgroundColor = MokuraColor::deepBlue});
}

// Nothing brings its actions back.
void TriggerWidget::DeleteButton() {
  // A trigger with neither actions nor written text goes without a question. Actions still in the
  // queue count too, so a half loaded trigger isn't mistaken for an empty one.
  if (GetActions().empty() && Written.empty()) return Delete();
  // The popup may outlive the widget as well, hence the reference instead of a plain pointer.
  auto remove = [self = Ref(*this)] {
    if (self) self->Delete();
  };
  WidgetProxy::Root().ShowPopup("Delete this trigger and all that it does?",
                                {PopupButton("Delete", remove), PopupButton("Cancel")});
}

void TriggerWidget::Delete() {
  Destroy(Owner());
  OnDelete.Raise();
}

}  // namespace Mokura::InteractionEditor::Widgets
