/*
 * Checks that with MOKURA_home set to "studio" the splash screen leads to one web view manager,
 * which shows its error panel instead of the page when there is no server.
 */
#include "app/RunningApp.h"
#include "web/WebviewManager.h"

namespace Mokura {

namespace {

class StudioAtHome : public RunningApp {
 protected:
  // Set after the app is built, but before the scene is loaded.
  struct Setting {
    Setting() { setenv("MOKURA_home", "studio", 1); }
    ~Setting() { unsetenv("MOKURA_home"); }
  } setting_;
};

}  // namespace

TEST_F(StudioAtHome, ComesInPlaceOfTheHomePageAndSaysWhenItCantBeReached) {
  app.LoadScene("Splashscreen");
  ASSERT_TRUE(RunUntil([&] { return FindButton("Try again"); }));  // there is no server here
  auto studio = app.FindComponents<Web::WebviewManager>();
  ASSERT_EQ(studio.size(), 1u);
  EXPECT_TRUE(studio[0]->errorPanel->IsActive());
  EXPECT_FALSE(studio[0]->webView->IsShown());
}

}  // namespace Mokura
