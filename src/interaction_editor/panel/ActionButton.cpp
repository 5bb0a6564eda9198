/*
 * Runs the row of one action: it gets the view for the action's kind, lets it fill the fields,
 * asks it for the data and folds or unfolds what is shown. Without a view there is no data, and
 * folding changes only the row itself. Done and delete are passed on as signals.
 */
#include "interaction_editor/panel/ActionButton.h"

#include "engine/scene/App.h"
#include "engine/ui/ScrollView.h"
#include "interaction_editor/markup/IMConfig.h"

namespace Mokura::InteractionEditor::Widgets {

void ActionButton::OnComponentCreated() {
  deleteButton->Clicked.Subscribe(*this, [this] { DeleteButton_OnClick(); });
  editButton->Clicked.Subscribe(*this, [this] { EditButton_OnClick(); });
  doneButton->Clicked.Subscribe(*this, [this] { DoneButton_OnClick(); });
}

void ActionButton::SetActionType(ComponentTracker& componentTracker, SceneProjectDataManager& dataManager,
                                 TextInput& triggeringObjectId, ActionType actionType) {
  // The old view's widgets are cleared while that view still exists; the assignment below destroys
  // it.
  widgetLib->ClearWidgets();
  ActionView = IMConfig::GetActionView(actionType);
  if (!*ActionView) return;
  (*ActionView)->Initialize(componentTracker, dataManager, triggeringObjectId);
  (*ActionView)->CreateView(*widgetLib);
}

std::optional<InteractionAction> ActionButton::GetInteractionAction() const {
  if (!*ActionView) return std::nullopt;
  return (*ActionView)->GetData();
}

// The fields are hidden rather than cut off: what can't be seen costs no layout.
void ActionButton::SetCollapsed(bool isCollapsed) {
  bottomContainer->Owner().SetActive(!isCollapsed);
  editButton->Owner().SetActive(isCollapsed);
  Frame().Prefer({-1, isCollapsed ? foldedHeight : -1});
  if (!*ActionView) return;
  ActionLabel& header = (*ActionView)->Header();
  for (SceneObject* field : widgetLib->Owner().Children()) {
    // The header stays visible, being the line to which the row folds.
    if (field != &header.Owner()) field->SetActive(!isCollapsed);
  }
  header.SetTargetItemLabelVisible(isCollapsed && (*ActionView)->HasTarget());
}

void ActionButton::ShowInList() {
  auto* list = Owner().GetComponentInParent<ScrollView>();
  if (!list) return;
  list->ScrollTo(Frame(), neighbourhood);
  // The header comes last, so that of a row taller than the list the beginning ends up in sight.
  if (*ActionView) list->ScrollTo((*ActionView)->Header().Frame(), neighbourhood);
}

void ActionButton::EditButton_OnClick() {
  SetCollapsed(false);
  ShowInList();
}

void ActionButton::DoneButton_OnClick() {
  SetCollapsed(true);
  ShowInList();
  OnDoneButtonClick.Raise();
}

// Before anybody hears of it, it has gone from what is saved. The next row takes its place in the list.
void ActionButton::DeleteButton_OnClick() {
  ShowInList();
  IsActive = false;
  Owner().SetActive(false);
  // A listener may destroy this row. The reference is then empty, and the row isn't destroyed a
  // second time.
  Ref<ActionButton> self(this);
  OnDeleteButtonClick.Raise();
  if (self) Destroy(Owner());
}

}  // namespace Mokura::InteractionEditor::Widgets
