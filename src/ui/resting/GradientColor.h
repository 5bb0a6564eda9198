#pragma once
#include "core/Engine.h"
#include "engine/ui/Image.h"

namespace Mokura {

// Fills an image with two colours that run into each other from the middle down.
class GradientColor final : public UIComponent {
 public:
  void SetColor(Color color1, Color color2);  // above and below
  void OnFirstFrame() override;
};

}  // namespace Mokura
