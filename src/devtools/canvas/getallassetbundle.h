#pragma once
#include "core/Engine.h"
#include "engine/ui/Label.h"

namespace Mokura::DevTools {

// Fetches the built-in bundles that the device doesn't have from the server.
class getallassetbundle final : public Component {
 public:
  Wired<Label> txtt{"txtt"};  // how far it is
  Signal<> Fetched;           // not without a list of them
  void OnFirstFrame() override;
};

}  // namespace Mokura::DevTools
