#pragma once

namespace Engine {
class Camera;
}

namespace Mokura {

// Changes of the view camera and of the view mode, and the bloom effect.
namespace CameraEvents {

struct BloomEvent {
  bool Active;
};

struct CameraFinishPanEvent {};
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
