/*
 * Switches the interaction panel between the scripts of three scopes and has edits written back. A
 * tab that turns on stores its scope in the group and calls Show, which works out the script name,
 * has the controller load it and raises OnScriptExist. Without a current scene, or without a
 * single selected object where one is needed, the controller is cleared and OnScriptNotExist is
 * raised instead. Save works on the name and scope that are set at that moment, so both must still
 * belong to what the controller holds.
 */
#include "interaction_editor/panel/ScriptToggleGroup.h"

#include "core/project/ComponentMetaData.h"
#include "engine/ui/ScrollView.h"
#include "interaction_editor/markup/InteractionVisualParser.h"
#include "interaction_editor/panel/InteractionMenuController.h"

namespace Mokura::InteractionEditor {

using enum TargetFileScope;

void ScriptToggleGroup::Save() {
  auto project = dataManager_->GetProjectScene();
  auto scene = project ? project->CurrentScene() : nullptr;
  if (!scene) return;
  // The scene's file id goes along for a scene script alone; for the two other scopes the argument
  // is an empty string.
  const bool isScene = CurrentTargetFileScope == SceneScript;
  interactionMenuController->ParseTriggersToScript(*project, CurrentEditingScriptFileName,
                                                   CurrentTargetFileScope == GlobalScript, true,
                                                   isScene ? scene->SceneInfo->fileId : "");
}

void ScriptToggleGroup::Show() {
  switch (CurrentTargetFileScope) {
    case GlobalScript:
      return ShowGlobalScript();
    case SceneScript:
      return ShowSelectedSceneScript();
    case SelectedObjectScript:
      return ShowSelectedObjectScript();
  }
}

void ScriptToggleGroup::Clear() {
  interactionMenuController->Clear();
  OnScriptNotExist.Raise();
}

const ComponentMetaData* ScriptToggleGroup::GetSingleObject() const {
  SceneObject* anchor = creationManager_->AnchorObject();
  // An anchor with an empty list beside it means one object. As soon as the list holds something,
  // several are selected and there is no single script to show.
  bool isSingle = anchor && creationManager_->MSelectManager.GetSelectedObjects().empty();
  return isSingle ? anchor->GetComponent<ComponentMetaData>() : nullptr;
}

void ScriptToggleGroup::ShowSelectedObjectScript() {
  auto project = dataManager_->GetProjectScene();
  auto scene = project ? project->CurrentScene() : nullptr;
  const ComponentMetaData* data = GetSingleObject();
  // Both are checked before the name changes, since the uid and the scene's file id are read right
  // below.
  if (!scene || !data) return Clear();
  CurrentEditingScriptFileName = InteractionVisualParser::GetScriptName(data->metaData.uid);
  interactionMenuController->TryLoadScriptAndLoadToTriggers(
      CurrentEditingScriptFileName, scene->SceneInfo->fileId, data, SelectedObjectScript);
  OnScriptExist.Raise();
}

void ScriptToggleGroup::ShowSelectedSceneScript() {
  auto project = dataManager_->GetProjectScene();
  auto scene = project ? project->CurrentScene() : nullptr;
  if (!scene) return Clear();
  const std::string& fileId = scene->SceneInfo->fileId;
  CurrentEditingScriptFileName = InteractionVisualParser::GetScriptName(fileId);
  interactionMenuController->TryLoadScriptAndLoadToTriggers(CurrentEditingScriptFileName, fileId, nullptr,
                                                            SceneScript);
  OnScriptExist.Raise();
}

void ScriptToggleGroup::ShowGlobalScript() {
  auto project = dataManager_->GetProjectScene();
  auto scene = project ? project->CurrentScene() : nullptr;
  if (!scene) return Clear();
  CurrentEditingScriptFileName = InteractionMenuController::globalScript;
  interactionMenuController->TryLoadScriptAndLoadToTriggers(CurrentEditingScriptFileName,
                                                            scene->SceneInfo->fileId, nullptr, GlobalScript);
  OnScriptExist.Raise();
}

void ScriptToggle::OnFirstFrame() {
  auto& toggle = *GetComponent<Toggle>();
  toggle.ValueChanged.Subscribe(*this, [this](bool isOn) { OnToggled(isOn); });
  // The subscription reports changes only, so a tab that is on from the start has to be applied by
  // hand.
  OnToggled(toggle.IsOn());
}

void ScriptToggle::OnToggled(bool value) {
  // The tab that turns off reports as well. Without this return it would put its own scope back.
  if (!value) return;
  // Show chooses by this field, so it has to be set first.
  scriptToggleGroup->CurrentTargetFileScope = fileScopeType;
  scriptToggleGroup->Show();
  auto& list = scriptToggleGroup->interactionMenuController->inspectorWidgetLibrary;
  // The list is looked up through its parents and may stand outside a ScrollView; then nothing is
  // scrolled.
  if (auto* view = list->Owner().GetComponentInParent<ScrollView>()) view->SetVerticalPosition(1);
}

}  // namespace Mokura::InteractionEditor
