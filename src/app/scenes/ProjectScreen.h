#pragma once
#include "core/Engine.h"
#include "engine/scene/App.h"
#include "engine/ui/Widgets.h"

namespace Mokura {

// What viewer and editor have in common.

template <class T>
T& AddService(AppScene& scene, const char* name) {
  T& service = scene.CreateObject(name).AddComponent<T>();
  scene.Bindings().Bind<T>().ToInstance(service);
  return service;
}

// The root under which projects are placed, with the managers that `installBindings` makes.
SceneObject& AddWorld(AppScene& scene, void (*installBindings)(AppScene& scene, SceneObject& world));
// Covers everything until the project can be seen. The button is the way back.
Button& AddLoadingPanel(AppScene& scene);

}  // namespace Mokura
