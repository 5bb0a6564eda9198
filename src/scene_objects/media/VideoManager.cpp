/*
 * Fills a scene with videos in two ways: Create copies a template for a new one, LoadData has them
 * rebuilt from a project's records through Build. New videos go below `videoHolder`, loaded ones
 * too unless the caller names another parent. PlayVideo and StopVideo reach just what is below
 * `videoHolder`.
 */
#include "scene_objects/media/VideoManager.h"

#include "engine/scene/App.h"

namespace Mokura {

YoutubeSimplifiedController& VideoManager::Create(const ImportSettings& settings) {
  SceneObject& video = CreateFrom(*GetApp().LoadTemplate("VideoObject"), videoHolder.Get(), settings);
  selectedVideo = video.GetComponent<YoutubeSimplifiedController>();
  return *selectedVideo;
}

RoutineHandle VideoManager::LoadData(const Records& videoData, bool previewMode, bool loadUniqueData,
                                     const SceneInfoDataPtr& sceneInfoData, SceneObject* youtubeParent) {
  // Must be set before Load, since Build hands it to each video it makes.
  previewMode_ = previewMode;
  return Load(videoData, {loadUniqueData, sceneInfoData, youtubeParent ? youtubeParent : videoHolder.Get()});
}

SceneObject* VideoManager::Build(VideoObjectData& record, SceneObject& parent, size_t) {
  SceneObject& object = Instantiate(*GetApp().LoadTemplate("YoutubeObject4"), &parent);
  // The copy is already a child here, so the count less one is its own index: beside three older
  // children it gets number 3.
  object.SetName(Numbered("VidObj", parent.ChildCount() - 1));
  auto& video = *object.GetComponent<YoutubeSimplifiedController>();
  video.PreviewMode = previewMode_;
  video.Initialize(record.videoURL, record.loop, record.greenScreen, record.autoPlay, record.sensGreenScreen);
  return &object;
}

void VideoManager::PlayVideo() {
  for (auto* video : videoHolder->GetComponentsInChildren<YoutubeSimplifiedController>(true)) {
    // Playing begins 0.3 seconds later, and a video without an address ends its routine at once.
    StartRoutine(video->ReplayVideo());
  }
}

void VideoManager::StopVideo() {
  for (auto* video : videoHolder->GetComponentsInChildren<YoutubeSimplifiedController>(true)) {
    video->PauseVideo();
  }
}

}  // namespace Mokura
