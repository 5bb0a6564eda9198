#pragma once
#include "editor/CreationManager.h"
#include "engine/ui/Toggle.h"

namespace Mokura::InteractionEditor {

class InteractionMenuController;

// Whose interactions the panel shows.
enum class TargetFileScope : int32_t { GlobalScript, SceneScript, SelectedObjectScript };

// Says which script file the panel edits, and has it written.
class ScriptToggleGroup final : public Component {
 public:
  std::string CurrentEditingScriptFileName;
  TargetFileScope CurrentTargetFileScope = TargetFileScope::SelectedObjectScript;
  Wired<InteractionMenuController> interactionMenuController{"interactionMenuController"};
  Signal<> OnScriptExist, OnScriptNotExist;  // the panel has something to show, or not

  void Construct(SceneProjectDataManager& dataManager, Editor::CreationManager& creationManager) {
    dataManager_ = dataManager;
    creationManager_ = creationManager;
  }

  void Save();
  void Show();  // the file of the present scope
  void ShowSelectedObjectScript();
  void ShowSelectedSceneScript();
  void ShowGlobalScript();
  const ComponentMetaData* GetSingleObject() const;  // null: none is selected, or several are

 private:
  void Clear();

  Ref<SceneProjectDataManager> dataManager_;
  Ref<Editor::CreationManager> creationManager_;
};

// The tab of one scope.
class ScriptToggle final : public Component {
 public:
  TargetFileScope fileScopeType = TargetFileScope::GlobalScript;
  Wired<ScriptToggleGroup> scriptToggleGroup{"scriptToggleGroup"};

  void OnToggled(bool value);

  void OnFirstFrame() override;
};

}  // namespace Mokura::InteractionEditor
