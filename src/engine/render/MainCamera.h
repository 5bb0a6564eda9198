#pragma once
#include "engine/render/Camera.h"
#include "engine/scene/AppScene.h"

namespace Engine {

// The one through which the user looks, on an object of its own.
inline Camera& AddMainCamera(AppScene& scene, SceneObject* parent = nullptr) {
  SceneObject& object = scene.CreateObject("Main Camera", parent);
  object.SetTag("MainCamera");
  return object.AddComponent<Camera>();
}

}  // namespace Engine
