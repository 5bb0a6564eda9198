// What shows the edited project in AR.
#include "editor/CreationManager.h"
#include "editor/EditorScene.h"
#include "editor/ar/ARManager.h"
#include "editor/ar/GesturesManagerAR.h"
#include "editor/gestures/GesturesManager.h"
#include "engine/scene/App.h"
#include "viewer/ar/ARSystemLoader.h"

namespace Mokura::Editor {

namespace {

// Registration and loader share this prefix. Were the two to differ, the loader would look where
// nothing has been registered.
constexpr const char* folder = "Editor/";  // of the templates

}  // namespace

void RegisterAR(App& app) {
  Viewer::ARSystemLoader::RegisterTemplates(
      app, folder, [](SceneObject& root, Viewer::ModeAR mode) -> Viewer::ARGestures& {
        auto& gestures = root.AddComponent<GesturesManagerAR>();
        // 100 points come to 10 units with arSlam, but to 2 in any other mode.
        gestures.unitsPerPoint = mode == Viewer::ModeAR::arSlam ? 0.1f : 0.02f;
        return gestures;
      });
}

Viewer::ARSwitch& AddAR(AppScene& scene, SceneObject& world, Camera& camera, SceneObject& surroundings) {
  SceneObject& object = scene.CreateObject("ARManager");
  auto& systems = object.AddComponent<Viewer::ARSystemLoader>();
  systems.folder = folder;
  scene.Bindings().Bind<Viewer::IARSystem>().ToInstance(systems);
  auto& manager = object.AddComponent<ARManager>();
  manager.mokuraWorldGO = world;
  manager.mainCamera = camera;
  // CreationManager and GesturesManager must be bound by now, and the former's object must have
  // its child PlacementGround, as both are used at once.
  SceneObject& ground = *scene.Bindings().Get<CreationManager>().Owner().FindChild("PlacementGround");
  // ARManager hides these on entering AR and brings them back on leaving. The world is not among
  // them: it is what AR shows.
  manager.ObjectView3D = {camera.Owner(), surroundings, ground,
                          scene.Bindings().Get<GesturesManager>().Owner()};
  scene.Bindings().Bind<IEditorAR>().ToInstance(manager);
  return manager;
}

}  // namespace Mokura::Editor
