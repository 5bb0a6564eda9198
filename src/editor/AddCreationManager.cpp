/*
 * Sets up the editor's parts in a scene and connects them. AddCreationManager makes the manager
 * and its companions, enters them in the scene's bindings, and gives the manager its camera,
 * holder and layer masks. It then adds the preview, a ground that takes taps, and the selection
 * rectangle. The holders "Creations" and "Texts" are looked up in the world, so they have to be
 * made before.
 */
#include "editor/CreationManager.h"
#include "editor/EditorScene.h"
#include "editor/preview/VisualController.h"
#include "editor/selection/ComponentHolderManager.h"
#include "editor/selection/MarqueeView.h"
#include "engine/physics/Collider.h"
#include "engine/scene/App.h"
#include "viewer/loader/ScenePhysics.h"

namespace Mokura::Editor {

namespace {

constexpr float groundSize = 100;  // metres; as far as objects may be moved

// Taps on it place objects, also where the project has no landscape.
void AddPlacementGround(AppScene& scene, SceneObject& parent) {
  SceneObject& ground = scene.CreateObject("PlacementGround", &parent);
  ground.SetLayer(Layer::Ground);
  auto& collider = ground.AddComponent<BoxCollider>();
  // One metre high and centred at -0.5, the box has its top at exactly 0. It reaches 50 metres to
  // each side, and as a trigger it holds up no bodies.
  collider.size = {groundSize, 1, groundSize};
  collider.center = {0, -0.5f, 0};
  collider.isTrigger = true;
}

// Returns the component, so that it can be made, bound and stored in a single expression.
template <class T>
T& Bind(AppScene& scene, T& component) {
  scene.Bindings().Bind<T>().ToInstance(component);
  return component;
}

}  // namespace

CreationManager& AddCreationManager(AppScene& scene, SceneObject& world, Camera& camera) {
  SceneObject& object = scene.CreateObject("CreationManager");
  auto& manager = Bind(scene, object.AddComponent<CreationManager>());
  scene.Bindings().Bind<IEditorHub>().ToInstance(manager);
  manager.ActivityManager = Bind(scene, object.AddComponent<ActivityManager>());
  manager.ActivityManager->creationManager = manager;
  // A configuration bound beforehand, for instance for Desktop, is kept; the default one places in
  // the Mobile way.
  if (!scene.Bindings().Find<CreationConfig>()) scene.Bindings().Bind<CreationConfig>().To<CreationConfig>();

  manager.UseCamera(&camera);
  manager.creationHolder = world.FindChild("Creations");
  manager.ObjectLayer = Layer::Mask(Layer::Default) | Layer::Mask(Layer::Annotation);
  manager.CreationLayer = Layer::Mask(Layer::Ground);
  manager.GizmoLayer = Layer::Mask(Layer::Tools);

  Bind(scene, world.AddComponent<ComponentHolderManager>());
  Bind(scene, scene.CreateObject("Physics").AddComponent<Viewer::ScenePhysics>([&](auto& physics) {
    physics.TheWorld = world;
    physics.creationHolder = manager.creationHolder;
  }));
  // Counted among the objects by whoever asks a holder; see CreationManager::ObjectCount.
  scene.CreateObject("TextTemplate", world.FindChild("Texts")).SetActive(false);
  AddVisualController(scene, camera);
  AddPlacementGround(scene, object);
  AddMarqueeView(scene);
  return manager;
}

}  // namespace Mokura::Editor
