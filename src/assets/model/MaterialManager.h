#pragma once
#include <functional>
#include <memory>

#include "core/Engine.h"
#include "engine/bundles/Bundle.h"
#include "engine/scene/App.h"

namespace Mokura {

// The ready-made materials, which older projects know by name. An app service.
class MaterialManager {
 public:
  explicit MaterialManager(App& app) : app_(app) {}

  std::shared_ptr<Bundle> matBundle;  // null until it is needed; what was taken from it outlives it

  // Calls exactly one of the two. After a failure the next call tries anew.
  Routine initializeMatBundle(std::function<void()> OnFinished = {}, std::function<void()> OnError = {});

 private:
  App& app_;
};

}  // namespace Mokura
