#pragma once
#include <string>
#include <vector>

#include "core/Engine.h"
#include "engine/data/Record.h"

namespace Mokura {

// The markers of a bundle, column by column: entry i of each list belongs to marker i.
struct ListMarkerData {
  std::vector<std::string> marker_id, path, create_time, update_time, title, project_id, marker_bundle_id,
      base_rotation;
  std::vector<bool> fixed_layout, multi_marker;
  RECORD_FIELDS(marker_id, path, create_time, update_time, title, project_id, marker_bundle_id, base_rotation,
                fixed_layout, multi_marker)
};

}  // namespace Mokura
