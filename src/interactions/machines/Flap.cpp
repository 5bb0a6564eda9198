/*
 * Swings FlapObject about its x angle while the machine runs, and carries along the blocks joined
 * to the owner's children. StartFunction saves the rest pose, lets go of the surroundings, joins
 * the children to what is above them and calls Restart to set up the first way. OnPhysicsStep
 * moves along that way and calls Restart again at its end. StopFunction removes the joints and
 * bodies and puts the rest pose back.
 */
#include "interactions/machines/Flap.h"

#include "engine/scene/App.h"
#include "interactions/machines/BuildingBlocks.h"

namespace Mokura::Interactions {

// Without the step back to 0, a reading of 359.995 would count as the far end in Restart, and the
// flap would swing out to the wrong side.
float Flap::Angle() const {
  constexpr float grain = 0.01f;  // what was turned by 360 is back at 0
  float angle = FlapObject->LocalEulerAngles().x;
  return angle > 360 - grain ? 0 : angle;
}

void Flap::Initialize() {
  BaseMechanical::Initialize();
  if (FlapObject) TargetRotation = Angle() + Rotation;
  Flaps.clear();
  for (SceneObject* child : Owner().Children()) Flaps.emplace_back(*child);
}

void Flap::StartFunction() {
  if (!FlapObject || IsFunctioning) return;
  InitRotation = FlapObject->LocalEulerAngles();
  *hasStarted_ = true;
  BaseMechanical::StartFunction();
  LetGo(Owner());
  AddJointFlap();
  Restart();
}

// The parts are moved by the flap, and so move what they hold.
void Flap::AddJointFlap() {
  for (const Ref<SceneObject>& flap : Flaps) {
    if (!flap) continue;
    flap->GetOrAddComponent<RigidBody>().isKinematic = true;
    JoinNeighbour<FixedBodyJoint>(*flap, Up, 500);
  }
}

void Flap::RemoveJoints() {
  for (const Ref<SceneObject>& flap : Flaps) {
    if (!flap) continue;
    for (auto* joint : flap->GetComponents<FixedBodyJoint>()) Destroy(*joint);
    if (auto* body = flap->GetComponent<RigidBody>()) Destroy(*body);
  }
}

void Flap::Restart() {
  if (!FlapObject) return;
  if (!IsFunctioning) return FlapObject->SetLocalEulerAngles(InitRotation);
  from_ = Angle();
  way_ = 0;
  // With Rotation 60, a way from 0 goes to -60; when that reads back as 300, the next goes to 360,
  // which Angle gives as 0 again.
  TargetRotation = from_ < Rotation ? from_ - Rotation : from_ + Rotation;
}

// Not frame by frame: a late frame would hit what lies on the flap.
void Flap::OnPhysicsStep() {
  if (!IsFunctioning || !FlapObject) return;
  // A step of 0.02 s with Duration 1 adds 0.02, so a way takes about 50 steps. The lower bound
  // keeps a Duration of 0 from dividing by zero, and the cap makes the comparison with 1 below
  // exact.
  way_ = std::min(way_ + GetApp().Time().PhysicsStep() / std::max(Duration, 1e-3f), 1.0f);
  FlapObject->SetLocalEulerAngles({glm::mix(from_, TargetRotation, way_), -90, 90});
  if (way_ == 1) Restart();
}

void Flap::StopFunction() {
  IsFunctioning = false;
  // A stop without a start must not write InitRotation, which hasn't been taken from the flap
  // then.
  if (!std::exchange(*hasStarted_, false)) return;
  RemoveJoints();
  if (FlapObject) FlapObject->SetLocalEulerAngles(InitRotation);
}

void Flap::OnUpdate() {
  if (std::exchange(Test, false)) StartFunction();
}

void Flap::DescribeOperations(OperationTable& table) {
  BaseMechanical::DescribeOperations(table);
  table.Add("Restart", &Flap::Restart);
  table.Add("AddJointFlap", &Flap::AddJointFlap);
  table.Add("RemoveJoints", &Flap::RemoveJoints);
}

}  // namespace Mokura::Interactions
