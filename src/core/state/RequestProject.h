#pragma once
#include <string>

#include "core/state/AppScenes.h"
#include "core/state/GameStatic.h"

namespace Mokura {

struct ProjectRequest {
  using Mode = GameStatic::OpenProjectMode;

  std::string scene = AppScenes::Viewer;        // the app scene that shows it
  bool isViewMode = true;                       // else it is to be changed
  Mode mode = Mode::ThreeD;                     // in which the viewer begins
  std::string previousScene = AppScenes::Home;  // the way back; empty: the one that is known already
};

// Whoever opens a project says here first how: it is written into GameStatic, which leads from app scene to
// app scene. What then brings the project, by way of the loading screen, is MokInterface::ViewProject.
void RequestProject(const ProjectRequest& request = {});

}  // namespace Mokura
