#pragma once
#include "assets/objects/CustomComponentController.h"
#include "core/project/SceneProjectDataManager.h"
#include "scene_objects/annotations/AnnotationManager.h"
#include "scene_objects/images/ImageManager.h"
#include "scene_objects/media/AudioManager.h"
#include "scene_objects/media/VideoManager.h"
#include "scene_objects/objects/Object3DManager.h"
#include "scene_objects/text/WorldTextManager.h"

namespace Mokura {

// What the loaders of project files need of the app scene that shows the project. Bound in its container:
// `void Constructor(LoadGameSettings& settings)`.
struct LoadGameSettings {
  Ref<SceneObject> creationHolder;  // of 3D objects that belong to no scene of a project
  Ref<CustomComponentController> customCompController;
  Ref<VideoManager> videoManager;
  Ref<ImageManager> imageManager;
  Ref<WorldTextManager> worldTextManager;
  Ref<AnnotationManager> annotationManager;
  Ref<Object3DManager> object3DManager;
  Ref<AudioManager> audioManager;  // may be missing: the project keeps its sounds, and is silent
  // Where the objects go; empty: each manager's own place.
  Ref<SceneObject> videoHolder, imageHolder, textHolder, annotationHolder, object3DHolder, audioHolder;
  Ref<Camera> targetCamera;  // that annotations turn to; empty: the main one
  Ref<IEditorHub> creationManager;
  Ref<SceneProjectDataManager> dataManager;  // the model to fill

  void Constructor(Object3DManager& objects, AnnotationManager& annotations, VideoManager& videos,
                   ImageManager& images, WorldTextManager& texts, Ref<AudioManager> sounds,
                   CustomComponentController& packages, Ref<IEditorHub> hub, SceneProjectDataManager& model);
  bool IsDataComplete() const {
    return creationHolder && customCompController && videoManager && imageManager && worldTextManager &&
           annotationManager && object3DManager && creationManager;
  }
};

}  // namespace Mokura
