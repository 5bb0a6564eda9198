#pragma once
#include "core/Engine.h"
#include "engine/render/Camera.h"
#include "engine/render/Light.h"
#include "viewer/ar/ARSupport.h"

namespace Mokura::Viewer {

class ARGestures;

// What shows the world in AR on this device: a component of the app scene.
class IARSystem {
 public:
  enum class Stage { Beginning, Running, Failed };
  struct View {
    Ref<Camera> camera;
    float billboardSize = 0;  // see ChangeViewCameraEvent
    Ref<Light> light;         // may be missing, as the next one
    Ref<ARGestures> control;
  };
  virtual ~IARSystem() = default;
  // Shows the device's surroundings, from one of the next frames on. It then looks for a place for the world
  // and raises ARPlaceObjectEvent when it has one.
  virtual void Begin(ModeAR mode) = 0;
  virtual Stage GetStage() const = 0;  // since then
  virtual View GetView() const = 0;    // while it runs
  virtual void End() = 0;              // at any stage
};

}  // namespace Mokura::Viewer
