#pragma once
#include <string>
#include <utility>

namespace Mokura {

// Collisions between scene objects, delivered to the interaction program.
namespace PhysicsEvents {

struct ObjectOnCollisionEnter {
  std::string ProjectId;
  std::string ObjectA;
  std::string ObjectB;
};

}  // namespace PhysicsEvents

}  // namespace Mokura
