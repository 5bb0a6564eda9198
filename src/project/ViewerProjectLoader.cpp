/*
 * Starts the routine that loads a project, on this component, and picks which of its scenes is
 * current. The shorter LoadData wraps the caller's callback so that the objects are announced as
 * ready first, then hands over to the longer one. Both work with the settings given to
 * Constructor, which has to run before them.
 */
#include "project/ViewerProjectLoader.h"

#include "core/events/BuildModeEvents.h"
#include "core/events/EventManager.h"
#include "engine/scene/App.h"
#include "project/files/ProjectLoading.h"

namespace Mokura {

using ProjectFile_V1::LoadProject;

ViewerProjectLoader* ViewerProjectLoader::Instance() {
  // The found component is kept, and searched for again whenever the reference is empty.
  if (!instance_) instance_ = App::Current().FindComponent<ViewerProjectLoader>();
  return instance_.Get();
}

void ViewerProjectLoader::LoadData(const std::string& roomID, bool isEditor, PMOKDataPtr pmokData,
                                   std::function<void()> onComplete) {
  auto show = [onComplete] {
    Raise(BuildModeEvents::ObjectReadyToShow());
    if (onComplete) onComplete();
  };
  LoadData(roomID, isEditor, GetLoadGameSettings(), std::move(pmokData), show);
}

RoutineHandle ViewerProjectLoader::LoadData(const std::string& roomID, bool isEditor,
                                            LoadGameSettings loadSettings, PMOKDataPtr pmokData,
                                            std::function<void()> onComplete) {
  // A caller may bring his own holders but not his own model: SetCurrentSceneProject reads this
  // one, so the project must be loaded into it.
  loadSettings.dataManager = settings_.dataManager;
  return StartRoutine(
      LoadProject(roomID, isEditor, std::move(loadSettings), std::move(pmokData), std::move(onComplete)));
}

void ViewerProjectLoader::SetCurrentSceneProject(const std::string& roomID) {
  SceneProjectDataManager& model = *settings_.dataManager;
  model.SetCurrentScene(model.GetFirstScene(roomID), false);
}

}  // namespace Mokura
