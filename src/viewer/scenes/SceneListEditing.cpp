// What the strip offers in the editor: changes of the list of scenes.
#include "backend/Backend.h"
#include "core/events/EventManager.h"
#include "core/events/UIEvents.h"
#include "scene_objects/instances/SceneObjectCreationExtension.h"
#include "ui/popups/WidgetProxy.h"
#include "viewer/scenes/SceneScrollRect.h"

namespace Mokura::Viewer {

void SceneScrollRect::AddSceneButton_OnClick() {
  auto& module = Backend::Instance().GameDataModule;
  // Without a backend module or a current room the new scene is added with an empty room id.
  RoomDBPtr room = module ? module->CurrentRoom() : nullptr;
  dataManager_->AddNewScene(room ? room->ID : "", true);
  // An empty id stands for all projects: it shows the buttons of each one and leaves the current
  // project id as it was.
  UpdateSceneContainerVisibility("");
}

void SceneScrollRect::CopySelectedObjectTo(const SceneInfoDataPtr& scene) {
  SceneObject* anchor = creationManager_ ? creationManager_->AnchorObject() : nullptr;
  auto project = dataManager_->GetProjectScene();
  // Only the anchor object is copied, from the current scene to the given one. With nothing
  // selected or no project the click does nothing.
  if (!anchor || !project) return;
  dataManager_->DuplicateCreationsToScene(project->currentSceneFileId, scene->SceneInfo->fileId, true,
                                          {anchor});
}

void SceneScrollRect::ShowContextMenu(const SceneInfoDataPtr& scene, Vec3 position) {
  if (!sceneContextMenu) return;
  auto* scenes = dataManager_->GetSceneInfoDataList();
  // Taken when the menu opens, to grey out moves past either end. With three scenes, index 2 gets
  // no Move Right, since 2 < 2 is false, and index 0 gets no Move Left. A missing list counts as
  // 0, which also turns Move Right off.
  int index = dataManager_->GetSceneIndex(scene), count = scenes ? int(scenes->size()) : 0;
  sceneContextMenu->Hide();
  auto offer = [this](const char* label, bool isEnabled, std::function<void()> action) {
    sceneContextMenu->CreateButton(label, isEnabled, [this, action = std::move(action)] {
      // The menu closes before the action runs, so that it doesn't stay open over what the action
      // brings up, such as the question in AskToRemove.
      sceneContextMenu->Hide();
      action();
    });
  };
  offer("Rename", true, [this] {
    if (creationManager_) creationManager_->DeselectAllObject();
    Raise(WidgetEvents::NotifyWidgetEvent("SceneAliasName", 1));
  });
  offer("Recapture Thumbnail", true,
        [this, scene] { dataManager_->CaptureSceneThumbnail(scene->SceneInfo->fileId); });
  offer("Move Right", index < count - 1,
        [this, scene] { dataManager_->Move(scene, SceneMoveDirection::Right, true); });
  offer("Move Left", index > 0, [this, scene] { dataManager_->Move(scene, SceneMoveDirection::Left, true); });
  offer("Remove Scene", true, [this, scene] { AskToRemove(scene); });
  sceneContextMenu->Show(position);
}

void SceneScrollRect::AskToRemove(const SceneInfoDataPtr& scene) {
  // The answer may come after this strip is gone. The handler therefore holds its own reference to
  // the data manager instead of this, and tests it before use.
  Ref<SceneProjectDataManager> model = dataManager_;
  WidgetProxy::Root().ShowPopup("Delete scene " + scene->SceneInfo->sceneAlias + " ?",
                                {PopupButton("Yes",
                                             [model, scene] {
                                               if (model) model->RemoveScene(scene, true, false);
                                             }),
                                 PopupButton("No")});
}

}  // namespace Mokura::Viewer
