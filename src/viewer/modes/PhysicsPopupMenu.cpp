/*
 * Runs and stops the scene's machines and lets the user add a switch for each one offered. Play
 * and Stop just ask the editor; the buttons change when its answer comes back, through
 * OnMachinesRun or PhysicsInactiveEvent. While machines run, offered_ and the dropdown's options
 * are filled side by side, so an option's index finds its machine. The inactive event clears both
 * together with the switches.
 */
#include "viewer/modes/PhysicsPopupMenu.h"

#include "core/events/EventManager.h"
#include "interactions/library_objects/LiveReferences.h"
#include "ui/menus/MenuIds.h"
#include "ui/panels/FloatingControls.h"

namespace Mokura::Viewer {

using Interactions::BaseMechanical;
using Interactions::ForEachLiving;
using Interactions::SwitchManager;
using Interactions::ToggleSwitch;

void PhysicsPopupMenu::OnFirstFrame() {
  Listen(*this, &PhysicsPopupMenu::OnSceneSet);
  Listen(*this, &PhysicsPopupMenu::OnPhysicsInactive);
  if (editor_) editor_->OnMachinesRun.Subscribe(*this, [this](auto& machines) { Offer(machines); });
  closeButton->Clicked.Subscribe(*this, [this] { MenuBack(); });
  playButton->Clicked.Subscribe(*this, [this] { Play(); });
  stopButton->Clicked.Subscribe(*this, [this] { Stop(); });
  switches->MechanicalSelection->ValueChanged.Subscribe(*this, [this](int option) { AddChosen(option); });
  ShowState(false);
  // Covers a scene that was there before this menu began to listen; later ones go through
  // OnSceneSet.
  if (opener) opener->SetActive(HasMachines());
}

// --- Running

void PhysicsPopupMenu::Play() {
  // The buttons don't change here: Offer does that once the editor reports the machines, so a run
  // that doesn't start leaves Play visible.
  if (editor_) editor_->RunMachines();
}

void PhysicsPopupMenu::Stop() {
  if (editor_) editor_->PlayAnimation(false);
}

bool PhysicsPopupMenu::HasMachines() const { return editor_ && !editor_->FindMachines().empty(); }

// On the screen each can have its own switch.
void PhysicsPopupMenu::Offer(const Machines& machines) {
  ForEachLiving(machines, [&](BaseMechanical& machine) {
    // Switches themselves and machines without a short name are left out of both lists. Skipping
    // one in a single list would shift the indexes: after A, a switch and B, option 1 must be B in
    // both.
    if (dynamic_cast<ToggleSwitch*>(&machine) || SwitchManager::ShortName(machine).empty()) return;
    switches->AddMechanicalOption(&machine);
    offered_->emplace_back(machine);
  });
  InviteToChoose();
  // Runs even if nothing was offered: Stop replaces Play, and ShowState keeps the list hidden.
  ShowState(true);
}

// Once the list has shown that nothing is chosen.
void PhysicsPopupMenu::InviteToChoose() {
  // Set quietly, so that clearing the choice doesn't come back to AddChosen as a new one.
  switches->MechanicalSelection->SetValueQuietly(Dropdown::NothingChosen);
  After(0, [this] { switches->MechanicalSelection->caption->text = "Add a switch"; });
}

void PhysicsPopupMenu::AddChosen(int option) {
  BaseMechanical* machine = Interactions::LivingAt(*offered_, option);
  // A machine may be gone since it was offered; then no switch is added.
  if (!machine) return;
  bool isKnown = false;
  ForEachLiving(switches->Switches, [&](ToggleSwitch& row) {
    // A row counts as this machine's by its first entry, and a row without entries matches
    // nothing. Choosing a machine twice thus keeps one row.
    isKnown = isKnown || (!row.Mechanicals.empty() && row.Mechanicals[0] == machine);
  });
  if (!isKnown) switches->AddSwitch(machine);
  // Also after a duplicate, so the same option can be chosen again.
  InviteToChoose();
}

void PhysicsPopupMenu::ShowState(bool isPlaying) {
  playButton->Owner().SetActive(!isPlaying);
  stopButton->Owner().SetActive(isPlaying);
  machineList->SetActive(isPlaying && !offered_->empty());
}

void PhysicsPopupMenu::OnPhysicsInactive(const BuildModeEvents::PhysicsInactiveEvent&) {
  switches->RemoveAll();
  switches->Mechanicals.clear();
  switches->MechanicalSelection->ClearOptions();
  // Must be emptied along with the options, and before ShowState, which reads it.
  offered_->clear();
  ShowState(false);
}

// By then its objects are there, and those of the scene before have faded.
void PhysicsPopupMenu::OnSceneSet(const CurrentSceneSetEvent&) {
  After(0.4, [this] {
    if (opener) opener->SetActive(HasMachines());
  });
}

// --- Its look

namespace {

SceneObject& AddSwitchRow(SceneObject& parent) {
  HorizontalLayout& row = AddRow(parent, "Switch");
  // The row holds the switch and its display side by side; the display gets the switch, the name
  // label and the button it works with.
  auto& ui = row.Owner().AddComponent<Interactions::ToggleSwitchUI>();
  ui.toggleSwitch = row.Owner().AddComponent<ToggleSwitch>();
  ui.SwitchName = AddLabel(row, "");
  ui.SwitchName->Frame().Grow();
  ui.SwitchButton = AddButton(row, "Turn Off", ButtonLook::Quiet);
  ui.SwitchButton->Frame().Prefer({112, 36});
  ui.SwitchText = ui.SwitchButton->Owner().GetComponentInChildren<Label>();
  // Stays inactive, as this row serves as the SwitchManager's template and not as a switch of its
  // own.
  row.Owner().SetActive(false);
  return row.Owner();
}

}  // namespace

PhysicsPopupMenu& AddPhysicsPopupMenu(SceneObject& parent) {
  SceneObject& object = AddElement(parent, "PhysicsPopupMenu").Fill().Owner();
  auto& menu = object.AddComponent<PhysicsPopupMenu>();
  menu.MenuId = MenuIds::PhysicsPopupMenu;
  menu.IsBlockOther = false;
  FloatingSheet sheet = AddFloatingSheet(object, "Machines", "Machines");
  menu.panel = sheet.panel;
  menu.closeButton = sheet.closeButton;
  menu.playButton = AddButton(*sheet.content, "Play", ButtonLook::Primary, Icon::Play);
  menu.stopButton = AddButton(*sheet.content, "Stop", ButtonLook::Quiet, Icon::Stop);
  VerticalLayout& list = AddColumn(*sheet.content, "List");
  // The list's object carries the manager, the rows, the template and the dropdown, so ShowState
  // hides them together.
  menu.machineList = list.Owner();
  auto& switches = list.Owner().AddComponent<SwitchManager>();
  menu.switches = switches;
  VerticalLayout& rows = AddColumn(list, "Switches");
  // The container for switches is separate from the template, which sits directly in the list.
  switches.SwitchUIContainer = rows.Owner();
  switches.Template = AddSwitchRow(list.Owner());
  switches.MechanicalSelection = AddDropdown(list);
  return menu;
}

}  // namespace Mokura::Viewer
