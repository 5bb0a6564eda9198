#pragma once
#include <string>

#include "core/Engine.h"
#include "engine/ui/Label.h"

namespace Mokura {

// Writes the app's version into the label of its object.
class SetAppVersion : public Component {
 public:
  static std::string VersionText();  // "APP VERSION 1.0.0 (1)"
  void OnFirstFrame() override;
};

}  // namespace Mokura
