/*
 * Loads a video in steps: Load drops the earlier attempt and starts IELoad, which fetches a
 * thumbnail, finds the address to play and has the player prepare it. That address is a packed
 * file, a cached file, one on the web or a stream chosen from the information service's reply.
 * OnPrepared then sets the size from the video itself, and OnFailed replaces a failing cached file
 * by the web address. The outcome is kept in state_, where each Load resets isReady and hasFailed.
 */
#include "backend/Backend.h"
#include "backend/Fetcher.h"
#include "backend/FromApp.h"
#include "backend/Locations.h"
#include "engine/base/Logger.h"
#include "engine/data/Json.h"
#include "engine/storage/Files.h"
#include "scene_objects/ProjectPicture.h"
#include "scene_objects/media/VideoLinks.h"
#include "scene_objects/media/YoutubeSimplifiedController.h"

namespace Mokura {

// How a video object gets its picture, its file and its size.

void YoutubeSimplifiedController::Load() {
  State& state = *state_;
  // Both must end first, or a routine for the previous address could still deliver its results.
  state.loading.Stop();
  state.sizing.Stop();
  state.isReady = state.hasFailed = false;
  videoPlayer->SetAddress("");
  if (!_url.empty() && IsActiveAndEnabled()) state.loading = StartRoutine(IELoad());
}

Routine YoutubeSimplifiedController::IELoad() {
  co_await Seconds(1);  // other objects of a project come first: a video has a placeholder
  Result<std::string> packed = Locations::PackedFile(_url);
  if (!packed) state_->sizing = StartRoutine(SetupAspectRatio());
  // The thumbnail is awaited before the player gets an address: coming later, it could cover the
  // picture that OnPrepared has set.
  co_await LoadThumbnail();
  if (packed) {
    videoPlayer->SetAddress(*packed);
  } else if (VideoLinks::IsDirect(_url) && !VideoLinks::IsOnWeb(_url)) {
    Fail("it is neither on the web nor one of the app's own files");
  } else if (VideoLinks::IsDirect(_url)) {
    std::string cached = CachedVideo();
    videoPlayer->SetAddress(cached.empty() ? FromShownProject(_url) : cached);
  } else {
    co_await SetYoutubeDirectUrl();
  }
  // Load has emptied the address and a failure above leaves it so; nothing is prepared then.
  state_->isReady = !videoPlayer->Address().empty();
  if (!state_->isReady) co_return;
  videoPlayer->Prepare();
  if (IsPlaying() || (PreviewMode && _autoPlayARMode)) PlayVideo();
}

Routine YoutubeSimplifiedController::LoadThumbnail() {
  std::string address = VideoLinks::ThumbnailOf(_url);
  if (address.empty()) co_return;
  auto read = [](Bytes file) -> Result<TexturePtr> {
    Result<Picture> picture = ReadProjectPicture(file);
    if (!picture) return picture.AsFailure();
    TexturePtr texture = MakeProjectTexture(picture.Take());
    // Clamping keeps the opposite edge from showing through at the borders.
    texture->wrap = TextureWrap::Clamp;
    return texture;
  };
  FetchSource source{Locations::Instance().Video(address).ValueOr(""), {address}};
  Result<TexturePtr> picture = co_await GetApp().Service<Fetcher>().Get(source, read);
  if (picture) SetPicture(*picture);
}

Routine YoutubeSimplifiedController::SetYoutubeDirectUrl() {
  auto take = [this](HttpResponse& reply) {
    Result<std::string> stream = VideoLinks::ChooseStream(reply.Text());
    if (!stream) return Fail(stream.Error());
    videoPlayer->SetAddress(FromShownProject(*stream));
  };
  auto fail = [this](const std::string& error) { Fail(error); };
  constexpr int timeOut = 15;
  co_await Backend::Instance().GetRequestWithProgress(VideoLinks::QuestionFor(_url), take, fail, timeOut);
}

// The library knows how large its videos are long before they are open.
Routine YoutubeSimplifiedController::SetupAspectRatio() {
  // videos/abc.mp4 gives abc. Without a slash the search starts at the beginning, as npos + 1 is
  // 0.
  std::string id = _url.substr(_url.find_last_of("/\\") + 1);
  id = id.substr(0, id.rfind('.'));
  auto take = [this](HttpResponse& reply) {
    Result<Json> video = Json::Parse(reply.Text());
    if (!video) return Logger::Warning("size of " + _url + ": " + video.Error());
    auto length = [&video](const char* name) {
      const Json* value = video->Find(name);
      float length = 0;
      return value && ParseNumber(value->ToText(), length) ? length : 0;
    };
    ChangeAspectRatio(length("width"), length("height"));
  };
  std::string address = Locations::Instance().Api("/api/library/video/" + UrlEncode(id));
  // A failure can be ignored here, since OnPrepared sets the size from the video itself.
  auto ignore = [](const std::string&) {};
  co_await Backend::Instance().GetRequest(address, take, ignore);
}

std::string YoutubeSimplifiedController::CachedVideo() const {
  Result<std::string> path = Locations::Instance().Video(_url);
  return path && Files::Exists(*path) ? *path : "";
}

void YoutubeSimplifiedController::OnPrepared() {
  // A late answer must not replace the size read from the video.
  state_->sizing.Stop();
  ChangeAspectRatio(float(videoPlayer->Width()), float(videoPlayer->Height()));
  // A video that isn't playing keeps its thumbnail, if it has one.
  if (IsPlaying() || !Surface().MainTexture()) SetPicture(videoPlayer->GetTexture());
}

void YoutubeSimplifiedController::OnFailed(const std::string& error) {
  if (videoPlayer->Address() != CachedVideo()) return Fail(error);
  // Deleting the file also rules out a loop: afterwards CachedVideo finds nothing, so a failure of
  // the web address goes to Fail.
  if (Result<void> deleted = Files::Delete(videoPlayer->Address()); !deleted) return Fail(deleted.Error());
  videoPlayer->SetAddress(FromShownProject(_url));
  IsPlaying() ? videoPlayer->Play() : videoPlayer->Prepare();
}

void YoutubeSimplifiedController::Fail(const std::string& error) {
  Logger::Error("Video " + _url + ": " + error);
  state_->hasFailed = true;
  state_->isReady = state_->isPlaying = false;
}

}  // namespace Mokura
