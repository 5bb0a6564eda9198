#pragma once
#include <memory>
#include <string>
#include <utility>

#include "engine/math/Color.h"

namespace Engine {
class Texture;
}

// Changes of a project's current scene and requests for them. An empty project id means the current project.
namespace Mokura {

struct SceneInfoData;
using SceneInfoDataPtr = std::shared_ptr<SceneInfoData>;

struct CurrentSceneSetEvent {
  std::string ProjectId;
  SceneInfoDataPtr SceneInfoData;
  SceneInfoDataPtr PreviousSceneInfoData;
  bool IsImmediate;  // apply without transitions
  bool ForceSet;     // the scene is applied again although it may be current
};

struct CaptureSceneThumbnailEvent {
  std::string SceneFileId;
  std::shared_ptr<Engine::Texture> Texture;
};

struct TriggerNextScene {
  std::string ProjectId;
};

struct TriggerPrevScene {
  std::string ProjectId;
};

struct TriggerChangeScene {
  std::string SceneAlias;
  std::string ProjectId;
};

struct TriggerChangeSceneIndex {
  int SceneIndex;
  std::string ProjectId;
};

}  // namespace Mokura
