/*
 * Assembles the transform tool's part of the scene: one root object with the tool, the gizmo, two
 * sets of axes and the editor's object aids. The tool, the world's axes and the aids are bound as
 * instances in the scene's bindings, where other code can look them up.
 */
#include "editor/CreationManager.h"
#include "editor/EditorScene.h"
#include "editor/gizmo/AxisGizmo.h"
#include "editor/gizmo/GizmoController.h"
#include "editor/gizmo/HandleLooks.h"
#include "editor/gizmo/MovementGizmo.h"
#include "editor/gizmo/StaticAxisGizmo.h"
#include "editor/preview/EditorObjects.h"
#include "editor/transform/TransformTool.h"
#include "engine/scene/AppScene.h"
#include "viewer/environment/LandscapeManager.h"

namespace Mokura::Editor {

namespace {

// Works for any gizmo type that has a container, three line renderers and a number template. Lines
// and number hang below the container, apart from the gizmo's own object.
template <class Gizmo>
Gizmo& AddAxes(AppScene& scene, SceneObject& parent, const char* name, float lineWidth) {
  auto& gizmo = scene.CreateObject(name, &parent).template AddComponent<Gizmo>();
  SceneObject& container = scene.CreateObject("Lines and numbers", &gizmo.Owner());
  gizmo.container = container;
  // Pointers to the fields let one loop fill them; their order must match axisColors, so that x
  // gets colour 0 and z colour 2.
  Wired<LineRenderer>* lines[] = {&gizmo.xLineRenderer, &gizmo.yLineRenderer, &gizmo.zLineRenderer};
  for (int axis = 0; axis < 3; ++axis) {
    auto& line = scene.CreateObject("Axis", &container).template AddComponent<LineRenderer>();
    line.SetColor(axisColors[axis]);
    line.SetWidth(lineWidth);
    *lines[axis] = line;
  }
  SceneObject& number = scene.CreateObject("Number", &container);
  number.SetLocalScale(Vec3(0.35f));
  auto& text = number.AddComponent<TextRenderer>();
  text.SetMaterial(std::make_shared<Material>("Unlit/Color"));
  text.castsShadows = false;
  gizmo.PositionNumberTemplate = text;
  // Comes last because it has to reach the lines and the number created above.
  gizmo.Owner().SetLayerRecursively(Layer::Tools);
  return gizmo;
}

}  // namespace

TransformTool& AddTransformTool(AppScene& scene) {
  SceneObject& root = scene.CreateObject("Transform tool");
  auto& tool = root.AddComponent<TransformTool>();
  scene.Bindings().Bind<TransformTool>().ToInstance(tool);
  GizmoController& gizmo = AddGizmo(&root);
  tool.globalGizmo = gizmo;
  // The landscape is optional; without it the movement gizmo's grid is left as AddGizmo made it.
  if (auto* landscape = scene.Bindings().Find<Viewer::LandscapeManager>()) {
    gizmo.movementGizmo->grid = landscape->grid;
  }
  constexpr float lineWidth = 0.03f;
  AddAxes<AxisGizmo>(scene, root, "Axes of the selection", lineWidth).width = lineWidth;
  auto& axes = AddAxes<StaticAxisGizmo>(scene, root, "Axes of the world", lineWidth);
  scene.Bindings().Bind<StaticAxisGizmo>().ToInstance(axes);
  auto& aids = root.AddComponent<EditorObjects>();
  scene.Bindings().Bind<EditorObjects>().ToInstance(aids);
  return tool;
}

}  // namespace Mokura::Editor
