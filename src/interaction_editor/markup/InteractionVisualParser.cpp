/*
 * Translates between the Lua text of scripts and the triggers the editor shows, kept in
 * scriptModels_ by file id. Reading appends to a model; writing lets each trigger parser change a
 * copy of the text, which Rewrite then accepts or refuses as a whole. The event handlers take an
 * object's triggers and script away when it is deleted and keep them in deleted_, by uid and
 * scene, so that adding the object again can bring them back.
 */
#include "interaction_editor/markup/InteractionVisualParser.h"

#include <strings.h>

#include <algorithm>
#include <iterator>

#include "core/events/EventManager.h"
#include "core/project/ComponentMetaData.h"
#include "engine/base/Logger.h"
#include "engine/scripting/LuaSyntax.h"
#include "interaction_editor/markup/IMConfig.h"
#include "interaction_editor/markup/SceneModuleParser.h"
#include "scene_objects/instances/CreationInstance.h"
#include "ui/popups/WidgetProxy.h"

namespace Mokura::InteractionEditor {

void InteractionVisualParser::OnFirstFrame() {
  Listen(*this, &InteractionVisualParser::OnObjectMarkedDeleted);
  Listen(*this, &InteractionVisualParser::OnDeleteObject);
  Listen(*this, &InteractionVisualParser::OnObjectAdded);
}

// For a module name "M" this is "__S_M.lua".
std::string InteractionVisualParser::GetScriptName(const std::string& objectUid) {
  return "__S_" + SceneModuleParser::GetModuleName(objectUid) + ".lua";
}

std::shared_ptr<PmokLoader::ScriptFile> InteractionVisualParser::FindScript(
    const SceneProjectDataManager::ProjectScene& project, const std::string& fileId) {
  // Ignores case, unlike FindModel, which compares ids exactly.
  auto found = std::ranges::find_if(
      project.Scripts, [&](auto& script) { return strcasecmp(script->fileId.c_str(), fileId.c_str()) == 0; });
  return found == project.Scripts.end() ? nullptr : *found;
}

// --- Text

void InteractionVisualParser::Rewrite(ScriptFile& script, std::string text) {
  if (text == script.script) return;
  Result<void> syntax = CheckLuaSyntax(text);
  // Refuses only a change from valid to invalid Lua. A script that was already broken takes any
  // text, as there is no working state to lose.
  if (syntax || !CheckLuaSyntax(script.script)) {
    script.script = std::move(text);
    return;
  }
  Logger::Error("The new text of " + script.fileId + " is no script: " + syntax.Error());
  WidgetProxy::Root().ShowNotice("The script \"" + script.fileId +
                                 "\" is written in a way that can't be changed here. It stays as it was.");
}

void InteractionVisualParser::ParseScriptToTriggers(const ScriptFile& sourceScript) {
  // Must come first, as the result of FindModel below is used without a check. Triggers are
  // appended: calling this twice without Clear doubles them.
  AddModel(sourceScript.fileId);
  const std::string& text = sourceScript.script;
  const std::string table = SceneModuleParser::FindTable(text, sourceScript.fileId);
  auto& triggers = FindModel(sourceScript.fileId)->Triggers;
  for (auto& parser : IMConfig::TriggerParsers()) parser->ToTriggers(text, table, triggers);
}

void InteractionVisualParser::ParseTriggersToScript(const std::string& table, ScriptFile& targetScript) {
  const ScriptModel* model = FindModel(targetScript.fileId);
  if (!model) return Logger::Error("Can't find ScriptModel with id " + targetScript.fileId);
  std::string text = targetScript.script;
  // Each parser works on the text that the one before it left, so the syntax is checked only once,
  // after the last.
  for (auto& parser : IMConfig::TriggerParsers())
    parser->ParseTriggersToFunction(text, table, model->Triggers);
  Rewrite(targetScript, std::move(text));
}

void InteractionVisualParser::ParseTriggersToModule(ScriptFile& targetScript, bool isGlobal,
                                                    const std::string& targetSceneId) {
  // Works on a copy, since adding the wrapper alone is no reason to touch a user's script.
  ScriptFile changed = targetScript;
  SceneModuleParser::AddWrapper(changed.script, changed.fileId, isGlobal, targetSceneId);
  const std::string before = changed.script;
  ParseTriggersToScript(SceneModuleParser::FindTable(before, changed.fileId), changed);
  // Compared with the text after wrapping: a script that has content but gets no change from its
  // triggers stays without the wrapper, while an empty one receives it in any case.
  if (changed.script != before || targetScript.script.empty())
    Rewrite(targetScript, std::move(changed.script));
}

// Needs an open project. It works on the texts with triggers of its own and leaves scriptModels_
// as it is.
void InteractionVisualParser::RenameScene(const std::string& from, const std::string& to) {
  for (auto& script : dataManager_->GetProjectScene()->Scripts) {
    std::string text = script->script;
    const std::string table = SceneModuleParser::FindTable(text, script->fileId);
    for (auto& parser : IMConfig::TriggerParsers()) {
      // A fresh list for each parser, so that it writes back just the triggers it has read itself.
      std::vector<InteractionTrigger> triggers;
      parser->ToTriggers(text, table, triggers);
      for (InteractionTrigger& trigger : triggers) {
        for (InteractionAction& action : trigger.Actions) {
          const bool isMeant = action.Action == ActionType::SwitchScene &&
                               strcasecmp(action.GetParameter("sceneName").c_str(), from.c_str()) == 0;
          if (isMeant) action.AddParameter("sceneName", to);
        }
      }
      parser->ParseTriggersToFunction(text, table, triggers);
    }
    Rewrite(*script, std::move(text));
  }
}

// --- Triggers

ScriptModel* InteractionVisualParser::FindModel(const std::string& fileId) {
  auto found = std::ranges::find(scriptModels_, fileId, &ScriptModel::FileId);
  return found == scriptModels_.end() ? nullptr : &*found;
}

const ScriptModel* InteractionVisualParser::FindModel(const std::string& fileId) const {
  // The cast is harmless, as the other overload changes nothing and the result is const again.
  return const_cast<InteractionVisualParser*>(this)->FindModel(fileId);
}

void InteractionVisualParser::AddModel(const std::string& fileId) {
  // Growing the vector may move the models, so pointers from FindModel and references to Triggers
  // don't outlast this call.
  if (!FindModel(fileId)) scriptModels_.push_back({fileId, {}});
}

void InteractionVisualParser::AddTriggers(const std::vector<InteractionTrigger>& triggers,
                                          const std::string& fileId) {
  if (auto* model = FindModel(fileId)) std::ranges::copy(triggers, std::back_inserter(model->Triggers));
}

void InteractionVisualParser::Clear(const std::string& fileId) {
  if (auto* model = FindModel(fileId)) model->Triggers.clear();
}

int InteractionVisualParser::GetTriggersCount(const std::string& fileId) const {
  auto* model = FindModel(fileId);
  return model ? static_cast<int>(model->Triggers.size()) : 0;
}

const InteractionTrigger* InteractionVisualParser::GetTriggerAt(int index, const std::string& fileId) const {
  // The count is 0 for an unknown file, so FindModel is reached only when there is a model. The
  // pointer holds until the triggers change.
  return index >= 0 && index < GetTriggersCount(fileId) ? &FindModel(fileId)->Triggers[index] : nullptr;
}

// --- Deleted objects

std::shared_ptr<PmokLoader::ScriptFile> InteractionVisualParser::FindScript(const std::string& fileId) const {
  auto project = dataManager_->GetProjectScene();
  return project ? FindScript(*project, fileId) : nullptr;
}

void InteractionVisualParser::ReadAnew(const ScriptFile& script) {
  Clear(script.fileId);
  ParseScriptToTriggers(script);
}

// From one scene. The object's script stays as long as another scene has the object.
void InteractionVisualParser::OnObjectMarkedDeleted(const BuildModeEvents::ObjectMarkedDeletedEvent& event) {
  auto* data = event.Target->GetComponent<ComponentMetaData>();
  if (!data) return;
  const std::string uid = data->metaData.uid;
  auto script = FindScript(GetScriptName(uid));
  if (!script || !FindModel(script->fileId)) return;
  // Brings the model up to the current text first; otherwise writing it back could undo changes
  // made to the script since it was last read.
  ReadAnew(*script);
  auto& triggers = FindModel(script->fileId)->Triggers;
  // Moves the triggers of this object in this scene to the end. Being stable, it keeps the order
  // of those that stay and of those that go.
  auto gone = std::stable_partition(triggers.begin(), triggers.end(), [&](auto& trigger) {
    return trigger.TriggeringSceneId != event.SceneFileId || trigger.TriggeringObjectId != uid;
  });
  if (gone == triggers.end()) return;
  Removed& removed = deleted_[uid].scenes[event.SceneFileId];
  // Copied before the erase below. The text before the change is kept too, because it also holds
  // the places of the triggers.
  removed = {.before = script->script, .triggers = {gone, triggers.end()}};
  triggers.erase(gone, triggers.end());
  ParseTriggersToScript(SceneModuleParser::FindTable(script->script, script->fileId), *script);
  // Taken after writing, so that OnObjectAdded can tell whether anyone has changed the script in
  // the meantime.
  removed.after = script->script;
}

void InteractionVisualParser::OnDeleteObject(const BuildModeEvents::DeleteObjectEvent& event) {
  auto* data = event.Target->GetSceneObject().GetComponent<ComponentMetaData>();
  auto project = dataManager_->GetProjectScene();
  if (!data || !project) return;
  const std::string uid = data->metaData.uid, name = GetScriptName(uid);
  for (auto* other : ComponentMetaData::WithUID(uid)) {  // undoing may have made it again already
    auto* object = other->Owner().GetComponent<PlacedObject>();
    // Another object with this uid is still in a scene, so model and script are left alone.
    if (object && object != event.Target && !object->SceneOwnerFileIds.empty()) return;
  }
  std::erase_if(scriptModels_, [&](auto& model) { return model.FileId == name; });
  auto script = std::ranges::find(project->Scripts, name, &ScriptFile::fileId);
  if (script == project->Scripts.end()) return;
  // Shares ownership of the script, which thereby survives its removal from the project.
  deleted_[uid].script = *script;
  project->Scripts.erase(script);
}

void InteractionVisualParser::OnObjectAdded(const BuildModeEvents::AddCreationToSceneEvent& event) {
  if (deleted_.empty()) return;
  auto* data = event.Creation->GetSceneObject().GetComponent<ComponentMetaData>();
  auto found = data ? deleted_.find(data->metaData.uid) : deleted_.end();
  if (found == deleted_.end()) return;
  Deleted& deleted = found->second;

  auto script = FindScript(GetScriptName(found->first));
  if (!script && deleted.script) {
    script = deleted.script;
    dataManager_->GetProjectScene()->Scripts.push_back(script);
  }
  // Cleared even when the project already had a script, as that one takes precedence.
  deleted.script = nullptr;
  // extract takes the record of this scene out of the map, so it can be used only once. Records of
  // other scenes wait for their own event.
  if (auto removed = deleted.scenes.extract(event.SceneFileId); script && removed) {
    auto& [before, after, triggers] = removed.mapped();
    // Say that deletion from scene A turned text 0 into 1, and from B 1 into 2. Adding to B finds
    // 2 and restores 1, then A finds 1 and restores 0. With A first, 2 isn't 1, so its triggers
    // are appended instead.
    const bool isUnchanged = script->script == after;
    if (isUnchanged) script->script = before;  // each comes back to its place
    // Has to precede AddTriggers, because it clears the model.
    ReadAnew(*script);
    if (!isUnchanged) {
      AddTriggers(triggers, script->fileId);
      ParseTriggersToModule(*script, false, "");
    }
  }
  // Ends the life of deleted and found, so nothing may use them after this.
  if (deleted.scenes.empty()) deleted_.erase(found);
}

}  // namespace Mokura::InteractionEditor
