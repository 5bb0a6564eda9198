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
  virtual void Begin(ModeAR mode) = 0;  // turns the device's camera on; there is nothing to see of it yet
  virtual Stage GetStage() const = 0;   // since then
  // Once it runs: shows the device's surroundings, from this frame on. It then looks for a place for the
  // world and raises ARPlaceObjectEvent when it has one.
  virtual View Show() = 0;
  virtual void End() = 0;  // at any stage
};

}  // namespace Mokura::Viewer
