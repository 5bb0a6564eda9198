/*
 * Prepares a scene for interaction: it creates the machine and binds it as the scene's instance,
 * gives a raycaster on the same object the camera and that machine, and then adds the annotation
 * controller and the menu inside the safe area.
 */
#include "viewer/AddInteractions.h"

#include "engine/scene/AppScene.h"
#include "interactions/IMRaycaster.h"
#include "scene_objects/annotations/AnnotationController.h"
#include "viewer/menus/AnnotationViewerMenuController.h"

namespace Mokura::Viewer {

void AddInteractions(SceneObject& safeArea, Camera& camera) {
  AppScene& scene = safeArea.GetScene();
  SceneObject& object = scene.CreateObject("InteractionMachine");
  auto& machine = object.AddComponent<Interactions::InteractionMachine>();
  scene.Bindings().Bind<Interactions::InteractionMachine>().ToInstance(machine);
  auto& taps = object.AddComponent<Interactions::IMRaycaster>();
  taps.targetCamera = camera;
  taps.interactionMachine = machine;
  scene.CreateObject("AnnotationController").AddComponent<AnnotationController>();
  AddAnnotationViewerMenu(safeArea);
}

}  // namespace Mokura::Viewer
