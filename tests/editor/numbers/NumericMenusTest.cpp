/*
 * Types into the number fields of the move, scale and rotate menus as a user would, and checks the
 * result on the objects, in their records and in the undo history. A test places objects and
 * selects an anchor first, because the fields show and change the selection. TypeInto then opens
 * the menu's chip, taps a field, types and presses Return. The last test leaves typing aside and
 * raises gesture events, to see when the chips come and go.
 */
#include "editor/numbers/NumericMenus.h"

#include "editor/EditorScreen.h"
#include "editor/gizmo/GizmoController.h"
#include "scene_objects/instances/Placement.h"

namespace Mokura::Editor {

namespace {

using namespace TransformEvents;

class NumericMenus : public EditorScreen {
 protected:
  NumericMenus() {
    AddTransformMenu(AddElement(*canvas, "Menus").Fill().Owner());
    menu = app.FindComponent<TransformMenuController>();
    Frame();
  }

  // As a user does it; the numbers are there already.
  void TypeInto(NumberChip& chip, int index, const std::string& text) {
    chip.Show(true);
    Frame();
    Tap(*chip.numbers[size_t(index)].field);
    Type(text);
    Press("Return");
  }
  NumberChip& Places() { return *menu->moveMenu->movePanel; }
  NumberChip& Sizes() { return *menu->scaleMenu->scalePanel; }
  static std::string TextOf(const NumberChip& chip, int index) {
    return chip.numbers[size_t(index)].field->Text();
  }
  // Looks the object up in the current scene's records by its UID, so a test sees what was written
  // and not just where the live object stands.
  Vec3 Written(SceneObject& object) {
    auto& placed = *object.GetComponent<CreationInstance>();
    auto record = manager->DataManager().GetProjectScene()->CurrentScene()->SceneData->GetObjectWithUID(
        placed.GetUID());
    return Placement(*record).position;
  }

