#pragma once
#include <deque>
#include <string>
#include <vector>

#include "engine/ui/Dropdown.h"
#include "interaction_editor/panel/ActionButton.h"
#include "interaction_editor/widgets/ObjectTapPicker.h"

namespace Mokura::InteractionEditor::Widgets {

// Edits one trigger: which object, and what happens then. Its owner answers the signals; it knows no scripts.
class TriggerWidget final : public BaseUI {
 public:
  static constexpr float addActionHeight = 25, heightOfActionType = 21.55f;

  Wired<Engine::Dropdown> TriggerTypeDropdown{"TriggerTypeDropdown"};
  Wired<Button> deleteButton{"deleteButton"}, contextButton{"contextButton"};
  Wired<UIRect> boundary{"boundary"};  // of the menu that the context button opens

  Wired<UIRect> triggerTargetContainer{"triggerTargetContainer"};
  Wired<TextInput> TriggeringObjectId{"TriggeringObjectId"};          // the object's uid
  Wired<Engine::Label> triggeringObjectName{"triggeringObjectName"};  // follows it
  Wired<Button> selectTargetButton{"selectTargetButton"};
  Wired<ObjectTapPicker> picker{"picker"};

  Wired<UIRect> actionButtonsContainer{"actionButtonsContainer"};  // the rows
  Wired<ActionButton> actionButtonTemplate{"actionButtonTemplate"};
  Wired<UIRect> addActionsContainer{"addActionsContainer"};  // below them
  Wired<Button> addActionButton{"addActionButton"}, closeAddActionButton{"closeAddActionButton"};
  Wired<UIRect> addActionButtonsContainer{"addActionButtonsContainer"};
  Wired<Button> newActionTypeButtonTemplate{"newActionTypeButtonTemplate"};

  std::string TriggeringSceneId;  // the project scene's file id; empty: in every scene
  std::string Written;            // see InteractionTrigger
  Signal<> OnPaste, OnCopy, OnSave;
  Signal<> OnDelete;  // by the user; it has gone already

  void Initialize(ComponentTracker& componentTracker, SceneProjectDataManager& dataManager);
  void SetTriggerType(TriggerType triggerType);  // one that isn't offered changes nothing
  TriggerType GetTriggerType() const;
  void SetTriggeringObject(const std::string& uid);  // quietly
  void SetVisible(bool isVisible) { Owner().SetActive(isVisible); }
  void SetTriggerTargetContainerVisible(bool isVisible);

  // A new row, neither folded nor opened. With a uid it aims at that object.
  ActionButton& CreateAction(ActionType actionType, const std::string& targetUid = "");
  // Rows take time to make. Until then these count as actions all the same.
  void AddActions(const std::vector<InteractionAction>& actions);
  bool CreateNextAction();  // a folded row for the first of them; false when there is none left
  std::vector<InteractionAction> GetActions() const;
  InteractionTrigger GetTrigger() const;
  void MarkSaved() { saved_ = GetTrigger(); }
  bool IsChanged() const { return saved_->has_value() && GetTrigger() != **saved_; }  // since then

  void CopyButton_OnClick() { OnCopy.Raise(); }
  void PasteButton_OnClick() { OnPaste.Raise(); }

  void OnComponentCreated() override;

 private:
  void TriggerTypeDropdown_OnValueChanged();
  void ChangeTriggeringObject(const std::string& uid);  // by the user
  void ShowActionTypes(bool isShown);
  void AddActionTypes();
  void ShowContextMenu();
  void DeleteButton();
  void Delete();

  bool isTriggerTargetContainerVisible = true;
  PerLife<std::string> triggeringObject_;
  PerLife<bool> hasActionTypes_;
  PerLife<std::deque<InteractionAction>> comingActions_;
  PerLife<std::optional<InteractionTrigger>> saved_;  // none until all its rows are there
  Ref<SceneProjectDataManager> dataManager;
  Ref<ComponentTracker> componentTracker;
};

}  // namespace Mokura::InteractionEditor::Widgets
