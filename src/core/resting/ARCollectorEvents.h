#pragma once

namespace Engine {
class SceneObject;
}

// The AR collector mini-game.
namespace Mokura {

struct RemoveEnemy {
  Engine::SceneObject* enemy;
};

struct SetEnemy {
  Engine::SceneObject* enemy;
};

struct SetTotalEnemy {
  int totalEnemy;
};

}  // namespace Mokura
