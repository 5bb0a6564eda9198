#pragma once
#include <memory>
#include <optional>

#include "engine/ui/Button.h"
#include "interaction_editor/actions/ActionView.h"

namespace Mokura::InteractionEditor::Widgets {

// A row of a trigger: one action, open for editing or folded to a line.
class ActionButton final : public UIComponent {
 public:
  static constexpr float foldedHeight = 35;
  static constexpr float neighbourhood = 40;  // that is seen, too, of what is brought into sight

  PerLife<std::unique_ptr<BaseActionView>> ActionView;  // none for ActionType::None
  Wired<Button> deleteButton{"deleteButton"}, doneButton{"doneButton"}, editButton{"editButton"};
  Wired<InspectorWidgetLibrary> widgetLib{"widgetLib"};  // the fields
  Wired<UIRect> bottomContainer{"bottomContainer"};      // the commands below them
  Signal<> OnDeleteButtonClick, OnDoneButtonClick;
  PerLife<bool> IsActive;  // else it doesn't count among the actions of its trigger

  // The field holds the uid of the object that has the trigger.
  void SetActionType(ComponentTracker& componentTracker, SceneProjectDataManager& dataManager,
                     TextInput& triggeringObjectId, ActionType actionType);
  std::optional<InteractionAction> GetInteractionAction() const;
  void SetCollapsed(bool isCollapsed);
  void ShowInList();  // scrolls there; to the beginning of a long row

  void OnComponentCreated() override;

 private:
  void DeleteButton_OnClick();
  void EditButton_OnClick();
  void DoneButton_OnClick();
};

}  // namespace Mokura::InteractionEditor::Widgets
