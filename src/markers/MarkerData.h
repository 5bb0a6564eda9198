#pragma once
#include <memory>
#include <string>

#include "backend/api/MarkerApiResponses.h"
#include "backend/records/ListMarkerData.h"

namespace Mokura::Markers {

// One marker: a picture, and the project that stands on it.
struct MarkerData {
  std::string marker_id, path, create_time, update_time, title, project_id, marker_bundle_id;
  std::string base_rotation = "y";  // about which one finger turns the project
  bool fixed_layout = false;        // the user isn't asked whether it lies or stands
  bool multi_marker = false;        // may be in view together with others
  RECORD_FIELDS(marker_id, path, create_time, update_time, title, project_id, marker_bundle_id, base_rotation,
                fixed_layout, multi_marker)
};
// Shared by a target and its project's loader: a QR code may change its project.
using MarkerDataPtr = std::shared_ptr<MarkerData>;

bool IsQRMarker(const std::string& markerId);   // found by its code, not by its picture
bool AwaitsCode(const std::string& projectId);  // stands for whatever project a code will name

// Empty texts where a list is too short.
MarkerDataPtr MarkerAt(const ListMarkerData& list, size_t index);
MarkerDataPtr FromModel(const MarkerModel& model);
void Append(ListMarkerData& list, const GetAllMarkerResponse& response);
GetAllMarkerResponse ToResponse(const ListMarkerData& list);

}  // namespace Mokura::Markers
