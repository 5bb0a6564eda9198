#pragma once
#include "core/Engine.h"
#include "engine/scene/App.h"

namespace Mokura {

// The bundles of basic shapes, materials, buttons and buildings, which every device keeps. An app service.
class BuiltInBundles {
 public:
  explicit BuiltInBundles(App& app) : app_(app) {}

  bool IsOnDevice() const;  // at least some of them
  // Whether this version of the app, or its makers, want other bundles than those the device has.
  bool IsUpdateDue();
  // Fetches what is missing or may have changed. Only when all has arrived, the device counts as up to date.
  Routine Update();

 private:
  App& app_;
};

}  // namespace Mokura
