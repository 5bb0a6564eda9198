#pragma once
#include <string>

#include "core/Engine.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace Mokura::Widget {

// A caption, a bar and a value.
class PopupGauge final : public Component {
 public:
  Ref<Label> gaugeInfo, gaugeValue;
  Ref<Image> gaugeBar;

  void SetInfo(const std::string& text) { gaugeInfo->text = text; }
  void SetBarFillAmount(float fillAmount) { gaugeBar->fillAmount = fillAmount; }
  void SetGaugeValue(const std::string& text) { gaugeValue->text = text; }

  void OnCheckWiring(WiringCheck& check) const override {
    check.Need("gaugeInfo", gaugeInfo);
    check.Need("gaugeValue", gaugeValue);
    check.Need("gaugeBar", gaugeBar);
  }
};

}  // namespace Mokura::Widget
