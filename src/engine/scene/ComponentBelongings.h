#pragma once
#include <memory>
#include <vector>

#include "engine/scene/Component.h"

namespace Engine {

// What ends with a component.
struct Component::Belongings {
  std::vector<Subscription> subscriptions;
  std::vector<std::shared_ptr<RoutineHandle::Run>> routines;
};

}  // namespace Engine
