// Interactions as users make them: from the tap on an object to the object that moves in the viewer.
#include "app/Editing.h"
#include "backend/Backend.h"
#include "backend/Locations.h"
#include "engine/storage/Files.h"
#include "engine/ui/ScrollView.h"
#include "interaction_editor/panel/InteractionMenuController.h"

namespace Mokura {

namespace {

using namespace InteractionEditor;
using Widgets::ActionButton, Widgets::TriggerWidget;

// Plays a maker who gives actions to objects in the panel, saves the project and watches the
// result in the viewer. The helpers look up objects, rows and fields anew on each call, so a test
// needs no reference that outlasts a change of scene. Fields are looked for in the open row and
// buttons in the last trigger, so an action has to be added before it can be filled in. Lookups
// that find nothing throw or fail with the name that was missing.
class MakingInteractions : public Editing {
 protected:
  SceneObject& Placed(const std::string& name) {
    for (auto* data : app.FindComponents<ComponentMetaData>()) {
      if (data->Owner().Name().find(name) != std::string::npos) return data->Owner();
    }
    throw std::runtime_error("there is no " + name);
  }
  static std::string UidOf(const SceneObject& object) {
    return object.GetComponent<ComponentMetaData>()->metaData.uid;
  }
  void TapObject(const std::string& name) {
    // Aims 0.3 above the object's own position, which for things placed at height 0 lies on the
    // floor. The position is read anew, so a moved object is still hit.
    Tap(PointOf(Placed(name).Position() + Vec3(0, 0.3f, 0)));
    app.Run(1);
  }

  // --- In the panel
  std::vector<TriggerWidget*> Triggers() { return app.FindComponents<TriggerWidget>(); }
  ActionButton& OpenRow() {
    for (auto* row : app.FindComponents<ActionButton>()) {
      if (row->bottomContainer->Owner().IsActive()) return *row;
    }
    throw std::runtime_error("no row is open");
  }
  void TapControl(const Component& control) {
    // A control outside the visible part of the list can't be tapped. The frame after the
    // scrolling lets it take its new place before its middle is measured.
    control.Owner().GetComponentInParent<ScrollView>()->ScrollTo(*control.GetComponent<UIRect>());
    app.Step(0.02f);
    Tap(Middle(control));
    app.Run(0.5);
  }
  void TapInTrigger(const std::string& text) {
    for (Label* label : Triggers().back()->Owner().GetComponentsInChildren<Label>()) {
      Button* button = label->Owner().GetComponentInParent<Button>();
      // Labels that don't belong to a button are passed over. The return skips the FAIL below.
      if (button && label->text == text) return TapControl(*button);
    }
    FAIL() << "there is no " << text;
  }
  TextInput& Field(const std::string& label) {  // of the open row
    for (auto* item : OpenRow().Owner().GetComponentsInChildren<InlineLabelInputItem>()) {
      if (item->label->text == label) return *item->InputField;
    }
    throw std::runtime_error("there is no field " + label);
  }
  void Type(TextInput& field, const std::string& text) {
    TapControl(field);
    // One key press for each byte, so the text has to be plain ASCII.
    for (char letter : text) Press({letter});
  }
  void Press(const std::string& letter) {
    KeyPress key{.key = letter, .text = letter};
    app.Service<Input>().PostKey(key, true);
    app.Service<Input>().PostKey(key, false);
    app.Run(0.05);
  }
  void AddMove(const std::string& height) {
    TapInTrigger("Add action");
    TapInTrigger("Move");
    // Field searches the open row, so this relies on the new action being the one that is open.
    Type(Field("y"), height);
  }

  // --- The project
  std::string Script(const SceneObject& object) {
    const std::string name = InteractionVisualParser::GetScriptName(UidOf(object));
    for (auto& script : app.FindComponent<SceneProjectDataManager>()->GetProjectScene()->Scripts) {
      if (script->fileId == name) return script->script;
    }
    return "";
  }
  void SaveAndLeave() {
    TapNamed("Menu");
    TapButton("Exit");
    TapButton("Save and exit");
    ASSERT_TRUE(RunUntil([&] { return IsOn("WebInterface"); }));
    app.Run(0.5);
  }
  std::string ProjectId() {
    auto records = Files::List(Locations::Instance().SaveData() + "DBrooms");
    // Takes the first record, which is enough because the test makes a single project.
    return FromJson<RoomDB>(*Files::ReadText(records.at(0)))->ID;
  }
};

}  // namespace

TEST_F(MakingInteractions, WhatWasToldToMoveMovesInTheViewer) {
  MakeProject();
  Place("Table", {-2.5f, 0, -2.5f});
  Place("Plant", {0, 0, 0});
  SceneObject& plant = Placed("plant");
  TapObject("plant");  // brings what can be done with it
  ASSERT_EQ(Anchor(), &plant);
  TapButton("Interactions");
  ASSERT_EQ(Triggers().size(), 1u);

  AddMove("1");
  TapInTrigger("Done");
  AddMove("2");
  TapInTrigger("select object");
  TapObject("table");
  EXPECT_EQ(Anchor(), &plant) << "the tap that names an object doesn't select it";
  TapInTrigger("Done");
  ASSERT_EQ(Triggers()[0]->GetActions().size(), 2u);
  // No target was chosen for this action, so it has to be the object that was selected when the
  // action was added.
  EXPECT_EQ(Triggers()[0]->GetActions()[0].TargetObject, UidOf(plant));
  EXPECT_EQ(Triggers()[0]->GetActions()[1].TargetObject, UidOf(Placed("table")));

  auto watch = [&] {
    SaveAndLeave();
    TellApp("view", {{"projectId", ProjectId()}});
    ASSERT_TRUE(RunUntil([&] { return IsOn("CreationViewerAR") && !ShownScene().empty(); }));
    app.Run(2);
    TapObject("plant");
    app.Run(1.5);
    // Different heights show that each action has reached its own object and not the other's.
    EXPECT_NEAR(Placed("plant").Position().y, 1, 0.01f);
    EXPECT_NEAR(Placed("table").Position().y, 2, 0.01f);
  };
  watch();

  TellApp("edit", {{"projectId", ProjectId()}});
  ASSERT_TRUE(RunUntil([&] { return IsEditing(); }));
  app.Run(1);
  TapObject("plant");
  TapButton("Delete");
  // The second viewing proves that undo brings back the plant together with its interactions, and
  // that these survive being saved again.
  TapNamed("Undo");
  watch();
}

}  // namespace Mokura
