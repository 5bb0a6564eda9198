#pragma once
#include <string>
#include <vector>

#include "core/events/AREvents.h"
#include "core/project/SceneProjectDataManager.h"
#include "engine/ui/Canvas.h"
#include "viewer/scenes/SceneButton.h"

namespace Mokura::Viewer {

class SceneInfoPopup;

// The strip of a project's scenes: through it users see and change the current scene. It mirrors the project
// model, which owns the scenes. Viewer and marker scanner only look; the editor adds what changes the list.
class SceneScrollRect final : public UIComponent {
 public:
  using SceneNavMode = PmokLoader::SceneNavMode;

  bool IsOnlyViewer = true;
  Wired<UIRect> sceneInspectorContainer{"sceneInspectorContainer"};  // all of it that can be shown and hidden
  Ref<CanvasGroup> sceneInfoContainer;  // around the popup with the scene's texts
  Ref<SceneInfoPopup> infoPopup;
  Ref<CanvasGroup> scrollView;  // the row of thumbnails
  Wired<UIRect> content{"content"};
  Wired<SceneButton> sceneButtonTemplate{"sceneButtonTemplate"};
  Ref<Button> prevButton, nextButton;

  Signal<SceneObject&> OnCurrentButtonSelected;  // the button that became the current one
  Signal<SceneButton&> OnSceneButtonCreated;

  void Constructor(SceneProjectDataManager& dataManager) { dataManager_ = dataManager; }

  const std::string& CurrentProjectId() const { return currentProjectId_; }
  std::vector<SceneButton*> GetSceneButtons() const;  // in the order of the scenes
  bool AreObjectsTweening() const;
  bool IsShown() const;  // there is something to choose or to read, also while all controls are hidden

  // Shows the strip for one project, as far as there is something to choose or to read.
  void UpdateSceneContainerVisibility(const std::string& projectId);
  void SetCurrentProjectId(const std::string& projectId);
  void SetNavigationMode(SceneNavMode navMode);
  void RefreshCurrentNavigation();
  void SetThumbnailsVisible(bool isVisible);
  void UpdateSceneInfoContainerVisibility(const std::string& projectId);
  void SetSceneInfoContainerVisible(bool isVisible);
  void ShowHideSceneInspectorContainer(bool show);

  void OnComponentCreated() override;
  void OnComponentEnabled() override;
  void OnFirstFrame() override;

 private:
  void DataManager_OnClear();
  void DataManager_OnAdd(const std::string& projectId, const SceneInfoDataPtr& scene);
  void DataManager_OnRemove(const std::string& projectId, const SceneInfoDataPtr& scene);
  void AddSceneButtonView(const std::string& projectId, const SceneInfoDataPtr& scene);
  void SortButtons();

  void Step(void (SceneProjectDataManager::*step)(const std::string&));

  void OnCurrentSceneChanged(const CurrentSceneSetEvent& event);
  void MarkCurrent(const SceneInfoDataPtr& scene);
  void ShowSky(const SceneInfoDataPtr& scene) const;
  Routine TempDisableMenu(float seconds);

  void OnStartScan(const AREvents::ARStartScanEvent&) { SetAlpha(0); }
  void OnARGestureClose(const AREvents::ARGestureTutorialEvent& event) {
    SetAlpha(event.ShowTutorial ? 0 : 1);
  }
  void OnARFinishTriggered(const AREvents::ARFinishScanEvent&) { SetAlpha(1); }
  void SetAlpha(float alpha);

  Ref<SceneProjectDataManager> dataManager_;
  Ref<CanvasGroup> canvasGroup_;
  std::vector<Ref<SceneButton>> sceneButtons_;
  std::string currentProjectId_;
  PerLife<Tween> containerFade_;
};

}  // namespace Mokura::Viewer
