#pragma once
#include "viewer/scenes/SceneScrollRect.h"

namespace Mokura::Viewer {

enum class StripKind { Viewer, Editor };

// The strip along the lower edge of a canvas or of its safe area, with the popup for a scene's texts (viewer)
// or the buttons to change the list (editor). Needs the scene's SceneProjectDataManager.
SceneScrollRect& AddSceneStrip(SceneObject& parent, StripKind kind = StripKind::Viewer);

}  // namespace Mokura::Viewer
