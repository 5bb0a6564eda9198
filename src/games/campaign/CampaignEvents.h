#pragma once
#include "engine/scene/SceneObject.h"

// How the pieces of the campaigns' games and those who run them talk.
namespace Mokura::Games {

namespace TreasureHuntEvent {

struct SetPlay {
  bool canPlay;
};
struct AddScore {
  int point;
};
struct Shuffle {  // a piece goes: another one of its kind is due
  bool enemy;
};

}  // namespace TreasureHuntEvent

namespace ARCollector {

struct SetEnemy {
  Engine::SceneObject* enemy;
};
struct RemoveEnemy {
  Engine::SceneObject* enemy;
};
struct SetTotalEnemy {
  int totalEnemy;
};

}  // namespace ARCollector

}  // namespace Mokura::Games
