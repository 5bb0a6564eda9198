/*
 * Checks the device services of an app without a window: the screen's orientation, the opening of
 * addresses and the file dialogs. Each test takes a service from its own App and drives it
 * directly, with scripted answers in place of a user. Where time matters, the app is stepped or
 * run by hand, because dialogs answer in a later frame and the limit on addresses is counted by
 * the minute.
 */
#include <gtest/gtest.h>

#include "engine/device/AddressOpener.h"
#include "engine/device/FileDialogs.h"
#include "engine/device/Screen.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"

namespace Engine {
namespace {

TEST(Screen, TurnsWhenItsOrientationIsNotAllowed) {
  App app;
  auto& screen = app.Service<Screen>();
  screen.Set(1000, 600, 96);
  int changes = 0;
  auto changed = screen.Changed.Subscribe([&] { ++changes; });
  screen.AllowOrientations({ScreenOrientation::Portrait});
  // The allowed portrait makes width and height change places, so 1000 by 600 becomes 600 by 1000.
  EXPECT_EQ(screen.Size(), Vec2(600, 1000));
  EXPECT_EQ(screen.SafeArea(), (Rect{0, 0, 600, 1000}));
  screen.AllowOrientations({ScreenOrientation::Portrait, ScreenOrientation::LandscapeLeft});
  // Portrait was still allowed the second time, so nothing turned and no second change was raised.
  EXPECT_EQ(changes, 1);
  screen.AllowOrientations({ScreenOrientation::LandscapeRight});
  EXPECT_EQ(screen.Orientation(), ScreenOrientation::LandscapeRight);
}

TEST(AddressOpener, OpensOnlyWebAndMailAddresses) {
  App app;
  auto& opener = app.Service<AddressOpener>();
  for (const char* address :
       {"https://example.org/?a=b c", "HTTP://example.org", "mailto:a@example.org?subject= "}) {
    EXPECT_TRUE(opener.Open(address)) << address;
  }
  // The last address begins like a good one but has a line break in it, so the beginning alone
  // does not decide.
  for (const char* address : {"file:///etc/passwd", "/etc/passwd", "-h", "https", "", "javascript:alert(1)",
                              "https://example.org/\nfile:///"}) {
    EXPECT_FALSE(opener.Open(address)) << address;
  }
  // Only the three addresses that were opened are recorded, none of the refused ones.
  EXPECT_EQ(opener.Opened().size(), 3u);
}

TEST(AddressOpener, OpensTenAMinuteAndSaysOnceWhyNotMore) {
  App app;
  auto& opener = app.Service<AddressOpener>();
  int notices = 0;
  opener.OnTooMany = [&](auto&) { ++notices; };
  for (size_t minute : {1, 2}) {
    for (int i = 0; i < 500; ++i) (void)opener.Open("https://example.org");
    EXPECT_EQ(opener.Opened().size(), minute * 10);
    EXPECT_EQ(notices, minute);
    // Takes the app past the minute, so that ten more may open and one more notice comes: 10 and 1
    // at first, then 20 and 2.
    app.Run(61, 1);
  }
}

TEST(FileDialogs, AnswersInALaterFrameWithTheExtensionOfTheFilter) {
  App app;
  auto& dialogs = app.Service<FileDialogs>();
  dialogs.Script("/tmp/my project");
  std::vector<std::optional<std::string>> answers;
  FileDialog save{.kind = FileDialog::Kind::Save, .filters = {{"pmok", {"pmok"}}}};
  dialogs.Show(save, [&](auto path) { answers.push_back(path); });
  dialogs.Show(save, [&](auto path) { answers.push_back(path); });
  EXPECT_TRUE(answers.empty());
  app.Step(0.02f);
  // The script held one answer, which got the filter's extension; the second dialog found none
  // left and counts as cancelled.
  EXPECT_EQ(answers, (std::vector<std::optional<std::string>>{"/tmp/my project.pmok", std::nullopt}));
}

TEST(FileDialogs, AskAboutAFileOfTheCompletedName) {
  App app;
  auto& dialogs = app.Service<FileDialogs>();
  std::string typed = testing::TempDir() + "known", known = typed + ".png", other = typed + " too.png";
  ASSERT_TRUE(Files::Write(known, "a picture"));
  FileDialog save{.kind = FileDialog::Kind::Save, .filters = {{"pictures", {"png"}}}};
  using Answers = std::vector<std::optional<std::string>>;
  // The typed name is completed to known.png, which exists, so a question follows. In the first
  // case it is answered with yes; in the second with no, after which a name that is still free
  // needs no question.
  for (auto& [script, expected] :
       {std::pair<Answers, std::string>{{typed, "yes"}, known}, {{typed, std::nullopt, other}, other}}) {
    for (auto& step : script) dialogs.Script(step);
    std::optional<std::string> chosen;
    dialogs.Show(save, [&](auto path) { chosen = path; });
    app.Step(0.02f);
    EXPECT_EQ(chosen, expected);
  }
  EXPECT_EQ(dialogs.Shown().back().name, "known.png") << "after a no, another name can be chosen";
}

}  // namespace
}  // namespace Engine
