#pragma once
#include <string>
#include <utility>

#include "core/events/Event.h"

namespace Mokura::CustomInteraction::IMRaycasterEvents::IMEvents {

// A project's interaction program has started.
struct MachineStartEvent : Qvx::Events::Event {
  std::string ProjectId;

  explicit MachineStartEvent(std::string ProjectId = "") : ProjectId(std::move(ProjectId)) {}
};

}  // namespace Mokura::CustomInteraction::IMRaycasterEvents::IMEvents
