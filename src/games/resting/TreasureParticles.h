#pragma once
#include "core/Engine.h"
#include "engine/scene/App.h"

namespace Mokura::Games {

namespace TreasureHuntEvent {

struct SpawnParticle {
  Engine::SceneObject* obj;
  bool enemy;
};
struct SendScore {
  int score;
};
struct SetEnemySpeed {
  float speed;
};

}  // namespace TreasureHuntEvent

// For a treasure hunt: shows particles where a treasure was found.
class TreasureParticles final : public Component {
 public:
  Ref<SceneObject> particleTreasure;
  Ref<SceneObject> parentObjects;  // gets the copies

  void OnFirstFrame() override;

 private:
  void OnSpawnParticleTrigger(const TreasureHuntEvent::SpawnParticle& event);
};

// Ends its object after a while.
class ParticleScript final : public Component {
 public:
  float time = 1;  // seconds
  void OnFirstFrame() override {
    After(time, [this] { Destroy(Owner()); });
  }
};

}  // namespace Mokura::Games
