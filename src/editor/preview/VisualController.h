#pragma once
#include "core/Engine.h"
#include "core/events/CameraEvents.h"
#include "core/events/ProjectSceneEvents.h"
#include "core/project/SceneProjectDataManager.h"
#include "engine/render/Camera.h"

namespace Mokura::Viewer {
class LandscapeManager;
class Skydome;
}  // namespace Mokura::Viewer

namespace Mokura::Editor {

class CreationManager;

// What lies around the edited scene: the grid, if the user wants it, and the project's sky or background.
class VisualController final : public Component {
 public:
  Ref<SceneObject> grid, marker, skyDome;  // each may be missing
  Wired<Camera> mainCamera{"mainCamera"};

  void Constructor(CreationManager& creationManager, SceneProjectDataManager& dataManager,
                   Ref<Viewer::LandscapeManager> landscape, Ref<Viewer::Skydome> dome);

  void OnFirstFrame() override;

 private:
  void OnCurrentSceneSet(const CurrentSceneSetEvent& event);
  void OnViewMode(const CameraEvents::ChangeViewModeEvent& event);
  void ShowBackground(const SceneProjectDataManager::ProjectScene* project);

  Ref<CreationManager> creationManager_;
  Ref<SceneProjectDataManager> dataManager_;
  Ref<Viewer::LandscapeManager> landscape_;
};

void AddVisualController(AppScene& scene, Camera& camera);

}  // namespace Mokura::Editor
