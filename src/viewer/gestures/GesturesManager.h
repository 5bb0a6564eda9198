#pragma once
#include <array>
#include <memory>
#include <vector>

#include "core/Engine.h"
#include "core/events/BuildModeEvents.h"
#include "engine/input/GestureHost.h"
#include "engine/render/Camera.h"
#include "ui/motion/CameraGlide.h"

namespace Mokura::Viewer {

class SceneInfoPopup;

// Moves the camera around the project: one finger turns it about what it looks at, two move it and zoom.
class GesturesManager final : public Component {
 public:
  struct Range {
    float min = -50, max = 50;  // metres
  };

  Wired<Camera> cam{"cam"};
  uint32_t LandLayer =
      Layer::Mask(Layer::Default) | Layer::Mask(Layer::Ground);  // what the camera turns about
  Vec2 zoomSize{10, 90};                                         // y: how far from the origin a zoom may lead
  std::array<Range, 3> panBounds;                                // of the camera's place: x, z, y

  Vec3 posHit{0};          // the point about which the camera was last turned
  Vec2 rotateDistance{0};  // and the last step, in degrees

  std::shared_ptr<ScaleGesture> scaleGesture;
  std::shared_ptr<PanGesture> rotateGesture, panGesture;

  void restart();  // with a slower zoom
  // Goes to the nearest place from which all of this is in the free part of the picture, also when the device
  // is turned later. What was left far away doesn't count. A scene that has its own place for the camera
  // keeps it.
  void ShowWhole(std::vector<Bounds> things);

  void OnFirstFrame() override;
  void OnComponentEnabled() override { StartRoutine(IEAnnounceCamera()); }
  void OnUpdate() override;

 private:
  void SetMovingGestures(float zoomSpeed);
  void Gesture_Updated(GestureRecognizer& gesture);
  void RotateGesture_Updated(GestureRecognizer& gesture);
  void PanGesture_Updated(GestureRecognizer& gesture);
  void OnCameraPlaced(const BuildModeEvents::SetCameraPositionAndTarget& event);
  void FitPicture();
  Rect FreePart() const;
  void MakeRoom();

  void TakeOver();
  bool HasTouches(size_t count, std::initializer_list<const char*> keysInstead) const;
  Vec3 FindPivot() const;
  float RoomAhead(Vec3 from) const;
  float WayInSight(Vec3 from, const SceneObject* except = nullptr) const;

  CameraGlide glide_;
  bool isAtStoredPlace_ = false;
  std::vector<Bounds> whole_;  // what is shown whole
  Vec3 wholePlace_{0};         // from there
  Ref<SceneInfoPopup> texts_;
  Rect free_;
};

// The camera of the 3D view with its gestures, looking at the front of the project.
Camera& BuildViewerCamera(AppScene& scene);

}  // namespace Mokura::Viewer
