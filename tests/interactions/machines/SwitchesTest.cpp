/*
 * Drives machines through toggles in three ways: by direct calls, by bodies that touch a trigger,
 * and by the buttons of a manager's rows. The fixture wires the machines and the manager by hand,
 * and the tests judge the result by IsFunctioning and by the captions shown. Calls are checked at
 * once, while a state set through a field or a collision is given a frame or some simulated time
 * first.
 */
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/ui/TestScreen.h"
#include "interactions/machines/Explosive.h"
#include "interactions/machines/Spring.h"
#include "interactions/machines/SwitchManager.h"

namespace Mokura::Interactions {

namespace {

struct Switches : TestScreen {
  // Both flags get the same value. A test that needs a machine which runs without having started
  // by itself clears AutoFunctioning afterwards.
  BaseMechanical& Machine(const std::string& name, bool isRunning = false) {
    auto& machine = app.CreateObject(name).AddComponent<BaseMechanical>();
    machine.IsFunctioning = machine.AutoFunctioning = isRunning;
    return machine;
  }
  SwitchManager& Manager() {
    auto& manager = canvas->Owner().AddComponent<SwitchManager>();
    manager.MechanicalSelection = AddDropdown(*canvas);
    manager.SwitchUIContainer = AddColumn(*canvas).Owner();
    SceneObject& row = AddRow(*canvas).Owner();
    auto& ui = row.AddComponent<ToggleSwitchUI>();
    ui.toggleSwitch = row.AddComponent<ToggleSwitch>();
    ui.SwitchName = AddLabel(row, "");
    ui.SwitchButton = AddButton(row, " ");
    // The caption is the Label below the button, a different one from the row's SwitchName.
    ui.SwitchText = ui.SwitchButton->Owner().GetComponentInChildren<Label>();
    // The row is finished before it becomes the Template, and stays inactive so that the pattern
    // itself isn't shown as a row.
    row.SetActive(false);
    manager.Template = row;
    return manager;
  }
};

}  // namespace

TEST_F(Switches, PassOnTheirStateOrSwapThatOfEachMachine) {
  BaseMechanical &running = Machine("a", true), &resting = Machine("b");
  auto& toggle = app.CreateObject("switch").AddComponent<ToggleSwitch>();
  toggle.AddMechanical(&resting);
  toggle.AddMechanical(&running);
  EXPECT_TRUE(toggle.IsFunctioning) << "as the last one begins";
  // Each machine is flipped by itself: running goes from true to false and resting from false to
  // true, so machines that differed still differ.
  toggle.OnToggleSwitch();
  EXPECT_TRUE(!running.IsFunctioning && resting.IsFunctioning && !toggle.IsFunctioning);
  // Setting the field gives all machines one state instead of flipping them, and the frame lets
  // the toggle notice it.
  toggle.SwitchOn = true;
  Frame();
  EXPECT_TRUE(running.IsFunctioning && resting.IsFunctioning && toggle.IsFunctioning);
  toggle.RemoveMechanical(&running);
  toggle.StopFunction();
  EXPECT_TRUE(running.IsFunctioning && !resting.IsFunctioning);
}

TEST_F(Switches, ThatAreTouchedTellVisitorsFromTheWorld) {
  SceneObject& block = app.CreateObject("13_mechanical_09_Switch");
  block.AddComponent<BoxCollider>();
  block.AddComponent<RigidBody>().isKinematic = true;
  // The trigger sits on the same object as a solid box and a body, and nothing here is given a
  // position, so touching its own parts must be told apart from a visit.
  auto& lid = block.AddComponent<BoxCollider>();
  lid.isTrigger = true;
  lid.size = Vec3(1.5f);
  BaseMechanical& machine = Machine("13_mechanical_01_Flap");
  block.AddComponent<ToggleSwitch>().AddMechanical(&machine);
  app.CreateObject("Ground").AddComponent<BoxCollider>();
  app.Run(0.2);
  EXPECT_FALSE(machine.IsFunctioning) << "its own body and the ground don't count";
  // Only arriving toggles: the first hand switches on, the second off. If leaving toggled too, the
  // machine would be off again before the second hand came, and that hand would turn it on.
  for (bool isRunning : {true, false}) {
    SceneObject& hand = app.CreateObject("Hand");
    hand.AddComponent<SphereCollider>();
    hand.AddComponent<RigidBody>().isKinematic = true;
    app.Run(0.1);
    EXPECT_EQ(machine.IsFunctioning, isRunning);
    Destroy(hand);
    app.Run(0.1);
  }
}

TEST_F(Switches, HaveRowsWithTheShortNamesOfTheirMachines) {
  SwitchManager& manager = Manager();
  struct {
    const char *name, *parent, *shown, *caption, *clicked;
    bool isRunning;
  } cases[] = {{"13_mechanical_01_flap_id004", "", "Flap", "Turn On", "Turn Off", false},
               {"13_mechanical_02_Spinner", "", "Spinner", "Turn Off", "Turn On", true},
               {"13_mechanical_08_explosive", "", "Explosive", "Detonate", "Detonate", false},
               {"Lever", "13_mechanical_05_Crane", "Crane", "Turn On", "Turn Off", false},
               {"mechanical_thing", "", "", "", "", false}};
  for (auto& test : cases) {
    BaseMechanical& machine = Machine(test.name, test.isRunning);
    machine.AutoFunctioning = false;  // somebody has started it
    if (*test.parent) machine.Owner().SetParent(&app.CreateObject(test.parent));
    EXPECT_EQ(SwitchManager::ShortName(machine), test.shown);
    size_t before = manager.Mechanicals.size();
    manager.AddMechanicalOption(&machine);
    manager.AddSwitch(&machine);
    // A machine without a short name gets neither an option nor a row. The loop must go on here,
    // since back() below would be the row of the case before.
    if (!*test.shown) {
      EXPECT_EQ(manager.Mechanicals.size(), before);
      EXPECT_EQ(manager.Switches.size(), before);
      continue;
    }
    EXPECT_EQ(manager.MechanicalSelection->options.back().text, test.shown);
    Frame();
    auto* row = manager.Switches.back()->GetComponent<ToggleSwitchUI>();
    EXPECT_EQ(row->SwitchText->text, test.caption);
    row->SwitchButton->Clicked.Raise();
    EXPECT_EQ(row->SwitchText->text, test.clicked);
    EXPECT_NE(machine.IsFunctioning, test.isRunning);
  }
  // Options and Mechanicals share their indices: without Spinner, Explosive moves from 2 to 1 in
  // both.
  manager.RemoveMechanicalOption(app.FindObject("13_mechanical_02_Spinner")->GetComponent<BaseMechanical>());
  EXPECT_EQ(manager.MechanicalSelection->options.at(1).text, "Explosive");
  EXPECT_EQ(manager.Mechanicals.at(1)->Name(), "13_mechanical_08_explosive");
  manager.RemoveAll();
  EXPECT_TRUE(manager.Switches.empty());
  EXPECT_EQ(manager.SwitchUIContainer->ChildCount(), 0u);
}

}  // namespace Mokura::Interactions
