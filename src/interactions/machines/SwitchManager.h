#pragma once
#include <string>
#include <vector>

#include "engine/ui/Button.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Label.h"
#include "interactions/machines/ToggleSwitch.h"

namespace Mokura::Interactions {

// A row on the screen that switches a machine: its name and a button.
class ToggleSwitchUI final : public Component {
 public:
  Wired<ToggleSwitch> toggleSwitch{"toggleSwitch"};
  Wired<Label> SwitchName{"SwitchName"};
  Wired<Button> SwitchButton{"SwitchButton"};
  Wired<Label> SwitchText{"SwitchText"};
  std::string turnOffText = "Turn Off", turnOnText = "Turn On";

  void OnButtonClick();
  void OnFirstFrame() override;
  void OnUpdate() override;  // follows a machine that others switch, too

 private:
  void ShowState();
  bool IsMachineOn() const;

  bool wasMachineOn_ = false;
};

// The machines that can be chosen, and the rows of those that were.
class SwitchManager final : public Component {
 public:
  std::vector<Ref<ToggleSwitch>> Switches;
  std::vector<Ref<SceneObject>> Mechanicals;  // the objects that have the names; in the order of the options
  Wired<Dropdown> MechanicalSelection{"MechanicalSelection"};
  Wired<SceneObject> SwitchUIContainer{"SwitchUIContainer"};
  Wired<SceneObject> Template{"Template"};  // of a row

  // Machines without a short name are left out.
  void AddMechanicalOption(BaseMechanical* mechanical);
  void RemoveMechanicalOption(BaseMechanical* mechanical);
  void AddSwitch(BaseMechanical* mechanical);
  void RemoveAll();  // the rows

  static void DescribeOperations(OperationTable& table);

  // "13_mechanical_01_flap": "Flap"; "" for a name of fewer than four parts.
  static std::string ShortName(const BaseMechanical& mechanical);

 private:
  static SceneObject* NamedObject(const BaseMechanical& mechanical);
};

}  // namespace Mokura::Interactions
