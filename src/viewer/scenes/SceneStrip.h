#pragma once
#include "viewer/scenes/SceneScrollRect.h"

namespace Mokura::Viewer {

enum class StripKind { Viewer, Editor };

inline constexpr float thumbnailRadius = 16;

// The strip along the lower edge of a canvas or of its safe area; in the viewer with the popup for a scene's
// texts. Needs the scene's SceneProjectDataManager.
SceneScrollRect& AddSceneStrip(SceneObject& parent, StripKind kind = StripKind::Viewer);

}  // namespace Mokura::Viewer
