#pragma once
#include <string>

#include "core/Engine.h"
#include "engine/data/Record.h"

namespace Mokura {

// How a project wants to be shown; set on the web page, part of the server's project record.
struct ViewerConfigItem {
  bool hide_watermark = false;
  bool transparent_bg = false;
  bool realworld_scale = false;
  std::string marker_orientation;
  std::string envi_depth_mode, human_depth_mode, human_stencil_mode;
  RECORD_FIELDS(hide_watermark, transparent_bg, realworld_scale, marker_orientation, envi_depth_mode,
                human_depth_mode, human_stencil_mode)
};

struct ViewerConfigs {
  ViewerConfigItem viewer_configs;
  RECORD_FIELDS(viewer_configs)
};

}  // namespace Mokura
