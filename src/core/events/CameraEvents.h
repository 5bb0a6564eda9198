#pragma once
#include "core/events/Event.h"

namespace Engine {
class Camera;
}

// Changes of the view camera and of the view mode, and the bloom effect.
namespace CameraEvents {

struct BloomEvent : Qvx::Events::Event {
  bool Active;

  explicit BloomEvent(bool Active) : Active(Active) {}
};

struct CameraFinishPanEvent : Qvx::Events::Event {};
struct CameraMovedEvent : Qvx::Events::Event {
  bool IsMoved;

  explicit CameraMovedEvent(bool IsMoved) : IsMoved(IsMoved) {}
};

struct ChangeViewCameraEvent : Qvx::Events::Event {
  Engine::Camera* Camera;
  float SizeModifier;

  ChangeViewCameraEvent(Engine::Camera* Camera, float SizeModifier)
      : Camera(Camera), SizeModifier(SizeModifier) {}
};

struct ChangeViewModeEvent : Qvx::Events::Event {
  int ViewMode;

  explicit ChangeViewModeEvent(int ViewMode) : ViewMode(ViewMode) {}
};

}  // namespace CameraEvents
