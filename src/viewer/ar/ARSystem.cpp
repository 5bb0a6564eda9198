/*
 * Assembles the object tree in which a project appears in AR: a session with the camera, and a
 * place with ground, light, content and indicator ring. BuildARSystem makes it for one row of the
 * table of systems, whose scale turns the device's metres into scene units. Where surfaces are
 * searched, it also adds a placement component, which gets references to camera, place and
 * content. On a picture there is no such component, and the ground hangs lower instead.
 */
#include "viewer/ar/ARSystem.h"

#include <algorithm>
#include <array>

#include "engine/physics/Collider.h"
#include "engine/scene/App.h"
#include "engine/storage/Preferences.h"
#include "interactions/library_objects/GravityDirection.h"
#include "viewer/ar/GroundRing.h"
#include "viewer/ar/PlaceARFrameworkObject.h"
#include "viewer/environment/SoftDisc.h"
#include "viewer/environment/ViewerBody.h"

namespace Mokura::Viewer {

namespace {

// A project of ten units is half a metre wide.
constexpr std::array systems{
    ARSystemKind{ModeAR::arkit, "ARPlanes", unitsPerMetreInAR},
    ARSystemKind{ModeAR::arSlam, "ARSlam", 4.25f},
    ARSystemKind{ModeAR::groundplane, "ARGroundplane", unitsPerMetreInAR},
    ARSystemKind{ModeAR::userdefinetarget, "ARPicture", unitsPerMetreInAR},
};

constexpr float contentHeight = 0.7f;  // at which the placement holds projects above what they stand on

// Weak devices do without soft shadows.
class ShadowController final : public Component {
 public:
  Ref<Light> _light;

  void OnComponentCreated() override {
    // Level 2 gets soft shadows and level 1 hard ones. Other values get none, and so does a device
    // whose level was never stored, which reads as -1.
    int level = GetApp().Service<Preferences>().GetInt("DeviceLevel", -1);
    if (!_light) return;
    _light->shadows = level == 2 ? LightShadows::Soft : level == 1 ? LightShadows::Hard : LightShadows::None;
  }
};

SceneObject& AddChild(SceneObject& parent, const char* name) {
  return parent.GetApp().CreateObject(name, &parent);
}

Light& AddLight(SceneObject& root) {
  auto& light = AddChild(root, "Sun").AddComponent<Light>();
  light.Owner().SetEulerAngles({50, -30, 0});
  light.Owner().AddComponent<ShadowController>()._light = light;
  return light;
}

// What a project stands on: nothing to see but its shadow, and the ground for physics and drags.
void AddGround(SceneObject& place) {
  SceneObject& shadows = AddChild(place, "ShadowReceiver");
  shadows.SetLayer(Layer::Tools);
  auto& renderer = shadows.AddComponent<MeshRenderer>();
  renderer.mesh = MakeSoftDisc(60, 0.4f);
  renderer.SetMaterial(std::make_shared<Material>("Mokura/ShadowReceiver", "Ground"));
  renderer.castsShadows = false;
  // Drawn before transparent things of higher order, so that they appear over the shadow.
  renderer.sortingOrder = -100;

  constexpr float width = 400, thickness = 1;
  SceneObject& ground = AddChild(place, "Ground");
  ground.SetLayer(BaseMoveLayer());
  auto& collider = ground.AddComponent<BoxCollider>();
  collider.size = {width, thickness, width};
  // Half the thickness down, so that the box's upper face lies exactly at the height of its
  // parent: it reaches from -1 to 0.
  collider.center = {0, -thickness / 2, 0};
}

// What finds a surface for the project.
void AddPlacement(SceneObject& session, ARCamera& camera, SceneObject& place, SceneObject& content,
                  float unitsPerMetre) {
  // The session has to be a child of the system's root already, since the placement goes onto that
  // parent.
  SceneObject& root = *session.Parent();
  auto& placement = root.AddComponent<PlaceARFrameworkObject>();
  placement.cam = camera;
  placement.surfaces = AddChild(session, "Surfaces").AddComponent<SurfaceLook>();
  placement.anchors = AddChild(session, "Anchors").AddComponent<ImageTracker>();
  placement.objectToPlace = place;
  placement.parentAR = content;
  PlacementMark mark = AddPlacementMark(root, unitsPerMetre);
  placement.placementIndicator = mark.object;
  placement.scannningIndicator = mark.searching;
  placement.focusedIndicator = mark.found;
}

}  // namespace

// The result points into the constant table, so it may be kept for as long as the program runs.
const ARSystemKind* FindARSystem(ModeAR mode) {
  auto kind = std::find_if(systems.begin(), systems.end(), [mode](auto& kind) { return kind.mode == mode; });
  return kind == systems.end() ? nullptr : &*kind;
}

int BaseMoveLayer() { return Layer::FromName("BaseMove"); }

Camera& AddARCamera(SceneObject& session) {
  SceneObject& eye = AddChild(session, "ARCamera");
  eye.SetTag("MainCamera");
  auto& camera = eye.AddComponent<Camera>();
  camera.clearMode = ClearMode::Color;
  camera.background = Color::Black;
  eye.AddComponent<ARCamera>();
  return camera;
}

ARSystem BuildARSystem(SceneObject& root, const ARSystemKind& kind) {
  SceneObject& session = AddChild(root, "Session");
  // Scales the camera's moves: at 20 units per metre, a step of half a metre moves it by 10 units;
  // at the 4.25 of arSlam, by 2.125.
  session.SetLocalScale(Vec3(kind.unitsPerMetre));
  Camera& camera = AddARCamera(session);
  AddViewerBody(camera, 0.05f);
  root.AddComponent<ARViewerConfig>();

  SceneObject& place = AddChild(root, "Place");
  bool isOnPicture = kind.mode == ModeAR::userdefinetarget;
  Light& light =
      AddLight(isOnPicture ? place : root);  // however the picture is held, the user sees the lit side
  SceneObject& lower = AddChild(place, "Floor");
  // Lowers the content by as much as the placement holds it up, so that the two cancel out and it
  // meets the ground on Place. On a picture nothing lifts it, and the ground has to go down to
  // Floor with it. Whoever changes contentHeight has to keep it equal to the placement's height.
  lower.SetLocalPosition({0, -contentHeight, 0});
  SceneObject& ground = isOnPicture ? lower : place;  // only the placement holds projects up
  AddGround(ground);
  SceneObject& content = AddChild(lower, "Content");
  content.SetLocalEulerAngles({0, 180, 0});
  if (isOnPicture)
    place.AddComponent<Interactions::GravityDirection>();  // it leans before a webcam
  else
    AddPlacement(session, *camera.GetComponent<ARCamera>(), place, content, kind.unitsPerMetre);
  MeshRenderer& ring = AddGroundRing(ground, "Indicator", PlacementMark::color, true);
  // Slightly above the shadow receiver, which lies at height 0 of the same parent; at equal height
  // the two surfaces would flicker through each other.
  ring.Owner().SetLocalPosition({0, 0.02f, 0});
  // Hidden in the template, so each copy starts without a ring until a gesture shows it.
  ring.Owner().SetActive(false);
  return {root, camera, light, place, content, ring.Owner()};
}

}  // namespace Mokura::Viewer
