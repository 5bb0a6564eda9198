#pragma once
#include "engine/data/Record.h"
#include "interactions/machines/BaseMechanical.h"

namespace Mokura::Interactions {

// Pulls everything that can move, as long as it isn't very near.
class Magnet final : public BaseMechanical {
 public:
  enum class MagnetDirection { North, South };

  float magnetForce = 15;
  bool isAttracted = true;
  float innerRadius = 2, outerRadius = 15;
  MagnetDirection Direction = MagnetDirection::North;  // not used
  RECORD_FIELDS_AFTER(BaseMechanical, magnetForce, isAttracted, innerRadius, outerRadius)

  void StartFunction() override;
  void OnUpdate() override;
  static void DescribeOperations(OperationTable& table) { BaseMechanical::DescribeOperations(table); }
};

}  // namespace Mokura::Interactions
