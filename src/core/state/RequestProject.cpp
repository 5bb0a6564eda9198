/*
 * Copies an opening request into the static fields of GameStatic for the next scene to read; it
 * loads nothing itself.
 */
#include "core/state/RequestProject.h"

namespace Mokura {

void RequestProject(const ProjectRequest& request) {
  GameStatic::isViewMode = request.isViewMode;
  GameStatic::CurrentOpenMode = request.mode;
  if (!request.previousScene.empty()) GameStatic::SetPreviousScene(request.previousScene);
  GameStatic::NextScene = request.scene;
  GameStatic::LoadingType = "liftbox";
}

}  // namespace Mokura
