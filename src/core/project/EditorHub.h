#pragma once
#include <string>
#include <vector>

#include "core/project/SceneInfoData.h"
#include "engine/scene/SceneObject.h"

namespace Mokura {

enum class DuplicateDirection { Left, Right };
enum class SceneMoveDirection { Left, Right };

// The undo history, as far as the project model and the placed objects fill it.
class ISceneActivityRecorder {
 public:
  using SceneInfoPtr = std::shared_ptr<PmokLoader::SceneInfo>;

  virtual ~ISceneActivityRecorder() = default;
  virtual void RecordAddSceneActivity(int sceneIndex, const SceneInfoPtr& sceneInfo) = 0;
  virtual void RecordDeleteSceneActivity(int sceneIndex, const SceneInfoDataPtr& scene) = 0;
  virtual void RecordDuplicateSceneActivity(const std::string& sourceFileId, DuplicateDirection direction,
                                            const SceneInfoDataPtr& copy) = 0;
  virtual void RecordMoveSceneActivity(const SceneInfoDataPtr& scene, SceneMoveDirection direction) = 0;
  virtual void RecordAddToSceneActivity(const std::vector<SceneObject*>& objects,
                                        const std::string& sceneFileId) = 0;
  virtual void RecordImageActivity(SceneObject& image,
                                   const std::string& sceneFileId) = 0;  // before it changes
  virtual void RecordDuplicateToSceneActivity(const std::vector<SceneObject*>& objects,
                                              const std::string& targetSceneFileId,
                                              const std::string& sourceSceneFileId) = 0;  // before
};

// The editor, as far as the project model and the loaders need it: a component, absent where nothing is
// edited.
class IEditorHub {
 public:
  virtual ~IEditorHub() = default;
  virtual void DeselectAllObject() = 0;
  virtual std::string NextIdCreation() = 0;  // "_id001" and up: makes names of created objects unique
  virtual ISceneActivityRecorder& SceneActivities() = 0;
  virtual SceneObject* AnchorObject() const { return nullptr; }       // the first of the selected objects
  virtual std::vector<SceneObject*> Selection() const { return {}; }  // all of them
  virtual bool IsSelected(const SceneObject&) const { return false; }
  virtual bool IsEditing() const { return false; }  // not while the project plays
};

}  // namespace Mokura
