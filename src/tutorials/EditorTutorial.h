#pragma once
#include "core/Engine.h"
#include "engine/scene/App.h"

namespace Mokura::Tutorials {

// What the tutorials show in the world; once for the app.
void RegisterTutorials(App& app);

// The project menu's "Tutorial" leads through the editor, and balloons show its buttons at the first opening.
// After the editor's parts and its menus are there.
void AddEditorTutorial(AppScene& scene, SceneObject& safeArea);

}  // namespace Mokura::Tutorials
