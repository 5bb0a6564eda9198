#include "markers/scene/ScannerCamera.h"

#include "engine/render/Camera.h"
#include "engine/render/Light.h"
#include "engine/scene/App.h"
#include "viewer/ar/ARSystem.h"

namespace Mokura::Markers {

namespace {

void AddSun(AppScene& scene) {
  auto& sun = scene.CreateObject("Sun").AddComponent<Light>();
  sun.Owner().SetEulerAngles({50, -30, 0});
}

}  // namespace

ScannerCamera BuildScannerCamera(AppScene& scene) {
  SceneObject& origin = scene.CreateObject("Session");
  // A project of ten units then is somewhat wider than the print on which it stands.
  origin.SetLocalScale(Vec3(Viewer::unitsPerMetreInAR));
  Camera& camera = Viewer::AddARCamera(origin);
  scene.Bindings().Bind<Camera>("ARCamera").ToInstance(camera);
  AddSun(scene);
  return {camera, origin, origin.AddComponent<Engine::ImageTracker>()};
}

}  // namespace Mokura::Markers
