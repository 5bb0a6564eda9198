#pragma once
#include <memory>
#include <string>
#include <utility>

#include "core/events/Event.h"
#include "engine/math/Color.h"

namespace Engine {
class Texture;
}

// Changes of a project's current scene and requests for them. An empty project id means the current project.
namespace Mokura::SimpleBuildMode {

struct SceneInfoData;
using SceneInfoDataPtr = std::shared_ptr<SceneInfoData>;

struct CurrentSceneSetEvent : Qvx::Events::Event {
  std::string ProjectId;
  SceneInfoDataPtr SceneInfoData;
  SceneInfoDataPtr PreviousSceneInfoData;
  bool IsImmediate;  // apply without transitions
  bool ForceSet;     // the scene is applied again although it may be current

  CurrentSceneSetEvent(std::string projectId, SceneInfoDataPtr sceneInfoData, SceneInfoDataPtr previous,
                       bool isImmediate, bool forceSet)
      : ProjectId(std::move(projectId)),
        SceneInfoData(std::move(sceneInfoData)),
        PreviousSceneInfoData(std::move(previous)),
        IsImmediate(isImmediate),
        ForceSet(forceSet) {}
};

struct CaptureSceneThumbnailEvent : Qvx::Events::Event {
  std::string SceneFileId;
  std::shared_ptr<Engine::Texture> Texture;

  CaptureSceneThumbnailEvent(std::string sceneFileId, std::shared_ptr<Engine::Texture> texture)
      : SceneFileId(std::move(sceneFileId)), Texture(std::move(texture)) {}
};

struct EditSceneBackgroundColorEvent : Qvx::Events::Event {
  Engine::Color BackgroundColor;
  bool IsOverrided;

  EditSceneBackgroundColorEvent(Engine::Color backgroundColor, bool isOverrided)
      : BackgroundColor(backgroundColor), IsOverrided(isOverrided) {}
};

struct EditSkyDomeStateEvent : Qvx::Events::Event {
  bool IsVisible;

  explicit EditSkyDomeStateEvent(bool isVisible) : IsVisible(isVisible) {}
};

struct TriggerNextScene : Qvx::Events::Event {
  std::string ProjectId;

  explicit TriggerNextScene(std::string projectId) : ProjectId(std::move(projectId)) {}
};

struct TriggerPrevScene : Qvx::Events::Event {
  std::string ProjectId;

  explicit TriggerPrevScene(std::string projectId) : ProjectId(std::move(projectId)) {}
};

struct TriggerChangeScene : Qvx::Events::Event {
  std::string ProjectId;
  std::string SceneAlias;

  TriggerChangeScene(std::string sceneAlias, std::string projectId)
      : ProjectId(std::move(projectId)), SceneAlias(std::move(sceneAlias)) {}
};

struct TriggerChangeSceneIndex : Qvx::Events::Event {
  std::string ProjectId;
  int SceneIndex;

  TriggerChangeSceneIndex(int sceneIndex, std::string projectId)
      : ProjectId(std::move(projectId)), SceneIndex(sceneIndex) {}
};

struct TriggerStartScene : Qvx::Events::Event {};

}  // namespace Mokura::SimpleBuildMode
