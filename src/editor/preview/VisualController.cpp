/*
 * Chooses what the main camera shows behind the edited scene, and switches the grid and marker
 * with the creation manager's Grid value. When a scene is set, the dome is first switched by the
 * project's settings and then ShowBackground runs; a change of view mode runs only the latter. The
 * order matters, because ShowBackground asks whether the dome is active.
 */
#include "editor/preview/VisualController.h"

#include "core/events/EventManager.h"
#include "editor/CreationManager.h"
#include "engine/scene/AppScene.h"
#include "viewer/environment/LandscapeManager.h"
#include "viewer/environment/SceneSky.h"
#include "viewer/environment/Skydome.h"

namespace Mokura::Editor {

void VisualController::Constructor(CreationManager& creationManager, SceneProjectDataManager& dataManager,
                                   Ref<Viewer::LandscapeManager> landscape, Ref<Viewer::Skydome> dome) {
  creationManager_ = creationManager;
  dataManager_ = dataManager;
  landscape_ = landscape;
  // Without a landscape, the grid keeps whatever was assigned to it before.
  if (landscape) grid = landscape->grid;
  if (dome) skyDome = dome->Owner();
}

void VisualController::OnFirstFrame() {
  creationManager_->Grid.Subscribe(*this, [this](bool isOn) {
    if (grid) grid->SetActive(isOn);
    if (marker) marker->SetActive(isOn);
  });
  Listen(*this, &VisualController::OnCurrentSceneSet);
  Listen(*this, &VisualController::OnViewMode);
}

void VisualController::OnCurrentSceneSet(const CurrentSceneSetEvent&) {
  auto project = dataManager_->GetProjectScene();
  if (project && skyDome) skyDome->SetActive(project->SceneSettings.skyDome);
  // This also runs without a project: the null pointer rules out a scene colour, and the dome
  // keeps its last state.
  ShowBackground(project.get());
}

// The sky begins anew after AR.
void VisualController::OnViewMode(const CameraEvents::ChangeViewModeEvent&) {
  // The temporary lives until the call returns, so ShowBackground may use the raw pointer but must
  // not keep it.
  ShowBackground(dataManager_->GetProjectScene().get());
}

void VisualController::ShowBackground(const SceneProjectDataManager::ProjectScene* project) {
  SceneInfoDataPtr scene = project ? project->CurrentScene() : nullptr;
  // The scene's own colour wins even over an active dome. Without a scene the optional is empty
  // and the next choices are tried.
  if (auto color = scene ? Viewer::BackgroundOf(*project, scene) : std::nullopt) {
    mainCamera->clearMode = ClearMode::Color;
    mainCamera->background = *color;
  } else if (skyDome && skyDome->IsActive()) {
    mainCamera->clearMode = ClearMode::Sky;
  } else if (landscape_) {
    // Nothing else is behind the project here.
    mainCamera->clearMode = ClearMode::Color;
    landscape_->SetCameraBackgroundAmbient(landscape_->dayTime);
  } else {
    // With no colour, active dome or landscape, only depth is cleared, so the colours drawn
    // earlier stay visible behind the scene.
    mainCamera->clearMode = ClearMode::DepthOnly;
  }
}

void AddVisualController(AppScene& scene, Camera& camera) {
  scene.CreateObject("VisualController").AddComponent<VisualController>([&](VisualController& visuals) {
    visuals.mainCamera = camera;
  });
}

}  // namespace Mokura::Editor
