#pragma once
#include <tuple>

#include "core/Engine.h"
#include "core/events/AREvents.h"
#include "core/events/CameraEvents.h"
#include "engine/render/Camera.h"

namespace Mokura {

// Turns its object towards the camera and keeps it at the same size on the screen, however far away it is.
class Billboard : public Component {
 public:
  Ref<Camera> activeCamera;  // that it faces; the main one unless set

  void SetActiveCamera(Camera* camera) { activeCamera = camera; }
  void SetAdjustScaleParameter(bool isAdjusted) { adjustScale = isAdjusted; }
  bool IsAdjustingScale() const { return adjustScale; }
  void SetARMarkerScene() { is3DMode = false; }
  // As the object shall be now, without a way there.
  void Snap();

  void OnFirstFrame() override;
  void OnComponentEnabled() override;
  void OnPhysicsStep() override;
  void OnUpdate() override;

 private:
  bool IsAtRest();
  bool FaceCamera();  // false: there is no camera
  float TargetScale() const;
  float ParentScale() const;
  void OnCameraChanged(const CameraEvents::ChangeViewCameraEvent& event);
  void OnModeChanged(const CameraEvents::ChangeViewModeEvent& event);
  void OnPlaced(const AREvents::ARPlaceObjectEvent& event);

  PerLife<std::tuple<Camera*, uint32_t, uint32_t>> seenPlacements_;  // the camera's and its own, as versions
  float sizeModifier = 28;  // at this distance the object has its own size
  bool adjustScale = true;
  bool is3DMode = true;                     // in AR, where nothing is to spare, it follows in leaps
  float defaultSize = 0;                    // the parent's scale at which that holds; 0: not known yet
  bool changeMode = false;                  // the next AR placement says it
  int framerate = 0, framerateDevice = 10;  // physics steps: since the start, and from leap to leap
};

}  // namespace Mokura
