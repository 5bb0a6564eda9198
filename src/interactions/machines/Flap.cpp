#include "interactions/machines/Flap.h"

#include "interactions/machines/BuildingBlocks.h"

namespace Mokura::Interactions {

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
  float from = Angle();
  TargetRotation = from < Rotation ? from - Rotation : from + Rotation;
  auto turn = [self = Ref(*this)](float angle) {
    if (self && self->FlapObject) self->FlapObject->SetLocalEulerAngles({angle, -90, 90});
  };
  *swing_ =
      Tween::Between(*this, from, TargetRotation, Duration, turn).SetEase(Ease::Linear).OnComplete([this] {
        Restart();
      });
}

void Flap::StopFunction() {
  IsFunctioning = false;
  swing_->Kill();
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
