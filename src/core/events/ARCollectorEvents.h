/*
 * Messages of the mini-game, each with one value that its explicit constructor demands; the enemy
 * pointers are bare, so an event does not keep its object alive.
 */
#pragma once
#include "core/events/Event.h"

namespace Engine {
class SceneObject;
}

// The AR collector mini-game.
namespace ARCollector {

struct RemoveEnemy : Qvx::Events::Event {
  Engine::SceneObject* enemy;

  explicit RemoveEnemy(Engine::SceneObject* enemy) : enemy(enemy) {}
};

struct SetEnemy : Qvx::Events::Event {
  Engine::SceneObject* enemy;

  explicit SetEnemy(Engine::SceneObject* enemy) : enemy(enemy) {}
};

struct SetTotalEnemy : Qvx::Events::Event {
  int totalEnemy;

  explicit SetTotalEnemy(int totalEnemy) : totalEnemy(totalEnemy) {}
};

}  // namespace ARCollector
