/*
 * Stands in for the editor where code shared with it expects one, by doing nothing when asked to
 * deselect or to record. Only the ids are real, since new objects need distinct names here too.
 */
#pragma once
#include <cstdio>

#include "core/project/EditorHub.h"

namespace Mokura {

// Takes the editor's place in app scenes where nothing is edited: it selects nothing and remembers nothing.
class NoEditor final : public Component, public IEditorHub, public ISceneActivityRecorder {
 public:
  using Objects = std::vector<SceneObject*>;

  void DeselectAllObject() override {}
  // Counts up before printing: the first id is "_id001", the 1000th "_id1000", as the width is a
  // minimum. The longest int has ten digits, which with "_id" and the ending zero makes 14 of the
  // 16 chars.
  std::string NextIdCreation() override {
    char suffix[16];
    std::snprintf(suffix, sizeof suffix, "_id%03d", ++count_);
    return suffix;
  }
  ISceneActivityRecorder& SceneActivities() override { return *this; }

  void RecordAddSceneActivity(int, const SceneInfoPtr&) override {}
  void RecordDeleteSceneActivity(int, const SceneInfoDataPtr&) override {}
  void RecordDuplicateSceneActivity(const std::string&, DuplicateDirection,
                                    const SceneInfoDataPtr&) override {}
  void RecordMoveSceneActivity(const SceneInfoDataPtr&, SceneMoveDirection) override {}
  void RecordAddToSceneActivity(const Objects&, const std::string&) override {}
  void RecordImageActivity(SceneObject&, const std::string&) override {}
  void RecordDuplicateToSceneActivity(const Objects&, const std::string&, const std::string&) override {}

 private:
  // Belongs to the instance, so each new NoEditor begins at "_id001" again.
  int count_ = 0;
};

}  // namespace Mokura
