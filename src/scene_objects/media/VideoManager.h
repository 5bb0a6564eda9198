#pragma once
#include "core/events/VideoEditEvents.h"
#include "scene_objects/instances/CreationComponentManager.h"
#include "scene_objects/instances/CreationInstanceVideo.h"
#include "scene_objects/media/YoutubeSimplifiedController.h"

namespace Mokura {

// Makes the video objects.
class VideoManager : public CreationManagerOf<CreationInstanceVideo, VideoObjectData> {
 public:
  Wired<SceneObject> videoHolder{"videoHolder"};  // their parent
  Ref<YoutubeSimplifiedController> selectedVideo;

  YoutubeSimplifiedController& Create(const ImportSettings& settings);  // becomes the selected one
  // `previewMode`: the project is watched, not edited.
  RoutineHandle LoadData(const Records& videoData, bool previewMode, bool loadUniqueData,
                         const SceneInfoDataPtr& sceneInfoData, SceneObject* youtubeParent);
  // All of them.
  void PlayVideo();
  void StopVideo();

  VideoManager() { progressShare = 0.9f; }

 private:
  SceneObject* Build(VideoObjectData& record, SceneObject& parent, size_t index) override;

  bool previewMode_ = false;  // of the project that is loaded
};

}  // namespace Mokura
