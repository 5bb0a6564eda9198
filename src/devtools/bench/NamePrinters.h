#pragma once
#include <string>

#include "core/Engine.h"
#include "engine/ui/Control.h"

namespace Mokura::DevTools {

// Says the name of its element when that is pressed.
class UINameChecker final : public UIComponent, public PressHandler {
 public:
  std::string UIName;
  void HandlePointerDown(PointerEvent&) override;
};

// Writes the names of its children into the app's folder "Icon".
class printChildNameList final : public Component {
 public:
  void OnFirstFrame() override;
};

class printNameData final : public Component {
 public:
  Wired<SceneObject> data1{"data1"};  // whose children are named
  void OnFirstFrame() override;
};

}  // namespace Mokura::DevTools
