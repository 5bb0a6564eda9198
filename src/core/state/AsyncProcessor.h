#pragma once
#include "core/Engine.h"
#include "engine/scene/Component.h"

// Runs the routines and requests of services that are no components. It survives changes of the app scene.
class AsyncProcessor : public Component {
 public:
  void OnComponentCreated() override;
};
