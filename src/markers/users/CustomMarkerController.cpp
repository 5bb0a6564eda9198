/*
 * Fetches the owners of markers, their lists and their pictures through two API objects, and keeps
 * copies in files whose paths come from MarkerCaches. A request looks at the device's copy first,
 * but what follows differs: featured users and profiles are asked for again anyway to refresh the
 * file, a filled marker list ends the request, and a picture is compared by its time stamp in
 * Preferences. List requests share idUserMarkerOnSearchingProcess, which BeginSearch sets and each
 * way out has to clear. Construct must have run before the first request.
 */
#include "markers/users/CustomMarkerController.h"

#include "backend/Answer.h"
#include "backend/Backend.h"
#include "backend/Callbacks.h"
#include "engine/base/Logger.h"
#include "engine/images/ReadPicture.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "engine/storage/Preferences.h"
#include "engine/tasks/Background.h"
#include "markers/MarkerCaches.h"

namespace Mokura::Markers {

namespace {

void MarkerDataLoadFailed(const std::string& errorMessage) { Logger::Error(errorMessage); }

// A path that could not be made goes down the same way as a failed write, so callers pass it on
// unchecked.
void Keep(const Result<std::string>& file, const std::string& content) {
  auto written = file ? Files::Write(*file, content) : file.AsFailure();
  if (!written) Logger::Error(written.Error());
}

template <class T>
Result<T> ReadCopy(const Result<std::string>& file) {
  // A missing path, an unreadable file and malformed text all come back as one failed Result,
  // which callers take to mean that there is no copy.
  auto text = file ? Files::ReadText(*file) : file.AsFailure();
  return text ? FromJson<T>(*text) : text.AsFailure();
}

}  // namespace

void CustomMarkerController::Construct(std::shared_ptr<IMokuraAPI> mokuraAPI,
                                       std::shared_ptr<IMokuraMarkerAPI> markerAPI,
                                       Ref<TrackerMarkerLoader> markerLoader) {
  mokuraAPI_ = std::move(mokuraAPI);
  markerAPI_ = std::move(markerAPI);
  markerLoader_ = markerLoader;
}

// --- Owners of markers

void CustomMarkerController::SearchUser(const std::string& query, OnUsers onComplete, OnText onError) {
  mokuraAPI_->SearchUser(query, onComplete, onError);
}

void CustomMarkerController::GetFeaturedUserMarker(IMokuraMarkerAPI::OnFeatured onComplete) {
  std::string file = MarkerCaches(GetApp()).FeaturedUsers();
  auto copy = ReadCopy<GetUserFeaturedMarkerDataModel>(file);
  if (copy) Call(onComplete, *copy);
  // isAnswered is fixed before the request goes out. With a copy, the servers' answer only
  // rewrites the file; without one, it also reaches onComplete.
  auto take = [file, onComplete, isAnswered = copy.Ok()](const GetUserFeaturedMarkerDataModel& users) {
    // An empty answer does not overwrite an earlier copy.
    if (!users.results.empty()) Keep(file, ToJson(users));
    if (!isAnswered) Call(onComplete, users);
  };
  markerAPI_->GetFeaturedUserMarker(take, MarkerDataLoadFailed);
}

void CustomMarkerController::GetUserProfile(const std::string& uid, OnProfile onSuccess) {
  auto file = MarkerCaches(GetApp()).FeaturedProfile(uid);
  auto copy = ReadCopy<UserProfile>(file);
  if (copy) {
    // The file holds only the inner results, so they are wrapped again into what the callback
    // expects.
    UserProfileResults known;
    known.results = *copy;
    Call(onSuccess, known);
  }
  auto take = [file, onSuccess, isAnswered = copy.Ok()](const UserProfileResults& profile) {
    // A profile with neither name nor username is neither kept nor handed on.
    if (profile.results.Name.empty() && profile.results.Username.empty()) return;
    Keep(file, ToJson(profile.results));
    if (!isAnswered) Call(onSuccess, profile);
  };
  mokuraAPI_->GetUserProfile(uid, take, MarkerDataLoadFailed);
}

// --- Their markers

bool CustomMarkerController::BeginSearch(const std::string& id) {
  // Only a repeat of the running id is refused. While "a" runs, "a" gives false but "b" takes its
  // place; an empty id passes each time.
  if (!id.empty() && idUserMarkerOnSearchingProcess == id) return false;
  idUserMarkerOnSearchingProcess = id;
  return true;
}

CustomMarkerController::OnText CustomMarkerController::LogAndEndSearch() {
  return [self = Ref(*this)](const std::string& message) {
    if (self) self->idUserMarkerOnSearchingProcess.clear();
    MarkerDataLoadFailed(message);
  };
}

void CustomMarkerController::LoadUserMarkerData(const std::string& userID, OnMarkers onComplete) {
  if (!BeginSearch(userID)) return;
  auto file = MarkerCaches(GetApp()).List(userID);
  // A stored list without markers does not count as a hit, so the servers are asked again.
  if (auto copy = ReadCopy<ListMarkerData>(file); copy && !copy->marker_id.empty()) {
    // No request follows from here, so the mark is cleared at once; otherwise the same user would
    // be refused from now on.
    idUserMarkerOnSearchingProcess.clear();
    GetAllMarkerResponse response = ToResponse(*copy);
    return Call(onComplete, &response);
  }
  auto take = [self = Ref(*this), file, onComplete](const GetAllMarkerResponse* response) {
    if (!self) return;
    if (response) {
      ListMarkerData list;
      Append(list, *response);
      Keep(file, ToJson(list));
    }
    // Cleared before the callback runs, so that the callback may ask for the same user again.
    self->idUserMarkerOnSearchingProcess.clear();
    Call(onComplete, response);
  };
  markerAPI_->LoadUserMarkerData(userID, take, LogAndEndSearch(), false);
}

void CustomMarkerController::LoadProjectMarkerData(const std::string& projectId, OnMarkers onComplete) {
  // No copy is read or kept for a project, so each accepted call asks the servers.
  if (!BeginSearch(projectId)) return;
  auto take = [self = Ref(*this), onComplete](const GetAllMarkerResponse*) {
    if (!self) return;
    self->idUserMarkerOnSearchingProcess.clear();
    Call(onComplete, nullptr);
  };
  markerAPI_->LoadProjectMarkerData(projectId, take, LogAndEndSearch(), false);
}

Routine CustomMarkerController::DownloadMarkerData(MarkerModel marker, OnPicture onComplete) {
  auto file = MarkerCaches(GetApp()).Picture(marker.marker_id);
  if (!file) co_return MarkerDataLoadFailed(file.Error());
  bool textureLoaded = false;
  if (Files::Exists(*file)) {
    Result<Picture> copy = co_await InBackground([file = *file] { return ReadPicture(file); });
    textureLoaded = copy.Ok();
    if (copy) {
      Call(onComplete, MakeSprite(std::make_shared<Texture>(copy.Take(), *file)));
    } else {
      // A damaged copy is logged and then treated as missing: textureLoaded stays false and the
      // download follows.
      MarkerDataLoadFailed(copy.Error());
    }
  }

  auto& preferences = GetApp().Service<Preferences>();
  std::string stamp = marker.marker_id + "UpdatedTime";
  // Without a stamp the fallback equals update_time, so the copy counts as current. A stamp "5"
  // against an update_time "7" makes it outdated.
  bool isOutdated = preferences.GetText(stamp, marker.update_time) != marker.update_time;
  if (textureLoaded && !isOutdated) co_return;

  Answer<TexturePtr> answer;
  co_await Backend::Instance().GetTextureRequest(FromApp(marker.path), answer.OnFinished(), answer.OnError());
  if (!*answer) co_return MarkerDataLoadFailed((*answer).Error());
  TexturePtr texture = **answer;
  // A copy that is already on show stays there; the new picture is then only written to the file.
  if (!textureLoaded) Call(onComplete, MakeSprite(texture));
  auto write = [file = *file, picture = texture->Pixels()] {
    return Files::Write(file, EncodeJpeg(picture));
  };
  Result<void> written = co_await InBackground(write);
  if (!written) co_return MarkerDataLoadFailed(written.Error());
  // Stamped only after the file is written. If writing fails, the old stamp stays and an outdated
  // copy is still seen as outdated the next time.
  preferences.SetText(stamp, marker.update_time);
}

void CustomMarkerController::MarkerDataLoaded(const MarkerModel& marker) {
  if (markerLoader_) markerLoader_->CreateMarkerTarget(FromModel(marker));
}

void CustomMarkerController::MarkerDataLoaded(const GetAllMarkerResponse& response) {
  for (const MarkerModel& marker : response.results) MarkerDataLoaded(marker);
}

}  // namespace Mokura::Markers
