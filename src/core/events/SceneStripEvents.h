#pragma once
#include <string>
#include <utility>

namespace Mokura {

// The renaming of a project scene.
namespace SceneEditEvents {

struct EditSceneAliasEvent {
  std::string SceneFileId;
  std::string SceneAlias, FormerAlias;
};

}  // namespace SceneEditEvents

}  // namespace Mokura
