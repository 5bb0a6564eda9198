#pragma once
#include <cstdint>
#include <string>

namespace Mokura {

class CreationInstanceVideo;

// What playing and filming a project may start, and notices of its objects.
namespace BuildModeEvents {

struct PauseRecordingEvent {};
struct PhysicsActiveEvent {};
struct ResumeRecordingEvent {};

struct SetLandscapeToggleValue {
  int posData;
};

struct StartScreenShoot {};

}  // namespace BuildModeEvents

namespace VideoEvents {

struct PlayEvent {};
struct StopEvent {};

struct VideoDestroyed {
  CreationInstanceVideo* CreationInstanceVideo;
};

}  // namespace VideoEvents

namespace Object3DEvents {

struct ComponentDownloaded {
  std::string ComponentId;
  int64_t Size;
};

struct ObjectCreated {
  std::string ObjectOriginId;
};

struct ObjectDestroyed {
  std::string ObjectOriginId;
};

}  // namespace Object3DEvents

namespace TextEvents {

struct TextRecalculated {};

}  // namespace TextEvents

namespace CameraEvents {

struct BloomEvent {
  bool Active;
};

struct CameraFinishPanEvent {};

}  // namespace CameraEvents

namespace AREvents {

struct ARObjectFoundEvent {
  bool Found;
};

struct DetectSurfaceSize {
  bool enable;
};

struct UpdateSimultaneousNumberTracker {
  bool multi_marker;
};

struct VRARSlamStart {
  bool enable;
};

}  // namespace AREvents

}  // namespace Mokura
