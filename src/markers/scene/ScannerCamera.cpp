#include "markers/scene/ScannerCamera.h"

#include "engine/render/Camera.h"
#include "engine/render/Light.h"
#include "engine/scene/App.h"

namespace Mokura::Markers {

namespace {

// As everywhere in AR. A project of ten units then is somewhat wider than the print on which it stands.
constexpr float unitsPerMetre = 20;

void AddSun(AppScene& scene) {
  auto& sun = scene.CreateObject("Sun").AddComponent<Light>();
  sun.Owner().SetEulerAngles({50, -30, 0});
}

}  // namespace

ScannerCamera BuildScannerCamera(AppScene& scene) {
  SceneObject& origin = scene.CreateObject("Session");
  origin.SetLocalScale(Vec3(unitsPerMetre));
  SceneObject& eye = scene.CreateObject("ARCamera", &origin);
  eye.SetTag("MainCamera");
  auto& camera = eye.AddComponent<Camera>();
  camera.clearMode = ClearMode::Color;
  camera.background = Color::Black;
  eye.AddComponent<ARCamera>();
  scene.Bindings().Bind<Camera>("ARCamera").ToInstance(camera);
  AddSun(scene);
  return {camera, origin, origin.AddComponent<Engine::ImageTracker>()};
}

}  // namespace Mokura::Markers
