/*
 * Fills the interaction panel from one script file and keeps the two in step as tabs, scenes and
 * selection change. A load goes through TryLoadScriptAndLoadToTriggers: it saves and clears the
 * former rows, queues the file's triggers in comingTriggers_, and starts a routine that turns the
 * queue into widgets within a time limit per frame. Until the queue is empty, the panel's state is
 * the widgets plus the queue, so code that needs all triggers has to go through
 * GetTriggerInspectors. Constructor must come before the first frame and before a load, since both
 * use the references it stores.
 */
#include "interaction_editor/panel/InteractionMenuController.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "core/events/EventManager.h"
#include "engine/scene/App.h"
#include "engine/text/RichText.h"
#include "interaction_editor/actions/DropdownLabelHelper.h"
#include "interaction_editor/widgets/IdentityBar.h"
#include "interaction_editor/widgets/SceneNavigationMode.h"
#include "interaction_editor/widgets/TextWidgets.h"
#include "ui/menus/MenuIds.h"
#include "ui/menus/MenuManager.h"

namespace Mokura::InteractionEditor {

using Widgets::TriggerWidget;
using enum TargetFileScope;

void InteractionMenuController::Constructor(InteractionVisualParser& interVisualParser,
                                            Interactions::InteractionMachine& interMachine,
                                            SceneProjectDataManager& dataManager,
                                            Editor::CreationManager& creationManager,
                                            ComponentTracker& componentTracker) {
  interVisualParser_ = interVisualParser;
  interMachine_ = interMachine;
  dataManager_ = dataManager;
  creationManager_ = creationManager;
  componentTracker_ = componentTracker;
}

void InteractionMenuController::OnComponentCreated() {
  Listen(*this, &InteractionMenuController::OnCurrentSceneSet);
  Listen(*this, &InteractionMenuController::OnMenuOpened);
  Listen(*this, &InteractionMenuController::OnWidgetNotified);
  Listen(*this, &InteractionMenuController::OnSceneRenamed);
  scriptToggleGroup->OnScriptNotExist.Subscribe(*this, [this] {
    // No widgets are coming in this case, so the loading sign goes away, together with the button
    // that would add a trigger.
    loadingContainer->SetActive(false);
    emptyInfoContainer->SetActive(true);
    createTriggerButton->Owner().SetActive(false);
  });
  scriptToggleGroup->OnScriptExist.Subscribe(*this, [this] {
    emptyInfoContainer->SetActive(false);
    createTriggerButton->Owner().SetActive(true);
  });
  createTriggerButton->Clicked.Subscribe(*this, [this] { OnCreateTriggerButton_Clicked(); });
  codeDumper->OnImported.Subscribe(*this, [this] { OnScriptsImported(); });
}

void InteractionMenuController::OnFirstFrame() {
  loadingContainer->SetActive(false);
  creationManager_->OnAnchorChanged.Subscribe(*this, [this](SceneObject*) {
    // Only an object's own script depends on the selection; the other scopes stay as they are when
    // the anchor changes.
    if (scriptToggleGroup->CurrentTargetFileScope == SelectedObjectScript) Refresh();
  });
}

// --- The menu

void InteractionMenuController::OnOpen(bool isImmediate) {
  panel->Show(isImmediate);
  // With a single object the panel opens on that object's tab. Turning the toggle on already shows
  // the scope, so isOutdated_ is cleared first, or the same rows would be loaded twice. If the
  // toggle is on already, only a Refresh that came while the panel was closed leads to a new load.
  if (scriptToggleGroup->GetSingleObject() && !objectToggle->IsOn()) {
    isOutdated_ = false;  // the tab shows itself
    objectToggle->SetIsOn(true);
  }
  if (std::exchange(isOutdated_, false)) scriptToggleGroup->Show();
}

void InteractionMenuController::OnClose(bool isImmediate) {
  panel->Hide(isImmediate);
  if (SaveChangedRows()) CompileSoon();
  for (auto* picker : Owner().GetComponentsInChildren<ObjectTapPicker>()) picker->Cancel();
}

void InteractionMenuController::Refresh() {
  // A closed panel just remembers that it is out of date, so several changes in that time cost one
  // load in OnOpen.
  isOutdated_ = !panel->IsShow();
  if (!isOutdated_) scriptToggleGroup->Show();
}

// The triggers of other scenes are hidden, except in an object's own script: a new scene deselects the
// object.
void InteractionMenuController::OnCurrentSceneSet(const CurrentSceneSetEvent&) {
  if (scriptToggleGroup->CurrentTargetFileScope != SelectedObjectScript) Refresh();
}

// It stays while the user goes from object to object, and makes room for everything else. Asked for again, it
// shows the selected object's interactions.
void InteractionMenuController::OnMenuOpened(const MenuEvents::MenuOpenEvent& event) {
  const bool isAskedAgain = event.MenuId == MenuId && panel->IsShow();
  if (isAskedAgain && scriptToggleGroup->GetSingleObject()) objectToggle->SetIsOn(true);
  const std::string neighbours[] = {MenuId, MenuIds::SelectionMenu, MenuIds::SimpleBuildMenu};
  if (std::ranges::find(neighbours, event.MenuId) == std::end(neighbours)) Manager().Close(*this, false);
}

// Somebody points to the scene's name, which may not be in sight.
void InteractionMenuController::OnWidgetNotified(const WidgetEvents::NotifyWidgetEvent& event) {
  if (event.ID != sceneNameId) return;
  // Opening comes first, because OnOpen may switch to the object's tab; the scene's tab, whose
  // header has the name, is chosen after it.
  Manager().Open(*this, false);
  sceneToggle->SetIsOn(true);
}

// --- Loading

std::string InteractionMenuController::CurrentSceneId() const {
  auto project = dataManager_->GetProjectScene();
  auto scene = project ? project->CurrentScene() : nullptr;
  return scene ? scene->SceneInfo->fileId : "";
}

void InteractionMenuController::Clear() {
  // Saving comes first, because it reads the widgets and the waiting triggers that the next lines
  // drop. The routine is stopped before the queue is emptied, so it makes no more widgets for the
  // former file. A compile is asked for if there were widgets, even when nothing had to be saved.
  SaveChangedRows();
  creating_.Stop();
  comingTriggers_.clear();
  if (!triggerInspectors_.empty()) CompileSoon();
  triggerInspectors_.clear();
  inspectorWidgetLibrary->ClearWidgets();
}

bool InteractionMenuController::TryLoadScriptAndLoadToTriggers(const std::string& scriptFileName,
                                                               const std::string& targetSceneId,
                                                               const ComponentMetaData* triggeringObject,
                                                               TargetFileScope fileScope) {
  // Clear must run before shown_ is replaced: SaveChangedRows writes to shown_.fileName, and with
  // the new name the former rows would end up in the wrong file.
  Clear();
  shown_ = {scriptFileName, targetSceneId, triggeringObject ? triggeringObject->metaData.uid.Get() : "",
            fileScope};
  AddHeader(targetSceneId, triggeringObject, fileScope);
  auto project = dataManager_->GetProjectScene();
  ScriptFilePtr script = project ? FindScript(*project, scriptFileName) : nullptr;
  // A missing file still fills the panel: QueueTriggers then gives one blank trigger for each
  // type.
  QueueTriggers(script.get(), targetSceneId, triggeringObject);
  creating_ = StartRoutine(IECreateTriggers());
  return script != nullptr;
}

void InteractionMenuController::AddHeader(const std::string& targetSceneId, const ComponentMetaData* object,
                                          TargetFileScope scope) {
  auto* header = inspectorWidgetLibrary->CreateWidget<Widgets::Label>();
  switch (scope) {
    case SelectedObjectScript:
      return header->SetText(std::string("interaction on ") + BaseActionView::ObjectIcon + " <b>" +
                             (object ? WithoutTags(object->metaData.aliasName.Get()) : "") + "</b>");
    case GlobalScript:
      header->SetText("interaction on <b>Global</b>");
      return AddNavigationMode();
    case SceneScript:
      header->SetText("interaction on scene " + targetSceneId);
      return AddSceneName();
  }
  throw std::out_of_range("fileScope");
}

void InteractionMenuController::AddSceneName() {
  auto scene = dataManager_->GetSceneByFileId(CurrentSceneId());
  auto* bar = inspectorWidgetLibrary->CreateWidget<Widgets::IdentityBar>(sceneNameId);
  if (!scene || !bar) return;
  bar->SetItemName(scene->SceneInfo->sceneAlias);
  // An empty or unchanged name is dropped here, so it leaves no activity and raises no event.
  bar->OnEndEdit.Subscribe(*this, [this, scene](const std::string& name) {
    if (!name.empty() && name != scene->SceneInfo->sceneAlias) RenameScene(scene, name);
  });
}

void InteractionMenuController::RenameScene(const SceneInfoDataPtr& scene, const std::string& name) {
  // The activity is recorded while the alias still has its former value, and the event is raised
  // once the new one is in place. GetFreeSceneAlias decides on the final name, which can differ
  // from the one typed; OnSceneRenamed puts it into the bar.
  creationManager_->ActivityManager->RecordSceneInfoActivity(scene->SceneInfo);
  std::string& alias = scene->SceneInfo->sceneAlias;
  const std::string former = std::exchange(alias, dataManager_->GetFreeSceneAlias(name, scene));
  Raise(SceneEditEvents::EditSceneAliasEvent{scene->SceneInfo->fileId, alias, former});
}

// What leads to the scene goes by its name, and follows it. Of two with the same name the first is meant.
void InteractionMenuController::OnSceneRenamed(const SceneEditEvents::EditSceneAliasEvent& event) {
  // Changed rows are written first, so that the renaming and the Refresh below work on files that
  // contain them.
  SaveChangedRows();
  auto scene = dataManager_->GetSceneByFileId(event.SceneFileId);
  auto namesake = dataManager_->GetProjectScene()->GetSceneFromAlias(event.FormerAlias);
  // When RenameScene raises the event, the scene already has its new alias, so a namesake is
  // another scene with the former one. With two scenes called Intro at index 0 and 2, renaming the
  // one at 0 passes (0 < 2) and the links follow it; renaming the one at 2 fails and they stay
  // with the first.
  if (!namesake || dataManager_->GetSceneIndex(scene) < dataManager_->GetSceneIndex(namesake))
    interVisualParser_->RenameScene(event.FormerAlias, event.SceneAlias);
  auto* bar = static_cast<Widgets::IdentityBar*>(inspectorWidgetLibrary->GetWidget(sceneNameId));
  if (bar && event.SceneFileId == CurrentSceneId()) bar->SetItemName(event.SceneAlias);
  const std::vector<InteractionTrigger> triggers = GetTriggerInspectors();
  const bool isListed = std::ranges::any_of(triggers, [](auto& trigger) {
    return std::ranges::find(trigger.Actions, ActionType::SwitchScene, &InteractionAction::Action) !=
           trigger.Actions.end();
  });
  if (isListed) Refresh();
}

void InteractionMenuController::AddNavigationMode() {
  auto project = dataManager_->GetProjectScene();
  auto* choice = inspectorWidgetLibrary->CreateWidget<Widgets::SceneNavigationMode>();
  if (!project || !choice) return;
  // The mode is set before anything listens, so filling in the widget doesn't write to the
  // settings.
  choice->ChangeMode(project->SceneSettings.navMode);
  choice->OnModeChanged.Subscribe(
      *choice, [project](PmokLoader::SceneNavMode mode) { project->SceneSettings.navMode = mode; });
}

// Each type that is offered has at least one trigger to be filled in.
void InteractionMenuController::QueueTriggers(const PmokLoader::ScriptFile* script,
                                              const std::string& targetSceneId,
                                              const ComponentMetaData* triggeringObject) {
  int count = 0;
  if (script) {
    interVisualParser_->Clear(script->fileId);
    interVisualParser_->ParseScriptToTriggers(*script);
    count = interVisualParser_->GetTriggersCount(script->fileId);
  }
  const std::string currentScene = CurrentSceneId();
  // Triggers are queued by type in the order of the labels, not in file order. Those of other
  // scenes are queued too, since saving writes the panel's whole list, but they don't count as
  // shown: if a type has two triggers, both in another scene, a blank third is added, while one in
  // the current scene is enough to leave it out.
  for (auto& [type, label] : DropdownLabelHelper::TriggerViewLabels) {
    bool isAnyShown = false;
    for (int i = 0; i < count; ++i) {
      const InteractionTrigger& trigger = *interVisualParser_->GetTriggerAt(i, script->fileId);
      if (trigger.Trigger != type) continue;
      comingTriggers_.push_back(trigger);
      isAnyShown = isAnyShown || trigger.TriggeringSceneId == currentScene;
    }
    if (isAnyShown) continue;
    std::string uid = triggeringObject ? triggeringObject->metaData.uid.Get() : "";
    comingTriggers_.push_back({uid, targetSceneId, type, {}});
  }
}

// --- Widgets

TriggerWidget& InteractionMenuController::CreateTriggerWidgetInspector() {
  auto& widget = *inspectorWidgetLibrary->CreateWidget<TriggerWidget>();
  widget.Initialize(*componentTracker_, *dataManager_);
  widget.SetTriggerTargetContainerVisible(scriptToggleGroup->CurrentTargetFileScope != SelectedObjectScript);
  widget.OnSave.Subscribe(*this, [this] { SaveAll(); });
  widget.OnCopy.Subscribe(*this, [this, copied = &widget] {
    interactionDuplicator->CopiedInteractions = GetInteractionActions(copied->GetTriggerType());
  });
  // The rows are made over several frames, in which the widget can go away; hence the Ref, which
  // IECreateActions checks. The save waits until the last row is made.
  widget.OnPaste.Subscribe(*this, [this, target = Ref(widget)] {
    StartRoutine(IECreateActions(interactionDuplicator->CopiedInteractions, target,
                                 [this] { scriptToggleGroup->Save(); }));
  });
  widget.OnDelete.Subscribe(*this, [this, deleted = &widget] {
    // Taken off the list first, otherwise SaveAll would still find the deleted trigger there.
    std::erase(triggerInspectors_, deleted);
    SaveAll();
  });
  triggerInspectors_.emplace_back(widget);
  return widget;
}

void InteractionMenuController::OnCreateTriggerButton_Clicked() {
  TriggerWidget& widget = CreateTriggerWidgetInspector();
  widget.TriggeringSceneId = CurrentSceneId();
  const ComponentMetaData* data = scriptToggleGroup->GetSingleObject();
  if (data && scriptToggleGroup->CurrentTargetFileScope == SelectedObjectScript) {
    widget.SetTriggeringObject(data->metaData.uid);
  }
  // A new trigger counts as unchanged until the user does something with it, so it gives
  // SaveChangedRows no reason to write.
  widget.MarkSaved();
}

std::vector<InteractionTrigger> InteractionMenuController::GetTriggerInspectors() const {
  std::vector<InteractionTrigger> triggers;
  // The routine takes triggers from the front of the queue, so widgets first and queue second
  // keeps the order of QueueTriggers. Saving in the middle of a load thus loses nothing that still
  // waits.
  for (auto& widget : triggerInspectors_) triggers.push_back(widget->GetTrigger());
  triggers.insert(triggers.end(), comingTriggers_.begin(), comingTriggers_.end());
  return triggers;
}

InteractionMenuController::Actions InteractionMenuController::GetInteractionActions(TriggerType type) const {
  Actions actions;
  // Gathers from all triggers of the type, hidden and waiting ones included. Their actions can be
  // moved out, because the vector returned here is a temporary of its own.
  for (InteractionTrigger& trigger : GetTriggerInspectors()) {
    if (trigger.Trigger == type) std::ranges::move(trigger.Actions, std::back_inserter(actions));
  }
  return actions;
}

// The rows of a hidden trigger are never made: its actions stay as they were read.
Routine InteractionMenuController::IECreateTriggers() {
  Subscription loading = ShowLoading();
  while (!comingTriggers_.empty()) {
    // Waiting comes before a trigger is taken off the queue, so during the pause
    // GetTriggerInspectors still counts it.
    if (!HasTimeLeft()) co_await NextFrame();
    InteractionTrigger trigger = std::move(comingTriggers_.front());
    comingTriggers_.pop_front();
    TriggerWidget& widget = CreateTriggerWidgetInspector();
    widget.SetTriggerType(trigger.Trigger);
    widget.SetTriggeringObject(trigger.TriggeringObjectId);
    widget.TriggeringSceneId = trigger.TriggeringSceneId;
    widget.Written = trigger.Written;
    if (trigger.TriggeringSceneId == CurrentSceneId()) {
      co_await IECreateActions(std::move(trigger.Actions), widget, {});
    } else {
      widget.SetVisible(false);
      widget.AddActions(trigger.Actions);
    }
  }
}

Routine InteractionMenuController::IECreateActions(Actions actions, Ref<TriggerWidget> widget,
                                                   std::function<void()> onComplete) {
  Subscription loading = ShowLoading();
  // The widget gets all its actions before the first row is made; CreateNextAction then makes the
  // rows one by one until it returns false.
  widget->AddActions(actions);
  while (true) {
    if (!HasTimeLeft()) co_await NextFrame();
    // The widget may have gone during the wait; then neither onComplete nor MarkSaved runs.
    if (!widget || widget->Owner().IsDestroyed()) co_return;
    if (!widget->CreateNextAction()) break;
  }
  if (onComplete) onComplete();
  // Rows made here are no change by the user, so SaveChangedRows mustn't take them for one.
  widget->MarkSaved();
}

bool InteractionMenuController::HasTimeLeft() {
  auto now = std::chrono::steady_clock::now();
  // All routines share 6 ms, counted from the first call in a frame. The exchange gives the frame
  // of the former call: if that was 100 and it is now 101, the clock starts anew and the answer is
  // true. A call 7 ms later in frame 101 gets false, and its caller waits for the next frame. The
  // limit is checked between widgets, so a slow one can go past it.
  if (std::exchange(workFrame_, GetApp().Time().Frame()) != GetApp().Time().Frame()) workStart_ = now;
  return now - workStart_ < std::chrono::milliseconds(6);
}

Subscription InteractionMenuController::ShowLoading() {
  // Counts the routines at work: while IECreateTriggers awaits IECreateActions the count is 2, and
  // the container is hidden only when it is back at 0. The Ref covers the case that the controller
  // is gone by then.
  ++loadingCount_;
  loadingContainer->SetActive(true);
  return Subscription([self = Ref(*this)] {
    if (self && --self->loadingCount_ == 0) self->loadingContainer->SetActive(false);
  });
}

}  // namespace Mokura::InteractionEditor
