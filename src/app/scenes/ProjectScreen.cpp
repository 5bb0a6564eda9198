/*
 * Builds the parts of a scene that shows a project: the tagged root for its objects, and a loading
 * panel on a canvas of its own. The caller supplies the function that fills the root and connects
 * the returned back button.
 */
#include "app/scenes/ProjectScreen.h"

#include "loading/LoadingLook.h"
#include "loading/LoadingProject.h"

namespace Mokura {

SceneObject& AddWorld(AppScene& scene, void (*installBindings)(AppScene& scene, SceneObject& world)) {
  SceneObject& world = scene.CreateObject("TheWorld");
  world.SetTag("theWorld");
  installBindings(scene, world);
  return world;
}

Button& AddLoadingPanel(AppScene& scene) {
  Canvas& canvas = AddCanvas(scene.CreateObject("LoadingCanvas"), 10);
  SceneObject& panel = AddElement(canvas, "LoadingPanel").Fill().Owner();
  auto [safeArea, column] = AddLoadingLook(panel, LoadingMark::Project);
  Button& back = AddWayBack(safeArea);
  AddCentredLabel(column, "Opening your project", TextLook::Title);
  AddLoadingRing(column);
  // Sits on the canvas object instead of the panel that it is given, so switching the panel off
  // doesn't switch off this component.
  auto& loading = canvas.Owner().AddComponent<LoadingProject>();
  loading.loadingPanel = panel;
  loading._progressPlacingObject = AddCentredLabel(column, "", TextLook::Body);
  loading._nameObject = AddCentredLabel(column, "", TextLook::Small);
  return back;
}

}  // namespace Mokura
