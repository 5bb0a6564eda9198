#pragma once
#include "core/Engine.h"
#include "engine/ui/Image.h"

namespace Mokura::Editor {

class CreationManager;

// Draws the rectangle with which the user selects, below all menus.
class MarqueeView final : public Component {
 public:
  Wired<RoundedRect> frame{"frame"};

  void Constructor(CreationManager& creationManager) { creationManager_ = creationManager; }

  void OnFirstFrame() override;
  void OnLateUpdate() override;

 private:
  Ref<CreationManager> creationManager_;
};

void AddMarqueeView(AppScene& scene);

}  // namespace Mokura::Editor
