/*
 * Starts, pauses and stops an object's video as the object appears and vanishes and as preview and
 * project events come in. `OnVisible` and `FadeObjectVisible` both lead to `Begin`, which acts
 * once until `FadeObjectInvisible` clears `hasBegun_`. The decision falls in `PlayVideo(bool)`: it
 * replays only in preview, with auto play on and the object shown, and pauses otherwise.
 * `IEVideoControl` goes past these conditions and steers the player directly.
 */
#include "scene_objects/instances/CreationInstanceVideo.h"

#include <strings.h>

#include "core/state/GameStatic.h"
#include "engine/base/Logger.h"
#include "scene_objects/media/YoutubeSimplifiedController.h"

namespace Mokura {

void CreationInstanceVideo::OnComponentCreated() {
  CreationInstance::OnComponentCreated();
  WriteAfter<VideoEditEvents::SetVideoUrlEvent, VideoEditEvents::SetVideoAutoPlayARMode,
             VideoEditEvents::SetVideoGreenScreen, VideoEditEvents::SetGreenScreenSensitivity,
             VideoEditEvents::SetVideoLoop>();
  Listen(*this, &CreationInstanceVideo::OnPreview);
  Listen(*this, &CreationInstanceVideo::OnProjectLoaded);
  Listen(*this, &CreationInstanceVideo::OnCheckActive);
}

// Searches again on each call until the component is found; until then it logs an error and
// returns null, so callers must check.
YoutubeSimplifiedController* CreationInstanceVideo::Controller() {
  if (!youtubeStreamingController) youtubeStreamingController = GetComponent<YoutubeSimplifiedController>();
  if (!youtubeStreamingController) Logger::Error("YouTube player component not found in this object");
  return youtubeStreamingController.Get();
}

void CreationInstanceVideo::WriteShared(SharedFields<VideoObjectData> fields) {
  auto* video = Controller();
  if (!video) return;
  fields.Set(&VideoObjectData::videoURL, video->url());
  fields.Set(&VideoObjectData::loop, video->IsLooping());
  fields.Set(&VideoObjectData::autoPlay, video->autoPlayARMode());
  fields.Set(&VideoObjectData::greenScreen, video->greenScreenVideo);
  fields.Set(&VideoObjectData::sensGreenScreen, video->GetSensitivityGreenScreen());
}

void CreationInstanceVideo::OnVisible(const VideoObjectData& record, bool isImmediate) {
  Place(record, isImmediate);
  Begin();
}

void CreationInstanceVideo::FadeObjectVisible(bool isImmediate) {
  CreationInstance::FadeObjectVisible(isImmediate);
  Begin();
}

// Once each time it comes into view.
void CreationInstanceVideo::Begin() {
  // `IsShown` is asked first, so a call while hidden doesn't use up the one start.
  if (IsShown() && !std::exchange(*hasBegun_, true)) PlayVideo();
}

void CreationInstanceVideo::FadeObjectInvisible(bool) {
  *hasBegun_ = false;
  StopVideoObject();
  FadeTo(0, -1);  // a video that stands still has nothing to fade for
}

// --- Playing

void CreationInstanceVideo::OnProjectLoaded(const ViewerEvents::ProjectFinishLoaded&) {
  if (GameStatic::CurrentOpenMode != GameStatic::OpenProjectMode::AR) PlayVideo();
}

void CreationInstanceVideo::OnCheckActive(const VideoEvents::CheckVideoIsActiveInScene&) {
  if (!IsShown()) StopVideoObject();
}

void CreationInstanceVideo::PlayVideo() {
  if (auto* video = Controller()) PlayVideo(video->PreviewMode);
}

void CreationInstanceVideo::PlayVideo(bool isPreview) {
  auto* video = Controller();
  if (!video) return;
  video->PreviewMode = isPreview;
  if (!isPreview || !video->autoPlayARMode() || !IsShown()) return StopVideo();
  // Here an inactive object is left as it is, neither started nor paused.
  if (Owner().IsActive()) StartRoutine(video->ReplayVideo());
}

// Pauses only; `StopVideoObject` is what calls the player's stop.
void CreationInstanceVideo::StopVideo() { PauseVideo(); }

void CreationInstanceVideo::StopVideoObject() {
  if (auto* video = Controller()) video->StopVideo();
}

void CreationInstanceVideo::PauseVideo() {
  if (auto* video = Controller()) video->PauseVideo();
}

void CreationInstanceVideo::PlayVideoFromLastPos() {
  if (auto* video = Controller()) video->PlayVideo();
}

// `action` is a copy because the caller's string may be gone when the wait ends. Upper and lower
// case count the same, and other words do nothing.
Routine CreationInstanceVideo::IEVideoControl(std::string action, float delay) {
  co_await Seconds(delay);
  // Checked after the wait, during which the object may have become inactive.
  if (!Owner().IsActive()) co_return;
  auto is = [&action](const char* name) { return strcasecmp(action.c_str(), name) == 0; };
  if (is("play")) PlayVideoFromLastPos();
  if (is("pause")) PauseVideo();
  if (is("stop")) StopVideoObject();
}

}  // namespace Mokura
