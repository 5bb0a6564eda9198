#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "core/events/BuildModeEvents.h"
#include "core/project/SceneProjectDataManager.h"
#include "interaction_editor/markup/TriggerModel.h"

namespace Mokura::InteractionEditor {

// The triggers of the scripts that the editor has opened, read from their text and written into it. They are
// what the interaction panel shows; only the text is kept with the project. Listens to the deletion of
// objects, whose own scripts go with them, and come back with them.
class InteractionVisualParser final : public Component {
 public:
  using ScriptFile = PmokLoader::ScriptFile;

  void Construct(SceneProjectDataManager& dataManager) { dataManager_ = dataManager; }

  static std::string GetScriptName(const std::string& objectUid);  // of an object's own script
  // In any case of letters; null when there is none.
  static std::shared_ptr<ScriptFile> FindScript(const SceneProjectDataManager::ProjectScene& project,
                                                const std::string& fileId);

  // Unless that would break a script which was sound: then it stays, and the user is told.
  static void Rewrite(ScriptFile& script, std::string text);

  // --- Text. Reading adds to the triggers known of that file: Clear() them first.
  void ParseScriptToTriggers(const ScriptFile& sourceScript);
  void ParseTriggersToScript(const std::string& table, ScriptFile& targetScript);
  // The same with the lines around the module, which it gets if it lacks them. Without other triggers than it
  // has, the script stays as it is.
  void ParseTriggersToModule(ScriptFile& targetScript, bool isGlobal, const std::string& targetSceneId);

  void RenameScene(const std::string& from, const std::string& to);  // in the actions that lead there

  // --- Triggers, by the script's file id. Files that weren't opened have none, and get none.
  void AddModel(const std::string& fileId);  // for a new script
  void AddTriggers(const std::vector<InteractionTrigger>& triggers, const std::string& fileId);
  void Clear(const std::string& fileId);
  int GetTriggersCount(const std::string& fileId) const;
  const InteractionTrigger* GetTriggerAt(int index, const std::string& fileId) const;  // null: there is none

  void OnFirstFrame() override;

 private:
  struct Removed {
    std::string before, after;  // the script's text
    std::vector<InteractionTrigger> triggers;
  };
  struct Deleted {
    std::shared_ptr<ScriptFile> script;
    std::map<std::string, Removed> scenes;  // by their file ids
  };

  ScriptModel* FindModel(const std::string& fileId);
  const ScriptModel* FindModel(const std::string& fileId) const;
  std::shared_ptr<ScriptFile> FindScript(const std::string& fileId) const;
  void ReadAnew(const ScriptFile& script);

  void OnObjectMarkedDeleted(const BuildModeEvents::ObjectMarkedDeletedEvent& event);
  void OnDeleteObject(const BuildModeEvents::DeleteObjectEvent& event);
  void OnObjectAdded(const BuildModeEvents::AddCreationToSceneEvent& event);

  Ref<SceneProjectDataManager> dataManager_;
  std::vector<ScriptModel> scriptModels_;
  std::map<std::string, Deleted> deleted_;  // what undoing brings back, by the object's uid
};

}  // namespace Mokura::InteractionEditor
