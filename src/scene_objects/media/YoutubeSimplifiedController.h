#pragma once
#include <string>

#include "core/Engine.h"
#include "core/events/AREvents.h"
#include "core/events/MarkerScanEvents.h"
#include "engine/physics/Collider.h"
#include "engine/render/Renderer.h"
#include "engine/video/VideoPlayer.h"

namespace Mokura {

// The player of one video object. Its video is given by a file's address or by a link to the video-sharing
// site, see VideoLinks; that address is kept with the project, wherever the video is played from.
class YoutubeSimplifiedController : public Component {
 public:
  Wired<VideoPlayer> videoPlayer{"videoPlayer"};
  Wired<Renderer> targetRender{"targetRender"};               // shows the picture
  Wired<SceneObject> renderVideoObject{"renderVideoObject"};  // its size is the picture's
  Ref<SceneObject> placeholder;                               // stands there until there is a picture
  Ref<SceneObject> loadingContent, errorMark;
  Wired<SceneObject> playBtn{"playBtn"};
  Ref<BoxCollider> boxCollider;  // takes the picture's size

  // The project is watched, not edited: a tap plays or pauses, and videos may begin by themselves.
  bool PreviewMode = false;
  // Both are shown by SetGreenscreenVideo.
  bool greenScreenVideo = false;
  float sensGreenScreen = 1;

  // What a project's record says, without telling anybody. Then the video loads.
  void Initialize(const std::string& videoUrl, bool loop, bool isGreenScreen, bool isAutoPlay,
                  float sensGreenScreen);

  // Edits: the videos of the scene write themselves back.
  const std::string& url() const { return _url; }
  void SetUrl(const std::string& url);  // ends what plays; SetThumbnailVideo loads the new one
  bool autoPlayARMode() const { return _autoPlayARMode; }  // it plays without a tap
  void SetAutoPlayARMode(bool isOn);
  bool IsLooping() const { return videoPlayer->loops; }
  void SetLooping(bool value);
  float GetSensitivityGreenScreen() const { return sensGreenScreen; }
  void SetSensitivityGreenScreen(float value);
  void SetGreenscreenVideo();
  void SetThumbnailVideo() { Load(); }

  // A video that is still loading plays as soon as it can; one that failed is tried again.
  void PlayVideo();
  void PauseVideo();
  void StopVideo();                                     // and back to the start, if it plays
  Routine ReplayVideo();                                // plays in a moment; on any component
  void DelayPlayVideo();                                // the same, from the start
  void OnButtonClick();                                 // a tap on the video
  bool IsPlaying() const { return state_->isPlaying; }  // or shall, when it can

  bool HasFailed() const { return state_->hasFailed; }  // there is nothing to play behind the link

  // The longer side always has the same length.
  void ChangeAspectRatio(float videoWidth, float videoHeight);

  void OnComponentCreated() override;
  void OnComponentEnabled() override;
  void OnComponentDisabled() override { state_->isPlaying = false; }
  void OnUpdate() override { ShowMarks(); }

 private:
  struct State {
    bool isReady = false;  // the player knows what to play
    bool hasFailed = false;
    bool isPlaying = false;
    MaterialPtr material;
    RoutineHandle loading, sizing;
  };

  void Load();
  Routine IELoad();
  Routine LoadThumbnail();
  Routine SetYoutubeDirectUrl();
  Routine SetupAspectRatio();
  std::string CachedVideo() const;  // the device's copy; empty: there is none
  void OnPrepared();
  void OnFailed(const std::string& error);
  void Fail(const std::string& error);
  Material& Surface();  // the object's own
  void SetPicture(TexturePtr picture);
  void ShowMarks();

  void OnPlacedInAR(const AREvents::ARPlaceObjectEvent&);
  void OnScanStarted(const AREvents::ARStartScanEvent&) { PauseVideo(); }
  void OnMarkerFound(const MarkerScanEvents::MarkerFoundEvent&);

  std::string _url;
  bool _autoPlayARMode = false;
  PerLife<State> state_;
};

}  // namespace Mokura
