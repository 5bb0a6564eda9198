/*
 * Builds a running editor on a screen of 1280 by 800 in its constructor: a callback for the app
 * scene makes the camera, the world, the creation manager, the transform tool, the gestures and
 * the canvas, and a project scene with the file id 1 is opened afterwards. Tests reach the parts
 * by the refs that the callback fills, put cubes into the scene with Place, and turn places in the
 * world into points for a finger with PointOf. Place names the same id 1, so its cubes belong to
 * the scene opened here.
 */
#pragma once
#include "core/events/EventManager.h"
#include "editor/CreationManager.h"
#include "editor/EditorScene.h"
#include "editor/transform/TransformTool.h"
#include "engine/physics/Collider.h"
#include "engine/render/Mesh.h"
#include "engine/render/MeshRenderer.h"
#include "engine/ui/TestScreen.h"
#include "project/ProjectManager.h"
#include "project/composition/Installers.h"
#include "scene_objects/SceneObjectTemplates.h"

namespace Mokura::Editor {

// The editor's world without its menus: a project with one scene, and a hand that works on it.
class EditorScreen : public TestScreen {
 protected:
  // With `addMenus`, what it makes below the canvas belongs to the app scene from the beginning.
  explicit EditorScreen(std::function<void(SceneObject& canvas)> addMenus = {}) {
    app.Service<Screen>().Set(1280, 800, 96);
    RegisterSceneObjectTemplates(app);
    ProjectInstaller::InstallBindings(app);
    app.RegisterScene("Editor", [this, addMenus](AppScene& scene) {
      SceneObject& eye = scene.CreateObject("Main Camera");
      eye.SetTag("MainCamera");
      eye.SetPosition({8, 10, 8});
      eye.SetLocalEulerAngles({36, -135, 0});
      camera = eye.AddComponent<Camera>();
      SceneObject& world = scene.CreateObject("TheWorld");
      SimpleBuildModeInstaller::InstallBindings(scene, world);
      manager = AddCreationManager(scene, world, *camera);
      tool = AddTransformTool(scene);
      AddGestures(scene, *camera);
      canvas = &AddCanvas(scene.CreateObject("Canvas"));  // the former one went with its app scene
      if (addMenus) addMenus(canvas->Owner());
    });
    app.LoadScene("Editor");
    Frame();
    // The project scene has to wait until here, since manager is filled by the callback of the app
    // scene that was loaded above.
    auto scene = std::make_shared<SceneInfoData>();
    scene->SceneInfo = std::make_shared<PmokLoader::SceneInfo>();
    scene->SceneInfo->fileId = "1";
    scene->SceneData = std::make_shared<GameSaveManager>();
    manager->DataManager().AddScene("project", scene, false);
    manager->DataManager().InitiateScene(scene);
    Frame();
  }
  ~EditorScreen() override { PlacedObjects::Clear(); }

  // A cube of one metre that stands there.
  SceneObject& Place(Vec3 position) {
    // This cube is a pattern that is destroyed again below. The object that stays is the one
    // Create hands to the callback, and since placed is used right afterwards, the callback has to
    // run before Create returns.
    SceneObject& cube = app.CreateObject("Cube");
    cube.SetLocalScale(Vec3(0.5f));
    SceneObject& look = app.CreateObject("Look", &cube);
    look.AddComponent<MeshRenderer>().mesh = Shapes::Cube();
    cube.AddComponent<BoxCollider>();
    SceneObject* placed = nullptr;
    app.ActiveScene().Bindings().Get<Object3DManager>().Create(
        cube, {.Position = position, .SceneFileId = "1"}, [&](SceneObject& object) { placed = &object; });
    Destroy(cube);
    placed->SetLocalScale(Vec3(1));
    // Half a metre higher, so that the foot and not the centre is at the height asked for:
    // Place({0, 0, 0}) gives a cube centred at 0.5.
    placed->SetPosition(position + Vec3(0, 0.5f, 0));
    Frame();
    return *placed;
  }
  Vec2 PointOf(Vec3 place) { return Vec2(camera->WorldToScreen(place)); }
  Vec2 PointOf(const SceneObject& object) { return PointOf(object.Position()); }

  Ref<Camera> camera;
  Ref<CreationManager> manager;
  Ref<TransformTool> tool;
};

}  // namespace Mokura::Editor
