#pragma once

namespace Mokura {

// Quality settings requests: how well the picture is drawn.
namespace GraphicSettingEvent {

struct AdjustDefaultGraphicSetting {};
struct AdjustGraphicSetting {
  int quality;
  int shadow;
  int texture;
  int antiAlias;
};

}  // namespace GraphicSettingEvent

}  // namespace Mokura
