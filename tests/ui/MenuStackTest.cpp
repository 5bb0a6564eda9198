/*
 * Checks the stack of menus that MenuManager keeps, mostly by the order in which it tells menus
 * and listeners. Logging menus and two subscribed listeners write into one shared journal, and a
 * test empties it after each action and compares the words. Other tests look at the top menu
 * directly, or at what the manager and MenuActionReceiver do to other objects.
 */
#include <gtest/gtest.h>

#include <functional>

#include "core/events/EventManager.h"
#include "engine/base/Logger.h"
#include "engine/scene/App.h"
#include "engine/ui/Canvas.h"
#include "ui/resting/MenuActionReceiver.h"

namespace Mokura {

using namespace MenuEvents;

namespace {

std::string journal;  // what menus and listeners were told, one word each

// Empties the journal as it reads it, so each comparison sees only what happened since the last
// one.
std::string TakeJournal() { return std::exchange(journal, ""); }
void Note(const std::string& word) { journal += (journal.empty() ? "" : " ") + word; }

class LoggingMenu final : public MenuController {
 public:
  // Lets a test act from inside OnOpen, while the manager is still busy opening.
  std::function<void()> whenOpened;

  void OnOpen(bool isImmediate) override {
    Note(MenuId + (isImmediate ? ".open!" : ".open"));
    if (whenOpened) whenOpened();
  }
  void OnClose(bool isImmediate) override { Note(MenuId + (isImmediate ? ".close!" : ".close")); }
  void OnToggle(bool calledOnOpen, bool) override {
    Note(MenuId + (calledOnOpen ? ".toggleOn" : ".toggleOff"));
  }
  void OnPause() override { Note(MenuId + ".pause"); }
  void OnResume() override { Note(MenuId + ".resume"); }
  // Only A writes this down; otherwise one announcement would appear once for each menu that hears
  // it.
  void OnTopMenuAnnounced(MenuController& top) override {
    if (MenuId == "A") Note("top=" + top.MenuId);
  }
};

class MenuStack : public testing::Test {
 protected:
  MenuStack() {
    journal.clear();
    SceneObject& canvas = app.CreateObject("Canvas");
    for (const char* id : {"A", "B", "C", "N", "M"}) {
      auto& menu = app.CreateObject(id, &canvas).AddComponent<LoggingMenu>([id](LoggingMenu& made) {
        made.MenuId = id;
        // Compares letters: A, B and C come before M and block, while N and M don't.
        made.IsBlockOther = std::string(id) < "M";
      });
      if (menu.MenuId == "B") menu.Owner().SetActive(false);  // registered all the same
    }
    // The manager comes after its menus and opens A while it is being added. The listeners below
    // subscribe later, which is why the first journal has no opened=A.
    manager =
        &canvas.AddComponent<MenuManager>([&](MenuManager& made) { made.initialOpenedMenus = {Menu("A")}; });
    manager->OnTargetMenuOpened.Subscribe(*manager,
                                          [](MenuController& menu) { Note("opened=" + menu.MenuId); });
    manager->OnTargetMenuClosed.Subscribe(*manager,
                                          [](MenuController& menu) { Note("closed=" + menu.MenuId); });
  }

