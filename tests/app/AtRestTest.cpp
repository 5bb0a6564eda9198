// A screen on which nothing moves isn't drawn: laptops and phones last longer.
#include "app/Editing.h"
#include "app/SmallProject.h"
#include "core/events/EventManager.h"
#include "core/events/MenuEvents.h"
#include "core/state/AppScenes.h"
#include "ui/menus/MenuManager.h"

namespace Mokura {
namespace {

// Checks that the app stops drawing once a screen has settled. A device that only counts takes the
// place of a drawing one, and a screen is at rest when a whole second adds no more pictures than a
// blinking caret may. One running app goes through home, the editor with its menus, other scenes
// and the viewer, so whatever an earlier screen leaves moving also fails the later ones.
struct CountingDevice : DrawingDevice {
  void Draw(const View&) override {}
  void DrawOnScreen(const std::vector<const OverlayList*>&, int, int) override { ++pictures; }
  Picture Read(Texture*, int, int, int width, int height) override { return Picture(width, height); }
  void SetSmoothing(EdgeSmoothing) override {}
  int pictures = 0;
};

class AtRest : public Editing {
 protected:
  AtRest() : Editing(Display::None) {
    auto made = std::make_unique<CountingDevice>();
    // The pointer is taken before the move, because made no longer holds the device afterwards.
    device = made.get();
    app.Service<Graphics>().UseDevice(std::move(made));
  }
  // Once all has come to its place, and what other threads load is there.
  bool ComesToRest() {
    // Each try compares the count across one second: from 40 pictures to 42 is still rest, to 43
    // isn't, and then the next second is tried.
    auto isStill = [&] {
      int before = device->pictures;
      app.Run(1, 0.05f);
      return device->pictures <= before + caretBlinks;
    };
    return RunUntil(isStill, 10);
  }

  static constexpr int caretBlinks = 2;
  CountingDevice* device;
};

TEST_F(AtRest, NoScreenIsDrawnOverAndOver) {
  GoHome();
  EXPECT_TRUE(ComesToRest()) << "home";
  MakeProject();
  EXPECT_TRUE(ComesToRest()) << "editor";
  for (auto* menu : app.FindComponents<MenuController>(true)) {
    std::string name = menu->MenuId;
    Raise(MenuEvents::MenuOpenEvent(name));
    EXPECT_TRUE(ComesToRest()) << name;
    Raise(MenuEvents::MenuCloseEvent(name));
    EXPECT_TRUE(ComesToRest()) << name << " closed";
  }
  for (auto* scene : {AppScenes::Scanner, AppScenes::LandingPage, AppScenes::LetterTracing,
                      AppScenes::TreasureHunt, AppScenes::ARCollector, AppScenes::Bench}) {
    app.LoadScene(scene);
    EXPECT_TRUE(ComesToRest()) << scene;
  }
  std::string file = home.Path() + "/small.pmok";
  ASSERT_TRUE(WriteSmallProject(file));
  StartWithFile(file);
  ASSERT_TRUE(RunUntil([&] { return ShownScene() == "Place 1"; }));
  EXPECT_TRUE(ComesToRest()) << "viewer";
}

}  // namespace
}  // namespace Mokura
