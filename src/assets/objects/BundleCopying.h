#pragma once
#include <functional>
#include <string>
#include <vector>

#include "core/Engine.h"
#include "engine/base/Result.h"
#include "engine/scene/Routine.h"

namespace Mokura {

// Brings the device the bundles that a list names, from a server or from what came with the app.
struct BundleCopying {
  std::vector<std::string> folders;  // addresses that end with "/"; the first one that has the list counts
  std::string list;                  // the list's name there: a bundle with the text "AssetBundleManifest"
  std::function<bool(const std::string& name)> isWanted = IsBuiltIn;
  std::function<bool(const std::string& name)> changesOften = IsRenewed;  // fetched although it is there
  std::function<void(const std::string& name)> onName = {};               // before each of them, and the list
  std::function<void(bool hasList, bool isComplete)> onFinish = {};       // complete: nothing failed

  // Lists are read one at a time; others wait.
  static Routine Run(BundleCopying copying);
  // Where the device keeps a bundle.
  static Result<std::string> PathOf(const std::string& name);

  // Basic shapes, materials, buttons and buildings, which every device keeps; some of them change often.
  static bool IsBuiltIn(const std::string& name);
  static bool IsRenewed(const std::string& name);
  static void CountAsUpToDate();  // all of them have arrived for this version of the app
};

}  // namespace Mokura
