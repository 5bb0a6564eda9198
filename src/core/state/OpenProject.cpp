/*
 * Stores a request in GameStatic's shared fields for the next change of scene; it loads no scene
 * itself.
 */
#include "core/state/OpenProject.h"

namespace Mokura {

void OpenProject(const OpenRequest& request) {
  GameStatic::ProjectId = request.projectId;
  GameStatic::isViewMode = request.isViewMode;
  GameStatic::CurrentOpenMode = request.mode;
  // An empty name isn't pushed, since PreviousScene returns "" to mean an empty stack.
  if (!request.previousScene.empty()) GameStatic::SetPreviousScene(request.previousScene);
  GameStatic::NextScene = request.scene;
  GameStatic::LoadingType = "liftbox";
}

}  // namespace Mokura
