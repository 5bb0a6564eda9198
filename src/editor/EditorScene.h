#pragma once
#include "core/Engine.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"

namespace Mokura::Viewer {
class ARSwitch;
}

namespace Mokura::Editor {

class CreationManager;
class TransformTool;

// The parts of the editor's app scene. Each function builds one of them; the app's builder calls them in this
// order, after the world with its managers and surroundings is there.
CreationManager& AddCreationManager(AppScene& scene, SceneObject& world, Camera& camera);
TransformTool& AddTransformTool(AppScene& scene);  // with the gizmo
void AddGestures(AppScene& scene, Camera& camera);
void RegisterAR(App& app);  // once: what the next one shows the project with
Viewer::ARSwitch& AddAR(AppScene& scene, SceneObject& world, Camera& camera, SceneObject& surroundings);
void AddMenus(SceneObject& safeArea);  // all menus; the canvas has the MenuManager
void AddObjectLibrary(SceneObject& safeArea);

}  // namespace Mokura::Editor
