/*
 * Holds what machines have in common: starting, the sound, and the operations that calls can name.
 */
#include "interactions/machines/BaseMechanical.h"

#include "core/events/EventManager.h"
#include "engine/physics/RigidBody.h"
#include "interactions/sounds/SoundManager.h"

namespace Mokura::Interactions {

// Before this has run, the end of the physics doesn't stop the machine.
void BaseMechanical::Initialize() { Listen(*this, &BaseMechanical::OnPhysicsInactive); }

void BaseMechanical::StartFunction() {
  IsFunctioning = true;
  if (auto* body = GetComponent<RigidBody>()) body->isKinematic = IsKinematic;
}

void BaseMechanical::Sound() const {
  if (SoundManager::Instance) SoundManager::Instance->PlaySFX(sound);
}

// Only announces the tap; the state changes when a listener acts on it.
void BaseMechanical::Press() { Raise(MachinePressedEvent{this}); }

void BaseMechanical::DescribeOperations(OperationTable& table) {
  // These methods are virtual, so a call by name reaches the override of the actual machine.
  table.Add("Initialize", &BaseMechanical::Initialize);
  table.Add("StartFunction", &BaseMechanical::StartFunction);
  table.Add("StopFunction", &BaseMechanical::StopFunction);
  table.Add("OnToggleSwitch", &BaseMechanical::OnToggleSwitch);
  table.Add("Press", &BaseMechanical::Press);
}

}  // namespace Mokura::Interactions
