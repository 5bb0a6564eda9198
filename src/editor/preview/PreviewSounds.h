#pragma once
#include "core/Engine.h"
#include "core/events/BuildModeEvents.h"
#include "core/events/ProjectSceneEvents.h"
#include "core/project/SceneProjectDataManager.h"

namespace Mokura::Editor {

// The project's music and sounds, which the editor plays only in the preview. All sounds end with it, also
// those of scripts.
class PreviewSounds final : public Component {
 public:
  void Constructor(SceneProjectDataManager& dataManager) { dataManager_ = dataManager; }

  void OnFirstFrame() override;

 private:
  void OnPlayMode(const BuildModeEvents::PlayModeEvent& event);
  void OnSceneSet(const CurrentSceneSetEvent& event);
  void PlayScene();

  Ref<SceneProjectDataManager> dataManager_;
  bool isPlaying_ = false;
};

}  // namespace Mokura::Editor
