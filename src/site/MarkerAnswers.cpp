#include <algorithm>
#include <map>

#include "engine/base/Logger.h"
#include "engine/net/Http.h"
#include "engine/storage/Files.h"
#include "site/MarkerPicture.h"
#include "site/Replies.h"
#include "site/Website.h"

// Users' markers: whoever has published a project has one, with the project's picture in it.
namespace Mokura::Site {

void Website::AddMarkers(httplib::Server& server) {
  server.Get("/api/v2/markers/retrieve/all/([^/]+)", [this](auto& request, auto& response) {
    Json markers = Json::Array();
    for (const DeviceProject& project : projects_.OnDevice()) {
      Json described = Describe(project);
      bool isVisible = !described["isPrivate"].AsBool() || described["isMine"].AsBool();
      if (described["ownerId"].AsText() != request.matches[1].str() || !isVisible) continue;
      if (Json marker = DescribeMarker(project, AddressOf(request)); marker.IsObject()) markers.Add(marker);
    }
    Send(response, markers);
  });
  server.Get("/api/v2/markers/detail/([^/]+)", [this](auto& request, auto& response) {
    auto project = FindProject(request.matches[1]);
    Json marker = project ? DescribeMarker(*project, AddressOf(request)) : Json();
    Send(response, marker.IsObject() ? marker : Json::Object());
  });
  server.Get("/api/marker/featured/usermarker/app/", [this](auto&, auto& response) {
    std::map<std::string, int64_t> owners;  // and when they changed something last
    for (const DeviceProject& project : projects_.OnDevice()) {
      Json described = Describe(project);
      std::string owner = described["ownerId"].AsText();
      if (owner.empty() || described["isPrivate"].AsBool()) continue;
      owners[owner] = std::max(owners[owner], described["changed"].AsInt64());
    }
    Json users = Json::Object();
    for (auto& [owner, changed] : owners) {
      users.Set(owner, Json::Object({{"uid", owner}, {"updated_time", std::to_string(changed)}}));
    }
    Send(response, users);
  });
}

bool Website::KeepMarkerPicture(const Publication& publication) const {
  std::string file = MarkerPictureOf(publication.id);
  if (Files::Exists(file)) return true;
  auto picture = PictureOf(publication.id);
  auto decoded = picture ? DecodePicture(*picture) : picture.AsFailure();
  auto written = decoded ? Files::Write(file, EncodeJpeg(MakeMarkerPicture(*decoded, publication.id), 86))
                         : Result<void>(decoded.AsFailure());
  if (!written) Logger::Warning("the marker of " + publication.id + ": " + written.Error());
  return bool(written);
}

// Null for a project that wasn't published.
Json Website::DescribeMarker(const DeviceProject& project, const std::string& address) const {
  auto publication = publications_.Find(project.record.ID);
  if (!publication || !KeepMarkerPicture(*publication)) return {};
  std::string owner = Describe(project)["ownerId"].AsText();
  return Json::Object({{"id_marker", publication->id},
                       {"id_project", publication->id},
                       {"title", project.record.Name},
                       {"base_rotation", "y"},
                       {"path", address + "/picture/marker/" + UrlEncode(publication->id)},
                       {"marker_bundle_id", owner},
                       {"update_at", "1"},  // it stays as it is
                       {"fixed_layout", false},
                       {"multi_marker", true},
                       {"owner", owner}});
}

}  // namespace Mokura::Site
