/*
 * Puts a manager for each of six kinds of scene object on one holder object and loads a scene's
 * records through them. The records have to be in the scene's data before Load is called, since it
 * hands the lists over as they are then. The app must outlive this object, which keeps a reference
 * to it.
 */
#pragma once

#include "core/state/GameStatic.h"
#include "scene_objects/PlacedWorld.h"
#include "scene_objects/annotations/AnnotationManager.h"
#include "scene_objects/images/ImageManager.h"
#include "scene_objects/media/AudioManager.h"
#include "scene_objects/media/VideoManager.h"
#include "scene_objects/objects/Object3DManager.h"
#include "scene_objects/text/WorldTextManager.h"
#include "support/RunUntil.h"

namespace Mokura {

// The managers of all kinds, without a server.
class SixManagers {
 public:
  explicit SixManagers(App& app) : app_(app) {
    GameStatic::dynamicStorageServerPath = GameStatic::dynamicStorageServerPathR2 = "http://127.0.0.1:1/";
    app.Bindings().Bind<CustomComponentController>().ToNewComponent();
    SceneObject& holder = app.CreateObject("holder");
    images_ = holder.AddComponent<ImageManager>([&](auto& made) { made.imageHolder = holder; });
    texts_ = holder.AddComponent<WorldTextManager>([&](auto& made) { made.textParent = holder; });
    annotations_ =
        holder.AddComponent<AnnotationManager>([&](auto& made) { made.AnnotationParent = holder; });
    videos_ = holder.AddComponent<VideoManager>([&](auto& made) { made.videoHolder = holder; });
    objects_ = holder.AddComponent<Object3DManager>([&](auto& made) { made.object3DHolder = holder; });
    sounds_ = holder.AddComponent<AudioManager>();
  }

  // Pictures, texts, annotations and videos are started without waiting. 3D objects and sounds
  // return a routine that is waited for, one after the other, so sounds begin to load when the
  // objects are done.
  void Load(const SceneInfoDataPtr& scene) {
    auto& data = *scene->SceneData;
    images_->LoadData(data.imageData, "host", "room", true, scene, nullptr);
    texts_->LoadData(data.worldTextData, true, scene, nullptr);
    annotations_->LoadData(data.annotationData, true, scene);
    videos_->LoadData(data.videoData, true, true, scene, nullptr);
    Wait(objects_->LoadData(data.object3DData, {}, true, scene, nullptr));
    Wait(sounds_->LoadData(data.audioData, "p", true, {}, nullptr, scene));
  }

 private:
  // ASSERT_TRUE needs a function that returns void and leaves just this one: after a timeout the
  // test counts as failed, but Load goes on.
  void Wait(const RoutineHandle& handle) {
    ASSERT_TRUE(RunUntil(app_, [&] { return !handle.IsRunning(); }));
  }

  App& app_;
  Ref<ImageManager> images_;
  Ref<WorldTextManager> texts_;
  Ref<AnnotationManager> annotations_;
  Ref<VideoManager> videos_;
  Ref<Object3DManager> objects_;
  Ref<AudioManager> sounds_;
};

}  // namespace Mokura
