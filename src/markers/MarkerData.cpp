/*
 * Turns markers between three forms: the models of a server's answer, the column-wise
 * ListMarkerData, and single shared MarkerData objects. Append writes models into the columns,
 * MarkerAt reads one row across them, and ToResponse goes back to models by way of MarkerAt. Two
 * tests on ids tell which markers work by a code.
 */
#include "markers/MarkerData.h"

#include "backend/records/AppMarkers.h"
#include "engine/base/HasAny.h"

namespace Mokura::Markers {

namespace {

template <class T>
T At(const std::vector<T>& column, size_t index) {
  // Columns may differ in length. Past the end the type's default is given, so a missing
  // base_rotation becomes "" and not the "y" that MarkerData starts with.
  return index < column.size() ? T(column[index]) : T();
}

}  // namespace

bool IsQRMarker(const std::string& markerId) { return HasAny(markerId, {"markerqr", "activateqr"}); }

bool AwaitsCode(const std::string& projectId) {
  return projectId == AppMarkers::code || HasAny(projectId, {"activateqr"});
}

MarkerDataPtr MarkerAt(const ListMarkerData& list, size_t index) {
  auto marker = std::make_shared<MarkerData>();
  marker->marker_id = At(list.marker_id, index);
  marker->path = At(list.path, index);
  marker->create_time = At(list.create_time, index);
  marker->update_time = At(list.update_time, index);
  marker->title = At(list.title, index);
  marker->project_id = At(list.project_id, index);
  marker->marker_bundle_id = At(list.marker_bundle_id, index);
  marker->base_rotation = At(list.base_rotation, index);
  marker->fixed_layout = At(list.fixed_layout, index);
  marker->multi_marker = At(list.multi_marker, index);
  return marker;
}

MarkerDataPtr FromModel(const MarkerModel& model) {
  ListMarkerData list;
  GetAllMarkerResponse response;
  response.results = {model};
  Append(list, response);
  // Taking the way through a list of one fills the fields just as for listed markers. Only
  // create_time differs: "default" replaces Append's "empty".
  auto marker = MarkerAt(list, 0);
  marker->create_time = "default";
  return marker;
}

void Append(ListMarkerData& list, const GetAllMarkerResponse& response) {
  for (const MarkerModel& model : response.results) {
    list.marker_id.push_back(model.marker_id);
    list.path.push_back(model.path);
    // A fixed text keeps this column as long as the others, so that one index means the same
    // marker in each.
    list.create_time.push_back("empty");
    list.update_time.push_back(model.update_time);
    list.title.push_back(model.title);
    list.project_id.push_back(model.project_id);
    list.marker_bundle_id.push_back(model.marker_bundle_id);
    list.base_rotation.push_back(model.base_rotation);
    list.fixed_layout.push_back(model.fixed_layout);
    list.multi_marker.push_back(model.multi_marker);
  }
}

GetAllMarkerResponse ToResponse(const ListMarkerData& list) {
  GetAllMarkerResponse response;
  // marker_id alone sets the number of rows: surplus entries of other columns are dropped.
  // create_time isn't carried over.
  for (size_t i = 0; i < list.marker_id.size(); ++i) {
    auto marker = MarkerAt(list, i);
    MarkerModel& model = response.results.emplace_back();
    model.marker_id = marker->marker_id;
    model.project_id = marker->project_id;
    model.title = marker->title;
    model.base_rotation = marker->base_rotation;
    model.path = marker->path;
    model.marker_bundle_id = marker->marker_bundle_id;
    model.update_time = marker->update_time;
    model.fixed_layout = marker->fixed_layout;
    model.multi_marker = marker->multi_marker;
  }
  return response;
}

}  // namespace Mokura::Markers
