/*
 * Mirrors the data manager's scenes as a row of buttons and passes the user's choice back to it.
 * Clicks and steps only ask the model for another scene; the resulting event then marks the
 * button, sets sky and camera, and pauses the strip for a moment. Additions, removals and moves in
 * the model create, destroy or reorder buttons and decide whether the strip is worth showing. In
 * the viewer the project's navigation mode picks thumbnails, step buttons or neither, while the
 * editor keeps the strip visible.
 */
#include "viewer/scenes/SceneScrollRect.h"

#include <algorithm>

#include "core/device/TabletDetector.h"
#include "core/events/BuildModeEvents.h"
#include "core/events/EventManager.h"
#include "core/utilities/MokuraUtility.h"
#include "engine/base/Logger.h"
#include "engine/device/Device.h"
#include "engine/scene/App.h"
#include "scene_objects/instances/ObjectFader.h"
#include "viewer/environment/SceneSky.h"
#include "viewer/loader/EditorManager.h"
#include "viewer/scenes/SceneInfoPopup.h"

namespace Mokura::Viewer {

namespace {

// The group stays active and is only made transparent and deaf to touches, so code that asks
// whether it can be seen has to look at alpha.
void SetVisible(const Ref<CanvasGroup>& group, bool isVisible) {
  if (!group) return;
  group->alpha = isVisible ? 1 : 0;
  group->interactable = group->blocksTouches = isVisible;
}

void SetActive(const Ref<Button>& button, bool isActive) {
  if (button) button->Owner().SetActive(isActive);
}

}  // namespace

void SceneScrollRect::OnComponentCreated() {
  canvasGroup_ = GetComponent<CanvasGroup>();
  auto& model = *dataManager_;
  model.OnDataClear.Subscribe(*this, [this] { DataManager_OnClear(); });
  model.OnDataAdd.Subscribe(
      *this, [this](auto& projectId, auto& scene, bool) { DataManager_OnAdd(projectId, scene); });
  model.onProjectDataInsert.Subscribe(
      *this, [this](auto& projectId, int, auto& scene) { DataManager_OnAdd(projectId, scene); });
  model.OnDataRemove.Subscribe(
      *this, [this](auto& projectId, auto& scene, bool) { DataManager_OnRemove(projectId, scene); });
  model.OnDataMoved.Subscribe(*this, [this](int, int) { SortButtons(); });
  Listen(*this, &SceneScrollRect::OnCurrentSceneChanged);

  auto* scaler = Owner().GetComponentInParent<CanvasScaler>();
  // This return ends the method for anything but a tablet with a scaler, so set-up meant for all
  // devices belongs above it.
  if (!scaler || !TabletDetector::TabletDevice()) return;
  scaler->referenceResolution = {1024, 2350};
  scaler->matchWidthOrHeight = 0.5f;
}

// What paused it has ended meanwhile.
void SceneScrollRect::OnComponentEnabled() {
  if (canvasGroup_) canvasGroup_->interactable = true;
}

void SceneScrollRect::OnFirstFrame() {
  auto bind = [this](const Ref<Button>& button, auto action) {
    if (button) button->Clicked.Subscribe(*this, std::move(action));
  };
  bind(prevButton, [this] { Step(&SceneProjectDataManager::PreviousScene); });
  bind(nextButton, [this] { Step(&SceneProjectDataManager::NextScene); });
  Listen(*this, &SceneScrollRect::OnStartScan);
  Listen(*this, &SceneScrollRect::OnARGestureClose);
  Listen(*this, &SceneScrollRect::OnARFinishTriggered);
}

bool SceneScrollRect::AreObjectsTweening() const {
  auto& tweening = dataManager_->TweeningCreations;
  // Entries whose object has gone are empty references and don't count, so they can't block
  // navigation for good.
  return std::any_of(tweening.begin(), tweening.end(), [](auto& creation) { return bool(creation); });
}

void SceneScrollRect::Step(void (SceneProjectDataManager::*step)(const std::string&)) {
  // Stepping is ignored while objects are still moving, as are clicks on the scene buttons.
  if (!AreObjectsTweening()) ((*dataManager_).*step)(currentProjectId_);
}

// --- What is shown

void SceneScrollRect::UpdateSceneContainerVisibility(const std::string& projectId) {
  constexpr int shortestDescription = 2;
  SetCurrentProjectId(projectId);
  SceneObject& strip = sceneInspectorContainer->Owner();
  // In the editor the strip stays even with no scenes, and the rules below apply to the viewer
  // alone.
  if (!IsOnlyViewer) return strip.SetActive(true);
  int count = dataManager_->GetSceneCount(projectId);
  // Several scenes are always worth a strip. A single one needs a description of at least two
  // characters: "A" hides the strip and "Hi" shows it. With no scenes it is hidden.
  bool isWorthIt = count > 1;
  if (count == 1) {
    auto scene = dataManager_->GetFirstScene(projectId);
    isWorthIt = scene->SceneInfo &&
                MokuraUtility::CharacterCount(scene->SceneInfo->sceneDescription) >= shortestDescription;
  }
  strip.SetActive(isWorthIt);
  isWorthIt ? UpdateSceneInfoContainerVisibility(projectId) : SetSceneInfoContainerVisible(false);
}

bool SceneScrollRect::IsShown() const {
  // The two are hidden in different ways: the row by alpha, the step buttons by switching their
  // objects off. Hence the different tests.
  bool hasRow = scrollView && scrollView->alpha > 0,
       hasSteps = prevButton && prevButton->Owner().IsActiveSelf();
  return sceneInspectorContainer->Owner().IsActiveSelf() && (hasRow || hasSteps);
}

void SceneScrollRect::SetCurrentProjectId(const std::string& projectId) {
  // An empty id means no filter: all buttons are shown, and the project id and navigation mode
  // stay as they were.
  if (!projectId.empty()) currentProjectId_ = projectId;
  for (SceneButton* button : GetSceneButtons()) {
    button->Owner().SetActive(projectId.empty() || button->ProjectId == projectId);
  }
  if (!projectId.empty()) RefreshCurrentNavigation();
}

void SceneScrollRect::RefreshCurrentNavigation() {
  auto project = dataManager_->GetProjectScene(currentProjectId_);
  if (project) SetNavigationMode(project->SceneSettings.navMode);
}

void SceneScrollRect::SetNavigationMode(SceneNavMode navMode) {
  if (!IsOnlyViewer) return;
  bool isStepwise = navMode == SceneNavMode::PrevNext;
  switch (navMode) {
    case SceneNavMode::Thumbnail:
    case SceneNavMode::PrevNext:
    case SceneNavMode::None:
      SetThumbnailsVisible(navMode == SceneNavMode::Thumbnail);
      SetActive(prevButton, isStepwise);
      SetActive(nextButton, isStepwise);
      // This switches the object, while SetSceneInfoContainerVisible changes its alpha. The
      // container can be seen only when both allow it.
      if (sceneInfoContainer) sceneInfoContainer->Owner().SetActive(navMode != SceneNavMode::None);
  }
}

void SceneScrollRect::SetThumbnailsVisible(bool isVisible) { SetVisible(scrollView, isVisible); }
void SceneScrollRect::SetSceneInfoContainerVisible(bool isVisible) {
  SetVisible(sceneInfoContainer, isVisible);
}

void SceneScrollRect::UpdateSceneInfoContainerVisibility(const std::string& projectId) {
  auto project = dataManager_->GetProjectScene(projectId);
  if (!project) {
    Logger::Info("get project scene null");
    return SetSceneInfoContainerVisible(false);
  }
  bool hasTexts = std::any_of(
      project->SceneInfoList.begin(), project->SceneInfoList.end(), [](const SceneInfoDataPtr& scene) {
        return scene->SceneInfo &&
               !(scene->SceneInfo->sceneAlias.empty() && scene->SceneInfo->sceneDescription.empty());
      });
  // One scene with a name or a description is enough for the whole project. If none has either,
  // the current scene isn't looked up and the container is hidden below.
  if (SceneInfoDataPtr current = hasTexts ? project->CurrentScene() : nullptr) {
    dataManager_->SetCurrentScene(current, false);
    if (infoPopup) infoPopup->ShowDetail(*current->SceneInfo);
  }
  SetSceneInfoContainerVisible(hasTexts);
}

void SceneScrollRect::ShowHideSceneInspectorContainer(bool show) {
  // Held as a reference that the tween's functions copy and test, since the container may go
  // before the fade ends.
  Ref<CanvasGroup> group = sceneInspectorContainer->GetComponent<CanvasGroup>();
  if (!group) return;
  // Touches change at once, while alpha takes 0.2 seconds. A strip that is fading out can no
  // longer be tapped.
  group->interactable = group->blocksTouches = show;
  containerFade_->Kill();
  containerFade_ = Tween::To(
      *this, [group] { return group ? group->alpha : 0; },
      [group](float alpha) {
        if (group) group->alpha = alpha;
      },
      show ? 1.0f : 0.0f, 0.2f);
}

void SceneScrollRect::SetAlpha(float alpha) {
  if (!canvasGroup_) return;
  canvasGroup_->alpha = alpha;
  // Even a faint strip takes touches; only at 0 do they pass through.
  canvasGroup_->blocksTouches = alpha > 0;
}

// --- The buttons follow the model

std::vector<SceneButton*> SceneScrollRect::GetSceneButtons() const {
  std::vector<SceneButton*> buttons;
  for (auto& button : sceneButtons_) {
    // Buttons destroyed elsewhere leave empty references in the list, so callers get only those
    // that still exist.
    if (button) buttons.push_back(button.Get());
  }
  return buttons;
}

void SceneScrollRect::DataManager_OnClear() {
  for (SceneButton* button : GetSceneButtons()) Destroy(button->Owner());
  sceneButtons_.clear();
  UpdateSceneContainerVisibility("");
}

void SceneScrollRect::DataManager_OnAdd(const std::string& projectId, const SceneInfoDataPtr& scene) {
  AddSceneButtonView(projectId, scene);
  UpdateSceneContainerVisibility(projectId);
}

void SceneScrollRect::DataManager_OnRemove(const std::string& projectId, const SceneInfoDataPtr& scene) {
  // Matches the very same data object, not an equal file id. A scene without a button is simply
  // not found, and only the visibility is updated.
  auto found = std::find_if(sceneButtons_.begin(), sceneButtons_.end(),
                            [&](auto& button) { return button && button->SceneInfoData() == scene; });
  if (found != sceneButtons_.end()) {
    Destroy((*found)->Owner());
    sceneButtons_.erase(found);
  }
  UpdateSceneContainerVisibility(projectId);
}

void SceneScrollRect::AddSceneButtonView(const std::string& projectId, const SceneInfoDataPtr& scene) {
  // Hidden scenes get no button, so the row can be shorter than the project's list and positions
  // in the two may differ.
  if (!scene->SceneInfo || !scene->SceneInfo->thumbnailVisibility) return;
  SceneButton& button = Instantiate(*sceneButtonTemplate, &content->Owner());
  button.Owner().SetActive(true);
  button.ProjectId = projectId;
  button.InitializeListeners();
  // Subscribers get the button with its project id but before its thumbnail and scene data are
  // set, so they should read those later.
  OnSceneButtonCreated.Raise(button);
  auto& thumbnails = dataManager_->ThumbnailManager();
  const std::string& hash = scene->SceneInfo->imageThumbnail;
  button.SetThumbnailTexture(thumbnails.GetTextureData(hash));
  thumbnails.SetImageTextureOwner(scene->SceneInfo->fileId, hash);
  button.SetSceneInfoData(scene);
  button.OnClick.Subscribe(*this, [this, button = Ref(button)] {
    // The scene is read from the button at the click, so it is the one the button stands for at
    // that time.
    if (!AreObjectsTweening()) dataManager_->SetCurrentScene(button->SceneInfoData(), false);
  });
  sceneButtons_.emplace_back(button);
  SortButtons();
}

void SceneScrollRect::SortButtons() {
  // The scenes of all projects, one project after another. With projects A, B and C alone, buttons
  // that stand as C, A, B get places 2, 0, 1 and end up as A, B, C.
  std::vector<SceneInfoDataPtr> order;
  for (auto& project : dataManager_->ProjectSceneList) {
    order.insert(order.end(), project->SceneInfoList.begin(), project->SceneInfoList.end());
  }
  // Has to come before the sort, which reads the scene of each button.
  std::erase_if(sceneButtons_, [](auto& button) { return !button; });
  auto place = [&order](const Ref<SceneButton>& button) {
    // A scene that isn't in the model gets the place after the last one, so its button goes to the
    // end. The stable sort keeps several of them in their present order.
    return std::find(order.begin(), order.end(), button->SceneInfoData()) - order.begin();
  };
  std::stable_sort(sceneButtons_.begin(), sceneButtons_.end(),
                   [&](auto& a, auto& b) { return place(a) < place(b); });
  for (size_t i = 0; i < sceneButtons_.size(); ++i) sceneButtons_[i]->Owner().SetSiblingIndex(i);
}

// --- The current scene

void SceneScrollRect::OnCurrentSceneChanged(const CurrentSceneSetEvent& event) {
  auto& device = GetApp().Service<Device>();
  // Apple devices with little memory get a pause of one second, others half a second.
  bool isWeak = device.platform == Platform::Ios && device.memoryMegabytes < 3000;
  if (Owner().IsActive()) StartRoutine(TempDisableMenu(isWeak ? 1 : 0.5f));
  MarkCurrent(event.SceneInfoData);
  ShowSky(event.SceneInfoData);
  // Marks and sky are updated even for a null scene, so the old mark doesn't linger. What follows
  // needs both the scene's info and its saved data.
  if (!event.SceneInfoData || !event.SceneInfoData->SceneInfo || !event.SceneInfoData->SceneData) return;
  GameSaveManagerPtr record = event.SceneInfoData->SceneData;
  if (SceneProjectDataManager::HasCamera(*event.SceneInfoData)) {
    Raise(BuildModeEvents::SetCameraPositionAndTarget(record->cameraTarget, record->cameraPosition));
  }
  ObjectFaderValidator::Instance().AddToList({record, &record->object3DData},
                                             event.SceneInfoData->SceneInfo->index);
}

// While the objects of the new scene find their places.
Routine SceneScrollRect::TempDisableMenu(float seconds) {
  // A second change during a pause neither starts another nor lengthens the first. With pauses of
  // 0.5 seconds and changes at 0 and 0.3, the strip answers again at 0.5.
  if (!canvasGroup_ || !canvasGroup_->interactable) co_return;
  canvasGroup_->interactable = false;
  co_await Seconds(seconds);
  canvasGroup_->interactable = true;
}

void SceneScrollRect::MarkCurrent(const SceneInfoDataPtr& scene) {
  for (SceneButton* button : GetSceneButtons()) {
    // With a null scene no button counts as current, so all of them lose the mark.
    bool isCurrent = scene && button->SceneInfoData() == scene;
    button->SetCurrentEditMark(isCurrent);
    if (isCurrent) OnCurrentButtonSelected.Raise(button->Owner());
  }
  auto project = dataManager_->GetProjectScene(scene ? scene->ProjectId : "");
  if (!project || project->SceneInfoList.empty()) return;
  // Stepping ends at both ends of the list and doesn't wrap round. In a project with one scene,
  // both buttons are off while that scene is current.
  if (prevButton) prevButton->interactable = scene != project->SceneInfoList.front();
  if (nextButton) nextButton->interactable = scene != project->SceneInfoList.back();
}

void SceneScrollRect::ShowSky(const SceneInfoDataPtr& scene) const {
  // An editor with fixed surroundings keeps its sky, so no sky event is raised.
  if (EditorManager::current && EditorManager::current->HasFixedSurroundings()) return;
  auto project = dataManager_->GetProjectScene();
  // Without a project, or without a plain colour for this scene, the sky goes back to the
  // gradient, so the last scene's colour isn't carried over.
  auto color = project ? PlainSkyOf(*project, scene) : std::nullopt;
  color ? Raise(BuildModeEvents::SetSkyPlainEvent(*color)) : Raise(BuildModeEvents::SetSkyGradientEvent());
}

}  // namespace Mokura::Viewer
