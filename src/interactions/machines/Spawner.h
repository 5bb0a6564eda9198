#pragma once
#include <vector>

#include "engine/data/Record.h"
#include "engine/physics/ContactListener.h"
#include "engine/scene/App.h"
#include "interactions/machines/BaseMechanical.h"

namespace Mokura::Interactions {

// Throws out one thing after the other.
class Spawner final : public BaseMechanical {
 public:
  enum class SpawnerType { Spawner, Destroyer };  // not used

  Ref<SceneObject> objectSpawn;  // is copied
  float time = 2, counter = 0;   // seconds from one to the next, and since the last one
  float objectSpawnLifeTime = 5;
  float power = 100;
  RECORD_FIELDS_AFTER(BaseMechanical, time, objectSpawnLifeTime, power)

  void StopFunction() override;  // and they are gone
  void RemoveSpawn();

  void OnFirstFrame() override;
  void OnPhysicsStep() override;
  static void DescribeOperations(OperationTable& table);

 private:
  void Spawn();

  PerLife<std::vector<Ref<SceneObject>>> spawned_;
};

// Ends its object after a while.
class ObjectSpawnDestroyer final : public Component {
 public:
  float lifeTime = 0;  // seconds

  void DestroyThis() { Destroy(Owner()); }

  void OnFirstFrame() override {
    After(lifeTime, [this] { DestroyThis(); });
  }
  static void DescribeOperations(OperationTable& table) {
    table.Add("DestroyThis", &ObjectSpawnDestroyer::DestroyThis);
  }
};

// Takes away what spawners throw at it.
class DestroyerMechanical final : public BaseMechanical, public ContactListener {
 public:
  void OnCollisionEnter(const Contact& contact) override;
  static void DescribeOperations(OperationTable& table) { BaseMechanical::DescribeOperations(table); }
};

}  // namespace Mokura::Interactions
