/*
 * Connects the strip of scenes with the project data. Buttons are wired as the strip creates them,
 * and their clicks become calls on the data manager: duplicate, move, remove, capture or copy
 * objects. OnUpdate polls the preview flag and the selection and shows or hides the editing
 * controls accordingly. The context menu is filled anew for the scene it is opened on, and it is
 * closed wherever that scene may have changed under it.
 */
#include "editor/scenes/SceneListEditing.h"

#include "core/events/BuildModeEvents.h"
#include "core/events/EventManager.h"
#include "core/events/UIEvents.h"
#include "engine/text/RichText.h"
#include "scene_objects/instances/SceneObjectCreationExtension.h"
#include "ui/popups/WidgetProxy.h"

namespace Mokura::Editor {

// The hub may be empty, and its uses below test for that; the data manager is required and used
// without a test.
void SceneListEditing::Constructor(Ref<IEditorHub> creationManager, SceneProjectDataManager& dataManager) {
  creationManager_ = creationManager;
  dataManager_ = dataManager;
}

void SceneListEditing::OnComponentCreated() {
  // Subscribed on creation and not in OnFirstFrame, so that buttons the strip makes before the
  // first frame are wired as well.
  strip->OnSceneButtonCreated.Subscribe(*this, [this](auto& button) { WireSceneButton(button); });
}

void SceneListEditing::OnFirstFrame() {
  addSceneButton->Clicked.Subscribe(*this, [this] { AddScene(); });
  // Its scene may have gone.
  Own(Listen<BuildModeEvents::UndoProcessedEvent>([this](auto&) { sceneContextMenu->Hide(); }));
  Own(Listen<BuildModeEvents::RedoProcessedEvent>([this](auto&) { sceneContextMenu->Hide(); }));
  // The save button is optional. Subscriptions that don't depend on it belong above this return.
  if (!saveSceneButton) return;
  saveSceneButton->Clicked.Subscribe(
      *this, [this] { SceneObjectCreationExtension::UpdateCurrentSceneData(*dataManager_); });
}

// The selected objects can be copied to the scenes that aren't shown.
void SceneListEditing::OnUpdate() {
  // ShowPreview stores the flag it is given, so it runs once per change and not in each frame.
  if (isPreviewing_ != dataManager_->isPreviewing) ShowPreview(dataManager_->isPreviewing);
  bool hasObject = creationManager_ && creationManager_->AnchorObject();
  auto project = dataManager_->GetProjectScene();
  for (Viewer::SceneButton* button : strip->GetSceneButtons()) {
    // Without a project no scene counts as shown. With scenes A and B, A current and an object
    // selected, the copy button appears on B alone.
    bool isShown = project && button->SceneFileId() == project->currentSceneFileId;
    if (button->duplicateObjectHereButton) {
      button->duplicateObjectHereButton->Owner().SetActive(hasObject && !isShown);
    }
  }
}

// While the project is played, the strip is the viewer's.
void SceneListEditing::ShowPreview(bool isPreviewing) {
  isPreviewing_ = isPreviewing;
  sceneContextMenu->Hide();
  // Set before the refresh in the next line, so that the strip is brought up to date under the new
  // mode.
  strip->IsOnlyViewer = isPreviewing;
  strip->UpdateSceneContainerVisibility(strip->CurrentProjectId());
  addSceneButton->Owner().SetActive(!isPreviewing);
  for (Viewer::SceneButton* button : strip->GetSceneButtons()) {
    for (auto& sign : {button->contextButton, button->duplicateSceneButton}) {
      // Either control may be absent from a button.
      if (sign) sign->Owner().SetActive(!isPreviewing);
    }
  }
}

void SceneListEditing::WireSceneButton(Viewer::SceneButton& button) {
  // Returns a handler for one direction. The inner lambda copies `direction`, because the
  // parameter is gone by the time of a click.
  auto duplicate = [this](DuplicateDirection direction) {
    return [this, direction](const SceneInfoDataPtr& scene) {
      dataManager_->Duplicate(scene->SceneInfo->fileId, direction, "", true);
    };
  };
  button.OnDuplicateLeftClick.Subscribe(*this, duplicate(DuplicateDirection::Left));
  button.OnDuplicateRightClick.Subscribe(*this, duplicate(DuplicateDirection::Right));
  // The plain duplicate button does the same as the right one.
  button.OnDuplicateSceneClick.Subscribe(*this, duplicate(DuplicateDirection::Right));
  button.OnDeleteClick.Subscribe(*this,
                                 [this](auto& scene) { dataManager_->RemoveScene(scene, true, false); });
  // The position is read at the click, so the menu opens where the button is then, even if the
  // strip has scrolled since the wiring.
  button.OnContextClick.Subscribe(*this, [this, button = Ref(button)](auto& scene) {
    ShowContextMenu(scene, button->contextButton->Owner().Position());
  });
  button.OnDuplicateObjectHereClick.Subscribe(*this, [this](auto& scene) { CopySelectionTo(scene); });
}

void SceneListEditing::AddScene() {
  dataManager_->AddNewScene("", true);
  strip->UpdateSceneContainerVisibility("");
}

// Copies from the current scene to the clicked one. Selection() puts the anchor first and is empty
// without an anchor.
void SceneListEditing::CopySelectionTo(const SceneInfoDataPtr& scene) {
  auto project = dataManager_->GetProjectScene();
  if (!creationManager_ || !project) return;
  dataManager_->DuplicateCreationsToScene(project->currentSceneFileId, scene->SceneInfo->fileId, true,
                                          creationManager_->Selection());
}

// Each entry closes the menu and then runs its action, so the actions needn't do so. They hold
// their own copy of the scene pointer, since the parameter is a reference that ends with the
// click.
void SceneListEditing::ShowContextMenu(const SceneInfoDataPtr& scene, Vec3 position) {
  auto* scenes = dataManager_->GetSceneInfoDataList();
  int index = dataManager_->GetSceneIndex(scene), count = scenes ? int(scenes->size()) : 0;
  // Removes the entries of an earlier opening; otherwise the new ones would be added below them.
  sceneContextMenu->Hide();
  auto offer = [this](const char* label, bool isEnabled, std::function<void()> action) {
    sceneContextMenu->CreateButton(label, isEnabled, [this, action = std::move(action)] {
      sceneContextMenu->Hide();
      action();
    });
  };
  // The scene is shown first, because the widget is addressed by name and the event doesn't say
  // which scene is meant. The entry is disabled where canRename says that there is no such widget.
  offer("Rename", canRename, [this, scene] {
    dataManager_->ShowScene(scene);
    if (creationManager_) creationManager_->DeselectAllObject();
    Raise(WidgetEvents::NotifyWidgetEvent("SceneAliasName", 1));
  });
  offer("Recapture Thumbnail", true,
        [this, scene] { dataManager_->CaptureSceneThumbnail(scene->SceneInfo->fileId, true); });
  // Of three scenes, index 2 gives 2 < 2 and can't move right, while index 0 can't move left.
  // Without a list the count is 0, which disables this entry.
  offer("Move Right", index < count - 1,
        [this, scene] { dataManager_->Move(scene, SceneMoveDirection::Right, true); });
  offer("Move Left", index > 0, [this, scene] { dataManager_->Move(scene, SceneMoveDirection::Left, true); });
  offer("Remove Scene", true, [this, scene] { AskToRemove(scene); });
  sceneContextMenu->Show(position);
}

// Asks before removing; the delete button on the strip calls RemoveScene without this question.
// The popup's handler captures a Ref to the data manager instead of `this`, because the answer may
// come after this component is gone.
void SceneListEditing::AskToRemove(const SceneInfoDataPtr& scene) {
  Ref<SceneProjectDataManager> model = dataManager_;
  WidgetProxy::Root().ShowPopup("Delete scene " + WithoutTags(scene->SceneInfo->sceneAlias) + " ?",
                                {PopupButton("Yes",
                                             [model, scene] {
                                               if (model) model->RemoveScene(scene, true, false);
                                             }),
                                 PopupButton("No")});
}

}  // namespace Mokura::Editor
