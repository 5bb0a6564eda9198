/*
 * Answers a spawn event that has an object and isn't for an enemy with a copy of particleTreasure
 * at that object's place, under parentObjects, listening from the first frame on.
 */
#include "games/resting/TreasureParticles.h"

#include "core/events/EventManager.h"

namespace Mokura::Games {

void TreasureParticles::OnFirstFrame() { Listen(*this, &TreasureParticles::OnSpawnParticleTrigger); }

void TreasureParticles::OnSpawnParticleTrigger(const TreasureHuntEvent::SpawnParticle& event) {
  if (event.enemy || !event.obj || !particleTreasure || !parentObjects) return;
  SceneObject& particle = Instantiate(*particleTreasure, &*parentObjects);
  particle.SetPosition(event.obj->Position());
  particle.SetRotation(Identity);
  particle.SetActive(true);
}

}  // namespace Mokura::Games
