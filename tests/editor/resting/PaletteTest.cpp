/*
 * Checks that a picture chosen in the palette goes to the next image created, and to that one
 * alone.
 */
#include "editor/EditorScreen.h"
#include "editor/resting/PaletteController.h"

namespace Mokura::Editor {

TEST_F(EditorScreen, AChosenPictureGoesToTheImageThatIsPlacedForIt) {
  using namespace BuildModeEvents;
  app.CreateObject("Palette").AddComponent<PaletteController>();
  Frame();
  std::string given;
  auto listening = Listen<Create2DItemTemplate>([&](auto& event) { given += event.url; });
  // Takes the creating method as a parameter, so the mobile and desktop ways go through the same
  // steps.
  auto place = [&](void (CreationManager::*create)(CreationType, Vec3)) {
    Raise(ChangeCreationTypeEvent{CreationType::Image});
    Raise(Selected2DImage{"tree.png"});
    ((*manager).*create)(CreationType::Image, {0, 0, 0});
    Frame();
    // Returns the address and empties given, so the next call starts afresh.
    return std::exchange(given, "");
  };
  EXPECT_EQ(place(&CreationManager::CreationMobile), "tree.png");
  EXPECT_EQ(place(&CreationManager::CreationDesktop), "tree.png");
  manager->CreationMobile(CreationType::Image, {0, 0, 0});
  EXPECT_EQ(given, "") << "one without a choice";
}

}  // namespace Mokura::Editor
