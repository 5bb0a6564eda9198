#pragma once

namespace Engine {
class Camera;
}

namespace Mokura {

// Changes of the view camera and of the view mode.
namespace CameraEvents {

struct CameraMovedEvent {
  bool IsMoved;
};

struct ChangeViewCameraEvent {
  Engine::Camera* Camera;
  float SizeModifier;
};

struct ChangeViewModeEvent {
  int ViewMode;
};

}  // namespace CameraEvents

}  // namespace Mokura
