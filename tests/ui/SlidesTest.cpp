/*
 * Plays gestures and timed changes on sheets, page slides, bullets, folding panels, expanding
 * toggles and tutorial videos. A gesture is made of moves followed by a release, and app.Run then
 * gives the part time to settle before its resting state is read. Several tests keep one object
 * through a row of steps, so a step starts from where the last one ended and their order matters.
 * Scroll positions run from 1 at the start to 0 at the far end; for the sheet that means 1 at rest
 * and 0 when open.
 */
#include "core/device/DeviceChange.h"
#include "engine/ui/TestScreen.h"
#include "ui/resting/FoldingPanel.h"
#include "ui/resting/PullUpSheet.h"
#include "ui/resting/SnappingSlide.h"
#include "ui/resting/ToggleExpand.h"
#include "ui/resting/TutorialVideoController.h"
#include "ui/slides/CustomBulletIndicator.h"

namespace Mokura {

namespace {

class Slides : public TestScreen {};

// The screen is 300 high: at rest 100 of the sheet are seen, and it has 180 to go.
class Sheets : public Slides {
 protected:
  Sheets() {
    // The way to go is the height of 300 less the 20 left above and the 100 already seen.
    sheet = AddPullUpSheet(canvas->Owner(), "Objects", {.atRest = 100, .aboveWhenOpen = 20});
    // Twenty entries of 40 make 800, more than the sheet can show, so the list has something to
    // scroll.
    for (int i = 0; i < 20; ++i) Box(*sheet.content, {100, 40}).Prefer({-1, 40});
    sheet.scroll->OnClosed.Subscribe(*sheet.scroll, [this] { ++closed; });
    app.Run(0.1);
  }
  float SheetPosition() const { return sheet.scroll->parentScrollRect->VerticalPosition(); }
  float ListPosition() const { return sheet.scroll->childScrollRect->VerticalPosition(); }
  // Twenty small moves let the drag pass from the sheet to its list on the way; a single jump
  // would not show that. The button must be down already, and no release is sent.
  void MoveSlowly(Vec2 from, Vec2 to) {
    for (int i = 1; i <= 20; ++i) Move(glm::mix(from, to, float(i) / 20));
  }
  PullUpSheet sheet;
  int closed = 0;
};

TEST_F(Sheets, OneDragOpensTheSheetThenScrollsItsListAndGoesBack) {
  const Vec2 low(200, 20), high(200, 290);
  Down(low);
  // Of the 270 upwards the sheet needs 180 to open, and what is left scrolls the list. Downwards
  // the list returns to its top first, and then the sheet follows.
  MoveSlowly(low, high);
  EXPECT_EQ(SheetPosition(), 0);
  EXPECT_LT(ListPosition(), 0.95f);
  MoveSlowly(high, low);
  EXPECT_EQ(ListPosition(), 1);
  EXPECT_GT(SheetPosition(), 0.6f);
  Up(low);
  // The sheet was pulled a long way down, but from the open state and not beyond its rest, so
  // letting go doesn't count as closing.
  app.Run(0.4);
  EXPECT_EQ(SheetPosition(), 1);
  EXPECT_EQ(closed, 0);
}

TEST_F(Sheets, SnapToTheNearerEndAndCloseWhenPulledFarDown) {
  const Vec2 from(200, 90);
  struct {
    float moved, expected;
    int closed;
  } cases[] = {{120, 0, 0}, {-160, 1, 0}, {60, 1, 0}, {-40, 1, 0}, {-80, 1, 1}};
  for (auto& expected : cases) {
    Drag(from, {0, expected.moved});
    Up(from + Vec2(0, expected.moved));
    app.Run(0.4);
    EXPECT_NEAR(SheetPosition(), expected.expected, 1e-4f) << expected.moved;
    EXPECT_EQ(closed, expected.closed) << expected.moved;
  }
}

TEST_F(Slides, TurnByWholePages) {
  SceneObject& view = Box(*canvas, {200, 100}).Owner();
  auto& scroll = view.AddComponent<ScrollView>();
  scroll.vertical = false;
  auto& row = AddRow(view);
  row.spacing = 0;
  row.Frame().SetAnchors(Anchor::BottomLeft, Anchor::TopLeft);
  row.Frame().SetPivot(Anchor::Left);
  row.Frame().SetAnchoredPosition({0, 0});
  // The row takes its width from its pages, and anchored at the left it moves to negative x as
  // pages are turned.
  row.Frame().FitContent(true, false);
  scroll.content = row.Frame();
  Box(row, {10, 50}).Owner().SetActive(false);  // the template
  for (int i = 0; i < 3; ++i) Box(row, {10, 50});
  auto& marker = AddRow(*canvas);
  SceneObject& dot = Box(marker, {8, 8}).Owner();
  dot.AddComponent<PageDot>([&](PageDot& made) { made.dot = Box(dot, {4, 4}).Owner(); });
  auto& slide = view.AddComponent<SnappingSlide>([&](SnappingSlide& made) {
    made.scrollRect = scroll;
    made.PageMarker = marker.Owner();
  });
  // Comes after the pages and the marker with its template dot are in place, as the slide works on
  // both.
  slide.Initialize();
  Frame();
  auto turn = [&](float x) {
    Drag({200, 150}, {x, 0});
    Up({200 + x, 150});
    app.Run(0.6);
    return slide.CurrentPage.Get();
  };
  EXPECT_EQ(turn(-30), 0) << "too short";
  // A drag of 80 on a view of 200 is less than half, yet enough to turn. The row then rests at
  // -200, so a page is as wide as the view, though its box was made 10 wide.
  EXPECT_EQ(turn(-80), 1);
  EXPECT_EQ(row.Frame().AnchoredPosition().x, -200);
  EXPECT_EQ(turn(-80), 2);
  EXPECT_EQ(turn(-80), 2) << "the last one";
  // Writes the dots as text in their order, with x for a lit one, so that number and place are
  // compared at once.
  auto lit = [&] {
    std::string text;
    for (auto* each : marker.Owner().GetComponentsInChildren<PageDot>()) {
      text += each->dot->IsActiveSelf() ? 'x' : '.';
    }
    return text;
  };
  EXPECT_EQ(lit(), "..x");
  // A page added later gets its dot by the next frame, and the current page stays the same.
  Box(row, {10, 50});
  Frame();
  EXPECT_EQ(lit(), "..x.");
  // Destroying pages may change the list of children, so the loop goes over a copy.
  for (SceneObject* page : std::vector(row.Owner().Children().begin(), row.Owner().Children().end())) {
    Destroy(*page);
  }
  Frame();
  turn(-80);  // without pages nothing happens
}

TEST_F(Slides, LightTheBulletOfAPage) {
  auto& row = AddRow(*canvas);
  // The row must leave the widths alone, or the wider active bullet could not be seen.
  row.controlWidth = false;
  SceneObject& bullet = Box(row, {8, 8}).Owner();
  bullet.SetActive(false);
  auto& bullets = row.Owner().AddComponent<CustomBulletIndicator>([&](CustomBulletIndicator& made) {
    made.templateObject = bullet.GetComponent<UIRect>();
    made.activeTransform.SizeDelta = {20, 8};
  });
  bullets.InitBullet(5);
  // The second call replaces the five bullets by three and doesn't add to them. Of the indices
  // below only 1 lies within 0 to 2; -1 and 3 are ignored and leave bullet 1 active.
  bullets.InitBullet(3);
  for (int index : {-1, 1, 3}) bullets.ActivateBullet(index);
  app.Run(0.4);
  std::vector<float> widths;
  for (auto* image : row.Owner().GetComponentsInChildren<Image>()) widths.push_back(image->Frame().Size().x);
  EXPECT_EQ(widths, (std::vector<float>{8, 20, 8}));
}

TEST_F(Slides, PanelsFoldFromTheLastToTheFirstAndComeBack) {
  std::vector<Ref<UIRect>> panels;
  for (float y : {10.f, 60.f, 110.f})
    panels.push_back(Box(*canvas, {40, 40}).Pin(Anchor::Bottom, {40, 40}, {0, y}));
  auto& folding =
      canvas->Owner().AddComponent<FoldingPanel>([&](FoldingPanel& made) { made.Panels = panels; });
  auto active = [&] {
    return std::count_if(panels.begin(), panels.end(), [](auto& panel) { return panel->Owner().IsActive(); });
  };
  folding.Fold(false);
  // Long enough for the last panel to go and too short for the next one. Unfolding thus starts
  // halfway, and must still bring the panel back to its own y of 110.
  app.Run(0.34);
  EXPECT_EQ(active(), 2);
  EXPECT_FALSE(panels[2]->Owner().IsActive());
  folding.Unfold(false);
  app.Run(0.5);
  EXPECT_EQ(active(), 3);
  EXPECT_EQ(panels[2]->AnchoredPosition().y, 110);
}

TEST_F(Slides, AToggleGrowsOrShrinksItsBox) {
  // Both types change the height by the 80 of the inner box, in opposite directions: 200 + 80 =
  // 280 and 200 - 80 = 120. Growing shows the object only when there is room for it; shrinking
  // hides it at once.
  for (auto type : {ToggleExpand::ToggleType::Expand, ToggleExpand::ToggleType::Hide}) {
    bool doesHide = type == ToggleExpand::ToggleType::Hide;
    UIRect& box = Box(*canvas, {100, 200});
    UIRect& more = Box(box, {100, 80});
    auto& toggle = Box(*canvas, {10, 10}).Owner().AddComponent<Toggle>();
    toggle.Owner().AddComponent<ToggleExpand>([&](ToggleExpand& made) {
      made.rectTransform = box;
      made.toggle = toggle;
      made.objectsToEnable = {more};
      made.toggleType = type;
    });
    Frame();
    toggle.SetIsOn(true);
    EXPECT_FALSE(more.Owner().IsActive()) << "before it has grown, or as it shrinks";
    app.Run(0.3);
    EXPECT_EQ(box.Size().y, doesHide ? 120 : 280);
    EXPECT_EQ(more.Owner().IsActive(), !doesHide);
    toggle.SetIsOn(false);
    app.Run(0.3);
    EXPECT_EQ(box.Size().y, 200);
    EXPECT_EQ(more.Owner().IsActive(), doesHide);
  }
}

TEST_F(Slides, ATutorialVideoThatIsHiddenInTimeNeverPlays) {
  UIRect& panel = Box(*canvas, {200, 100});
  UIRect& entry = Box(panel, {50, 20});
  auto& videos = canvas->Owner().AddComponent<TutorialVideoController>([&](TutorialVideoController& made) {
    made.Tutorials = {{"/no/such/video.mp4", "First steps", "How to begin", entry}};
    made.Player = panel.Owner().AddComponent<VideoPlayer>();
    made.Screen = AddElement(panel, "Screen").Owner().AddComponent<RawImage>();
    made.Overlay = Box(*canvas, {400, 300}).GetComponent<Image>();
    made.CurrentTutorial = Box(panel, {50, 20});
    made.Description = AddLabel(panel, "");
    made.tutorialPanel = panel.Owner().AddComponent<UIPanel>();
  });
  Frame();
  auto showFor = [&](double seconds) {
    videos.ShowPanel(false);
    app.Run(seconds);
    // The address is read before hiding, because HidePanel empties it. Only the address is
    // checked, so the file needn't exist.
    std::string loaded = videos.Player->Address();
    videos.HidePanel(false);
    app.Run(0.5);
    EXPECT_EQ(videos.Player->Address(), "");
    EXPECT_FALSE(videos.Overlay->Owner().IsActive());
    return loaded;
  };
  // Loading starts between 0.2 and 0.4 seconds after ShowPanel. Hidden before that, the video must
  // not be loaded later on either, as the address is still empty after another 0.5 seconds.
  EXPECT_EQ(showFor(0.2), "") << "hidden while it still opens";
  EXPECT_EQ(showFor(0.4), "/no/such/video.mp4");
  EXPECT_EQ(videos.Description->text, "How to begin");
}

}  // namespace

}  // namespace Mokura
