#pragma once
#include <string>
#include <utility>

#include "core/events/Event.h"

// Collisions between scene objects, delivered to the interaction program.
namespace PhysicsEvents {

struct ObjectOnCollisionEnter : Qvx::Events::Event {
  std::string ProjectId;
  std::string ObjectA;
  std::string ObjectB;

  ObjectOnCollisionEnter(std::string ProjectId, std::string ObjectA, std::string ObjectB)
      : ProjectId(std::move(ProjectId)), ObjectA(std::move(ObjectA)), ObjectB(std::move(ObjectB)) {}
};

}  // namespace PhysicsEvents
