/*
 * Describes a marker as the server sends it, and the reply that lists markers.
 */
#pragma once
#include "backend/api/ApiResponses.h"

// Replies about markers.
namespace Mokura {

struct MarkerModel {
  std::string marker_id, project_id, title, base_rotation, path, marker_bundle_id, update_time;
  bool fixed_layout = false, multi_marker = false;
  std::string owner_id;
  RECORD_FIELDS(marker_id, project_id, title, base_rotation, path, marker_bundle_id, update_time,
                fixed_layout, multi_marker, owner_id)
};

struct GetAllMarkerResponse : BaseResponse {
  // Hides the text `results` of BaseResponse, which is still what a BaseResponse reference gives.
  std::vector<MarkerModel> results;
  RECORD_FIELDS_AFTER(BaseResponse, results)
};

}  // namespace Mokura
