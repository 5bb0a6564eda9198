#include "editor/undo/ActivityManager.h"

namespace Mokura::Editor {

void ActivityManager::RecordCreationActivity(SceneObject& object, const std::string& sceneFileId) {
  RecordCreationActivity(Objects{&object}, sceneFileId);
}
void ActivityManager::RecordCreationActivity(const Objects&, const std::string&) {}
void ActivityManager::RecordTransformActivity(const Objects&, const std::string&) {}
void ActivityManager::RecordDeleteActivity(const Objects&, const Objects&, const std::string&) {}
void ActivityManager::RecordAnnotationActivity(SceneObject&, const std::string&) {}
void ActivityManager::RecordTextActivity(SceneObject&, const std::string&) {}
void ActivityManager::RecordVideoActivity(SceneObject&, const std::string&) {}
void ActivityManager::RecordMetaDataActivity(SceneObject&, const std::string&) {}
void ActivityManager::RecordObjectHiddenActivity(const Objects&, const std::string&) {}
void ActivityManager::RecordAddSceneActivity(int, const SceneInfoPtr&) {}
void ActivityManager::RecordDeleteSceneActivity(int, const SceneInfoDataPtr&) {}
void ActivityManager::RecordDuplicateSceneActivity(const std::string&, DuplicateDirection,
                                                   const SceneInfoDataPtr&) {}
void ActivityManager::RecordMoveSceneActivity(const SceneInfoDataPtr&, SceneMoveDirection) {}
void ActivityManager::RecordAddToSceneActivity(const Objects&, const std::string&) {}
void ActivityManager::RecordImageActivity(SceneObject&, const std::string&) {}
void ActivityManager::RecordDuplicateToSceneActivity(const Objects&, const std::string&, const std::string&) {
}

}  // namespace Mokura::Editor
