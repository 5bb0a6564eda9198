/*
 * Builds the two object trees behind an annotation: the numbered marker, and the line with its
 * titled box. Each builder puts the component that runs the tree on the root, creates the parts
 * and hands them to that component's fields. Text and flat shapes lie on small canvases in the
 * world, while the marker's discs are quads whose round form comes from the material's picture.
 */
#include "scene_objects/annotations/AnnotationPointTemplate.h"

#include "core/device/TabletDetector.h"
#include "engine/physics/Collider.h"
#include "engine/scene/App.h"
#include "engine/ui/Widgets.h"
#include "scene_objects/annotations/AnnotationPoint.h"
#include "scene_objects/annotations/Billboard.h"
#include "scene_objects/annotations/LineAnnotationController.h"
#include "scene_objects/instances/ObjectFader.h"

namespace Mokura {

namespace {

constexpr float unit = 0.04f;  // of the canvases; 800 of them are about as high as the screen

constexpr float diameterOfOne = 2.4f;  // of a marker whose size is 1

// Contents are laid out in canvas units and shrunk by the scale: 30 units become 1.2 under an
// unscaled parent.
Canvas& AddWorldCanvas(SceneObject& parent, const char* name) {
  SceneObject& object = CreateObject(name, &parent);
  object.SetLocalScale(Vec3(unit));
  object.AddComponent<UIRect>().SetSizeDelta({30, 30});
  auto& scaler = object.AddComponent<CanvasScaler>();
  scaler.scaleMode = CanvasScaleMode::ScaleWithScreenSize;  // letters as sharp as the screen can show them
  scaler.referenceResolution = Vec2(800);
  scaler.matchWidthOrHeight = 1;
  return object.AddComponent<Canvas>([](Canvas& canvas) { canvas.space = CanvasSpace::World; });
}

// `radius` is a marker size, not a length: 0.6 makes a quad scaled to 1.44. The disc has no
// material yet; the caller sees to that. Towards the viewer is negative z.
MeshRenderer& AddDisc(SceneObject& parent, const char* name, float radius, float inFront) {
  SceneObject& object = CreateObject(name, &parent);
  object.SetLocalScale(Vec3(diameterOfOne * radius));
  object.SetLocalPosition({0, 0, -inFront});
  auto& disc = object.AddComponent<MeshRenderer>();
  disc.mesh = Shapes::Quad();
  disc.castsShadows = false;
  return disc;
}

RoundedRect& AddShape(Parent parent, const char* name, float radius) {
  auto& shape = AddElement(parent, name).Owner().AddComponent<RoundedRect>();
  shape.radius = radius;
  // Taps pass through line and spot; the box alone turns this on again.
  shape.catchesTouches = false;
  shape.outline = Color(0, 0, 0, 0.12f);
  return shape;
}

}  // namespace

void BuildAnnotationPoint(SceneObject& root) {
  auto materials = AnnotationMaterial::Shared();
  float radius =
      TabletDetector::TabletDevice() ? materials->AnnotationSizeTablet : materials->AnnotationSizePhone;
  root.AddComponent<Billboard>();
  root.AddComponent<ObjectFader>();
  // As wide as the outline: 1.44 on a phone, 1.2 on a tablet.
  root.AddComponent<BoxCollider>().size = {diameterOfOne * radius, diameterOfOne * radius, 0.1f};
  auto& point = root.AddComponent<AnnotationPoint>();
  point.annotationTarget = root.AddComponent<AnnotationTarget>();

  // This layer between root and marker is needed: SetupLineAnnotation puts the line here, where it
  // stays visible when the marker goes.
  SceneObject& looks = CreateObject("Looks", &root);
  SceneObject& marker = CreateObject("Marker", &looks);
  marker.SetLocalPosition({0, 0, -0.8f});  // clear of the surface that the point is set on
  point.roundMarker = marker;
  point.Outline = AddDisc(marker, "Outline", radius, 0);
  point.Outline->SetMaterial(materials->OutlineMaterial);
  // Smaller than the outline by 0.12 across, which leaves a rim of 0.06 all around. Outline,
  // circle and number are 0.01 apart in depth, so that they don't fight for the same pixels.
  point.Renderer = AddDisc(marker, "Circle", radius - 0.05f, 0.01f);

  Canvas& canvas = AddWorldCanvas(marker, "Number");
  canvas.Owner().SetLocalPosition({0, 0, -0.02f});
  canvas.isInFront = true;
  Label& number = AddLabel(canvas, "", TextLook::Heading);
  number.Frame().Fill();
  number.font = "NunitoSans-Bold";
  number.alignment = TextAlignment::Center;
  number.color = Color::White;
  // One line only, as SetNumber makes a long number fit by its width.
  number.wraps = number.isRich = false;
  point.AnnotationNumber = number;
  // Comes after the renderer is set, because it puts the material there. With no colour chosen
  // yet, the point turns light blue.
  point.ShowOpaqueMat();
}

void BuildLineAnnotation(SceneObject& root) {
  auto& controller = root.AddComponent<LineAnnotationController>();
  Canvas& canvas = AddWorldCanvas(root, "Canvas");
  canvas.isInFront = true;
  controller._canvasAnnotation = canvas;
  UIRect& content = AddElement(canvas, "Content").Fill();
  // Holds line, spot and box together, so that one alpha fades them all.
  controller.canvasGroupLineAnnotation = content.Owner().AddComponent<CanvasGroup>();

  controller.line = AddShape(content, "Line", 1);
  // Held by its left end in the middle of the canvas, where the spot is. SetDirection can then aim
  // it with a width and an angle alone.
  controller.line->Frame().Pin(Anchor::Center, {90, 3}).SetPivot(Anchor::Left);
  controller.line->Frame().SetAnchoredPosition({0, 0});
  controller.spot = AddShape(content, "Spot", 6);
  controller.spot->Frame().Pin(Anchor::Center, {12, 12});

  RoundedRect& box = AddShape(content, "Box", 12);
  box.catchesTouches = true;
  box.shadow = 10;
  // Its size follows the texts, so opening and closing change it. The side it is held by is chosen
  // in SetDirection.
  box.Frame().Pin(Anchor::Center, {0, 0}).FitContent(true, true);
  controller.bgLineAnnotation = box;
  auto& column = box.Owner().AddComponent<VerticalLayout>();
  column.padding = {14, 10};
  column.spacing = 4;
  // Bound by name: whoever renames the method has to change this string as well.
  box.Owner().AddComponent<Button>().OnClick.Add(controller, "ShowDetailLineAnnotation");

  HorizontalLayout& top = AddRow(column, "Top");
  top.spacing = 6;
  controller.lineAnnotationText = AddLabel(top, "", TextLook::Heading);
  controller.iconAnnotation = AddIcon(top, Icon::ChevronDown, 16);
  controller.lineAnnotationDescText = AddLabel(column, "");
  controller.lineAnnotationDescText->size = 14;
}

}  // namespace Mokura
