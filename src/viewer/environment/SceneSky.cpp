/*
 * Picks the plain colour behind a scene, or none, taking a clear colour as unset.
 */
#include "viewer/environment/SceneSky.h"

namespace Mokura::Viewer {

std::optional<Color> BackgroundOf(const SceneProjectDataManager::ProjectScene& project,
                                  const SceneInfoDataPtr& scene) {
  // A missing scene or one without data counts as having no colour, so the project's is tried
  // next.
  Color color = scene && scene->SceneData ? scene->SceneData->cameraBackgroudColor : Color::Clear;
  if (IsUnset(color)) color = project.SceneSettings.cameraBackgroudColor;
  return IsUnset(color) ? std::nullopt : std::optional(color);
}

std::optional<Color> PlainSkyOf(const SceneProjectDataManager::ProjectScene& project,
                                const SceneInfoDataPtr& scene) {
  return IsUnset(project.SceneSettings.cameraBackgroudColor) ? std::nullopt : BackgroundOf(project, scene);
}

}  // namespace Mokura::Viewer
