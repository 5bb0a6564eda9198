#pragma once
#include "core/Engine.h"
#include "engine/scene/Component.h"

namespace Mokura {

// Runs the routines and requests of services that are no components. It survives changes of the app scene.
class AsyncProcessor : public Component {
 public:
  void OnComponentCreated() override;
};

}  // namespace Mokura
