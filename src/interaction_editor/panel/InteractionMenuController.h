#pragma once
#include <chrono>
#include <deque>
#include <string>
#include <vector>

#include "core/events/MenuEvents.h"
#include "core/events/ProjectSceneEvents.h"
#include "core/events/SceneStripEvents.h"
#include "core/events/UIEvents.h"
#include "editor/CreationManager.h"
#include "interaction_editor/actions/InteractionDuplicator.h"
#include "interaction_editor/code/InteractionCodeDumper.h"
#include "interaction_editor/markup/InteractionVisualParser.h"
#include "interaction_editor/panel/ScriptToggleGroup.h"
#include "interaction_editor/panel/TriggerWidget.h"
#include "interactions/InteractionMachine.h"
#include "project/IInteractionCompiler.h"
#include "ui/menus/MenuController.h"
#include "ui/panels/UIPanel.h"

namespace Mokura::InteractionEditor {

// The interaction panel: the triggers of one script file, each in a widget. Whenever the user is done with
// something, all of them are written back into the file, and the project's main script is put together anew.
//
// Widgets are made over several frames. What none of them holds yet counts all the same.
class InteractionMenuController final : public MenuController, public IInteractionCompiler {
 public:
  using ProjectScene = SceneProjectDataManager::ProjectScene;
  using ScriptFilePtr = std::shared_ptr<PmokLoader::ScriptFile>;
  using Actions = std::vector<InteractionAction>;

  static constexpr const char* globalScript = "__S_Global.lua";
  static constexpr const char* sceneNameId = "SceneAliasName";  // of the widget that edits it

  Wired<UIPanel> panel{"panel"};
  Wired<InspectorWidgetLibrary> inspectorWidgetLibrary{"inspectorWidgetLibrary"};
  Wired<SceneObject> emptyInfoContainer{"emptyInfoContainer"};  // when there is no single object
  Wired<SceneObject> loadingContainer{"loadingContainer"};      // while widgets are being made
  Wired<Button> createTriggerButton{"createTriggerButton"};
  Wired<ScriptToggleGroup> scriptToggleGroup{"scriptToggleGroup"};
  Wired<Toggle> objectToggle{"objectToggle"};
  Wired<Toggle> sceneToggle{"sceneToggle"};  // its tab has the scene's name
  Wired<InteractionDuplicator> interactionDuplicator{"interactionDuplicator"};
  Wired<InteractionCodeDumper> codeDumper{"codeDumper"};

  void Constructor(InteractionVisualParser& interVisualParser, Interactions::InteractionMachine& interMachine,
                   SceneProjectDataManager& dataManager, Editor::CreationManager& creationManager,
                   ComponentTracker& componentTracker);

  // --- Widgets
  Widgets::TriggerWidget& CreateTriggerWidgetInspector();
  // Shows the triggers of a file; false when it doesn't exist yet. Saving makes it.
  bool TryLoadScriptAndLoadToTriggers(const std::string& scriptFileName, const std::string& targetSceneId,
                                      const ComponentMetaData* triggeringObject, TargetFileScope fileScope);
  std::vector<InteractionTrigger> GetTriggerInspectors() const;
  Actions GetInteractionActions(TriggerType type) const;
  void Clear();
  void OnCreateTriggerButton_Clicked();

  // --- Script files
  // Writes what the user has changed without being done with it. False when there is no such row: then
  // nothing is written.
  bool SaveChangedRows();
  void CompileInitialScripts();  // the project's own script, and the main script of all
  void CreateGlobalScript(ProjectScene& project);
  // The panel's triggers. Those that it doesn't show stay as they are.
  void ParseTriggersToScript(ProjectScene& project, const std::string& fileName, bool isGlobal,
                             bool createIfNotFound, const std::string& targetSceneId);
  void ParseAndLoadTriggers(const std::string& projectId) override;
  void LoadProgram(const std::string& projectId);

  void OnOpen(bool isImmediate) override;
  void OnClose(bool isImmediate) override;
  void OnBackPressed() override {}  // its panel hears the key itself, before the editor's menus do

  void OnComponentCreated() override;
  void OnFirstFrame() override;

 private:
  void AddHeader(const std::string& targetSceneId, const ComponentMetaData* object, TargetFileScope scope);
  void AddSceneName();
  void AddNavigationMode();
  void QueueTriggers(const PmokLoader::ScriptFile* script, const std::string& targetSceneId,
                     const ComponentMetaData* triggeringObject);
  std::string CurrentSceneId() const;

  Routine IECreateTriggers();
  Routine IECreateActions(Actions actions, Ref<Widgets::TriggerWidget> widget,
                          std::function<void()> onComplete);
  Subscription ShowLoading();
  bool HasTimeLeft();  // for making widgets in this frame

  static ScriptFilePtr FindScript(const ProjectScene& project, const std::string& fileName);
  ScriptFilePtr AddScript(ProjectScene& project, const std::string& fileName, bool isGlobal,
                          const std::string& targetSceneId);
  void SaveAll();
  void MarkRowsSaved();
  bool IsShownStillThere() const;
  void RenameScene(const SceneInfoDataPtr& scene, const std::string& name);
  void OnSceneRenamed(const SceneEditEvents::EditSceneAliasEvent& event);
  void OnScriptsImported();
  void CompileSoon();  // once, at the end of the frame
  Routine IECompile();

  void Refresh();  // shows the present scope anew; when it is closed, at its opening
  void OnCurrentSceneSet(const CurrentSceneSetEvent& event);
  void OnMenuOpened(const MenuEvents::MenuOpenEvent& event);
  void OnWidgetNotified(const WidgetEvents::NotifyWidgetEvent& event);

  Ref<InteractionVisualParser> interVisualParser_;
  Ref<Interactions::InteractionMachine> interMachine_;
  Ref<SceneProjectDataManager> dataManager_;
  Ref<Editor::CreationManager> creationManager_;
  Ref<ComponentTracker> componentTracker_;

  struct Shown {
    std::string fileName, sceneId, objectUid;
    TargetFileScope scope = TargetFileScope::SelectedObjectScript;
  };

  Shown shown_;  // where the rows come from
  std::vector<Ref<Widgets::TriggerWidget>> triggerInspectors_;
  std::deque<InteractionTrigger> comingTriggers_;  // wait for their widgets
  RoutineHandle creating_, compiling_;
  std::chrono::steady_clock::time_point workStart_;
  int64_t workFrame_ = -1;
  int loadingCount_ = 0;
  bool isOutdated_ = false;
};

}  // namespace Mokura::InteractionEditor
