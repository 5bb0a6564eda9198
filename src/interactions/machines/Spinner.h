#pragma once
#include "engine/physics/BodyJoint.h"
#include "engine/tween/Tween.h"
#include "interactions/machines/BaseMechanical.h"

namespace Mokura::Interactions {

// Turns on the block below it, and takes along what stands on it and beside it.
class Spinner final : public BaseMechanical {
 public:
  enum class SpinnerType { Spinner, Wheelbase };

  Vec3 RotateDirection{0};  // degrees for each physics step, at full speed
  Vec3 currentRotation{0};
  SpinnerType Type = SpinnerType::Spinner;  // not used
  Ref<SceneObject> ConnectedObject;         // above it
  Ref<HingeBodyJoint> HingeJoint;
  Ref<FixedBodyJoint> FixedJoint, FixedRight, FixedLeft, FixedForward, FixedBack;
  Ref<RigidBody> rb;

  void Initialize() override;
  void StartFunction() override;
  void StopFunction() override;
  void OnToggleSwitch() override;  // comes to rest within a second; the joints stay
  void SetJoint();
  void RemoveJoint();

  void OnPhysicsStep() override;
  static void DescribeOperations(OperationTable& table);

 private:
  Tween ChangeSpeed(Vec3 to);

  PerLife<Tween> speedChange_;
};

}  // namespace Mokura::Interactions
