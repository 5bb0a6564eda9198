#pragma once
#include <string>

#include "core/events/BuildModeEvents.h"
#include "core/events/ProjectEvents.h"
#include "core/events/VideoEditEvents.h"
#include "scene_objects/instances/CreationInstance.h"

namespace Mokura {

class YoutubeSimplifiedController;

// A video. It plays only in the scenes that show it.
class CreationInstanceVideo : public CreationInstanceOf<VideoObjectData> {
 public:
  void PlayVideo();
  void PlayVideo(bool isPreview);  // in the preview, videos that play by themselves begin
  void StopVideoObject();
  void StopVideo();
  void PauseVideo();
  void PlayVideoFromLastPos();
  // "play", "pause" or "stop" after that many seconds.
  void VideoControl(const std::string& action, float delay) { StartRoutine(IEVideoControl(action, delay)); }
  Routine IEVideoControl(std::string action, float delay);

  void FadeObjectInvisible(bool isImmediate) override;
  void FadeObjectVisible(bool isImmediate) override;
  void OnComponentCreated() override;

 protected:
  bool FadesInSlowly(const Instantiable&) const override { return true; }
  void WriteShared(SharedFields<VideoObjectData> fields) override;
  void OnVisible(const VideoObjectData& record, bool isImmediate) override;

 private:
  YoutubeSimplifiedController* Controller();
  void Begin();
  void OnPreview(const BuildModeEvents::PreviewVideoEvent& event) { PlayVideo(event.preview); }
  void OnProjectLoaded(const ViewerEvents::ProjectFinishLoaded& event);
  void OnCheckActive(const VideoEvents::CheckVideoIsActiveInScene& event);

  Ref<YoutubeSimplifiedController> youtubeStreamingController;
  PerLife<bool> hasBegun_;
};

}  // namespace Mokura
