/*
 * Puts both gesture components on one new object, with the camera and layers they work on.
 */
#include "editor/CreationManager.h"
#include "editor/EditorScene.h"
#include "editor/gestures/DesktopGesturesManager.h"
#include "editor/gestures/GesturesManager.h"
#include "editor/transform/TransformTool.h"
#include "project/ProjectManager.h"

namespace Mokura::Editor {

void AddGestures(AppScene& scene, Camera& camera) {
  SceneObject& object = scene.CreateObject("GesturesManager");
  auto& gestures = object.AddComponent<GesturesManager>();
  gestures.cam = camera;
  gestures.ObjectLayer = scene.Bindings().Get<CreationManager>().ObjectLayer;
  gestures.LandLayer = Layer::Mask(Layer::Default) | Layer::Mask(Layer::Ground);
  // Bound before the next component is added, because the Constructor of DesktopGesturesManager
  // takes a GesturesManager.
  scene.Bindings().Bind<GesturesManager>().ToInstance(gestures);
  object.AddComponent<DesktopGesturesManager>();
}

}  // namespace Mokura::Editor
