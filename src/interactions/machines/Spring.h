#pragma once
#include "engine/animation/Animator.h"
#include "engine/data/Record.h"
#include "engine/physics/ContactListener.h"
#include "interactions/machines/BaseMechanical.h"

namespace Mokura::Interactions {

// Throws back what falls on it, always.
class Spring final : public BaseMechanical, public ContactListener {
 public:
  float Force = 2;  // of the speed with which it came
  Ref<Animator> animator;
  RECORD_FIELDS_AFTER(BaseMechanical, Force)

  void Initialize() override;
  void OnTriggerEnter(Collider& other) override;
  static void DescribeOperations(OperationTable& table) { BaseMechanical::DescribeOperations(table); }
};

}  // namespace Mokura::Interactions
