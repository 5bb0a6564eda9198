/*
 * Checks the helpers for texts, numbers, moments, layers, frame rates and pictures, most of them
 * as tables of input and expected result. Plain functions are tested alone; those that need
 * objects, services or routines run in a fixture with an app and a temporary home. The time zone
 * and the language belong to the whole process, so the tests that change them set them back before
 * they end.
 */
#include "core/utilities/MokuraUtility.h"

#include <gtest/gtest.h>

#include <cmath>

#include "core/project/VectorValue.h"
#include "core/resting/NonceHelper.h"
#include "core/utilities/I18n.h"
#include "engine/device/Device.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "engine/storage/Preferences.h"
#include "support/TemporaryHome.h"
#include "support/TestServer.h"

using namespace std::chrono_literals;

namespace Mokura {

using namespace MokuraUtility;

TEST(MokuraUtility, WritesTextsAndNumbers) {
  struct Case {
    std::string result, expected;
  };
  // The limit of CutText counts characters and not bytes: each letter of "äöüß" takes two bytes,
  // yet two letters remain. A text that just fits gets no dots. ShortenedNumeric still writes 1000
  // in full and shortens 1500.
  const Case cases[] = {
      {CutText("abcdef", 3), "abc..."},
      {CutText("abc", 3), "abc"},
      {CutText("", 3), ""},
      {CutText("äöüß", 2), "äö..."},
      {TitleCase("the éclair's BEST"), "The Éclair's Best"},
      {UsernameFormatter("Ana María Ñ"), "anamaríañ"},
      {ShortenedNumeric(999), "999"},
      {ShortenedNumeric(1000), "1000"},
      {ShortenedNumeric(1500), "1.5k"},
      {ConvertBytesMetric(500), "500B"},
      {ConvertBytesMetric(1500), "1.50KB"},
      {ConvertBytesMetric(2e6), "2.00MB"},
      {ConvertToMetric(3.25e9), "3.25G"},
  };
  for (auto& [result, expected] : cases) EXPECT_EQ(result, expected);

  EXPECT_FLOAT_EQ(ConvertShortFLoat(1.23456f), 1.235f);
  // The number may stand anywhere before its unit, as 12 in "about 12K", which gives 12 * 1000. G
  // is no known unit and gives 0, as does a unit without a number. 9999MB would be 9999000000,
  // more than an int holds, and stops at the largest int.
  const std::pair<const char*, int> units[] = {
      {"5MB", 5000000}, {"about 12K", 12000}, {"7GB", 0}, {"MB", 0}, {"9999MB", INT32_MAX}};
  for (auto& [text, number] : units) EXPECT_EQ(ConvertBaseUnit(text), number) << text;
}

TEST(MokuraUtility, ReplacesWhatIsNoNumber) {
  // NAN is unequal even to itself, so one that was left in place would fail the comparison. The
  // other components pass unchanged.
  EXPECT_EQ(RemoveNanValue({NAN, 1.5f, 2}), Vec3(0, 1.5f, 2));
  EXPECT_EQ(RemoveNanVectorValue({"NaN", "1.5", "nan"}), VectorValue("0", "1.5", "0"));
}

TEST(MokuraUtility, TellsHowLongAgoSomethingWas) {
  auto now = std::chrono::system_clock::now();
  struct Case {
    std::chrono::seconds age;
    const char *plain, *localised;
  };
  // A moment in the future counts as no time at all. The localised text never goes below one
  // minute, and counts a month as 30 days and a year as 360: 65 days are 2 months, 720 days 2
  // years, and 36000 days 100 years where 365 days each would give 98.
  const Case cases[] = {
      {-5s, "0 second ago", "1 minute ago"},      {30s, "30 seconds ago", "1 minute ago"},
      {1h, "1 hour ago", "1 hour ago"},           {72h, "3 days ago", "3 days ago"},
      {7 * 24h, "7 days ago", "1 week ago"},      {65 * 24h, "65 days ago", "2 months ago"},
      {720 * 24h, "720 days ago", "2 years ago"}, {36000 * 24h, "36000 days ago", "100 years ago"},
  };
  for (auto& [age, plain, localised] : cases) {
    EXPECT_EQ(CalculateTime(now - age), plain);
    EXPECT_EQ(RelativeElapsedTime(now - age), localised);
  }
  I18n::Instance().SetLocale("id-ID");
  EXPECT_EQ(RelativeElapsedTime(now - 48h), "2 hari yang lalu");
  // The instance is shared by the whole process, and other tests expect English texts.
  I18n::Instance().SetLocale("en-US");
}

TEST(MokuraUtility, ReadsMoments) {
  // Jakarta is seven hours ahead of UTC all year, so the expected hours don't depend on the
  // season. The C library takes up the changed TZ at tzset.
  setenv("TZ", "Asia/Jakarta", 1);
  tzset();
  EXPECT_EQ(ConvertUnixTimestampToLocal("1709276700"), "2024-03-01 14:05:00");
  ASSERT_TRUE(ConvertStringtoDateTime("20240301"));
  // Midnight in Jakarta is 17:00 UTC of the day before, which is 1709226000.
  EXPECT_EQ(ConvertLocalDateTimeToUtc(*ConvertStringtoDateTime("20240301")), "1709226000");
  EXPECT_EQ(*ConvertStringtoDateTime("20240301"), ConvertUnixTimestampToLocalDateTime(1709226000.0));
  // A day that February lacks, seven digits, dashes and letters. The last two are eight characters
  // long like a good date, so the length alone can't decide.
  for (auto text : {"20240231", "2024031", "2024-3-1", "someday!"})
    EXPECT_FALSE(ConvertStringtoDateTime(text));
  unsetenv("TZ");
  tzset();
  // A text that is no number gives the present moment, which has moved on a little since the call;
  // hence a limit and not equality.
  EXPECT_LT(std::chrono::system_clock::now() - ConvertUnixTimestampToLocalDateTime("soon"), 1min);
  // Thirteen digits are still read as seconds. Read as milliseconds they would give a moment in
  // 2024, which is past.
  EXPECT_GT(ConvertUnixTimestampToLocalDateTime("1709276700000"), std::chrono::system_clock::now());
}

TEST(MokuraUtility, NamesHiddenPreferencesTheSameAlways) {
  // openssl enc -des-ede -K (MD5 of "qupet") of the word
  EXPECT_EQ(MD5Encryption("quillsparrowhunt"), "zW9aofBxe/MJmS6zdh7I++kQpbtu4HLy");
}

namespace {

// Has no behaviour of its own: a routine needs a component to run on.
struct Runner : Component {};

class UtilityAppTest : public testing::Test {
 protected:
  // Declared before the app, so that it is there when the app starts and goes after the app has
  // ended.
  TemporaryHome home;
  App app;
  Component& runner = CreateObject("runner").AddComponent<Runner>();
};

}  // namespace

TEST_F(UtilityAppTest, LayersBelowAChildOnTheLayerStay) {
  auto& root = CreateObject("root");
  auto &child = CreateObject("child", &root), &skipped = CreateObject("skipped", &root);
  auto &grandchild = CreateObject("grandchild", &child), &kept = CreateObject("kept", &skipped);
  skipped.SetLayer(Layer::Annotation);
  // The walk stops at a child that has the layer already and doesn't look below it. That is why
  // "kept" stays on the default layer, while "grandchild" is reached through "child".
  SetLayerRecursively(root, Layer::Annotation);
  EXPECT_EQ(grandchild.GetLayer(), Layer::Annotation);
  EXPECT_EQ(kept.GetLayer(), Layer::Default);
}

TEST_F(UtilityAppTest, WaitsForASteadyRateButNotForEver) {
  auto first = runner.StartRoutine(WaitForStableFps());
  EXPECT_TRUE(first.IsRunning());
  app.Run(0.2);
  EXPECT_FALSE(first.IsRunning());
  // The routine ends within StartRoutine when there is nothing to wait for, so no step is needed
  // before the check.
  EXPECT_FALSE(runner.StartRoutine(WaitForStableFps()).IsRunning()) << "it is steady already";

  // Three frames of 0.3 seconds spoil the steady rate that the first part reached.
  for (int i = 0; i < 3; ++i) app.Step(0.3f);
  auto slow = runner.StartRoutine(WaitForStableFps());
  // Ten frames a second never satisfy the routine. It still waits after 0.8 seconds and has given
  // up by 1.1, so a slow device is held up for about a second, and the next call doesn't wait
  // again.
  app.Run(0.8, 0.1f);
  EXPECT_TRUE(slow.IsRunning());
  app.Run(0.3, 0.1f);
  EXPECT_FALSE(slow.IsRunning());
  EXPECT_FALSE(runner.StartRoutine(WaitForStableFps()).IsRunning()) << "the device isn't getting faster";
}

TEST_F(UtilityAppTest, CapsPicturesByTheDevice) {
  struct Case {
    Platform platform;
    int level, width, height;
    bool is3dObject;
    PictureSize expected;
  };
  // The level caps the longer side and the other follows: 4000 x 3000 capped at 512 gives 3000 *
  // 512 / 4000 = 384. Pictures below the cap aren't enlarged. A side of 3 would shrink to 0.384
  // and is kept at 1. Level 1 leaves 800 on Android but caps at 512 on iOS.
  const Case cases[] = {
      {Platform::Android, 0, 4000, 3000, false, {512, 384}},
      {Platform::Android, 2, 4000, 3000, false, {2048, 1536}},
      {Platform::Android, 5, 4000, 3000, false, {4000, 3000}},
      {Platform::Android, 1, 800, 600, false, {800, 600}},
      {Platform::Android, 0, 4000, 3, true, {512, 1}},
      {Platform::Ios, 1, 1000, 1000, false, {512, 512}},
  };
  for (auto& [platform, level, width, height, is3dObject, expected] : cases) {
    app.Service<Device>().platform = platform;
    PictureSize size = RecommendTextureSize(level, width, height, is3dObject);
    EXPECT_EQ(size, expected) << size.width << " x " << size.height;
  }
  auto& preferences = app.Service<Preferences>();
  // The last row left the platform at iOS, where this size was cut to 512 at level 1. With so few
  // objects counted in the preferences the same call leaves it whole.
  preferences.SetInt("totalobject3d", 1);
  preferences.SetInt("totalobjectimage", 2);
  EXPECT_EQ(RecommendTextureSize(1, 1000, 1000, false), (PictureSize{1000, 1000}))
      << "a small project may have more";

  EXPECT_EQ(GetMaxSizeMeshTexture(true), 512);
  preferences.SetInt("DeviceLevel", 2);
  EXPECT_EQ(GetMaxSizeMeshTexture(false), 512);
}

TEST_F(UtilityAppTest, ResizesAndCropsPictures) {
  // Three stripes of 100 x 100, with blue in the middle. A square cut from the centre covers x
  // from 100 to 199, so a crop that is off by a little brings red into the result.
  Picture flag(300, 100, Color::Red);
  for (int y = 0; y < 100; ++y) {
    for (int x = 100; x < 200; ++x) flag.Set(x, y, Color::Blue);
  }
  Picture middle = ResampleAndCrop(flag, 10, 10);
  EXPECT_EQ(middle, Picture(10, 10, Color::Blue));

  Picture large;
  // The work is spread over frames and the picture arrives through the callback, so the app must
  // step until the routine ends. The longer side goes from 512 to 1024, and the shape is kept.
  auto resizing =
      runner.StartRoutine(ResizeTexture(Picture(512, 256, Color::Red), [&](Picture made) { large = made; }));
  while (resizing.IsRunning()) app.Step(0.02f);
  EXPECT_EQ(large, Picture(1024, 512, Color::Red));

  Texture texture(flag);
  ResizeTextureRuntime(texture, 30, 10);
  EXPECT_EQ(texture.Width(), 30);
  EXPECT_EQ(texture.Pixels().At(15, 5), Color::Blue);

  // Both pictures go to the same path, so the second must replace the larger first one completely.
  // PNG loses nothing, which allows the exact comparison after reading.
  EXPECT_TRUE(SaveTemporaryTexture2D(flag, home.Path()));
  std::string path = *SaveTemporaryTexture2D(middle, home.Path());
  EXPECT_EQ(path, home.Path() + "/shareImage.png");
  EXPECT_EQ(*DecodePicture(*Files::Read(path)), middle);
}

TEST(NonceHelper, MakesTextsOfTheAskedLength) {
  std::string nonce = NonceHelper::GenerateRandomString(50);
  EXPECT_EQ(nonce.size(), 50u);
  // Two texts of 50 random characters are equal too rarely to matter here.
  EXPECT_NE(nonce, NonceHelper::GenerateRandomString(50));
  EXPECT_THROW(NonceHelper::GenerateRandomString(0), std::invalid_argument);
}

}  // namespace Mokura
