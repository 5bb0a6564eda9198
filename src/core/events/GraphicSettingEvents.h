#pragma once
#include "core/events/Event.h"

// Quality settings requests: how well the picture is drawn.
namespace GraphicSettingEvent {

struct AdjustDefaultGraphicSetting : Qvx::Events::Event {};
struct AdjustGraphicSetting : Qvx::Events::Event {
  int quality;
  int shadow;
  int texture;
  int antiAlias;

  AdjustGraphicSetting(int quality, int shadow, int texture, int antiAlias)
      : quality(quality), shadow(shadow), texture(texture), antiAlias(antiAlias) {}
};

struct ResetDeviceLevel : Qvx::Events::Event {};

}  // namespace GraphicSettingEvent