  // Includes inactive objects, as B is switched off. An unknown id throws, so a misspelt one fails
  // the test at once.
  LoggingMenu& Menu(const std::string& id) {
    for (LoggingMenu* menu : app.FindComponents<LoggingMenu>(true)) {
      if (menu->MenuId == id) return *menu;
    }
    throw std::out_of_range(id);
  }
  App app;
  MenuManager* manager;
};

// One stack runs through all steps, so a step depends on those before it. After B and N it holds
// A, B, N; opening C removes N, which blocks nothing, and leaves A, B, C.
TEST_F(MenuStack, TellsMenusAndListenersInOrder) {
  EXPECT_EQ(TakeJournal(), "A.open! A.resume top=A");
  struct {
    const char* what;
    std::function<void()> act;
    // Hides the global of the same name inside the struct; the steps reach that one through
    // TakeJournal.
    const char* journal;
  } steps[] = {
      {"a blocking menu pauses the one below", [&] { manager->Open("B"); },
       "A.pause B.open B.resume opened=B top=B"},
      {"one that blocks nothing pauses none", [&] { manager->Open("N"); }, "N.open N.resume opened=N top=N"},
      {"and is closed by the next one", [&] { manager->Open("C"); },
       "N.close B.resume closed=N top=B B.pause C.open C.resume opened=C top=C"},
      {"the top is open already", [&] { manager->Open("C"); }, ""},
      {"closing the top brings back the one below", [&] { manager->Close("C"); },
       "C.close B.open B.resume closed=C top=B"},
      {"closing what isn't open", [&] { manager->Close("C"); }, ""},
      {"by event, at once", [&] { Raise(MenuOpenEvent("C", true)); },
       "B.pause C.open! C.resume opened=C top=C"},
      {"a menu further down closes all above it", [&] { manager->Open("A"); },
       "C.close B.close A.open A.resume opened=A top=A"},
      {"the last one stays open", [&] { manager->Toggle("A", false); }, "A.toggleOff"},
      {"toggled on", [&] { manager->Toggle("B", false); },
       "B.toggleOn A.pause B.open B.resume opened=B top=B"},
      {"back closes the top", [&] { Raise(MenuBackEvent()); },
       "B.close A.open A.resume closed=B top=A top=A"},
      {"an unknown id", [&] { Raise(MenuOpenEvent("X")); }, ""},
      {"to the root", [&] { manager->Open("B"), manager->Open("N"), TakeJournal(), manager->OpenRootMenu(); },
       "N.close closed=N B.close closed=B A.open opened=A"},
      {"the lowest may go while others are open",
       [&] { manager->Open("B"), TakeJournal(), manager->Close("A"); }, "A.close closed=A top=B"},
      {"all but the last", [&] { manager->TriggerAllOnClose(true); }, ""},
  };
  for (auto& step : steps) {
    // Some steps first open menus and throw those words away with TakeJournal, so that only the
    // call in question is compared.
    step.act();
    EXPECT_EQ(TakeJournal(), step.journal) << step.what;
  }
}

// B's OnOpen opens C before B's own opening has finished, and C must still end up on top.
TEST_F(MenuStack, AMenuMayOpenAnotherOneWhileItOpens) {
  Menu("B").whenOpened = [&] { manager->Open("C"); };
  manager->Open("B");
  EXPECT_EQ(manager->GetTopMenu(), &Menu("C"));
}

TEST_F(MenuStack, GoesOnWithoutADestroyedMenu) {
  manager->Open("B");
  manager->Open("C");
  Destroy(Menu("C").Owner());
  // Gives the destruction a frame to take effect. Of A, B and C only the first two are left, so
  // Back closes B and arrives at A.
  app.Step(0.02f);
  manager->Back();
  EXPECT_EQ(manager->GetTopMenu(), &Menu("A"));
  Destroy(Menu("A").Owner());
  app.Step(0.02f);
  manager->Back();  // nothing is open
  EXPECT_EQ(manager->GetTopMenu(), nullptr);
}

// One CanvasGroup on the manager's own object hides the menus and stops their touches, without
// closing any.
TEST_F(MenuStack, HidesAllMenusAtOnce) {
  Raise(HideMenu());
  auto& group = *manager->GetComponent<CanvasGroup>();
  EXPECT_EQ(group.alpha, 0);
  EXPECT_FALSE(group.blocksTouches);
  Raise(UnhideMenu());
  EXPECT_EQ(group.alpha, 1);
  EXPECT_TRUE(group.blocksTouches);
}

TEST_F(MenuStack, OfTwoMenusWithOneIdTheFirstCounts) {
  // A second canvas with a manager of its own keeps the twins apart from the fixture's menus.
  SceneObject& canvas = app.CreateObject("Other canvas");
  auto add = [&](const char* name) {
    return Ref<LoggingMenu>(app.CreateObject(name, &canvas).AddComponent<LoggingMenu>([](LoggingMenu& menu) {
      menu.MenuId = "Twin";
    }));
  };
  auto first = add("First");
  add("Second");
  // Starts before the manager is added, so that a message logged while it collects its menus is
  // caught too.
  LogCapture log;
  auto& other = canvas.AddComponent<MenuManager>();
  other.Open("Twin");
  EXPECT_EQ(other.GetTopMenu(), first.Get());
  EXPECT_TRUE(log.Contains("Twin"));
}

class Lamp final : public Component {
 public:
  bool isOn = false;
  void Switch(bool value) { isOn = value; }
  // Makes Switch callable by its name, which is how the receiver below is wired to it.
  static void DescribeOperations(OperationTable& table) { table.Add("Switch", &Lamp::Switch); }
};

// The receiver is tied to B alone. Its OnOpen actions already run at the start, opening C leaves
// the lamp as it was, and once the receiver is destroyed B no longer reaches the lamp.
TEST_F(MenuStack, CallsWhatASceneWiredForOneMenu) {
  auto& lamp = app.CreateObject("Lamp").AddComponent<Lamp>();
  auto& receiver = lamp.Owner().AddComponent<MenuActionReceiver>([&](MenuActionReceiver& made) {
    made.targetMenuController = Menu("B");
    made.OnOpen.Add(lamp, "Switch", true);
    made.OnClose.Add(lamp, "Switch", false);
  });
  app.Step(0.02f);
  EXPECT_TRUE(lamp.isOn) << "called at the start";
  manager->Open("B");
  manager->Close("B");
  EXPECT_FALSE(lamp.isOn);
  manager->Open("C");
  EXPECT_FALSE(lamp.isOn);
  // Only the component goes; the lamp on the same object stays and can still be checked.
  Destroy(receiver);
  app.Step(0.02f);
  manager->Open("B");
  EXPECT_FALSE(lamp.isOn);
}

}  // namespace

}  // namespace Mokura
