#pragma once
#include "core/Engine.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"

namespace Mokura::Viewer {

// What lets a project live on a screen, the same on all that show one: its programs run, taps reach all that
// reacts to them, and the texts of annotations open, above what the safe area has until then.
void AddInteractions(SceneObject& safeArea, Camera& camera);

}  // namespace Mokura::Viewer
