/*
 * Gives the files of markers their places in the app's storage and keeps the pictures there up to
 * date. Pictures, records and the users' lists have folders of their own or share one, and Place
 * builds their paths. Each fetched picture also has a stamp in the preferences with the update
 * time it was fetched for; FetchPicture writes it and HasPicture compares it. Prepare empties the
 * folders when markerVersion has changed and then adds the pictures that come with the app.
 */
#include "markers/MarkerCaches.h"

#include "backend/Backend.h"
#include "backend/FromApp.h"
#include "backend/Patience.h"
#include "core/state/Resources.h"
#include "engine/base/Logger.h"
#include "engine/images/Picture.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "engine/tasks/Background.h"

namespace Mokura::Markers {

namespace {

constexpr const char* pictures = "MarkerBundle";
constexpr const char* records = "MarkerData";
constexpr const char* pictureRecords = "UserMarkerData";

std::string Stamp(std::string_view markerId) { return "MarkerData" + std::string(markerId); }

void Report(const Result<void>& result) {
  if (!result) Logger::Error(result.Error());
}

}  // namespace

MarkerCaches::MarkerCaches(App& app)
    : preferences_(app.Service<Preferences>()), storage_(app.Service<Storage>()) {}

Result<std::string> MarkerCaches::Place(const char* folder, std::string name) const {
  // The picture of marker "m1" lies at "MarkerBundle/m1.mokura".
  return storage_.Path({folder, name + ".mokura"});
}

Result<std::string> MarkerCaches::Picture(std::string_view markerId) const {
  return Place(pictures, std::string(markerId));
}

Result<std::string> MarkerCaches::List(std::string_view bundleOrUser) const {
  return Place(pictures, std::string(bundleOrUser) + "MarkerData");
}

// The name is fixed, so the path is used without the check that the ids of markers and users need.
std::string MarkerCaches::AdditionalBundles() const { return *Place(pictures, "listAdditionalMarker"); }

Result<std::string> MarkerCaches::Record(std::string_view markerId) const {
  return Place(records, std::string(markerId));
}

std::string MarkerCaches::FeaturedUsers() const { return *Place(records, "UserMarkerFeatured"); }

Result<std::string> MarkerCaches::FeaturedProfile(std::string_view userId) const {
  return Place(records, "UserFeaturedProfile" + std::string(userId));
}

Result<std::string> MarkerCaches::PictureRecord(std::string_view markerId) const {
  return Place(pictureRecords, std::string(markerId));
}

bool MarkerCaches::HasPicture(std::string_view markerId, std::string_view updateTime) const {
  auto path = Picture(markerId);
  // The wanted time is also the default, so a picture without a stamp counts as current. This
  // holds for the ones that Prepare copies, as it sets no stamp.
  return path && Files::Exists(*path) && preferences_.GetText(Stamp(markerId), updateTime) == updateTime;
}

Routine MarkerCaches::FetchPicture(MarkerDataPtr marker, std::vector<std::string> addresses,
                                   Result<void>* kept) {
  App& app = App::Current();
  auto path = MarkerCaches(app).Picture(marker->marker_id);
  if (!path) {
    *kept = path.AsFailure();
    co_return;
  }
  *kept = Failure{"it has no address"};
  // The addresses are tried in order until one gives a picture that can be decoded and written;
  // otherwise the failure of the last one tried is left for the caller.
  for (const std::string& address : addresses) {
    if (app.Service<Patience>().IsInVain(address)) continue;
    Bytes file;
    Backend::OnReply take = [&](HttpResponse& reply) { file = std::move(reply.body); };
    co_await Backend::Instance().GetRequest(FromApp(address), take, {});
    *kept = co_await InBackground([file = std::move(file), path = *path] {
      auto picture = DecodePicture(file);  // an older one stays until there is a good one
      return picture ? Files::Write(path, file) : picture.AsFailure();
    });
    if (*kept) break;
  }
  // The stamp follows the write. Set earlier, it would make an old picture pass as current if the
  // new one couldn't be stored.
  if (*kept) MarkerCaches(app).SetStamp(marker->marker_id, marker->update_time);
}

void MarkerCaches::SetStamp(std::string_view markerId, std::string_view updateTime) {
  preferences_.SetText(Stamp(markerId), std::string(updateTime));
}

void MarkerCaches::Prepare() {
  if (preferences_.GetFloat("MarkerVersion") != markerVersion) {
    if (preferences_.Has("MarkerVersion")) Clear();  // else folders of these names aren't the app's
    preferences_.SetFloat("MarkerVersion", markerVersion);
  }
  for (const std::string& file : Files::List(Resources::Path("Markers"))) {
    // Only the part after the last slash is kept: "Markers/m1.mokura" becomes "m1.mokura". Without
    // a slash, npos + 1 is 0 and the whole name stays.
    auto place = storage_.Path({pictures, file.substr(file.rfind('/') + 1)});
    // A file that is already there isn't replaced, so a picture fetched later than the app's own
    // survives the next start.
    if (place && !Files::Exists(*place)) Report(Files::Copy(file, *place));
  }
}

void MarkerCaches::Clear() {
  for (const char* folder : {pictures, records, pictureRecords})
    Report(Files::Delete(*storage_.Path({folder})));
}

}  // namespace Mokura::Markers
