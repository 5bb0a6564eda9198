#pragma once
#include <vector>

#include "core/Engine.h"
#include "engine/render/Camera.h"
#include "engine/render/Environment.h"

namespace Mokura::Viewer {

// Gives the surroundings their sky when the scene starts.
class SkyboxColor final : public Component {
 public:
  Sky androidSkyboxMaterial;  // on all devices

  void OnFirstFrame() override;
};

// While it is active, cameras show the sky; else their background colour.
class SkyBackdrop final : public Component {
 public:
  std::vector<Ref<Camera>> cameras;

  void OnComponentEnabled() override { Show(ClearMode::Sky); }
  void OnComponentDisabled() override { Show(ClearMode::Color); }

 private:
  void Show(ClearMode mode) const;
};

}  // namespace Mokura::Viewer
