// How the interaction panel keeps the project's script files.
#include <algorithm>
#include <filesystem>

#include "core/project/ComponentMetaData.h"
#include "core/project/PlacedObject.h"
#include "interaction_editor/actions/DropdownLabelHelper.h"
#include "interaction_editor/markup/MainScriptParser.h"
#include "interaction_editor/panel/InteractionMenuController.h"

namespace Mokura::InteractionEditor {

// Older projects have scripts without an extension; they get one.
InteractionMenuController::ScriptFilePtr InteractionMenuController::FindScript(const ProjectScene& project,
                                                                               const std::string& fileName) {
  if (auto script = InteractionVisualParser::FindScript(project, fileName)) return script;
  // For __S_Global.lua this second search looks for __S_Global. A match takes on the full name, so
  // the next search finds it at once. The project is const here, but the script it points to is
  // changed all the same.
  auto script = InteractionVisualParser::FindScript(project, std::filesystem::path(fileName).stem());
  if (script) script->fileId = fileName;
  return script;
}

InteractionMenuController::ScriptFilePtr InteractionMenuController::AddScript(
    ProjectScene& project, const std::string& fileName, bool isGlobal, const std::string& targetSceneId) {
  // The script joins the project empty and then gets the text of a module without triggers. Its
  // model is added to the parser before the calls that refer to it by name.
  auto script = std::make_shared<PmokLoader::ScriptFile>(fileName, "");
  project.Scripts.push_back(script);
  interVisualParser_->AddModel(fileName);
  interVisualParser_->Clear(fileName);
  interVisualParser_->ParseTriggersToModule(*script, isGlobal, targetSceneId);
  return script;
}

void InteractionMenuController::CreateGlobalScript(ProjectScene& project) {
  if (!FindScript(project, globalScript)) AddScript(project, globalScript, true, "");
}

void InteractionMenuController::CompileInitialScripts() {
  auto project = dataManager_->GetProjectScene();
  if (!project) return;
  // Comes first, so that even a project without scripts has a global one to stitch in.
  CreateGlobalScript(*project);
  MainScriptParser::ScriptFiles stitched;
  // The prefix decides what goes into the main script. Main.lua doesn't have it, so it is never
  // stitched into itself.
  std::ranges::copy_if(project->Scripts, std::back_inserter(stitched),
                       [](auto& script) { return script->fileId.starts_with("__S_"); });
  ScriptFilePtr main = FindScript(*project, "Main.lua");
  if (!main) {
    main = std::make_shared<PmokLoader::ScriptFile>("Main.lua", "");
    project->Scripts.push_back(main);
  }
  // The text is put together in a copy; the script itself changes only through Rewrite.
  std::string text = main->script;
  MainScriptParser::Create(text, stitched);
  InteractionVisualParser::Rewrite(*main, std::move(text));
}

void InteractionMenuController::ParseTriggersToScript(ProjectScene& project, const std::string& fileName,
                                                      bool isGlobal, bool createIfNotFound,
                                                      const std::string& targetSceneId) {
  ScriptFilePtr script = FindScript(project, fileName);
  if (!script && !createIfNotFound) return;
  if (!script) script = AddScript(project, fileName, isGlobal, targetSceneId);

  const std::string& fileId = script->fileId;
  // The file is read again, because the panel has only the types with labels. Triggers of other
  // types are taken from the file and all the rest from the panel, so what the panel no longer has
  // disappears from the file. The panel must therefore be showing this very file.
  interVisualParser_->Clear(fileId);
  interVisualParser_->ParseScriptToTriggers(*script);
  std::vector<InteractionTrigger> triggers;  // first those of types that have no widgets
  for (int i = 0; i < interVisualParser_->GetTriggersCount(fileId); ++i) {
    const InteractionTrigger& trigger = *interVisualParser_->GetTriggerAt(i, fileId);
    if (DropdownLabelHelper::TriggerViewLabels.TextOf(trigger.Trigger).empty()) triggers.push_back(trigger);
  }
  std::ranges::move(GetTriggerInspectors(), std::back_inserter(triggers));
  // The list holds copies, so the model can be emptied and filled again before the module's text
  // is written from it.
  interVisualParser_->Clear(fileId);
  interVisualParser_->AddTriggers(triggers, fileId);
  interVisualParser_->ParseTriggersToModule(*script, isGlobal, targetSceneId);
}

bool InteractionMenuController::IsShownStillThere() const {
  // A scene or an object that was deleted after the load mustn't get its file back through a late
  // save.
  if (!dataManager_->GetSceneByFileId(shown_.sceneId)) return false;
  if (shown_.scope != TargetFileScope::SelectedObjectScript) return true;
  // Several components can have the uid; it is enough that one of them is placed in the shown
  // scene.
  for (auto* data : ComponentMetaData::WithUID(shown_.objectUid)) {
    auto* object = data->Owner().GetComponent<PlacedObject>();
    if (object && std::ranges::count(object->SceneOwnerFileIds, shown_.sceneId) > 0) return true;
  }
  return false;
}

bool InteractionMenuController::SaveChangedRows() {
  const bool isAnyChanged =
      std::ranges::any_of(triggerInspectors_, [](auto& widget) { return widget && widget->IsChanged(); });
  if (!isAnyChanged || !IsShownStillThere()) return false;
  const bool isScene = shown_.scope == TargetFileScope::SceneScript;
  // The file is created if this is its first save. Only a scene's script is given a scene id; the
  // other scopes pass an empty one.
  ParseTriggersToScript(*dataManager_->GetProjectScene(), shown_.fileName,
                        shown_.scope == TargetFileScope::GlobalScript, true, isScene ? shown_.sceneId : "");
  MarkRowsSaved();
  return true;
}

void InteractionMenuController::MarkRowsSaved() {
  for (auto& widget : triggerInspectors_) {
    if (widget && widget->IsChanged()) widget->MarkSaved();
  }
}

// Rows of the scripts that have gone aren't written into the new ones.
void InteractionMenuController::OnScriptsImported() {
  // Must come before the rest: ParseAndLoadTriggers calls SaveChangedRows, which would write rows
  // that still count as changed.
  MarkRowsSaved();
  Refresh();
  if (auto project = dataManager_->GetProjectScene()) ParseAndLoadTriggers(project->ProjectId);
}

void InteractionMenuController::SaveAll() {
  scriptToggleGroup->Save();
  MarkRowsSaved();
  // Compiling comes last, since the main script is put together from the files as they stand at
  // that moment.
  CompileInitialScripts();
}

void InteractionMenuController::CompileSoon() {
  // Calls in the same frame, for instance from OnClose and then Clear, fall together. The waiting
  // routine reads the scripts only at the end of the frame, so it takes in the later changes too.
  if (!compiling_.IsRunning()) compiling_ = StartRoutine(IECompile());
}

Routine InteractionMenuController::IECompile() {
  co_await EndOfFrame();
  CompileInitialScripts();
}

void InteractionMenuController::ParseAndLoadTriggers(const std::string& projectId) {
  // The order matters: changed rows go into their file, the files into the main script, and only
  // then is the program loaded.
  SaveChangedRows();
  CompileInitialScripts();
  LoadProgram(projectId);
}

void InteractionMenuController::LoadProgram(const std::string& projectId) {
  interMachine_->LoadProgram(projectId);
}

}  // namespace Mokura::InteractionEditor
