#pragma once
#include <memory>
#include <string>
#include <vector>

#include "core/Engine.h"
#include "engine/base/Result.h"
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
  struct List {
    std::string server;  // the folder that has them; ends with "/"
    std::vector<std::string> names;
  };
  Routine FetchList(std::shared_ptr<List> list);
  Routine FetchFile(std::shared_ptr<List> list, std::string name, std::shared_ptr<bool> isComplete);
  Result<std::string> PathOf(const std::string& name) const;

  App& app_;
};

}  // namespace Mokura
