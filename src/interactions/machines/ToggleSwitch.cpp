/*
 * Passes start, stop and toggle on to a list of other machines, skipping those that no longer
 * live, and keeps its own IsFunctioning beside theirs. A visitor's touch reads that state to
 * choose between start and stop. Other code can set SwitchOn or SwitchOff instead, which the next
 * update turns into the same calls.
 */
#include "interactions/machines/ToggleSwitch.h"

#include "interactions/library_objects/LiveReferences.h"
#include "interactions/machines/BuildingBlocks.h"

namespace Mokura::Interactions {

void ToggleSwitch::AddMechanical(BaseMechanical* mechanical) {
  if (!mechanical || mechanical == this) return;
  Mechanicals.emplace_back(*mechanical);
  // The machine added last decides the switch's state: if it functions, the next touch stops them
  // all.
  IsFunctioning = mechanical->AutoFunctioning || mechanical->IsFunctioning;
}

void ToggleSwitch::RemoveMechanical(BaseMechanical* mechanical) {
  std::erase_if(Mechanicals, [&](auto& known) { return known == mechanical; });
}

void ToggleSwitch::StartFunction() {
  BaseMechanical::StartFunction();
  ForEachLiving(Mechanicals, [](BaseMechanical& machine) { machine.StartFunction(); });
}

void ToggleSwitch::StopFunction() {
  IsFunctioning = false;
  ForEachLiving(Mechanicals, [](BaseMechanical& machine) { machine.StopFunction(); });
}

void ToggleSwitch::OnToggleSwitch() {
  ForEachLiving(Mechanicals, [](BaseMechanical& machine) { machine.OnToggleSwitch(); });
  IsFunctioning = !IsFunctioning;
}

void ToggleSwitch::OnTriggerEnter(Collider& other) {
  if (IsVisitor(Owner(), other)) Switch();
}

void ToggleSwitch::OnUpdate() {
  // The exchange clears a flag as it is read, so one request acts once. With both set, the stop
  // comes last and wins.
  if (std::exchange(SwitchOn, false)) StartFunction();
  if (std::exchange(SwitchOff, false)) StopFunction();
}

void ToggleSwitch::DescribeOperations(OperationTable& table) {
  BaseMechanical::DescribeOperations(table);
  table.Add("AddMechanical", &ToggleSwitch::AddMechanical);
  table.Add("RemoveMechanical", &ToggleSwitch::RemoveMechanical);
}

}  // namespace Mokura::Interactions
