#pragma once
#include "engine/data/Record.h"
#include "engine/physics/BodyJoint.h"
#include "interactions/machines/BaseMechanical.h"

namespace Mokura::Interactions {

// A plate that turns between the blocks above and below it, and holds on to those beside it.
class FlatJoint final : public BaseMechanical {
 public:
  enum class JointAngle { _180, _360 };

  Ref<HingeBodyJoint> HingeJointTop, HingeJointBot;
  Ref<FixedBodyJoint> FixedRight, FixedLeft, FixedForward, FixedBack;
  JointAngle Angle = JointAngle::_180;  // how far it turns in all
  RECORD_FIELDS_AFTER(BaseMechanical, Angle)

  void StartFunction() override;
  void StopFunction() override;
  void SetJoints();
  void SetAngle();
  void RemoveJoints();

  static void DescribeOperations(OperationTable& table);
};

}  // namespace Mokura::Interactions
