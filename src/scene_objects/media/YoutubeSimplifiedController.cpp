/*
 * Keeps the player, the picture and the marks of one video in step. Initialize takes over a record
 * silently, while the setters for edits also raise an event. What is known about the video sits in
 * `state_`: playing, pausing and the player's events change its flags, and ShowMarks derives the
 * visible marks from them on each update. `isPlaying` is a wish as much as a fact, since it is
 * already set while a video waits or loads.
 */
#include "scene_objects/media/YoutubeSimplifiedController.h"

#include "core/events/EventManager.h"
#include "core/events/VideoEditEvents.h"
#include "scene_objects/instances/ObjectFader.h"

namespace Mokura {

void YoutubeSimplifiedController::OnComponentCreated() {
  videoPlayer->Prepared.Subscribe(*this, [this](VideoPlayer&) { OnPrepared(); });
  videoPlayer->Failed.Subscribe(*this, [this](const std::string& error) { OnFailed(error); });
  // A looping video can go on after its end is reported, so the flag follows the player instead of
  // just being cleared.
  videoPlayer->Finished.Subscribe(*this, [this] { state_->isPlaying = videoPlayer->IsPlaying(); });
  Listen(*this, &YoutubeSimplifiedController::OnPlacedInAR);
  Listen(*this, &YoutubeSimplifiedController::OnScanStarted);
  Listen(*this, &YoutubeSimplifiedController::OnMarkerFound);
}

void YoutubeSimplifiedController::OnComponentEnabled() {
  // A video that isn't ready is loaded first. One that is ready starts again from time 0, as
  // disabling the component has cleared `isPlaying`.
  if (!state_->isReady) return Load();
  if (PreviewMode && _autoPlayARMode) DelayPlayVideo();
}

// --- What it plays

void YoutubeSimplifiedController::Initialize(const std::string& videoUrl, bool loop, bool isGreenScreen,
                                             bool isAutoPlay, float sensGreenScreen) {
  _url = videoUrl;
  _autoPlayARMode = isAutoPlay;
  videoPlayer->loops = loop;
  greenScreenVideo = isGreenScreen;
  this->sensGreenScreen = sensGreenScreen;
  // Reads both green screen fields, so it has to come after them.
  SetGreenscreenVideo();
  Load();
}

void YoutubeSimplifiedController::SetUrl(const std::string& url) {
  // The same address again leaves picture and playback alone, though the event is still raised.
  if (url != _url) {
    PauseVideo();
    // A load that is still running belongs to the old address and must not finish into the new
    // state. With `isReady` cleared, the next PlayVideo loads instead of playing.
    state_->loading.Stop();
    state_->isReady = state_->hasFailed = false;
    videoPlayer->SetAddress("");
    SetPicture(nullptr);
  }
  _url = url;
  Raise(VideoEditEvents::SetVideoUrlEvent(url));
}

void YoutubeSimplifiedController::SetAutoPlayARMode(bool isOn) {
  _autoPlayARMode = isOn;
  Raise(VideoEditEvents::SetVideoAutoPlayARMode(isOn));
}

void YoutubeSimplifiedController::SetLooping(bool value) {
  videoPlayer->loops = value;
  Raise(VideoEditEvents::SetVideoLoop(value));
}

// --- How it looks

Material& YoutubeSimplifiedController::Surface() {
  // The first call gives this video its own copy of the material. Otherwise a picture or shader
  // set here would show on whatever else uses the same one.
  if (!state_->material) {
    state_->material = std::make_shared<Material>(*targetRender->GetMaterial());
    state_->material->SetMainTexture(nullptr);  // a copied video has yet to load its own
    targetRender->SetMaterial(state_->material);
  }
  return *state_->material;
}

void YoutubeSimplifiedController::SetSensitivityGreenScreen(float value) {
  sensGreenScreen = value;
  SetGreenscreenVideo();
  Raise(VideoEditEvents::SetGreenScreenSensitivity(value));
}

void YoutubeSimplifiedController::SetGreenscreenVideo() {
  Material& material = Surface();
  material.SetShader(greenScreenVideo ? "Mokura/Chromakey" : "Unlit/Transparent");
  material.SetColor(greenScreenVideo ? Color(0, 177 / 255.0f, 64 / 255.0f) : Color::White);
  // Some records have a sensitivity below 0: that of a video without green screen.
  if (greenScreenVideo) material.SetFloat("_Sens", sensGreenScreen < 0 ? 1 : sensGreenScreen);
  // The shader has just changed, so a fader has to take up the material anew.
  if (auto* fader = GetComponent<ObjectFader>()) fader->ReassignFadeMaterial();
}

void YoutubeSimplifiedController::SetPicture(TexturePtr picture) {
  Surface().SetMainTexture(std::move(picture));
  if (auto* fader = GetComponent<ObjectFader>()) fader->ReassignFadeMaterial();
}

// Fits the surface to the video with the longer side at 9: 1920 x 1080 gives 9 x 5.0625, and 1080
// x 1920 gives 5.0625 x 9. Under a parent scaled by 1/9 the collider of the first becomes 1 x
// 0.5625.
void YoutubeSimplifiedController::ChangeAspectRatio(float videoWidth, float videoHeight) {
  constexpr float longerSide = 9;
  // Written as a negation so that NaN is turned away as well as zero and negative sizes.
  if (!(videoWidth > 0 && videoHeight > 0)) return;
  Vec3 size(longerSide, longerSide, renderVideoObject->LocalScale().z);
  if (videoWidth > videoHeight) {
    size.y *= videoHeight / videoWidth;
  } else {
    size.x *= videoWidth / videoHeight;
  }
  renderVideoObject->SetLocalScale(size);
  if (!boxCollider) return;
  // The collider isn't below the screen and so doesn't inherit its scale, which has to be
  // multiplied in.
  Vec3 unit = renderVideoObject->Parent()->LocalScale();
  boxCollider->size = {size.x * unit.x, size.y * unit.y, boxCollider->size.z};
}

void YoutubeSimplifiedController::ShowMarks() {
  auto show = [](const Ref<SceneObject>& mark, bool isShown) {
    if (mark) mark->SetActive(isShown);
  };
  const State& state = *state_;
  bool hasPicture = Surface().MainTexture() != nullptr;
  targetRender->SetEnabled(hasPicture);
  show(placeholder, !hasPicture);
  show(errorMark, state.hasFailed);
  // Without an address nothing counts as loading, so such a video shows the play button. The
  // loading mark, the error mark and the play button exclude each other.
  bool isLoading = !_url.empty() && !state.hasFailed && !videoPlayer->IsPrepared();
  show(loadingContent, isLoading);
  show(playBtn, !isLoading && !state.isPlaying && !state.hasFailed);
}

// --- Playing

void YoutubeSimplifiedController::PlayVideo() {
  State& state = *state_;
  // Stays true while the video loads, to remember that it shall play. Without an address, or with
  // the player inactive, the wish is dropped.
  state.isPlaying = !_url.empty() && videoPlayer->IsActiveAndEnabled();
  if (!state.isPlaying) return;
  if (state.isReady) {
    if (videoPlayer->IsPrepared()) SetPicture(videoPlayer->GetTexture());
    videoPlayer->Play();
  } else if (!state.loading.IsRunning()) {
    Load();
  }
  // Videos of other scenes end now, perhaps this one too.
  Raise(VideoEvents::CheckVideoIsActiveInScene());
}

void YoutubeSimplifiedController::PauseVideo() {
  // Only the first of several calls reaches the player; the flag is already false for the others.
  if (std::exchange(state_->isPlaying, false)) videoPlayer->Pause();
}

void YoutubeSimplifiedController::StopVideo() {
  // Has to be read before pausing, after which the player would no longer report that it plays. A
  // video that was already paused keeps its position.
  bool isMoving = videoPlayer->IsPlaying();
  PauseVideo();
  if (isMoving) videoPlayer->Stop();
}

Routine YoutubeSimplifiedController::ReplayVideo() {
  Ref<YoutubeSimplifiedController> self(*this);  // it may end before whoever runs this
  if (_url.empty()) co_return;
  // Set before the wait, so that IsPlaying is true at once and a pause within the 0.3 seconds can
  // clear it again. The check after the wait then starts nothing.
  state_->isPlaying = true;
  co_await Seconds(0.3);
  if (self && self->IsPlaying()) self->PlayVideo();
}

void YoutubeSimplifiedController::DelayPlayVideo() {
  // ReplayVideo itself doesn't rewind, so this makes the difference between the two.
  videoPlayer->SetTime(0);
  StartRoutine(ReplayVideo());
}

void YoutubeSimplifiedController::OnButtonClick() {
  if (!PreviewMode) return;
  // Also true during the delay or while loading, so a second tap then calls the start off.
  if (IsPlaying()) return PauseVideo();
  if (Owner().IsActive()) StartRoutine(ReplayVideo());
}

void YoutubeSimplifiedController::OnPlacedInAR(const AREvents::ARPlaceObjectEvent&) {
  if (!_autoPlayARMode) return PauseVideo();
  if (Owner().IsActive()) StartRoutine(ReplayVideo());
}

void YoutubeSimplifiedController::OnMarkerFound(const MarkerScanEvents::MarkerFoundEvent&) {
  // Starts without the delay, and passes over a video that isn't ready instead of loading it.
  if (_autoPlayARMode && state_->isReady) PlayVideo();
}

}  // namespace Mokura
