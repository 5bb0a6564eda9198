#pragma once
#include "engine/events/Signal.h"

namespace Engine {

class App;

// An app service: tells when the user goes to another program and comes back.
struct WindowFocus {
  explicit WindowFocus(App&) {}
  Signal<bool> Changed;  // true: back
};

}  // namespace Engine
