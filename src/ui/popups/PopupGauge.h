/*
 * Hands its values straight to two labels and a bar: nothing is clamped here, and the value text
 * doesn't follow the fill, so a caller sets both.
 */
#pragma once
#include <string>

#include "core/Engine.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace Mokura {

// A caption, a bar and a value.
class PopupGauge final : public Component {
 public:
  Wired<Label> gaugeInfo{"gaugeInfo"}, gaugeValue{"gaugeValue"};
  Wired<Image> gaugeBar{"gaugeBar"};

  void SetInfo(const std::string& text) { gaugeInfo->text = text; }
  void SetBarFillAmount(float fillAmount) { gaugeBar->fillAmount = fillAmount; }
  void SetGaugeValue(const std::string& text) { gaugeValue->text = text; }
};

}  // namespace Mokura
