#pragma once
#include "viewer/environment/LandscapeManager.h"
#include "viewer/environment/Skydome.h"

namespace Engine {
class AppScene;
}

namespace Mokura::Viewer {

// What lies around a project in the 3D view.
struct Surroundings {
  LandscapeManager& landscape;
  Skydome& skydome;
  SceneObject& landscapes;  // the parent of what the project can stand on
};

// Makes all of it and binds LandscapeManager and Skydome in the scene.
Surroundings BuildSurroundings(AppScene& scene, Camera& camera);

}  // namespace Mokura::Viewer
