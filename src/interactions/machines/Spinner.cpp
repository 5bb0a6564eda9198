/*
 * Turns its object by a fixed amount in each physics step, joined to its neighbours so that they
 * go along. StartFunction lets go of the old joints, makes new ones and has ChangeSpeed raise the
 * speed within a second. A switch lowers it to zero in the same way and leaves the joints, while
 * StopFunction halts at once and removes them.
 */
#include "interactions/machines/Spinner.h"

#include "interactions/machines/BuildingBlocks.h"

namespace Mokura::Interactions {

void Spinner::Initialize() {
  BaseMechanical::Initialize();
  Owner().SetTag("joint");
  currentRotation = Zero;
}

void Spinner::StartFunction() {
  // A start while it still turns speeds up from the present speed instead of jerking to a halt
  // first.
  if (!IsFunctioning) currentRotation = Zero;
  BaseMechanical::StartFunction();
  rb = GetComponent<RigidBody>();
  LetGo(Owner());
  SetJoint();
  ChangeSpeed(RotateDirection);
}

Tween Spinner::ChangeSpeed(Vec3 to) {
  // Two tweens at once would both write currentRotation.
  speedChange_->Kill();
  auto set = [this](Vec3 speed) { currentRotation = speed; };
  *speedChange_ = Tween::Between(*this, currentRotation, to, 1, set).SetEase(Ease::InQuad);
  return *speedChange_;
}

void Spinner::SetJoint() {
  // A repeated call would otherwise overwrite the references to joints that still exist.
  RemoveJoint();
  SceneObject& wheel = Owner();
  Vec3 up = wheel.UpDirection(), forward = wheel.ForwardDirection(), right = wheel.RightDirection();
  constexpr float strength = 500;
  if (Collider* above = FindNeighbour(wheel, up)) ConnectedObject = FindBlock(*above);
  FixedJoint = JoinNeighbour<FixedBodyJoint>(wheel, up, strength);
  Collider* below = FindNeighbour(wheel, -up);
  // JoinNeighbour adds nothing without a neighbour, but this hinge is made in any case; with no
  // block below, its connectedBody isn't set.
  HingeJoint = wheel.AddComponent<HingeBodyJoint>([&](HingeBodyJoint& hinge) {
    hinge.breakForce = hinge.breakTorque = strength;
    if (below) hinge.connectedBody = below->AttachedBody();
  });
  FixedForward = JoinNeighbour<FixedBodyJoint>(wheel, forward);
  FixedBack = JoinNeighbour<FixedBodyJoint>(wheel, -forward);
  FixedRight = JoinNeighbour<FixedBodyJoint>(wheel, right);
  FixedLeft = JoinNeighbour<FixedBodyJoint>(wheel, -right);
}

void Spinner::RemoveJoint() {
  // Needs the namespace, because the method of the same name hides the free function.
  Interactions::RemoveJoint(HingeJoint);
  for (Ref<FixedBodyJoint>* joint : {&FixedJoint, &FixedRight, &FixedLeft, &FixedForward, &FixedBack}) {
    Interactions::RemoveJoint(*joint);
  }
  ConnectedObject = nullptr;
}

void Spinner::StopFunction() {
  IsFunctioning = false;
  speedChange_->Kill();
  currentRotation = Zero;
  RemoveJoint();
}

void Spinner::OnToggleSwitch() {
  if (!IsFunctioning) return StartFunction();
  // IsFunctioning stays true until the speed is zero, as OnPhysicsStep turns the wheel only while
  // it is set.
  ChangeSpeed(Zero).OnComplete([this] { IsFunctioning = false; });
}

void Spinner::OnPhysicsStep() {
  // At 3 degrees a step and 50 steps a second, this makes 150 degrees a second.
  if (IsFunctioning) Owner().Rotate(currentRotation);
}

void Spinner::DescribeOperations(OperationTable& table) {
  BaseMechanical::DescribeOperations(table);
  table.Add("SetJoint", &Spinner::SetJoint);
  table.Add("RemoveJoint", &Spinner::RemoveJoint);
}

}  // namespace Mokura::Interactions
