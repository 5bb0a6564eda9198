#pragma once
#include <vector>

#include "engine/data/Record.h"
#include "engine/physics/ContactListener.h"
#include "engine/physics/RigidBody.h"
#include "interactions/machines/BaseMechanical.h"

namespace Mokura::Interactions {

// Pushes everything around it away and is gone: when it is switched, or hit hard while it runs.
class Explosive final : public BaseMechanical, public ContactListener {
 public:
  float Radius = 5;
  float Power = 10;
  bool IsExploded = false;
  float ImpactVelocity = 2;  // metres per second; what hits it faster sets it off
  float ExplosionLift = 1;
  RECORD_FIELDS_AFTER(BaseMechanical, Radius, Power, ImpactVelocity, ExplosionLift)
  Ref<RigidBody> rb;
  std::vector<Ref<SceneObject>> pieces;  // parts of its model whose copies fly apart

  void StartFunction() override;
  void StopFunction() override;  // what exploded is there again
  void OnToggleSwitch() override;
  void Explode();

  void OnCollisionEnter(const Contact& contact) override;
  static void DescribeOperations(OperationTable& table);

 private:
  void ThrowPieces();

  PerLife<std::vector<Ref<SceneObject>>> flying_;
};

}  // namespace Mokura::Interactions
