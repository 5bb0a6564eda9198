#pragma once
#include "core/Engine.h"
#include "engine/ui/UIComponent.h"

namespace Mokura {

// Keeps an element stretched between two others, wherever they are on the screen.
class RectTransfomSizeFollower final : public UIComponent {
 public:
  Wired<UIRect> leftAnchor{"leftAnchor"}, rightAnchor{"rightAnchor"};
  float height = 110;

  void OnLateUpdate() override;
};

}  // namespace Mokura
