#pragma once
#include "core/Engine.h"
#include "core/device/DeviceSpec.h"
#include "core/events/GraphicSettingEvents.h"
#include "engine/scene/Component.h"

namespace Mokura {

// Draws as well as the device can, unless the web app has asked for something else, also in an earlier run.
// Rates the device once.
class QualitySettingsManager : public Component {
 public:
  static void ApplyQualitySettings(int deviceLevel);  // 0 to 2
  void OnComponentCreated() override;

 private:
  void AdjustDefault(const GraphicSettingEvent::AdjustDefaultGraphicSetting&);
  void Adjust(const GraphicSettingEvent::AdjustGraphicSetting& event);
  void Apply(const GraphicSettingEvent::AdjustGraphicSetting& wanted);
  void ApplyDeviceLevel();

  bool initialized_ = false;  // a level has been applied
};

}  // namespace Mokura
