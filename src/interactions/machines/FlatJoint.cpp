/*
 * Ties a plate to its neighbours while it runs, with hinges above and below and fixed joints on
 * the four sides. StartFunction lets go of the existing joints, SetJoints makes the new ones, and
 * SetAngle gives the hinges their limits. StopFunction takes them all away again. A side without a
 * neighbour leaves its reference null, which SetAngle and RemoveJoints accept.
 */
#include "interactions/machines/FlatJoint.h"

#include "interactions/machines/BuildingBlocks.h"

namespace Mokura::Interactions {

void FlatJoint::StartFunction() {
  // A second start would overwrite the references, and the first joints could no longer be removed
  // through them.
  if (IsFunctioning) return;
  BaseMechanical::StartFunction();
  // Goes before SetJoints, since it ends joints between the plate and its surroundings, and the
  // new ones are just that.
  LetGo(Owner());
  SetJoints();
}

void FlatJoint::StopFunction() {
  IsFunctioning = false;
  RemoveJoints();
}

void FlatJoint::SetJoints() {
  SceneObject& plate = Owner();
  Vec3 up = plate.UpDirection(), forward = plate.ForwardDirection(), right = plate.RightDirection();
  HingeJointTop = JoinNeighbour<HingeBodyJoint>(plate, up);
  HingeJointBot = JoinNeighbour<HingeBodyJoint>(plate, -up);
  FixedForward = JoinNeighbour<FixedBodyJoint>(plate, forward);
  FixedBack = JoinNeighbour<FixedBodyJoint>(plate, -forward);
  FixedRight = JoinNeighbour<FixedBodyJoint>(plate, right);
  FixedLeft = JoinNeighbour<FixedBodyJoint>(plate, -right);
  SetAngle();
}

// Joints take their limits when they begin.
void FlatJoint::SetAngle() {
  for (const Ref<HingeBodyJoint>& hinge : {HingeJointTop, HingeJointBot}) {
    if (!hinge) continue;
    hinge->SetEnabled(false);
    // _180 allows 90 degrees to either side of the start. For _360 the limits are off, so the
    // zeros below have no effect.
    hinge->useLimits = Angle == JointAngle::_180;
    hinge->minimumAngle = hinge->useLimits ? -90 : 0;
    hinge->maximumAngle = hinge->useLimits ? 90 : 0;
    hinge->SetEnabled(true);
  }
}

void FlatJoint::RemoveJoints() {
  RemoveJoint(HingeJointTop);
  RemoveJoint(HingeJointBot);
  for (Ref<FixedBodyJoint>* joint : {&FixedRight, &FixedLeft, &FixedForward, &FixedBack}) RemoveJoint(*joint);
}

void FlatJoint::DescribeOperations(OperationTable& table) {
  BaseMechanical::DescribeOperations(table);
  table.Add("SetJoints", &FlatJoint::SetJoints);
  table.Add("SetAngle", &FlatJoint::SetAngle);
  table.Add("RemoveJoints", &FlatJoint::RemoveJoints);
}

}  // namespace Mokura::Interactions
