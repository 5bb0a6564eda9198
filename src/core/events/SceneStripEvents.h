#pragma once
#include <string>
#include <utility>

#include "core/events/Event.h"

namespace Engine {
class SceneObject;
}

// The renaming of a project scene.
namespace SceneEditEvents {

struct EditSceneAliasEvent : Qvx::Events::Event {
  std::string SceneFileId;
  std::string SceneAlias;

  EditSceneAliasEvent(std::string SceneFileId, std::string SceneAlias)
      : SceneFileId(std::move(SceneFileId)), SceneAlias(std::move(SceneAlias)) {}
};

}  // namespace SceneEditEvents

// The display of scene links in the editor.
namespace SceneButtonEvents {

struct StartShowLinkedScenes : Qvx::Events::Event {
  Engine::SceneObject* Instance;

  explicit StartShowLinkedScenes(Engine::SceneObject* Instance) : Instance(Instance) {}
};

struct StopShowLinkedScenes : Qvx::Events::Event {};

}  // namespace SceneButtonEvents
