/*
 * Builds the editor's transform gizmo out of scene objects and wires each part into the component
 * that drives it. AddGizmo runs the helpers in turn: frame, handles and rod become children of the
 * gizmo, while the ring for the turned angle and the movement display stand beside it under the
 * same parent. The helpers give starting poses and looks; components such as MovementGizmo and
 * RadialFillGizmo move, scale and fill the parts later.
 */
#include "editor/CreationManager.h"
#include "editor/gizmo/GizmoController.h"
#include "editor/gizmo/HandleLooks.h"
#include "editor/gizmo/MovementGizmo.h"
#include "editor/gizmo/RadialFillGizmo.h"
#include "editor/gizmo/RotateGizmoController.h"
#include "editor/transform/TransformTool.h"
#include "engine/scene/App.h"
#include "engine/ui/Theme.h"

namespace Mokura::Editor {

namespace {

// The material may be null: the rod is added without one and can get it later through
// RotateGizmoController::SetRodAxisMaterial.
MeshRenderer& AddShape(SceneObject& object, MeshPtr mesh, MaterialPtr material) {
  auto& renderer = object.AddComponent<MeshRenderer>();
  renderer.mesh = std::move(mesh);
  renderer.SetMaterial(std::move(material));
  renderer.castsShadows = renderer.receivesShadows = false;
  return renderer;
}

TransformButton& AddHandle(SceneObject& parent, const char* name, TransformMode mode, MeshPtr mesh,
                           MaterialPtr material) {
  SceneObject& object = CreateObject(name, &parent);
  // The mesh sits on a child, so that the look can turn or grow without changing the touch area on
  // the parent.
  MeshRenderer& look = AddShape(CreateObject("Look", &object), std::move(mesh), std::move(material));
  look.sortingOrder = 2;  // above the frame
  auto& touchArea = object.AddComponent<CapsuleCollider>();
  touchArea.isTrigger = true;
  auto& handle = object.AddComponent<TransformButton>();
  handle.transformMode = mode;
  handle.look = look;
  handle.touchArea = touchArea;
  return handle;
}

void AddFrame(GizmoController& gizmo) {
  SceneObject& quad = CreateObject("Transform plane", &gizmo.Owner());
  quad.AddComponent<BoxCollider>().isTrigger = true;
  gizmo.transformQuad = quad;
  auto& area = CreateObject("Selection", &gizmo.Owner()).AddComponent<BoxCollider>();
  area.isTrigger = true;
  gizmo.selectionArea = area;

  // The corners are in the quad's own space, so the frame follows its scale: a quad scaled to 3 by
  // 2 has them at 1.5 and 1 from its middle. The loop closes the last side, which needs no fifth
  // point.
  auto& line = CreateObject("Frame", &quad).AddComponent<LineRenderer>();
  line.isInWorldSpace = false;
  line.isLoop = true;
  line.points = {{-0.5f, -0.5f, 0}, {-0.5f, 0.5f, 0}, {0.5f, 0.5f, 0}, {0.5f, -0.5f, 0}};
  line.SetMaterial(HandleMaterial(CurrentTheme().accent));
  line.sortingOrder = 1;
  gizmo.quadLineRenderer = line;
}

void AddHandles(GizmoController& gizmo) {
  SceneObject& basic = CreateObject("Handles", &gizmo.Owner());
  SceneObject& upright = CreateObject("Upright handles", &gizmo.Owner());
  SceneObject& flips = CreateObject("Flip handles", &gizmo.Owner());
  gizmo.defaultGizmo = basic;
  gizmo.independentGizmo = upright;
  gizmo.flipGizmo = flips;

  Color accent = CurrentTheme().accent;
  gizmo.globalRotate =
      AddHandle(basic, "Rotate", TransformMode::Rotate, HandleDisc(), ButtonMaterial(Icon::Rotate, accent));
  gizmo.scaleButton =
      AddHandle(basic, "Scale", TransformMode::Scale, HandleDisc(), ButtonMaterial(Icon::Scale, accent));
  // White, because LiftArrow carries its colours in its vertices.
  auto& lift = AddHandle(upright, "Lift", TransformMode::Move, LiftArrow(), HandleMaterial(Color::White));
  lift.facesCamera = false;
  // The capsule covers the whole arrow: with its centre at 0.65 and a height of 1.3 it reaches
  // from 0 to 1.3.
  lift.touchCenter = {0, 0.65f, 0};
  lift.touchRadius = 0.35f;
  lift.touchHeight = 1.3f;
  lift.transformDirection = Axis::Y;
  gizmo.liftButton = lift;

  Wired<TransformButton>* flipHandles[] = {&gizmo.xFlip, &gizmo.yFlip, &gizmo.zFlip};
  // All three materials have to exist before the first handle is made, as each handle keeps the
  // whole set and not just its own.
  MaterialPtr looks[3];
  for (int axis = 0; axis < 3; ++axis) looks[axis] = ButtonMaterial(Icon::Flip, axisColors[axis]);
  for (int axis = 0; axis < 3; ++axis) {
    auto& flip = AddHandle(flips, "Flip", TransformMode::Flip, HandleDisc(), looks[axis]);
    // Counts on Axis beginning with X, Y, Z, the order that flipHandles and axisColors have too.
    flip.transformDirection = Axis(axis);
    flip.xMaterial = looks[0];
    flip.yMaterial = looks[1];
    flip.zMaterial = looks[2];
    *flipHandles[axis] = flip;
  }
}

void AddRod(GizmoController& gizmo) {
  auto& controller = CreateObject("Rotation", &gizmo.Owner()).AddComponent<RotateGizmoController>();
  SceneObject& rod = CreateObject("Rod", &controller.Owner());
  // Lays the cylinder along the controller's z, the one axis whose scale
  // RotateGizmoController::OnUpdate leaves alone. In this pose the distance of the camera changes
  // the thickness but not the length.
  rod.SetLocalEulerAngles({90, 0, 0});
  rod.SetLocalScale({0.025f, 50, 0.025f});
  AddShape(rod, Shapes::Cylinder(), nullptr);
  controller.rotateRodGizmo = rod;
  gizmo.rotateGizmo = controller;
  gizmo.xMaterial = HandleMaterial(axisColors[0]);
  gizmo.yMaterial = HandleMaterial(axisColors[1]);
  gizmo.zMaterial = HandleMaterial(axisColors[2]);
}

RadialFillPlaneController& AddRadialDisc(SceneObject& parent, const char* name) {
  auto& disc = CreateObject(name, &parent).AddComponent<RadialFillPlaneController>();
  // The half turn is on a child because RadialFillGizmo::UpdateRotation overwrites the angles of
  // the disc's owner with the start angle.
  SceneObject& quad = CreateObject("Disc", &disc.Owner());
  quad.SetLocalEulerAngles({0, 0, 180});  // angles count from the point towards the centre
  disc.radialFillRenderer = AddShape(quad, Shapes::Quad(), std::make_shared<Material>("Mokura/RadialFill"));
  return disc;
}

RadialFillGizmo& AddRadialFill(SceneObject* parent) {
  auto& radialFill = CreateObject("Turned angle", parent).AddComponent<RadialFillGizmo>();
  radialFill.RadialFillPlaneBG = AddRadialDisc(radialFill.Owner(), "Full turn");
  radialFill.RadialFillPlane = AddRadialDisc(radialFill.Owner(), "Angle");
  radialFill.XAxisColor = axisColors[0];
  radialFill.YAxisColor = axisColors[1];
  radialFill.ZAxisColor = axisColors[2];
  radialFill.BGAlpha = 0.25f;
  return radialFill;
}

MovementGizmo& AddMovement(SceneObject* parent) {
  auto& movement = CreateObject("Movement", parent).AddComponent<MovementGizmo>();
  SceneObject& root = movement.Owner();

  auto& plane = CreateObject("Grid", &root).AddComponent<PlaneGizmo>();
  SceneObject& surface = CreateObject("Surface", &plane.Owner());
  // Multiplies with the scale that MovementGizmo::UpdateSpacing gives the owner: at 4 there, the
  // surface ends up with 6.
  surface.SetLocalScale(Vec3(1.5f));  // as far as the grid can be seen
  plane.meshRenderer = AddShape(surface, Shapes::Plane(), std::make_shared<Material>("Mokura/Grid"));
  // One colour in the braces fills only the lines; what is between them stays clear.
  plane.XAxisColor = {axisColors[0].WithAlpha(0.6f)};
  plane.YAxisColor = {CurrentTheme().accent.WithAlpha(0.6f)};
  plane.ZAxisColor = {axisColors[2].WithAlpha(0.6f)};
  movement.planeGizmo = plane;

  SceneObject& mark = CreateObject("Mark on the ground", &root);
  // The ring is laid flat on a child, since MovementGizmo::FollowAnchor resets the rotation of the
  // mark itself.
  SceneObject& ring = CreateObject("Ring", &mark);
  ring.SetLocalEulerAngles({90, 0, 0});
  ring.SetLocalScale(Vec3(0.4f));
  auto ringMaterial = std::make_shared<Material>("Mokura/RadialFill");
  ringMaterial->SetColor(axisColors[1]);
  ringMaterial->SetFloat("_InnerRadius", 0.3f);
  AddShape(ring, Shapes::Quad(), ringMaterial);
  movement.groundIndicator = mark;

  auto& line = CreateObject("Plumb line", &root).AddComponent<LineRenderer>();
  line.SetMaterial(HandleMaterial(axisColors[1]));
  movement.lineIndicator = line;

  Ref<SceneObject>* lines[] = {&movement.xGizmo, &movement.yGizmo, &movement.zGizmo};
  for (int axis = 0; axis < 3; ++axis) {
    SceneObject& stretched = CreateObject("Way", &root);
    SceneObject& bar = CreateObject("Bar", &stretched);
    // Each bar begins at its parent's origin and ends at 1 on its axis. Scaling the parent there
    // by -3 makes it run from 0 to -3, while its thickness stays 0.03.
    Vec3 size(0.03f), center(0);
    size[axis] = 1;
    center[axis] = 0.5f;
    bar.SetLocalScale(size);
    bar.SetLocalPosition(center);
    AddShape(bar, Shapes::Cube(), HandleMaterial(axisColors[axis]));
    *lines[axis] = stretched;
  }
  return movement;
}

}  // namespace

GizmoController& AddGizmo(SceneObject* parent) {
  auto& gizmo = CreateObject("Gizmo", parent).AddComponent<GizmoController>();
  AddFrame(gizmo);
  AddHandles(gizmo);
  AddRod(gizmo);
  gizmo.radialFillGizmo = AddRadialFill(parent);
  gizmo.movementGizmo = AddMovement(parent);
  // Has to come after all parts are built, or later children would miss the layer. The ring and
  // the movement display are named as well because they aren't below the gizmo.
  for (SceneObject* part : {&gizmo.Owner(), &gizmo.radialFillGizmo->Owner(), &gizmo.movementGizmo->Owner()}) {
    part->SetLayerRecursively(Layer::Tools);
  }
  return gizmo;
}

}  // namespace Mokura::Editor
