#pragma once
#include <string>
#include <utility>

#include "core/events/Event.h"

// Edits of a video object.
namespace VideoEditEvents {

struct SetGreenScreenSensitivity : Qvx::Events::Event {
  float Sensitivity;

  explicit SetGreenScreenSensitivity(float Sensitivity) : Sensitivity(Sensitivity) {}
};

struct SetVideoAutoPlayARMode : Qvx::Events::Event {
  bool AutoPlayARMode;

  explicit SetVideoAutoPlayARMode(bool AutoPlayARMode) : AutoPlayARMode(AutoPlayARMode) {}
};

struct SetVideoGreenScreen : Qvx::Events::Event {
  bool IsGreenScreen;

  explicit SetVideoGreenScreen(bool IsGreenScreen) : IsGreenScreen(IsGreenScreen) {}
};

struct SetVideoLoop : Qvx::Events::Event {
  bool Loop;

  explicit SetVideoLoop(bool Loop) : Loop(Loop) {}
};

struct SetVideoUrlEvent : Qvx::Events::Event {
  std::string Url;

  explicit SetVideoUrlEvent(std::string Url) : Url(std::move(Url)) {}
};

}  // namespace VideoEditEvents

// Playback requests of video objects.
namespace VideoEvents {

struct CheckVideoIsActiveInScene : Qvx::Events::Event {};
struct PlayEvent : Qvx::Events::Event {};
struct StopEvent : Qvx::Events::Event {};

}  // namespace VideoEvents
