/*
 * Writes small translation tables into a temporary folder, loads them and checks which text a key
 * gives for a locale, a count and arguments.
 */
#include "engine/localisation/Translator.h"

#include <gtest/gtest.h>

#include "engine/storage/Files.h"
#include "support/TemporaryHome.h"

using namespace Engine;

TEST(Translator, FindsTheTextForLocaleCountAndArguments) {
  TemporaryHome home;
  ASSERT_TRUE(Files::Write(home.Path() + "/en-US.json", R"({"day": {"one": "day", "other": "{0} days"},
    "link": "{0} in {1}, {2} {x}", "ago": "ago", "brace": "{"})"));
  ASSERT_TRUE(Files::Write(home.Path() + "/id-ID.json", R"({"day": "{0} hari"})"));
  Translator translator;
  ASSERT_TRUE(translator.LoadFolder(home.Path()));

  EXPECT_EQ(translator.Translate("day", {1}), "day");
  EXPECT_EQ(translator.Translate("day", {5}), "5 days");
  // Arguments are inserted in one pass, so the "{1}" that came from an argument stays. So do {2},
  // which has no argument, and {x}, which is no number.
  EXPECT_EQ(translator.Translate("link", {"{1}", "Scene"}), "{1} in Scene, {2} {x}");
  EXPECT_EQ(translator.Translate("brace"), "{");
  EXPECT_EQ(translator.Translate("unknown"), "unknown");
  translator.SetLocale("id-ID");
  // A plain string serves every count, unlike the table with "one" and "other".
  EXPECT_EQ(translator.Translate("day", {1}), "1 hari");
  // The id-ID table lacks this key, so the en-US text is used.
  EXPECT_EQ(translator.Translate("ago"), "ago");
}

TEST(Translator, ADamagedTableIsReportedAndTheOthersWork) {
  TemporaryHome home;
  ASSERT_TRUE(Files::Write(home.Path() + "/de-DE.json", "{"));
  ASSERT_TRUE(Files::Write(home.Path() + "/en-US.json", R"({"ago": "ago!"})"));
  Translator translator;
  // The error names the broken file, but loading still takes in the other table.
  EXPECT_NE(translator.LoadFolder(home.Path()).Error().find("de-DE.json"), std::string::npos);
  EXPECT_EQ(translator.Translate("ago"), "ago!");
}
