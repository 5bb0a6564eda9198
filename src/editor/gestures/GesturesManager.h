#pragma once
#include "core/Engine.h"
#include "engine/render/Camera.h"
#include "engine/scene/Component.h"

namespace Mokura {
class ProjectManager;
}

namespace Mokura::Editor {

class CreationManager;
class TransformTool;

// The editor's touches: they work on the selection when they begin on its gizmo, and else on the camera. Taps
// and long presses go to the CreationManager.
class GesturesManager final : public Component {
 public:
  // What the tutorial allows.
  struct CameraSettingsOverrider {
    bool IsOverriding = false;
    Vec3 PosHit{0};  // the pivot then
    bool RotateAroundX = true, RotateAroundY = true, PanX = true, PanY = true;
    bool AllowFocusToAnchor = true;  // also while it doesn't override
  };

  bool ZoomCameraEnabled = true, RotateCameraEnabled = true, PanCameraEnabled = true;
  bool UseCameraBoundary = true;
  Vec3 cameraBoundaryMin{-60, 0.3f, -60}, cameraBoundaryMax{60, 60, 60};
  CameraSettingsOverrider CameraOverrider;
  Wired<Camera> cam{"cam"};
  uint32_t LandLayer = 0, ObjectLayer = 0;
  bool transformGesture = true;    // two fingers may scale and turn the selection
  bool multipleSelecting = false;  // taps count for nothing

  void Constructor(CreationManager& creationManager, TransformTool& transformTool,
                   ProjectManager& projectManager);

  void PanCamera(Vec2 delta);
  void RotateCamera(Vec2 delta);
  void StartRotateCamera();
  void ScaleCamera(float amount);

  void OnFirstFrame() override;

 private:
  Ref<CreationManager> creationManager_;
  Ref<TransformTool> transformTool_;
};

}  // namespace Mokura::Editor
