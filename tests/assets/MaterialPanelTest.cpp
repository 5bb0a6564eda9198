/*
 * Drives the panel for materials on a test screen: picking from a category, opening its settings,
 * naming a touched object and swiping. The panel doesn't open or close its surroundings itself but
 * raises request events, which the fixture collects in `wishes`. Materials load over several
 * frames, so Shown runs the app until they are there.
 */
#include "assets/resting/MaterialPanel.h"

#include "assets/model/MaterialManager.h"
#include "assets/resting/SwipeDetector.h"
#include "core/events/EventManager.h"
#include "core/resting/AppEvents.h"
#include "engine/ui/TestScreen.h"
#include "support/RunUntil.h"
#include "support/TemporaryHome.h"

namespace Mokura {

namespace {

class Materials : public TestScreen {
 protected:
  Materials() {
    panel = AddMaterialPanel(AddPanel(*canvas, "Materials").Owner());
    panel->Own(
        Listen<UIEvents::MaterialPanelRequestEvent>([this](auto& event) { wishes.push_back(event.IsOpen); }));
  }
  size_t Shown(const std::string& category) {
    auto count = [&] { return panel->materialContainer->ChildCount(); };
    // Both conditions are needed: buttons of the category before may still be in the container
    // when the new one is asked for.
    RunUntil(app, [&] { return count() > 0 && panel->materialCategory == category; });
    return count();
  }
  TemporaryHome home;
  Ref<MaterialPanel> panel;
  std::vector<bool> wishes;
};

TEST_F(Materials, ArePickedFromTheirCategory) {
  panel->initializeMaterial();
  EXPECT_EQ(Shown("bricks"), 4u);
  EXPECT_EQ(panel->materialSelected->name, "01_bricks_bricks-payne-grey");
  panel->LoadMaterials("woods");
  EXPECT_EQ(Shown("woods"), 2u);
  // Children count from 0, so this clicks the second of the two woods.
  panel->materialContainer->Child(1)->GetComponent<Button>()->Click();
  EXPECT_EQ(panel->materialSelected->name, "06_woods_planks-walnut");
}

TEST_F(Materials, ShowTheSettingsOfTheCategoryAndRememberWhatIsOpen) {
  SceneObject &shapes = Box(*canvas, {9, 9}).Owner(), &picker = Box(*canvas, {9, 9}).Owner();
  panel->basicGeometryProperties = {shapes};
  panel->colorPickerComponentsProperties = {picker};
  panel->ToggleMobilePanel("bricks");
  EXPECT_TRUE(shapes.IsActive() && !picker.IsActive());
  // The same category a second time closes the panel again. Up to here no request may have been
  // raised.
  panel->ToggleMobilePanel("bricks");
  EXPECT_EQ(panel->CurrentOpenedPanel, "");
  EXPECT_TRUE(wishes.empty());
  panel->OpenCustomPropertiesBar("ColorPicker");
  EXPECT_TRUE(!shapes.IsActive() && picker.IsActive());
  panel->ClosePanel();
  panel->ToggleOpenMatSelector();
  EXPECT_EQ(wishes, (std::vector<bool>{true, false, false}));
}

TEST_F(Materials, NameTheObjectThatWasTouched) {
  Label& name = AddLabel(*canvas, "");
  // The panel is never given this label, so the object's name is what it is found by.
  name.Owner().SetName("NameOfComponent");
  // The fourth part between underscores becomes the text, with a space for the hyphen and in
  // capitals. "12_column" below has too few parts and leaves the label as it was.
  panel->SpecificComponentIsTriggered("12_architectural_02_round-column_x");
  EXPECT_EQ(name.text, "ROUND COLUMN");
  panel->SpecificComponentIsTriggered("12_column");
  EXPECT_EQ(name.text, "ROUND COLUMN");
}

TEST_F(Materials, OpenAndCloseByQuickSwipes) {
  UIRect& handle = Box(*canvas, {200, 200});
  handle.Owner().SetTag("material");
  panel->Owner().AddComponent<SwipeDetector>([&](SwipeDetector& swipe) { swipe.materialManager = panel; });
  // Moves by `way` over `frames` frames, lets go, and empties `wishes` so that each swipe is
  // judged alone.
  auto swipe = [&](float way, int frames = 10) {
    Drag({200, 150}, {0, way}, frames);
    Up({200, 150 + way});
    return std::exchange(wishes, {});
  };
  EXPECT_EQ(swipe(80), std::vector{true});
  EXPECT_EQ(swipe(-80), std::vector{false});
  EXPECT_EQ(swipe(-40), std::vector<bool>()) << "too short";
  // The same 80 as in the first swipe, but spread over 60 frames and not 10.
  EXPECT_EQ(swipe(80, 60), std::vector<bool>()) << "too slow";
}

}  // namespace

}  // namespace Mokura
