/*
 * Offers machines in a dropdown and switches them from rows on the screen. SwitchManager keeps its
 * list of objects parallel to the dropdown's options, and AddSwitch copies the row template and
 * gives the copy's ToggleSwitch a machine. The row's ToggleSwitchUI passes clicks on to that
 * ToggleSwitch and shows its state.
 */
#include "interactions/machines/SwitchManager.h"

#include <strings.h>

#include <algorithm>
#include <cctype>
#include <cstring>

#include "core/project/NameUtility.h"
#include "engine/scene/App.h"
#include "interactions/library_objects/LiveReferences.h"

namespace Mokura::Interactions {

// --- The row

void ToggleSwitchUI::OnFirstFrame() {
  SwitchButton->Clicked.Subscribe(*this, [this] { OnButtonClick(); });
  ForEachLiving(toggleSwitch->Mechanicals, [this](const BaseMechanical& machine) {
    // One machine with such a name is enough to change both texts of the row, whatever the case of
    // its letters.
    if (strcasestr(machine.Owner().Name().c_str(), "explosive")) turnOffText = turnOnText = "Detonate";
  });
  // Taken here so that the first update doesn't mistake the starting state for a change.
  wasMachineOn_ = IsMachineOn();
  ShowState();
}

void ToggleSwitchUI::ShowState() {
  SwitchText->text = toggleSwitch->IsFunctioning ? turnOffText : turnOnText;
}

bool ToggleSwitchUI::IsMachineOn() const {
  const BaseMechanical* machine = LivingAt(toggleSwitch->Mechanicals, 0);
  return machine && machine->IsFunctioning;
}

void ToggleSwitchUI::OnUpdate() {
  bool isOn = IsMachineOn();
  // Only a row with exactly one machine follows it. With another number the || stops before the
  // exchange, so wasMachineOn_ keeps its value.
  if (toggleSwitch->Mechanicals.size() != 1 || std::exchange(wasMachineOn_, isOn) == isOn) return;
  toggleSwitch->IsFunctioning = isOn;
  ShowState();
}

void ToggleSwitchUI::OnButtonClick() {
  toggleSwitch->OnToggleSwitch();
  ShowState();
}

// --- The list

SceneObject* SwitchManager::NamedObject(const BaseMechanical& mechanical) {
  SceneObject& object = mechanical.Owner();
  // A component on a part without "mechanical" in its name is known by the parent's name; the
  // result is null when there is no parent.
  return object.Name().find("mechanical") != std::string::npos ? &object : object.Parent();
}

std::string SwitchManager::ShortName(const BaseMechanical& mechanical) {
  SceneObject* object = NamedObject(mechanical);
  std::string name = object ? NameUtility::ExtractNameId(object->Name()) : "";
  // Without an underscore, find gives npos and the whole name stays: "flap_a" and "flap" both end
  // as "Flap".
  name = name.substr(0, name.find('_'));
  if (!name.empty()) name[0] = char(std::toupper(name[0]));
  return name;
}

void SwitchManager::AddMechanicalOption(BaseMechanical* mechanical) {
  std::string name = mechanical ? ShortName(*mechanical) : "";
  if (name.empty()) return;
  Mechanicals.emplace_back(NamedObject(*mechanical));
  MechanicalSelection->AddOptions({name});
}

void SwitchManager::RemoveMechanicalOption(BaseMechanical* mechanical) {
  SceneObject* object = mechanical ? NamedObject(*mechanical) : nullptr;
  auto known = std::find_if(Mechanicals.begin(), Mechanicals.end(), [&](const Ref<SceneObject>& entry) {
    // Compares names, not objects, so the first entry with that name is the one removed.
    return object && entry && entry->Name() == object->Name();
  });
  if (known == Mechanicals.end()) return;
  // The option has the same index as the entry. It goes first, because erasing from Mechanicals
  // makes the iterator invalid.
  MechanicalSelection->options.erase(MechanicalSelection->options.begin() + (known - Mechanicals.begin()));
  MechanicalSelection->RefreshShownValue();
  Mechanicals.erase(known);
}

void SwitchManager::AddSwitch(BaseMechanical* mechanical) {
  std::string name = mechanical ? ShortName(*mechanical) : "";
  if (name.empty()) return;
  SceneObject& row = Instantiate(*Template, SwitchUIContainer.Get());
  // Shows the row even when the template it was copied from is hidden.
  row.SetActive(true);
  auto& toggle = *row.GetComponent<ToggleSwitch>();
  // The machine has to be there before the row's first frame, when ToggleSwitchUI reads its name
  // and state.
  toggle.AddMechanical(mechanical);
  row.GetComponent<ToggleSwitchUI>()->SwitchName->text = name;
  Switches.emplace_back(toggle);
  SwitchUIContainer->SetActive(true);
}

void SwitchManager::RemoveAll() {
  ForEachLiving(Switches, [](ToggleSwitch& toggle) { Destroy(toggle.Owner()); });
  Switches.clear();
}

void SwitchManager::DescribeOperations(OperationTable& table) {
  using Self = SwitchManager;
  table.Add("AddMechanicalOption", &Self::AddMechanicalOption);
  table.Add("RemoveMechanicalOption", &Self::RemoveMechanicalOption);
  table.Add("AddSwitch", &Self::AddSwitch);
  table.Add("RemoveAll", &Self::RemoveAll);
}

}  // namespace Mokura::Interactions
