#pragma once
#include <vector>

#include "engine/physics/ContactListener.h"
#include "interactions/machines/BaseMechanical.h"

namespace Mokura::Interactions {

// Switches machines, itself one: a button among the blocks that is touched, or a row on the screen.
class ToggleSwitch final : public BaseMechanical, public ContactListener {
 public:
  std::vector<Ref<BaseMechanical>> Mechanicals;
  bool SwitchOn = false, SwitchOff = false;  // do so in the next frame

  void AddMechanical(BaseMechanical* mechanical);
  void RemoveMechanical(BaseMechanical* mechanical);

  void Initialize() override {}
  void StartFunction() override;
  void StopFunction() override;
  void OnToggleSwitch() override;  // each machine by its own state

  void OnTriggerEnter(Collider& other) override;
  void OnUpdate() override;
  static void DescribeOperations(OperationTable& table);

 private:
  void Switch() { IsFunctioning ? StopFunction() : StartFunction(); }
};

}  // namespace Mokura::Interactions
