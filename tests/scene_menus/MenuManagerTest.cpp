/*
 * Tests the manager that opens menu pages beside its own scene. Open writes the wanted page to
 * GameStatic::NextScene, loads the MenuManager scene and lets enough time pass for the page to
 * appear; Loaded then lists the scenes that are present. GameStatic outlives each test, so the
 * fixture sets its values at the start and clears them at the end.
 */
#include "scene_menus/MenuManager.h"

#include "core/state/GameStatic.h"
#include "engine/ui/TestScreen.h"
#include "scene_menus/MenuManagerScene.h"
#include "scene_menus/resting/MenuCanvases.h"

namespace Mokura::SceneMenus {

namespace {

class SceneMenus : public TestScreen {
 protected:
  SceneMenus() {
    app.RegisterScene("MenuManager", BuildMenuManagerScene);
    for (const char* name : {"ExplorePage", "MenuProfile", "NewsPopup", "WebInterface", "CreationViewerAR"}) {
      // The name is copied into the builder, which runs long after the loop variable is gone.
      app.RegisterScene(name, [this, name = std::string(name)](AppScene&) { built.push_back(name); });
    }
    GameStatic::ResetMenuHistory();
    GameStatic::CurrentScene = "MenuProfile";
  }
  ~SceneMenus() override { GameStatic::NextScene = GameStatic::UserID = ""; }

  void Open(const std::string& nextScene) {
    GameStatic::NextScene = nextScene;
    app.LoadScene("MenuManager");
    app.Run(1.5);
  }
  MenuManager& OpenDefault() {
    Open("");
    return *app.FindComponent<MenuManager>();
  }
  std::string Loaded() const {
    std::string names;
    // Each name is followed by a space, so expected texts end with one too.
    for (auto& scene : app.Scenes()) names += scene->Name() + " ";
    return names;
  }
  std::vector<std::string> built;
};

TEST_F(SceneMenus, OpenWhatWasAskedForOrTheWayHome) {
  // Menu pages join the MenuManager scene, while the viewer replaces it. An empty request or one
  // for MenuManager itself gives the start page, and a name that is not registered leads to
  // WebInterface.
  struct {
    const char *next, *expected;
  } cases[] = {{"", "MenuManager ExplorePage "},
               {"MenuManager", "MenuManager ExplorePage "},
               {"MenuProfile", "MenuManager MenuProfile "},
               {"CreationViewerAR", "CreationViewerAR "},
               {"Competition", "WebInterface "}};
  for (auto& test : cases) {
    Open(test.next);
    EXPECT_EQ(Loaded(), test.expected) << test.next;
  }
}

TEST_F(SceneMenus, TakeOneRequestAtATime) {
  MenuManager& menus = OpenDefault();
  // Drops the start page, which opening the menus has already built.
  built.clear();
  menus.OpenAdditiveScene("MenuProfile");
  EXPECT_TRUE(menus.IsLoadingScene());
  // The first request is still loading, so this one is dropped, not queued: NewsPopup is never
  // built.
  menus.OpenAdditiveScene("NewsPopup");
  app.Run(1.5);
  EXPECT_EQ(built, std::vector<std::string>{"MenuProfile"});
  EXPECT_EQ(Loaded(), "MenuManager MenuProfile ");
  menus.GoToPreviousMenu();
  app.Run(1.5);
  EXPECT_EQ(Loaded(), "MenuManager ExplorePage ");
  menus.GoToPreviousMenu();  // there is none
  app.Run(1.5);
  EXPECT_EQ(Loaded(), "MenuManager ExplorePage ");
}

TEST_F(SceneMenus, CanBeUsedOnceTheFadeIsOver) {
  int pressed = 0;
  app.RegisterScene("FollowScene", [&](AppScene& scene) {
    Button& button = AddButton(AddCanvas(scene.CreateObject("Menu")), "Follow");
    button.Frame().Pin(Anchor::Center, {100, 40});
    button.Clicked.Subscribe(button, [&] { ++pressed; });
  });
  Open("FollowScene");
  // The button sits in the center, and the tap only reaches it if nothing left of the fade covers
  // it.
  Tap(Vec2(200, 150));
  EXPECT_EQ(pressed, 1);
}

TEST_F(SceneMenus, AskVisitorsToSignIn) {
  MenuManager& menus = OpenDefault();
  menus.CheckLoggedInThenOpenAddictedScene("MenuProfile");
  EXPECT_EQ(menus.NotifPanel->ConfirmationText->text, "Sign in required.");
  EXPECT_FALSE(menus.IsLoadingScene());
  // An empty UserID means a visitor, so from here on the same call loads the page instead of
  // showing the notice.
  GameStatic::UserID = "sofa";
  menus.CheckLoggedInThenOpenAddictedScene("MenuProfile");
  EXPECT_TRUE(menus.IsLoadingScene());
}

TEST_F(SceneMenus, PagesLieOneBelowTheOther) {
  UIRect& sliding = Box(*canvas, {400, 300});
  std::vector<Ref<UIRect>> pages{Box(sliding, {400, 300}), Box(sliding, {400, 300})};
  auto& menu = canvas->Owner().AddComponent<BaseMenuController>([&](BaseMenuController& made) {
    made.MenuDirection = BaseMenuController::Direction::VERTICAL;
    made.SlidingMenu = sliding;
    made.Menu = pages;
  });
  Frame();
  // The second page is moved down by one page height of 300.
  EXPECT_EQ(pages[1]->AnchoredPosition(), Vec2(0, -300));
  menu.ChangeMenu(1);
  app.Run(0.3);
  // The strip moves up by the same 300, which brings the second page to -300 + 300 = 0.
  EXPECT_EQ(sliding.AnchoredPosition(), Vec2(0, 300));
}

}  // namespace

}  // namespace Mokura::SceneMenus
