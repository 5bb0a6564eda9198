#pragma once
#include "core/Engine.h"
#include "engine/scene/Component.h"

namespace Mokura::Web {

// The system's page about the browser that shows web pages; only Android has one.
class OpenChromeSettings final : public Component {
 public:
  void OpenChromeAppSettings();
  void OnFirstFrame() override { OpenChromeAppSettings(); }
};

}  // namespace Mokura::Web
