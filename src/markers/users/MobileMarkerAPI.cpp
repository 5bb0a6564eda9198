/*
 * Fetches users' markers and recommended users from the servers. For markers, Load checks the id,
 * reads the answer, stores a record of each marker and hands those that were stored to
 * DownloadMarkerInQueue. That one takes them in turn through DownloadMarkerImage, which makes sure
 * that the project exists and the picture on the device is current before it announces the marker.
 * The recommended users take a shorter way, straight from the answer to the callback.
 */
#include "markers/users/MobileMarkerAPI.h"

#include "backend/Answer.h"
#include "backend/Backend.h"
#include "backend/Callbacks.h"
#include "backend/Locations.h"
#include "core/events/EventManager.h"
#include "core/events/MarkerScanEvents.h"
#include "core/state/Settings.h"
#include "engine/base/Logger.h"
#include "engine/data/Json.h"
#include "engine/images/Picture.h"
#include "engine/storage/Files.h"
#include "engine/tasks/Background.h"

namespace Mokura::Markers {

namespace {

constexpr size_t shortestAnswer = 6;  // "[]", "{}" and "null" say that there is nothing

// Texts and flags that are missing or null read as "" and false.
MarkerModel ReadMarker(const Json& marker) {
  MarkerModel model;
  model.marker_id = marker["id_marker"].ToText();
  model.project_id = marker["id_project"].ToText();
  model.title = marker["title"].ToText();
  model.base_rotation = marker["base_rotation"].ToText();
  model.path = marker["path"].ToText();
  model.marker_bundle_id = marker["marker_bundle_id"].ToText();
  // Later compared with the stored stamp, to tell whether the picture has to be downloaded again.
  model.update_time = marker["update_at"].ToText();
  model.fixed_layout = marker["fixed_layout"].AsBool();
  model.multi_marker = marker["multi_marker"].AsBool();
  model.owner_id = marker["owner"].ToText();
  return model;
}

// Pictures come from the servers that are made for it, not from where they are stored.
std::string DeliveryAddress(std::string path) {
  // Swaps the first storage host for the delivery host: with hosts s and d, "s/a.png" becomes
  // "d/a.png". The slash in the search keeps a longer host that merely begins alike from matching.
  // If either setting is empty, the path stays as it is.
  std::string storage = Settings::Text("markerStorageHost"), delivery = Settings::Text("markerDeliveryHost");
  size_t at = storage.empty() || delivery.empty() ? path.npos : path.find(storage + "/");
  return at == path.npos ? path : path.replace(at, storage.size(), delivery);
}

// Hands out a copy, so listeners can keep the marker after the announcing routine has ended.
void Announce(const MarkerModel& marker) {
  Raise(MarkerScanEvents::AddListMarkerEvent{std::make_shared<MarkerModel>(marker), marker.marker_bundle_id});
}

}  // namespace

void MobileMarkerAPI::Bind(App& app) { app.Bindings().Bind<IMokuraMarkerAPI>().To<MobileMarkerAPI>(); }

void MobileMarkerAPI::GetFeaturedUserMarker(OnFeatured onSuccess, OnError onError) {
  auto read = [onSuccess, onError](HttpResponse& reply) {
    auto answer = Json::Parse(reply.Text());
    if (!answer || !answer->IsObject()) return Call(onError, "Error: this is no list of recommended users");
    GetUserFeaturedMarkerDataModel users;
    for (auto& [name, member] : answer->Members()) {
      // A member that can't be read as a user is passed over, and the others are still delivered.
      if (auto user = FromJson<UserMarkerFeatureList>(member.Write())) users.results.push_back(*user);
    }
    Call(onSuccess, users);
  };
  auto fail = [onError](const std::string& message) { Call(onError, message); };
  std::string address = Settings::Text("productSite") + "/api/marker/featured/usermarker/app/";
  Backend::Instance().StartRoutine(Backend::Instance().GetRequest(FromApp(address), read, fail));
}

void MobileMarkerAPI::LoadUserMarkerData(const std::string& userId, OnMarkers onComplete, OnError onError,
                                         bool) {
  Load("/api/v2/markers/retrieve/all/", userId, Answer::Markers, onComplete, onError);
}

void MobileMarkerAPI::LoadProjectMarkerData(const std::string& projectId, OnMarkers onComplete,
                                            OnError onError, bool) {
  Load("/api/v2/markers/detail/", projectId, Answer::OneMarker, onComplete, onError);
}

void MobileMarkerAPI::Load(const char* path, const std::string& id, Answer expected, OnMarkers onComplete,
                           OnError onError) {
  // Refused before any request is made, so onError can run before Load returns.
  if (!Storage::IsPlainName(id)) return Call(onError, "Error: no valid id: " + UrlEncode(id));
  auto read = [this, expected, onComplete, onError](HttpResponse& reply) {
    if (reply.body.size() < shortestAnswer) return Call(onComplete, nullptr);
    auto answer = Json::Parse(reply.Text());
    bool isExpected = answer && (expected == Answer::Markers ? answer->IsArray() : answer->IsObject());
    if (!isExpected) return Call(onError, "Error: the answer holds no markers");
    std::vector<MarkerModel> markers;
    // A single marker is wrapped into a list of one, so both kinds of answer share the loop.
    for (const Json& element : expected == Answer::Markers ? answer->Elements() : std::vector{*answer}) {
      MarkerModel marker = ReadMarker(element);
      // The order matters: a marker without a project is dropped before anything is written for
      // it. One whose record can't be written is dropped too.
      if (!marker.project_id.empty() && SaveToLocalStorage(marker)) markers.push_back(std::move(marker));
    }
    Backend::Instance().StartRoutine(DownloadMarkerInQueue(std::move(markers)));
  };
  auto fail = [onError](const std::string& message) { Call(onError, message); };
  Backend& backend = Backend::Instance();
  backend.StartRoutine(
      backend.GetRequest(FromApp(Locations::Instance().Api(path) + UrlEncode(id)), read, fail));
}

// A failure to get the file name is carried into written, so one check covers both steps.
bool MobileMarkerAPI::SaveToLocalStorage(const MarkerModel& marker) const {
  auto file = caches_.Record(marker.marker_id);
  auto written = file ? Files::Write(*file, ToJson(marker)) : file.AsFailure();
  if (!written) Logger::Error("A marker is left out: " + written.Error());
  return written.Ok();
}

// A record that is missing or unreadable counts as outdated, which leads to a new download. This
// says nothing about the picture itself; the caller looks for that file.
bool MobileMarkerAPI::CheckMarkerUpdateData(const UserMarkerDataModel& latest) const {
  auto file = caches_.PictureRecord(latest.marker_id);
  auto text = file ? Files::ReadText(*file) : file.AsFailure();
  auto known = text ? FromJson<UserMarkerDataModel>(*text) : text.AsFailure();
  return known && known->update_time == latest.update_time;
}

// One marker at a time, with pauses: three of them take at least 0.2 + 3 * 0.5 = 1.7 seconds,
// besides the downloads.
Routine MobileMarkerAPI::DownloadMarkerInQueue(std::vector<MarkerModel> markers) {
  co_await Seconds(0.2);
  for (const MarkerModel& marker : markers) {
    co_await DownloadMarkerImage(marker);
    co_await Seconds(0.5);
  }
}

// Markers whose project has gone, or whose picture doesn't come, are passed over.
Routine MobileMarkerAPI::DownloadMarkerImage(MarkerModel marker) {
  // Qualified, because the enum Answer of this class hides the template of that name.
  Mokura::Answer<bool> existence;
  Backend::Instance().CheckProjectExist(
      marker.project_id, [known = existence.OnFinished()] { known(true); },
      [known = existence.OnFinished()] { known(false); });
  co_await existence.Wait();
  if (!(*existence).ValueOr(false)) co_return;

  UserMarkerDataModel latest{marker.marker_id, marker.update_time};
  // Load passes on only markers for whose id SaveToLocalStorage got a file name, and the
  // dereferences here and below count on that.
  std::string file = *caches_.Picture(marker.marker_id);
  if (CheckMarkerUpdateData(latest) && Files::Exists(file)) {
    Announce(marker);
    co_return;
  }
  Mokura::Answer<Bytes> picture;
  Backend::Instance().DownloadMarkerData(FromApp(DeliveryAddress(marker.path)), picture.OnFinished(),
                                         picture.OnError());
  co_await picture.Wait();
  if (!*picture) co_return;
  // Runs in the background, so it owns all that it needs and doesn't touch caches_.
  auto keep = [content = std::move(**picture), file, record = *caches_.PictureRecord(marker.marker_id),
               stamp = ToJson(latest)]() -> Result<void> {
    // Decoded just as a test: content that is no picture must not replace the file on the device.
    if (auto decoded = DecodePicture(content); !decoded) return decoded.AsFailure();
    // The picture goes before its record. The other way round, a failed write would leave the new
    // stamp beside an old picture, and CheckMarkerUpdateData would take that for current.
    auto written = Files::Write(file, content);
    return written ? Files::Write(record, stamp) : written;
  };
  Result<void> kept = co_await InBackground(keep);
  if (kept) {
    caches_.SetStamp(marker.marker_id, marker.update_time);
    Announce(marker);
  } else {
    Logger::Error("The picture of marker " + marker.marker_id + ": " + kept.Error());
  }
}

}  // namespace Mokura::Markers
