/*
 * Assembles the landscape manager, its sun and grid, the painted sky and the gradient sky for one
 * camera. The two components are bound first, then the sun is made, since BuildLandscapes needs
 * it, and the skies come last. The gradient object carries a SkyBackdrop, so switching it on or
 * off also switches what the camera clears to.
 */
#include "viewer/environment/Surroundings.h"

#include "engine/render/Environment.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/App.h"
#include "viewer/environment/Landscapes.h"
#include "viewer/environment/PaintedSky.h"
#include "viewer/environment/SkyboxColor.h"
#include "viewer/environment/SoftDisc.h"
#include "viewer/modes/ARManager.h"

namespace Mokura::Viewer {

namespace {

const Sky daySky{
    .top = {0.26f, 0.54f, 0.88f}, .horizon = {0.90f, 0.94f, 0.97f}, .ground = {0.80f, 0.83f, 0.87f}};

Light& AddSun(AppScene& scene, SceneObject& parent) {
  // The day's course turns the sun about the first axis. Seen from where the camera begins, it shines over
  // the left shoulder at noon.
  SceneObject& path = scene.CreateObject("Path of the sun", &parent);
  // The fixed tilt is on the parent, which leaves the rotation of the light's own object free for
  // the day's course.
  path.SetLocalEulerAngles({15, 27, 0});
  return scene.CreateObject("Sun", &path).AddComponent<Light>();
}

SceneObject& AddGrid(AppScene& scene, SceneObject& parent) {
  SceneObject& grid = scene.CreateObject("Grid", &parent);
  grid.SetLocalPosition({0, 0.002f, 0});  // just above the ground
  grid.SetLocalScale({6, 1, 6});
  grid.SetLayer(Layer::Tools);
  grid.SetActive(false);
  auto& renderer = grid.AddComponent<MeshRenderer>();
  renderer.mesh = Shapes::Plane();
  auto lines = std::make_shared<Material>("Mokura/Grid");
  lines->SetColor("_GridColor", {0.40f, 0.47f, 0.56f, 0.22f});
  renderer.SetMaterial(lines);
  renderer.castsShadows = false;
  renderer.sortingOrder = -99;  // on the shadows, below all that is see-through
  return grid;
}

// The ground is brighter around the project.
void AddLightPool(AppScene& scene, SceneObject& parent) {
  SceneObject& pool = scene.CreateObject("Pool of light", &parent);
  // GesturesManager::RoomAhead takes a picked renderer on this layer for ground, not for a thing
  // to look behind.
  pool.SetLayer(Layer::Ground);
  auto& renderer = pool.AddComponent<MeshRenderer>();
  // With solid 0 the light fades from the centre on: half is left 6 from it, none at 12.
  renderer.mesh = MakeSoftDisc(12, 0);
  auto material = std::make_shared<Material>("Mokura/Line");
  material->SetColor({1, 1, 1, 0.6f});
  renderer.SetMaterial(material);
  renderer.castsShadows = renderer.receivesShadows = false;
  renderer.sortingOrder = -101;  // below the shadows
}

void AddSkydome(AppScene& scene, Skydome& dome, Camera& camera) {
  BuildPaintedSky(scene, dome);
  SceneObject& gradient = scene.CreateObject("GradientSkyDome", &dome.Owner());
  // Off before SkyBackdrop is added, which could otherwise be enabled while its list of cameras is
  // still empty.
  gradient.SetActive(false);
  gradient.AddComponent<SkyBackdrop>().cameras = {camera};
  AddLightPool(scene, gradient);
  dome.gradientSkyDome = gradient;
  // On the dome's own object, not on the gradient, which is off at the start and might not get a
  // first frame.
  dome.Owner().AddComponent<SkyboxColor>().androidSkyboxMaterial = daySky;
}

}  // namespace

Surroundings BuildSurroundings(AppScene& scene, Camera& camera) {
  auto& landscape = scene.CreateObject("LandscapeManager").AddComponent<LandscapeManager>();
  auto& dome = scene.CreateObject("Skydome").AddComponent<Skydome>();
  scene.Bindings().Bind<LandscapeManager>().ToInstance(landscape);
  scene.Bindings().Bind<Skydome>().ToInstance(dome);

  Light& sun = AddSun(scene, landscape.Owner());
  SceneObject& holder = scene.CreateObject("Landscapes", &landscape.Owner());
  landscape.sun = {sun};
  landscape.landscapes = BuildLandscapes(scene, holder, sun);
  landscape.currentLandscapeValue = 1;
  landscape.grid = AddGrid(scene, landscape.Owner());
  landscape.Cameras = {camera};
  // Midnight, morning, noon, evening, midnight.
  landscape.DayAmbients = {{0.16f, 0.19f, 0.32f},
                           {0.58f, 0.56f, 0.60f},
                           {0.66f, 0.71f, 0.79f},
                           {0.60f, 0.52f, 0.52f},
                           {0.16f, 0.19f, 0.32f}};
  // In the order of DayAmbients. In both lists the first and last entry are equal, so the colours
  // don't jump at midnight.
  landscape.SkyAmbients = {{0.06f, 0.08f, 0.18f},
                           {0.93f, 0.78f, 0.66f},
                           {0.86f, 0.92f, 0.97f},
                           {0.96f, 0.70f, 0.52f},
                           {0.06f, 0.08f, 0.18f}};
  // Fits the gradient being off; SkyBackdrop changes it to the sky when that is shown.
  camera.clearMode = ClearMode::Color;
  AddSkydome(scene, dome, camera);
  return {landscape, dome, holder};
}

}  // namespace Mokura::Viewer
