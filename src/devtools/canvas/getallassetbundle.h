#pragma once
#include "core/Engine.h"
#include "engine/ui/Label.h"

namespace Mokura::DevTools {

// Fetches the built-in bundles that the device doesn't have from the server, then opens the bench.
class getallassetbundle final : public Component {
 public:
  Wired<Label> txtt{"txtt"};  // how far it is
  void OnFirstFrame() override;
};

}  // namespace Mokura::DevTools
