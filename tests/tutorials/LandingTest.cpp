/*
 * Tests the landing page through drags, wheel and taps, as a user would turn it. The fixture
 * registers the page and an empty scene to leave for, and Open loads the page and finds its
 * controller. The four pages lie side by side, so page n rests at a scroll position of n / 3.
 */
#include "core/state/GameStatic.h"
#include "engine/ui/TestScreen.h"
#include "tutorials/landing/LandingPage.h"
#include "tutorials/landing/LandingPageController.h"

namespace Mokura::Tutorials {

namespace {

class Landing : public TestScreen {
 protected:
  // The history is static and would carry over from one test to the next, so it is cleared before
  // and after.
  Landing() {
    GameStatic::ResetMenuHistory();
    app.Service<Screen>().Set(400, 390, 96);  // a phone that lies on its side
    app.RegisterScene("LandingPage", BuildLandingPage);
    app.RegisterScene("WebInterface", [](AppScene&) {});
  }
  ~Landing() override { GameStatic::ResetMenuHistory(); }
  void Open() {
    app.LoadScene("LandingPage");
    app.Run(0.5);
    page = app.FindComponent<LandingPageController>();
  }
  float Place() { return page->scrollRectInfo->HorizontalPosition(); }
  // On the 400 wide screen, -60 is 0.15 of a page and stays, while -160 is 0.4 and turns it. The
  // run afterwards lets the page snap.
  void DragPages(float by) {
    Drag({200, 200}, {by, 0});
    Up({200 + by, 200});
    app.Run(0.5);
  }
  Ref<LandingPageController> page;
};

}  // namespace

TEST_F(Landing, PagesTurnByDragsAndSnap) {
  Open();
  DragPages(-60);
  EXPECT_EQ(page->CurrentPage(), 0) << "less than a quarter";
  EXPECT_NEAR(Place(), 0, 0.01f);
  DragPages(-160);
  EXPECT_EQ(page->CurrentPage(), 1);
  EXPECT_NEAR(Place(), 1 / 3.0f, 0.01f);
  page->SkipInfo();
  app.Run(0.5);
  EXPECT_NEAR(Place(), 1, 0.01f);
  // Already on the last page, so this must change nothing; the drag back then ends on page 2.
  page->NextInfo();
  DragPages(160);
  EXPECT_EQ(page->CurrentPage(), 2) << "also back from the end";
  app.Service<Input>().PostMouseMove({200, 200});
  app.Service<Input>().PostScroll({0, -1});
  app.Run(0.5);
  EXPECT_NEAR(Place(), 2 / 3.0f, 0.01f) << "the wheel turns none by halves";
}

TEST_F(Landing, WhoComesBackFindsTheWaysIntoTheApp) {
  // Set before Open, because the page chooses where to start when it loads.
  GameStatic::SetPreviousScene("ARMarkerScan");
  Open();
  EXPECT_EQ(page->CurrentPage(), 3);
  Tap(*page->NoLogin);
  app.Run(0.5);
  EXPECT_EQ(app.ActiveScene().Name(), "WebInterface") << "where there is no such scene";
  EXPECT_EQ(GameStatic::PreviousScene(), "LandingPage");
}

}  // namespace Mokura::Tutorials
