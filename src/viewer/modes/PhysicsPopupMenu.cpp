#include "viewer/modes/PhysicsPopupMenu.h"

#include "core/events/EventManager.h"
#include "interactions/library_objects/LiveReferences.h"
#include "interactions/machines/BuildingBlocks.h"
#include "ui/menus/MenuIds.h"
#include "viewer/menus/FloatingControls.h"

namespace Mokura::Viewer {

using Interactions::BaseMechanical;
using Interactions::ForEachLiving;
using Interactions::ToggleSwitch;

void PhysicsPopupMenu::OnFirstFrame() {
  Listen(*this, &PhysicsPopupMenu::OnSceneSet);
  Listen(*this, &PhysicsPopupMenu::OnPressed);
  Listen(*this, &PhysicsPopupMenu::OnPhysicsInactive);
  closeButton->Clicked.Subscribe(*this, [this] { MenuBack(); });
  playButton->Clicked.Subscribe(*this, [this] { Play(); });
  stopButton->Clicked.Subscribe(*this, [this] { Stop(); });
  switches->MechanicalSelection->ValueChanged.Subscribe(*this, [this](int option) { AddChosen(option); });
  ShowState(false);
  if (opener) opener->SetActive(!FindMachines().empty());
}

PhysicsPopupMenu::Machines PhysicsPopupMenu::FindMachines() const {
  Machines machines;
  if (!editor_) return machines;
  for (SceneObject* object : editor_->creationHolder->Children()) {
    if (!Interactions::IsShown(*object)) continue;
    for (auto* machine : object->GetComponentsInChildren<BaseMechanical>()) machines.emplace_back(*machine);
  }
  return machines;
}

// --- Running

void PhysicsPopupMenu::Play() {
  if (editor_ && !editor_->IsFalling() && !start_.IsRunning()) start_ = StartRoutine(IEPlay(nullptr));
}

void PhysicsPopupMenu::Stop() {
  start_.Stop();
  if (editor_) editor_->PlayAnimation(false);
}

Routine PhysicsPopupMenu::IEPlay(Ref<BaseMechanical> pressed) {
  Machines machines = FindMachines();
  ForEachLiving(machines, [](BaseMechanical& machine) { machine.Initialize(); });
  editor_->PlayGame();
  co_await Until([this] { return !editor_ || editor_->IsFalling(); });
  Offer(machines);
  ShowState(true);
  ForEachLiving(machines, [](BaseMechanical& machine) {
    if (machine.AutoFunctioning) machine.StartFunction();
  });
  if (pressed) pressed->OnToggleSwitch();
}

void PhysicsPopupMenu::OnPressed(const Interactions::MachinePressedEvent& event) {
  if (!editor_ || start_.IsRunning()) return;
  if (editor_->IsFalling()) return event.Machine->OnToggleSwitch();
  start_ = StartRoutine(IEPlay(event.Machine));
}

// Switches among the blocks work all the machines. On the screen each can have its own.
void PhysicsPopupMenu::Offer(const Machines& machines) {
  ForEachLiving(machines, [&](BaseMechanical& machine) {
    if (auto* toggle = dynamic_cast<ToggleSwitch*>(&machine)) {
      ForEachLiving(machines, [&](BaseMechanical& other) {
        if (!dynamic_cast<ToggleSwitch*>(&other)) toggle->AddMechanical(&other);
      });
      toggle->IsFunctioning = false;
    } else if (!Interactions::SwitchManager::ShortName(machine).empty()) {
      switches->AddMechanicalOption(&machine);
      offered_->emplace_back(machine);
    }
  });
  InviteToChoose();
}

// Once the list has shown that nothing is chosen.
void PhysicsPopupMenu::InviteToChoose() {
  switches->MechanicalSelection->SetValueQuietly(Dropdown::NothingChosen);
  After(0, [this] { switches->MechanicalSelection->caption->text = "Add a switch"; });
}

void PhysicsPopupMenu::AddChosen(int option) {
  BaseMechanical* machine = Interactions::LivingAt(*offered_, option);
  if (!machine) return;
  bool isKnown = false;
  ForEachLiving(switches->Switches, [&](ToggleSwitch& row) {
    isKnown = isKnown || (!row.Mechanicals.empty() && row.Mechanicals[0] == machine);
  });
  if (!isKnown) switches->AddSwitch(machine);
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
  offered_->clear();
  ForEachLiving(FindMachines(), [](BaseMechanical& machine) {
    auto* toggle = dynamic_cast<ToggleSwitch*>(&machine);
    if (!toggle) return;
    toggle->Mechanicals.clear();
    toggle->IsFunctioning = false;
  });
  ShowState(false);
}

// By then its objects are there, and those of the scene before have faded.
void PhysicsPopupMenu::OnSceneSet(const CurrentSceneSetEvent&) {
  After(0.4, [this] {
    if (opener) opener->SetActive(!FindMachines().empty());
  });
}

// --- Its look

namespace {

SceneObject& AddSwitchRow(SceneObject& parent) {
  HorizontalLayout& row = AddRow(parent, "Switch");
  auto& ui = row.Owner().AddComponent<Interactions::ToggleSwitchUI>();
  ui.toggleSwitch = row.Owner().AddComponent<ToggleSwitch>();
  ui.SwitchName = AddLabel(row, "");
  ui.SwitchName->Frame().Grow();
  ui.SwitchButton = AddButton(row, "Turn Off", ButtonLook::Quiet);
  ui.SwitchButton->Frame().Prefer({112, 36});
  ui.SwitchText = ui.SwitchButton->Owner().GetComponentInChildren<Label>();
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
  menu.machineList = list.Owner();
  auto& switches = list.Owner().AddComponent<Interactions::SwitchManager>();
  menu.switches = switches;
  VerticalLayout& rows = AddColumn(list, "Switches");
  switches.SwitchUIContainer = rows.Owner();
  switches.Template = AddSwitchRow(list.Owner());
  switches.MechanicalSelection = AddDropdown(list);
  return menu;
}

}  // namespace Mokura::Viewer
