/*
 * Builds one object for each row of a table of looks, all switched off, and returns them in the
 * table's order. Switching an object on makes its LandscapeLight write that row's colours to the
 * shared sun and to the light from below. Rows after the first also get a ground to see and to
 * hit.
 */
#include "viewer/environment/Landscapes.h"

#include "engine/physics/Collider.h"
#include "engine/render/Environment.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/App.h"
#include "viewer/environment/SoftDisc.h"

namespace Mokura::Viewer {

namespace {

struct LandscapeLook {
  const char* name;
  Color ground;  // clear: only the shadows on it are seen
  Color sunColor;
  float sunIntensity;
  Color lightFromBelow;
};

// By their number in project files.
const LandscapeLook looks[] = {
    {"Nothing", Color::Clear, {1, 0.97f, 0.92f}, 1.05f, {0.52f, 0.52f, 0.54f}},
    {"Studio", Color::Clear, {1, 0.97f, 0.92f}, 1.05f, {0.60f, 0.60f, 0.62f}},
    {"Meadow", {0.46f, 0.63f, 0.34f}, {1, 0.96f, 0.86f}, 1.1f, {0.38f, 0.47f, 0.32f}},
    {"Desert", {0.86f, 0.74f, 0.55f}, {1, 0.93f, 0.80f}, 1.2f, {0.62f, 0.54f, 0.42f}},
    {"Snow", {0.94f, 0.96f, 0.99f}, {0.97f, 0.98f, 1}, 0.95f, {0.74f, 0.77f, 0.82f}},
    {"Stone", {0.62f, 0.63f, 0.65f}, {1, 0.97f, 0.92f}, 1.05f, {0.46f, 0.46f, 0.47f}},
    {"Sea", {0.30f, 0.55f, 0.68f}, {1, 0.97f, 0.92f}, 1.1f, {0.34f, 0.47f, 0.55f}},
    {"Floor", {0.87f, 0.85f, 0.82f}, {1, 0.97f, 0.92f}, 1.0f, {0.60f, 0.58f, 0.55f}},
};

// Lights the scene for the landscape on the same object while that is shown.
class LandscapeLight final : public Component {
 public:
  Ref<Light> sun;
  const LandscapeLook* look = nullptr;

  // Nothing is put back when a landscape goes off: its light stays until another one is switched
  // on. The light from above isn't touched here.
  void OnComponentEnabled() override {
    if (sun) {
      sun->color = look->sunColor;
      sun->intensity = look->sunIntensity;
    }
    GetApp().Service<Environment>().ambient.below = look->lightFromBelow;
  }
};

constexpr float groundRadius = 60;

MaterialPtr MakeGroundMaterial(const LandscapeLook& look) {
  // A clear ground still needs a material of its own, one that shows the shadows falling on it.
  if (look.ground == Color::Clear) return std::make_shared<Material>("Mokura/ShadowReceiver", look.name);
  auto material = std::make_shared<Material>("StandardCustom/Transparent2", look.name);
  material->SetColor(look.ground);
  material->SetFloat("_Glossiness", 0.1f);
  return material;
}

}  // namespace

std::vector<LandscapeManager::Landscape> BuildLandscapes(AppScene& scene, SceneObject& parent, Light& sun) {
  std::vector<LandscapeManager::Landscape> landscapes;
  // One mesh serves all the grounds; only their materials differ.
  MeshPtr ground = MakeSoftDisc(groundRadius, 0.3f);
  for (const LandscapeLook& look : looks) {
    SceneObject& object = scene.CreateObject(look.name, &parent);
    // Off before the light component is added, so that it isn't enabled while its look is still
    // null.
    object.SetActive(false);
    object.SetLayer(Layer::Ground);
    auto& light = object.AddComponent<LandscapeLight>();
    light.sun = sun;
    light.look = &look;
    // Compares addresses to find the first row, which gets neither ground nor collider.
    if (&look != looks) {
      auto& renderer = object.AddComponent<MeshRenderer>();
      renderer.mesh = ground;
      renderer.SetMaterial(MakeGroundMaterial(look));
      renderer.castsShadows = false;
      renderer.sortingOrder = -100;  // below all that is transparent
      auto& collider = object.AddComponent<BoxCollider>();
      collider.size = {2 * groundRadius, 1, 2 * groundRadius};
      // The box is 1 high and reaches from -1 to 0, so its top lies level with height 0. It is a
      // square of 120 by 120 around the disc.
      collider.center = {0, -0.5f, 0};
    }
    // The size before adding is the new index, so ID and index agree, and moving a row in the
    // table changes the number it is found by.
    landscapes.push_back({object, int(landscapes.size())});
  }
  return landscapes;
}

}  // namespace Mokura::Viewer
