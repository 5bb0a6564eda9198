// gizmo_gallery FILE.png KIND [above|low|side|below]: the editor's tools around a selection, seen from where
// the editor begins or from elsewhere. KIND: rest, group, move, lift, rotate, flip, axes
#include <cstdio>
#include <fstream>

#include "core/events/EventManager.h"
#include "editor/CreationManager.h"
#include "editor/EditorScene.h"
#include "editor/gizmo/GizmoController.h"
#include "editor/gizmo/StaticAxisGizmo.h"
#include "editor/transform/TransformTool.h"
#include "engine/render/Stage.h"
#include "engine/text/Fonts.h"
#include "project/composition/Installers.h"
#include "scene_objects/SceneObjectTemplates.h"
#include "viewer/environment/Surroundings.h"

using namespace Mokura;
using namespace Mokura::TransformEvents;

namespace {

// Fills the scene each time it is loaded. Without a view the eye stays at {8, 10, 8}; the bindings
// are installed before the surroundings and the editor's own parts are added.
void Build(AppScene& scene, const std::string& view) {
  SceneObject& eye = scene.CreateObject("Main Camera");
  eye.SetTag("MainCamera");
  eye.SetPosition({8, 10, 8});
  if (view == "low") eye.SetPosition({2.5f, 1.2f, 9});
  if (view == "side") eye.SetPosition({-7, 2.5f, 2});
  if (view == "above") eye.SetPosition({-3, 12, -1});
  // Comes after the last change of position, because the direction depends on where the eye
  // stands.
  eye.LookAt({0, 0.6f, 0});
  auto& camera = eye.AddComponent<Camera>();
  SceneObject& world = scene.CreateObject("TheWorld");
  SimpleBuildModeInstaller::InstallBindings(scene, world);
  auto surroundings = Viewer::BuildSurroundings(scene, camera);
  surroundings.skydome.SetActive(false);
  surroundings.landscape.ShowGrid(true);
  Editor::AddCreationManager(scene, world, camera);
  Editor::AddTransformTool(scene);
}

// Gives each object a box collider, whatever its mesh, and returns the object so that it can be
// selected.
SceneObject& Add(Stage& stage, MeshPtr mesh, Color color, Vec3 position, Vec3 size, float turn = 0) {
  SceneObject& object = stage.Add(std::move(mesh), Painted(color), position, size).Owner();
  object.SetLocalEulerAngles({0, turn, 0});
  object.AddComponent<BoxCollider>();
  return object;
}

}  // namespace

int main(int count, char** arguments) {
  if (count < 3) {
    std::fprintf(stderr, "usage: gizmo_gallery FILE.png KIND [VIEW]\n");
    return 2;
  }
  std::string kind = arguments[2], view = count > 3 ? arguments[3] : "";
  Fonts::AddFolder(MOKURA_RESOURCES "/fonts");
  Stage stage(1280, 800, MOKURA_RESOURCES "/shaders");
  // The stage brings its own camera, which makes way for the tagged one that Build creates.
  Destroy(stage.camera->Owner());
  RegisterSceneObjectTemplates(stage.app);
  ProjectInstaller::InstallBindings(stage.app);
  // The builder holds view by reference, so view has to live as long as the scene may be loaded.
  stage.app.RegisterScene("Editor", [&](AppScene& scene) { Build(scene, view); });
  stage.app.LoadScene("Editor");
  stage.app.Run(0.1);

  SceneObject& house = Add(stage, Shapes::Cube(), {0.86f, 0.43f, 0.29f}, {0, 0.75f, 0}, {1.2f, 1.5f, 1.8f});
  SceneObject& ball = Add(stage, Shapes::Sphere(), {0.32f, 0.62f, 0.38f}, {2.6f, 0.5f, 0.4f}, Vec3(1));
  Add(stage, Shapes::Cylinder(), {0.9f, 0.9f, 0.92f}, {-2.2f, 0.5f, -1.5f}, {0.8f, 0.5f, 0.8f});
  auto& manager = *stage.app.FindComponent<Editor::CreationManager>();
  auto& tool = *stage.app.FindComponent<Editor::TransformTool>();
  // The house is the anchor in every kind; a group adds the ball to it. The cylinder stays
  // unselected.
  manager.SelectAnchorObject(house);
  if (kind == "group") manager.MultiSelectObject(ball);
  Raise(BuildModeEvents::CreationStateEvent{CreationState::Transform});
  tool.SetGlobalGizmoActive(true);
  stage.app.Run(0.5);

  // Each movement begins with its start event, and no end event follows, so the picture shows the
  // tool in the middle of its work.
  if (kind == "move") {
    Raise(TransformMoveStartEvent{});
    // The height 0.75 is the house's own, so this target differs from its place in x and z alone;
    // the lift below differs in y alone.
    tool.Move({1.5f, 0.75f, 1});
  } else if (kind == "lift") {
    Raise(TransformLiftStartEvent{});
    tool.Move({0, 2.5f, 0});
  } else if (kind == "rotate") {
    Raise(TransformRotateStartEvent{});
    tool.globalGizmo->UpdateRadialFillGizmo();
    // Seven steps of 10 make 70 degrees. The gizmo itself is turned by -10 around the centre of
    // the selection while the tool is told 10, and the axis is read anew for each step.
    for (int i = 0; i < 7; ++i) {
      Vec3 axis = tool.globalGizmo->globalRotate->TransformNormal();
      tool.globalGizmo->Owner().RotateAround(manager.MSelectManager.CenterPoint(), axis, -10);
      tool.RotateDelta(10, axis);
    }
  } else if (kind == "flip") {
    tool.globalGizmo->DefaultGizmo = false;
  } else if (kind == "axes") {
    stage.app.FindComponent<Editor::StaticAxisGizmo>()->Show();
  }
  stage.app.Run(0.5);
  Bytes file = EncodePng(stage.Draw());
  std::ofstream(arguments[1], std::ios::binary)
      .write(reinterpret_cast<const char*>(file.data()), long(file.size()));
}
