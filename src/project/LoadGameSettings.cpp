/*
 * Fills the bundle of managers that the project loaders work with, each taken from the app scene's
 * container; of the holders just creationHolder is set, so the others and targetCamera stay empty
 * until somebody else sets them.
 */
#include "project/LoadGameSettings.h"

namespace Mokura {

void LoadGameSettings::Constructor(Object3DManager& objects, AnnotationManager& annotations,
                                   VideoManager& videos, ImageManager& images, WorldTextManager& texts,
                                   Ref<AudioManager> sounds, CustomComponentController& packages,
                                   Ref<IEditorHub> hub, SceneProjectDataManager& model) {
  creationHolder = objects.object3DHolder;
  customCompController = packages;
  videoManager = videos;
  imageManager = images;
  worldTextManager = texts;
  annotationManager = annotations;
  object3DManager = objects;
  audioManager = sounds;
  creationManager = hub;
  dataManager = model;
}

}  // namespace Mokura
