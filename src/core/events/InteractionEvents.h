#pragma once
#include <string>
#include <utility>

namespace Engine {
class SceneObject;
}

namespace Mokura {

// The user has tapped a placed object. The program has been told.
struct TapEvent {
  Engine::SceneObject& Hit;
};

namespace IMEvents {

// A project's interaction program has started.
struct MachineStartEvent {
  std::string ProjectId = "";
};

}  // namespace IMEvents

}  // namespace Mokura