  TransformMenuController* menu;
};

}  // namespace

TEST_F(NumericMenus, ATypedPlaceMovesTheSelectionAlongThatAxisAndIsWritten) {
  SceneObject& cube = Place({0.333f, 0, -2});
  manager->SelectAnchorObject(cube);
  // The text is rounded to two decimals and drops zeros at the end: 0.333 reads 0.33 and -2 stays
  // -2. The y of 0.5 is there because the cube stands on the ground.
  EXPECT_EQ(TextOf(Places(), 0) + " " + TextOf(Places(), 1) + " " + TextOf(Places(), 2), "0.33 0.5 -2");

  // A comma works as a decimal point, so "1,5" is 1.5.
  for (auto [text, x] : {std::pair("1,5", 1.5f), {"3", 3}}) {
    TypeInto(Places(), 0, text);
    EXPECT_EQ(cube.Position(), Vec3(x, 0.5f, -2));
    EXPECT_EQ(Written(cube), Vec3(x, 0.5f, -2));
  }
  // Text that gives no finite number changes nothing, and the field goes back to the last good
  // value, 3.
  for (const char* text : {"nan", "inf", "", "two"}) {
    TypeInto(Places(), 0, text);
    EXPECT_EQ(cube.Position(), Vec3(3, 0.5f, -2)) << text;
    EXPECT_EQ(TextOf(Places(), 0), "3") << text;
  }
  Press("BackSpace");
  EXPECT_TRUE(manager->AnchorObject()) << "it was meant for the number";

  SceneObject& other = Place({5, 0, 4});
  manager->MultiSelectObject(other);
  // Leaving a field by Tab must not apply its old text. The middle of both is now at x = 4, so a
  // leftover 3 would push the cube to 2.
  Tap(*Places().numbers[0].field);
  Press("Tab");
  EXPECT_EQ(cube.Position(), Vec3(3, 0.5f, -2)) << "nothing was typed";
  // With two objects the number is the middle of both: z = -2 and 4 give 1. Typing 0 shifts both
  // by -1, to -3 and 3.
  TypeInto(Places(), 2, "0");
  EXPECT_EQ(cube.Position(), Vec3(3, 0.5f, -3)) << "the middle goes there";
  EXPECT_EQ(other.Position(), Vec3(5, 0.5f, 3));
}

TEST_F(NumericMenus, ATypedSizeIsTheAnchorsWithItsSign) {
  SceneObject& cube = Place({0, 0, 0});
  manager->SelectAnchorObject(cube);
  EXPECT_EQ(TextOf(Sizes(), 0), "100");
  // Sizes are percentages, and one field sets all three axes: 200 makes the scale 2, 2, 2.
  TypeInto(Sizes(), 0, "200");
  EXPECT_EQ(cube.LocalScale(), Vec3(2));
  EXPECT_EQ(TextOf(Sizes(), 0), "200");
  TypeInto(Sizes(), 0, "0%");
  EXPECT_EQ(cube.LocalScale(), Vec3(2));
  EXPECT_EQ(TextOf(Sizes(), 0), "200");

  manager->MSelectManager.FlipAroundAnchor({-1, 1, 1});
  SceneObject& other = Place({5, 0, 4});
  manager->MultiSelectObject(other);
  // The flip left the anchor at -2, 2, 2, and 300% keeps that minus. The other object grows by the
  // same factor, 3 / 2, from 1 to 1.5.
  TypeInto(Sizes(), 0, "300%");
  EXPECT_NEAR(glm::distance(cube.LocalScale(), Vec3(-3, 3, 3)), 0, 1e-5f);
  EXPECT_NEAR(other.LocalScale().x, 1.5f, 1e-5f) << "in proportion";
}

TEST_F(NumericMenus, ATypedAngleIsATurnFromWhereTheSelectionWas) {
  SceneObject& cube = Place({0, 0, 0});
  manager->SelectAnchorObject(cube);
  tool->globalGizmo->CurrentAxis = Axis::Y;
  NumberChip& angles = *menu->rotateMenu->rotatePanel;
  EXPECT_FALSE(angles.numbers[0].row->IsActive());
  // Angles count from the start and don't add up, so 45, 90, 45 ends at 45 and not at 180.
  for (const char* text : {"45", "90", "45"}) TypeInto(angles, 1, text);
  EXPECT_NEAR(cube.EulerAngles().y, 45, 0.01f);
}

TEST_F(NumericMenus, EachTypedNumberIsAnUndoStep) {
  SceneObject& cube = Place({0, 0, 0});
  manager->SelectAnchorObject(cube);
  tool->globalGizmo->CurrentAxis = Axis::Y;
  auto& history = *manager->ActivityManager;
  TypeInto(Places(), 0, "3");
  TypeInto(*menu->rotateMenu->rotatePanel, 1, "90");
  TypeInto(Sizes(), 0, "200");
  // The refused 0 leaves no step behind, so four entries make three steps.
  TypeInto(Sizes(), 0, "0");
  EXPECT_EQ(history.UndoData().size(), 3u) << "nothing has size 0";
  auto undo = [&] {
    Raise(BuildModeEvents::UndoEvent());
    Frame();
  };
  // Steps come back in reverse order: size, then angle, then place.
  undo();
  EXPECT_EQ(cube.LocalScale(), One);
  EXPECT_NEAR(cube.EulerAngles().y, 90, 0.01f);
  undo();
  EXPECT_NEAR(cube.EulerAngles().y, 0, 0.01f);
  EXPECT_EQ(cube.Position().x, 3);
  undo();
  EXPECT_EQ(Written(cube), Vec3(0, 0.5f, 0));
}

TEST_F(NumericMenus, OnlyTheLatestGesturesNumbersAreShownAndNotForLong) {
  manager->SelectAnchorObject(Place({0, 0, 0}));
  NumberChip& angles = *menu->rotateMenu->rotatePanel;
  Raise(TransformMoveStartEvent());
  EXPECT_TRUE(Places().IsShow());
  Raise(TransformMoveFinishEvent());
  Raise(TransformRotateStartEvent());
  EXPECT_FALSE(Places().IsShow());
  EXPECT_TRUE(angles.IsShow());
  Raise(TransformRotateFinishEvent());
  // The chip stays for about five seconds after the gesture: it is still there at 4.8 and gone at
  // 5.2.
  app.Run(4.8, 0.1f);
  EXPECT_TRUE(angles.IsShow());
  app.Run(0.4, 0.1f);
  EXPECT_FALSE(angles.IsShow());

  Raise(TransformMoveStartEvent());
  Raise(TransformMoveFinishEvent());
  app.Run(0.5, 0.1f);
  Tap(*Places().numbers[0].field);
  app.Run(8, 0.1f);
  EXPECT_TRUE(Places().IsShow()) << "somebody is typing";
  // Deselecting closes the chip even while its field holds it open.
  manager->DeselectAllObject();
  EXPECT_FALSE(Places().IsShow());
}

}  // namespace Mokura::Editor
