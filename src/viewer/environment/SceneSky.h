#pragma once
#include <optional>

#include "core/Engine.h"
#include "core/project/SceneProjectDataManager.h"
#include "engine/math/Color.h"

namespace Mokura::Viewer {

// Projects and scenes without a background colour of their own have a clear one.
inline bool IsUnset(Color color) { return glm::dot(color.AsVec4(), color.AsVec4()) < 1e-10f; }

// The colour behind a scene: its own, else the project's. None: there is no plain colour.
std::optional<Color> BackgroundOf(const SceneProjectDataManager::ProjectScene& project,
                                  const SceneInfoDataPtr& scene);

// The same for those who look at a project: only one that has a colour itself has plain skies, the others
// have the gradient.
std::optional<Color> PlainSkyOf(const SceneProjectDataManager::ProjectScene& project,
                                const SceneInfoDataPtr& scene);

}  // namespace Mokura::Viewer
