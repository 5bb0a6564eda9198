#pragma once
#include <string>
#include <utility>

namespace Mokura {

// Edits of a video object.
namespace VideoEditEvents {

struct SetGreenScreenSensitivity {
  float Sensitivity;
};

struct SetVideoAutoPlayARMode {
  bool AutoPlayARMode;
};

struct SetVideoGreenScreen {
  bool IsGreenScreen;
};

struct SetVideoLoop {
  bool Loop;
};

struct SetVideoUrlEvent {
  std::string Url;
};

}  // namespace VideoEditEvents

// Playback requests of video objects.
namespace VideoEvents {

struct CheckVideoIsActiveInScene {};

}  // namespace VideoEvents

}  // namespace Mokura
