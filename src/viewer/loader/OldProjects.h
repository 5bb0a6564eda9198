#pragma once
#include <string>

#include "core/project/PmokLoader.h"
#include "engine/scene/Routine.h"
#include "viewer/environment/LandscapeManager.h"
#include "viewer/environment/Skydome.h"

// The oldest projects are one scene. They are loaded like all others; here is what only they have.
namespace Mokura::Viewer::OldProjects {

// The scene of such a project; null for newer ones.
GameSaveManagerPtr SceneOf(const PmokLoader::PMOKData& project);

// Before its objects are made: leaves out what stands for none.
void Prepare(GameSaveManager& scene);
// The sky, the time of day and the ground.
void ShowSurroundings(const GameSaveManager& scene, LandscapeManager* landscapes, Skydome* skydome);
// When its objects are there: gives the shapes their materials, by name, and the AnnotationManager the
// annotations that objects bring along.
Routine Furnish(GameSaveManagerPtr scene, std::string projectId);

}  // namespace Mokura::Viewer::OldProjects
