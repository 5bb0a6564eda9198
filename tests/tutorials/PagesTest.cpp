/*
 * Tests the swipe detector and the tutorial pages that it turns. The fixture puts both on one 400
 * by 300 area with three pages and shows the tutorial; Stroke then plays one finger. The first
 * test listens to the detector alone, the second looks at which page is shown and where the pages
 * lie.
 */
#include "engine/ui/TestScreen.h"
#include "tutorials/pages/OnboardingTutorialContent.h"

namespace Mokura::Tutorials {

namespace {

class Pages : public TestScreen {
 protected:
  Pages() {
    UIRect& area = Box(*canvas, {400, 300});
    detector = area.Owner().AddComponent<ScreenGestureDetector>();
    pages = area.Owner().AddComponent<OnboardingTutorialContent>([&](OnboardingTutorialContent& content) {
      content.gestureDetector = *detector;
      content.panel = area.Owner().AddComponent<UIPanel>();
      UIRect& bullet = Box(area, {8, 8});
      content.bulletIndicator = area.Owner().AddComponent<CustomBulletIndicator>(
          [&](CustomBulletIndicator& bullets) { bullets.templateObject = bullet; });
      for (int i = 0; i < 3; ++i) {
        content.content.emplace_back(AddElement(area, "Page").Owner().AddComponent<CanvasGroup>());
      }
    });
    Frame();
    pages->ShowOnboardingTutorial();
    Frame();
  }
  // Goes straight from down to up without a move, so the two ends alone decide what it was. The
  // run at the end gives a page time to slide.
  void Stroke(Vec2 by) {
    Down({200, 150});
    Up(Vec2(200, 150) + by);
    Frame();
    app.Run(0.4);
  }
  Ref<ScreenGestureDetector> detector;
  Ref<OnboardingTutorialContent> pages;
};

}  // namespace

TEST_F(Pages, AStrokeIsOneSwipeOrOneTapOrNothing) {
  std::string seen;
  detector->OnTap.Subscribe(*detector, [&] { seen += "T"; });
  // Depends on the order of SwipeDirection: up, down, left, right. The longer axis decides, so
  // (-9, 2) adds an L.
  detector->OnSwipe.Subscribe(*detector, [&](SwipeDirection direction) { seen += "UDLR"[int(direction)]; });
  for (Vec2 by : {Vec2(0), Vec2(1, 0), Vec2(-9, 2), Vec2(5, -5), Vec2(20, 20), Vec2(2, 7)}) Stroke(by);
  EXPECT_EQ(seen, "TRLDU") << "what is exactly diagonal is none of them";
  detector->SetThresholdsInCentimetres(0.3f);  // 11 pixels here
  // About 4 pixels long, below the new threshold and therefore a tap, whereas a single pixel was a
  // swipe before.
  Stroke({4, 1});
  // The first finger never moves and the second goes 50 pixels; judged one by one they would be a
  // tap and a swipe.
  Down({150, 150});
  Down({250, 150}, 1);
  Move({300, 150}, 1);
  Up({150, 150});
  Up({300, 150}, 1);
  EXPECT_EQ(seen, "TRLDUT") << "two fingers that spread turn no page";
  detector->Deactivate();
  Stroke({0, 0});
  EXPECT_EQ(seen, "TRLDUT");
}

TEST_F(Pages, SwipesAndTapsTurnThePagesWithoutGoingRound) {
  // Each call carries on from the page where the last one stopped. In the second, a tap and a
  // swipe to the left lead to page 2, and the last tap stays there.
  auto shown = [&](std::initializer_list<Vec2> strokes) {
    for (Vec2 by : strokes) Stroke(by);
    return pages->CurrentContent();
  };
  EXPECT_EQ(shown({{40, 0}}), 0);
  EXPECT_EQ(shown({{0, 0}, {-40, 0}, {0, 0}}), 2);
  EXPECT_EQ(pages->content[2]->Frame().AnchoredPosition().x, 0);
  // The page before has moved out by the full width of the area.
  EXPECT_EQ(pages->content[1]->Frame().AnchoredPosition().x, -400);
  EXPECT_EQ(shown({{40, 0}}), 1);
}

}  // namespace Mokura::Tutorials
