/*
 * Builds the records of a single scene from the objects that stand in the world. 3D objects are
 * written here as entries in parallel lists, while pictures, videos, texts and annotations write
 * themselves into a temporary scene that wraps the records. Only the records are returned.
 */
#include "project/files/SceneCompiling.h"

#include "engine/base/LocalTime.h"

namespace Mokura {

namespace {

// Entry i of all six lists describes the same object. So an object without ComponentMetaData still
// adds "" for its alias and uid; skipping it would shift the entries after it.
void AddObject(GameSaveManager& records, const SceneObject& object) {
  auto* data = object.GetComponent<ComponentMetaData>();
  records.positionObject.push_back(VectorValueExtension::ToVectorValue(object.LocalPosition()));
  records.rotationObject.push_back(VectorValueExtension::ToRotationValue(object.LocalEulerAngles()));
  records.sizeObject.push_back(VectorValueExtension::ToVectorValue(object.LocalScale()));
  records.nameObject.push_back(object.Name());
  records.aliasName.push_back(data ? data->metaData.aliasName.Get() : "");
  records.uid.push_back(data ? data->metaData.uid.Get() : "");
}

// Placed objects know how to write themselves into a scene.
void WriteObjects(const Ref<SceneObject>& holder, const SceneInfoDataPtr& scene) {
  if (!holder) return;
  for (SceneObject* object : holder->Children()) {
    auto* instance = object->GetComponent<CreationInstance>();
    if (instance) instance->OnUpdateTargetScene(scene);
  }
}

}  // namespace

GameSaveManagerPtr ProjectFile_V0::CompileGameSaveManager(const LoadGameSettings& settings) {
  auto scene = std::make_shared<SceneInfoData>();
  scene->SceneInfo = std::make_shared<PmokLoader::SceneInfo>();
  scene->SceneData = std::make_shared<GameSaveManager>();
  GameSaveManager& records = *scene->SceneData;
  records.BuildMode = "1";
  records.SaveTime = LocalTimeText();
  // Incomplete settings give records with just the build mode and the time, not null.
  if (!settings.IsDataComplete()) return scene->SceneData;

  for (SceneObject* object : settings.creationHolder->Children()) AddObject(records, *object);
  WriteObjects(settings.imageManager->imageHolder, scene);
  WriteObjects(settings.videoManager->videoHolder, scene);
  WriteObjects(settings.worldTextManager->textParent, scene);
  WriteObjects(settings.annotationManager->AnnotationParent, scene);
  // Must follow the writing of the annotations, which fills this list; it gives each one its
  // position under `pos` as well.
  for (auto& annotation : records.annotationData) annotation->pos = annotation->position;
  return scene->SceneData;
}

}  // namespace Mokura
