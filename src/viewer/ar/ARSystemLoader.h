#pragma once
#include <string>

#include "viewer/ar/ARSystem.h"
#include "viewer/modes/IARSystem.h"

namespace Mokura::Viewer {

// An app scene's AR systems, made from their templates while they are needed.
class ARSystemLoader final : public Component, public IARSystem {
 public:
  std::string folder;  // of the templates, such as "Editor/"; the viewer's have none

  // The session gets a simulated room as its camera, unless it has one already.
  static void Register(App& app);
  // The templates of one folder. `addGestures` adds what touches do.
  using AddGestures = ARGestures& (*)(SceneObject& root, ModeAR mode);
  static void RegisterTemplates(App& app, const std::string& folder, AddGestures addGestures);

  void Begin(ModeAR mode) override;
  Stage GetStage() const override;
  View Show() override;
  void End() override;

  void OnComponentDestroyed() override { End(); }

 private:
  Ref<SceneObject> template_, system_;
  PerLife<Subscription> running_;
};

}  // namespace Mokura::Viewer
