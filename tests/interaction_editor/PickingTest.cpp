/*
 * Checks that the picker reports the object under a tap, goes on waiting when the tap lands on a
 * UI panel, and leaves the editor's selection alone until it has finished.
 */
#include "editor/EditorScreen.h"
#include "engine/ui/Widgets.h"
#include "interaction_editor/widgets/ObjectTapPicker.h"
#include "interactions/IMRaycaster.h"

namespace Mokura::InteractionEditor {
namespace {

class Picking : public Editor::EditorScreen {};

TEST_F(Picking, AnObjectIsPickedByATapThatSelectsNothing) {
  SceneObject &front = Place({0, 0, 0}), &covered = Place({3, 0, -3});
  auto& machine = app.CreateObject("machine").AddComponent<Interactions::InteractionMachine>();
  app.CreateObject("taps").AddComponent<Interactions::IMRaycaster>([&](auto& taps) {
    taps.interactionMachine = machine;
    taps.targetCamera = camera;
  });
  UIRect& panel = AddPanel(AddCanvas(app.CreateObject("canvas")), "Panel").Frame();
  // The panel is 80 wide and high and begins 40 to the left and below the object's point, so the
  // object lies behind its middle.
  panel.Pin(Anchor::BottomLeft, {80, 80}, PointOf(covered) - 40.0f);
  auto& picker = app.CreateObject("picker").AddComponent<ObjectTapPicker>();
  Ref<SceneObject> picked;
  picker.OnPicked.Subscribe(picker, [&](ComponentMetaData& object) { picked = object.Owner(); });
  Frame();

  picker.Begin();
  Tap(PointOf(covered));
  EXPECT_TRUE(picker.IsPicking());
  Frame();
  Tap(PointOf(front));
  EXPECT_EQ(picked.Get(), &front);
  EXPECT_FALSE(picker.IsPicking());
  // A whole second passes, so that a selection that came late from the picking tap would show too.
  app.Run(1, 0.02f);
  EXPECT_EQ(manager->AnchorObject(), nullptr);
  Tap(PointOf(front));
  EXPECT_EQ(manager->AnchorObject(), &front);
}

}  // namespace
}  // namespace Mokura::InteractionEditor
