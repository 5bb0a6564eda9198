#include "scene_objects/media/VideoManager.h"

#include "engine/input/GestureHost.h"
#include "engine/render/Camera.h"
#include "engine/scene/App.h"
#include "scene_objects/PlacedObjectAt.h"

namespace Mokura {

void VideoManager::OnComponentCreated() {
  auto tap = GetApp().Service<GestureHost>().Add<TapGesture>(*this);
  tap->RunWithAll();
  tap->Updated.Subscribe(*this, [this](GestureRecognizer& gesture) {
    if (gesture.State() == GestureState::Ended) OnTap(gesture.StartFocus());
  });
}

void VideoManager::OnTap(Vec2 point) {
  const Camera* camera = Camera::Main();
  if (!camera || !hasVideos_) return;
  uint32_t layers = camera->cullingMask & ~Layer::Mask(Layer::TempLayer);
  SceneObject* object = PlacedObjectAt(camera->ScreenRay(point), {TouchRule::Mesh, layers});
  auto* video = object ? object->GetComponent<YoutubeSimplifiedController>() : nullptr;
  if (video) video->OnButtonClick();
}

YoutubeSimplifiedController& VideoManager::Create(const ImportSettings& settings) {
  SceneObject& video = CreateFrom(*GetApp().LoadTemplate("VideoObject"), videoHolder.Get(), settings);
  hasVideos_ = true;
  selectedVideo = video.GetComponent<YoutubeSimplifiedController>();
  return *selectedVideo;
}

RoutineHandle VideoManager::LoadData(const Records& videoData, bool previewMode, bool loadUniqueData,
                                     const SceneInfoDataPtr& sceneInfoData, SceneObject* youtubeParent) {
  previewMode_ = previewMode;
  return Load(videoData, {loadUniqueData, sceneInfoData, youtubeParent ? youtubeParent : videoHolder.Get()});
}

SceneObject* VideoManager::Build(VideoObjectData& record, SceneObject& parent, size_t) {
  SceneObject& object = Instantiate(*GetApp().LoadTemplate("YoutubeObject4"), &parent);
  hasVideos_ = true;
  object.SetName(Numbered("VidObj", parent.ChildCount() - 1));
  auto& video = *object.GetComponent<YoutubeSimplifiedController>();
  video.PreviewMode = previewMode_;
  video.Initialize(record.videoURL, record.loop, record.greenScreen, record.autoPlay, record.sensGreenScreen);
  return &object;
}

void VideoManager::PlayVideo() {
  for (auto* video : videoHolder->GetComponentsInChildren<YoutubeSimplifiedController>(true)) {
    StartRoutine(video->ReplayVideo());
  }
}

void VideoManager::StopVideo() {
  for (auto* video : videoHolder->GetComponentsInChildren<YoutubeSimplifiedController>(true)) {
    video->PauseVideo();
  }
}

}  // namespace Mokura
