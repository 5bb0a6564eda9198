/*
 * Checks panels and small interactive parts by stepping an app in code: a test builds boxes on the
 * fixture's canvas, sets fields on a component, lets time pass with Frame() or app.Run(seconds),
 * and reads positions, sizes, alpha or counters back. Motion depends on that time, so a look taken
 * too early sees a value still on its way. A panel takes up its hidden state in the first frame,
 * so the fields that describe it are set before. Counter receives the operations that components
 * call by name.
 */
#include "core/device/DeviceChange.h"
#include "engine/ui/TestScreen.h"
#include "engine/ui/Widgets.h"
#include "ui/menus/BackKey.h"
#include "ui/panels/RectPointArea.h"
#include "ui/panels/UIPanel.h"
#include "ui/resting/HideUsingNegativeWidth.h"
#include "ui/resting/MenuButton.h"
#include "ui/resting/PullToRefresh.h"
#include "ui/resting/ReactiveUI.h"
#include "ui/resting/SizeUIPanel.h"

namespace Mokura {

namespace {

class Panels : public TestScreen {
 protected:
  UIPanel& AddSlidingPanel() {
    auto& panel = Box(*canvas, {100, 50}).Owner().AddComponent<UIPanel>();
    // The panel hides 200 to the left of its place, so shown means x = 0 and hidden means x =
    // -200.
    panel.hideData.position = {-200, 0};
    return panel;
  }
  static float AlphaOf(const UIPanel& panel) { return panel.GetComponent<CanvasGroup>()->alpha; }
};

TEST_F(Panels, SlideAndFadeIn) {
  UIPanel& panel = AddSlidingPanel();
  Frame();
  EXPECT_EQ(panel.Frame().AnchoredPosition(), Vec2(-200, 0)) << "hidden at the start";
  int told = 0;
  panel.OnHideDelegate.Subscribe(panel, [&] { ++told; });
  panel.Hide(false);
  EXPECT_EQ(told, 0) << "it is hidden already";
  panel.Show(false);
  EXPECT_TRUE(panel.IsShow());
  // After 0.1 seconds the panel must be strictly between both ends, which a jump would fail. The
  // further 0.3 seconds let it arrive.
  app.Run(0.1);
  EXPECT_GT(panel.Frame().AnchoredPosition().x, -200);
  EXPECT_LT(panel.Frame().AnchoredPosition().x, 0);
  app.Run(0.3);
  EXPECT_EQ(panel.Frame().AnchoredPosition(), Vec2(0));
  EXPECT_EQ(AlphaOf(panel), 1);
}

TEST_F(Panels, TheLatestWordHolds) {
  UIPanel& panel = AddSlidingPanel();
  // Both the move and the fade take a second, so Hide comes a tenth of the way into Show. The 2
  // seconds that follow outlast the first animation: if it still ran, it would end at x = 0 with
  // alpha 1.
  panel.showData.time = panel.showColorData.time = 1;
  Frame();
  panel.Show(false);
  app.Run(0.1);
  panel.Hide(false);
  app.Run(2);
  EXPECT_EQ(panel.Frame().AnchoredPosition(), Vec2(-200, 0));
  EXPECT_EQ(AlphaOf(panel), 0);
}

TEST_F(Panels, OneThatWasShownBeforeItsFirstFrameStays) {
  UIPanel& panel = AddSlidingPanel();
  // Shown before any frame has passed, the panel must not be hidden again when the first frame
  // applies the hidden state.
  panel.Show(true);
  Frame();
  EXPECT_TRUE(panel.IsShow());
  EXPECT_EQ(AlphaOf(panel), 1);
}

TEST_F(Panels, LeaveToTheLeftAsAWhole) {
  UIPanel& panel = AddSlidingPanel();
  panel.Owner().AddComponent<HideUsingNegativeWidth>();
  panel.Show(true);
  // The width changes after Show, and x = -340 instead of the -200 in hideData proves that Hide
  // goes by the width of that moment.
  panel.Frame().SetSizeDelta({340, 50});
  panel.Hide(true);
  EXPECT_EQ(panel.Frame().AnchoredPosition().x, -340);
}

TEST_F(Panels, OpenBySize) {
  auto& panel = Box(*canvas, {10, 10}).Owner().AddComponent<SizeUIPanel>();
  panel.showSizeData.sizeDelta = {100, 80};
  panel.hideSizeData.sizeDelta = {100, 0};
  Frame();
  EXPECT_EQ(panel.Frame().Size(), Vec2(100, 0));
  panel.ExecuteShow(true);
  app.Run(0.3);
  EXPECT_EQ(panel.Frame().Size(), Vec2(100, 80));
}

TEST_F(Panels, TakeThePlaceForTheDevicesOrientation) {
  app.CreateObject("Watcher").AddComponent<DeviceChange>();
  auto& element = Box(*canvas, {10, 10}).Owner().AddComponent<ReactiveUI>([&](ReactiveUI& made) {
    made.landscapeTransform = AddElement(*canvas, "Wide").Pin(Anchor::TopLeft, {50, 20}, {5, -5});
    made.portraitTransform = AddElement(*canvas, "High").Pin(Anchor::Bottom, {20, 50}, {0, 9});
  });
  Frame();
  EXPECT_EQ(element.Frame().Size(), Vec2(10)) << "nothing before the first turn";
  // The change from a wide to a high screen is the turn. Pinned to the bottom with a width of 20,
  // the element gets x = (300 - 20) / 2 = 140 and y = 9.
  app.Service<Screen>().Set(300, 400, 96);
  app.Run(0.3);
  ExpectRect(element.Frame().AreaInParent(), {140, 9, 20, 50});
}

class Counter final : public Component {
 public:
  int count = 0;
  void Count() { ++count; }
  // Entering the method under a name is what lets OnBack.Add(scene, "Count") and similar bindings
  // find it.
  static void DescribeOperations(OperationTable& table) { table.Add("Count", &Counter::Count); }
};

TEST_F(Panels, TheBackKeyPassesOverWhatCantBeLeft) {
  std::string left;
  auto add = [&](const char* name) -> UIRect& {
    UIRect& box = Box(*canvas, {100, 100});
    Button& close = AddButton(box.Owner(), name);
    // The name is captured as a pointer and read at the click, so add needs a string that lives as
    // long as the test, such as a literal.
    close.Clicked.Subscribe(close, [&left, &box, name] {
      left += name;
      box.Owner().SetActive(false);
    });
    box.Owner().AddComponent<ClosedByBackKey>([&](auto& made) { made.wayOut = close; });
    return box;
  };
  add("sheet ");
  UIRect& unseen = add("unseen ");
  // The box stays active but its button can't be used, so the first Escape has to skip it and
  // close the sheet.
  unseen.Owner().AddComponent<CanvasGroup>().interactable = false;
  auto& scene = app.CreateObject("Keys").AddComponent<Counter>();
  scene.Owner().AddComponent<BackKey>().OnBack.Add(scene, "Count");
  auto press = [&] {
    for (bool isDown : {true, false}) app.Service<Input>().PostKey({.key = "Escape"}, isDown);
    Frame();
  };
  press();
  EXPECT_EQ(left, "sheet ");
  // The sheet is inactive by now and the other box can't be used. With nothing to close, the key
  // reaches OnBack.
  press();
  EXPECT_EQ(scene.count, 1);
  unseen.GetComponent<CanvasGroup>()->interactable = true;
  press();
  EXPECT_EQ(left, "sheet unseen ");
}

TEST_F(Panels, APulledListIsRefreshedOncePerPull) {
  UIRect& list = Box(*canvas, {100, 100});
  auto& counter = list.Owner().AddComponent<Counter>();
  auto& pull = list.Owner().AddComponent<PullToRefresh>([&](PullToRefresh& made) {
    made.Label = AddElement(*canvas, "Label");
    made.OnPullToRefreshEvent.Add(counter, "Count");
  });
  auto holdAt = [&](float y, double seconds) {
    list.SetAnchoredPosition({0, y});
    app.Run(seconds);
  };
  // A pull to -90 counts after some time between 0.9 and 1.2 seconds. Holding on for 2 more
  // seconds adds nothing; the list has to return to 0 before the next pull counts.
  holdAt(-90, 0.9);
  EXPECT_EQ(counter.count, 0);
  EXPECT_EQ(pull.Label->AnchoredPosition(), Vec2(0, -60));
  holdAt(-90, 2);
  EXPECT_EQ(counter.count, 1);
  holdAt(0, 0.1);
  holdAt(-90, 1.2);
  EXPECT_EQ(counter.count, 2);
}

TEST_F(Panels, ATabWidensToItsLabelWhileItIsChosen) {
  UIRect& tab = Box(*canvas, {40, 40});
  auto& counter = tab.Owner().AddComponent<Counter>();
  tab.Owner().AddComponent<Toggle>();
  auto& button = tab.Owner().AddComponent<MenuButton>([&](MenuButton& made) {
    made.icon = Box(tab, {20, 20}).GetComponent<Image>();
    made.label = AddLabel(tab, "");
  });
  MenuButton::MenuItem item{.Label = "Home"};
  item.Events.Add(counter, "Count");
  button.SetMenuItem(item);
  EXPECT_EQ(button.label->text, "HOME");
  button.SetDefaultMenu();
  app.Run(0.3);
  // The width is made up of the icon's 20, the label's preferred width and 10 more. Switching the
  // toggle off gives the 40 back.
  EXPECT_FLOAT_EQ(tab.Size().x, 20 + button.label->PreferredSize().x + 10);
  EXPECT_EQ(counter.count, 1);
  tab.GetComponent<Toggle>()->SetIsOn(false);
  app.Run(0.3);
  EXPECT_EQ(tab.Size().x, 40);
}

TEST_F(Panels, AnArrowPointsAtItsTargetAndTakesThePanelAlong) {
  UIRect& area = Box(*canvas, {600, 100});
  UIRect& sheet = Box(area, {500, 80});
  UIRect& arrow = Box(sheet, {10, 10});
  UIRect& target = Box(*canvas, {10, 10});
  auto& pointer = area.Owner().AddComponent<RectPointArea>();
  pointer.trianglePoint = arrow;
  pointer.followingInSlideRects = {sheet};
  pointer.SetTarget(target.Owner());
  // The arrow's offset is inside the sheet, so both offsets add up to the target's: 350 = 280 + 70
  // and -300 = -280 - 20. Up to 280 the arrow goes alone; the sheet takes the rest, and returns to
  // 0 in the second case.
  struct {
    float target, arrow, sheet;
  } cases[] = {{350, 280, 70}, {-100, -100, 0}, {-300, -280, -20}};
  for (auto& expected : cases) {
    target.SetAnchoredPosition({expected.target, -200});
    app.Run(0.05);
    EXPECT_NEAR(arrow.AnchoredPosition().x, expected.arrow, 0.01);
    EXPECT_NEAR(sheet.AnchoredPosition().x, expected.sheet, 0.01);
  }
  pointer.UpdatePositionToTarget = false;
  app.Run(0.05);
  EXPECT_EQ(arrow.AnchoredPosition().x, 0);
  EXPECT_EQ(sheet.AnchoredPosition().x, 0);
}

}  // namespace

}  // namespace Mokura
