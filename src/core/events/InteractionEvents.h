#pragma once
#include <string>
#include <utility>

#include "core/events/Event.h"

namespace Engine {
class SceneObject;
}

namespace Mokura::CustomInteraction::IMRaycasterEvents {

// The user has tapped a placed object. The program has been told.
struct TapEvent : Qvx::Events::Event {
  Engine::SceneObject& Hit;

  explicit TapEvent(Engine::SceneObject& Hit) : Hit(Hit) {}
};

namespace IMEvents {

// A project's interaction program has started.
struct MachineStartEvent : Qvx::Events::Event {
  std::string ProjectId;

  explicit MachineStartEvent(std::string ProjectId = "") : ProjectId(std::move(ProjectId)) {}
};

}  // namespace IMEvents
}  // namespace Mokura::CustomInteraction::IMRaycasterEvents
