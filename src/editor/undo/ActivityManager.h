#pragma once
#include <string>
#include <vector>

#include "core/Engine.h"
#include "core/project/EditorHub.h"
#include "engine/scene/Component.h"

namespace Mokura::Editor {

class CreationManager;

// What has been done, so that it can be undone. Whoever changes something records it first; a creation is
// recorded when the object is there, a deletion while it still is.
class ActivityManager : public Component, public ISceneActivityRecorder {
 public:
  using Objects = std::vector<SceneObject*>;

  Ref<CreationManager> creationManager;
  bool IsRecordingActivity = true;

  void RecordCreationActivity(SceneObject& object, const std::string& sceneFileId);
  void RecordCreationActivity(const Objects& objects, const std::string& sceneFileId);
  void RecordTransformActivity(const Objects& objects, const std::string& sceneFileId);
  void RecordDeleteActivity(const Objects& deleted, const Objects& removedFromScene,
                            const std::string& sceneFileId);
  void RecordAnnotationActivity(SceneObject& object, const std::string& sceneFileId);
  void RecordTextActivity(SceneObject& object, const std::string& sceneFileId);
  void RecordVideoActivity(SceneObject& object, const std::string& sceneFileId);
  void RecordMetaDataActivity(SceneObject& object, const std::string& sceneFileId);
  void RecordObjectHiddenActivity(const Objects& objects, const std::string& sceneFileId);

  void RecordAddSceneActivity(int sceneIndex, const SceneInfoPtr& sceneInfo) override;
  void RecordDeleteSceneActivity(int sceneIndex, const SceneInfoDataPtr& scene) override;
  void RecordDuplicateSceneActivity(const std::string& sourceFileId, DuplicateDirection direction,
                                    const SceneInfoDataPtr& copy) override;
  void RecordMoveSceneActivity(const SceneInfoDataPtr& scene, SceneMoveDirection direction) override;
  void RecordAddToSceneActivity(const Objects& objects, const std::string& sceneFileId) override;
  void RecordImageActivity(SceneObject& image, const std::string& sceneFileId) override;
  void RecordDuplicateToSceneActivity(const Objects& objects, const std::string& targetSceneFileId,
                                      const std::string& sourceSceneFileId) override;
};

}  // namespace Mokura::Editor
