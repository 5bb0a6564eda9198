#pragma once
#include "viewer/ar/ARControl.h"
#include "viewer/modes/IARSystem.h"

namespace Mokura::Viewer {

// The viewer's AR systems, made from their templates while they are needed.
class ARSystemLoader final : public Component, public IARSystem {
 public:
  // The session gets a simulated room as its camera, unless it has one already.
  static void Register(App& app);

  void Begin(ModeAR mode) override;
  Stage GetStage() const override;
  View GetView() const override;
  void End() override;

  void OnComponentDestroyed() override { End(); }

 private:
  Ref<SceneObject> system_;
};

}  // namespace Mokura::Viewer
