/*
 * Answers requests about markers by joining the projects on this device with their publications.
 * Marker pictures are made when first needed: describing a published project draws and stores its
 * picture if there is none, and later requests use that file until RenewMarker replaces it. The
 * time of a marker is that of its picture file, so a renewed marker moves to the front of the
 * list.
 */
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
    std::vector<Json> markers;
    // Read once and handed on, so that the publications needn't be read again for each project.
    std::vector<Publication> published = publications_.All();
    for (const DeviceProject& project : projects_.OnDevice()) {
      Json described = Describe(project, published);
      // A private project is listed only for its own maker.
      bool isVisible = !described["isPrivate"].AsBool() || described["isMine"].AsBool();
      // Checked before DescribeMarker, which may have to draw a picture.
      if (MarkerOwnerOf(described) != request.matches[1].str() || !isVisible) continue;
      Json marker = DescribeMarker(project, published, AddressOf(request));
      if (marker.IsObject()) markers.push_back(marker);
    }
    // The scanner takes them one by one, with pauses: whoever has just made one shall not wait for hundreds.
    auto time = [](const Json& marker) { return std::stoll(marker["update_at"].AsText()); };
    // Newest first. The times are text in the JSON and are compared as numbers, since as text "9"
    // would come after "10". They come from std::to_string, so std::stoll can read them.
    std::ranges::sort(markers, std::greater(), time);
    Send(response, Json::Array(std::move(markers)));
  });
  server.Get("/api/v2/markers/detail/([^/]+)", [this](auto& request, auto& response) {
    auto project = FindProject(request.matches[1]);
    // An unknown project and one without a marker both lead to an empty object, not to an error.
    Json marker = project ? DescribeMarker(*project, publications_.All(), AddressOf(request)) : Json();
    Send(response, marker.IsObject() ? marker : Json::Object());
  });
  server.Post("/site/marker", [this](auto& request, auto& response) { RenewMarker(request, response); });
  server.Get("/api/marker/featured/usermarker/app/", [this](auto&, auto& response) {
    std::map<std::string, int64_t> owners;  // and when they changed something last
    std::vector<Publication> published = publications_.All();
    for (const DeviceProject& project : projects_.OnDevice()) {
      Json described = Describe(project, published);
      std::string owner = MarkerOwnerOf(described);
      // The owner is empty if the project names none and nobody is signed in; such a project can't
      // be listed under anyone.
      if (owner.empty() || described["isPrivate"].AsBool()) continue;
      // A new owner starts at 0. With projects changed at 100 and 250 the owner ends with 250,
      // whatever their order.
      owners[owner] = std::max(owners[owner], described["changed"].AsInt64());
    }
    Json users = Json::Object();
    for (auto& [owner, changed] : owners) {
      users.Set(owner, Json::Object({{"uid", owner}, {"updated_time", std::to_string(changed)}}));
    }
    Send(response, users);
  });
}

// What was published with nobody signed in belongs to all: it is among the markers of whoever is signed in.
std::string Website::MarkerOwnerOf(const Json& described) const {
  std::string owner = described["ownerId"].AsText();
  auto current = accounts_.Current();
  // May still be empty. The list of markers can't be asked for an empty owner, as its route needs
  // at least one character.
  return owner.empty() && current ? current->AuthID : owner;
}

// Tells whether there is a picture to show. An existing file is enough, even if the project's
// picture has changed since.
bool Website::KeepMarkerPicture(const Publication& publication) const {
  if (Files::Exists(MarkerPictureOf(publication.id))) return true;
  auto made = MakeMarker(publication.id);
  // Only logged: one project without a usable picture shall not spoil the whole list. The next
  // request tries again, since no file was written.
  if (!made) Logger::Warning("the marker of " + publication.id + ": " + made.Error());
  return bool(made);
}

Result<void> Website::MakeMarker(const std::string& id) const {
  auto picture = PictureOf(id);
  auto decoded = picture ? DecodePicture(*picture) : picture.AsFailure();
  if (!decoded) return decoded.AsFailure();
  // The id determines the pattern, so a renewed marker differs only in the project's picture.
  return Files::Write(MarkerPictureOf(id), EncodeJpeg(MakeMarkerPicture(*decoded, id), 86));
}

// Only its maker does this: prints with the picture from before aren't found any more.
void Website::RenewMarker(const Request& request, Response& response) const {
  auto project = FindProject(BodyOf(request)["id"].AsText());
  auto publication = project ? publications_.Find(project->record.ID) : std::nullopt;
  // Whether the project is published is checked before whose it is, so an unpublished one gives
  // 404 even to others.
  if (!publication) return Refuse(response, 404, "This project isn't published.");
  if (!Describe(*project)["isMine"].AsBool()) return Refuse(response, 403, "This project isn't yours.");
  // Under the publication's id, which is where DescribeMarker looks for the picture; the project's
  // own id may be a different one.
  auto made = MakeMarker(publication->id);
  made ? Send(response, Json::Object()) : Refuse(response, 500, made.Error());
}

// Null for a project that wasn't published.
Json Website::DescribeMarker(const DeviceProject& project, const std::vector<Publication>& published,
                             const std::string& address) const {
  auto publication = publications_.FindAmong(published, project.record.ID);
  // Has to come before the answer is put together, because the time below is read from the picture
  // file.
  if (!publication || !KeepMarkerPicture(*publication)) return {};
  std::string owner = MarkerOwnerOf(Describe(project, published));
  return Json::Object({{"id_marker", publication->id},
                       {"id_project", publication->id},
                       {"title", project.record.Title()},
                       {"base_rotation", "y"},
                       {"path", address + "/picture/marker/" + UrlEncode(publication->id)},
                       {"marker_bundle_id", owner},
                       {"update_at", std::to_string(ChangeTime(MarkerPictureOf(publication->id)))},
                       {"fixed_layout", false},
                       {"multi_marker", true},
                       {"owner", owner}});
}

}  // namespace Mokura::Site
