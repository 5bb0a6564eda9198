#pragma once
#include <string>
#include <utility>

namespace Engine {
class SceneObject;
}

namespace Mokura {

// The renaming of a project scene.
namespace SceneEditEvents {

struct EditSceneAliasEvent {
  std::string SceneFileId;
  std::string SceneAlias;
};

}  // namespace SceneEditEvents

// The display of scene links in the editor.
namespace SceneButtonEvents {

struct StartShowLinkedScenes {
  Engine::SceneObject* Instance;
};

struct StopShowLinkedScenes {};

}  // namespace SceneButtonEvents

}  // namespace Mokura
