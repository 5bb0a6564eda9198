/*
 * Checks which font and which words labels end up with: the font from the "customfont" preference,
 * the words from the current locale. The preference has to be set before CustomFontUpdater::AddTo,
 * while translated labels change when a LanguageChangeEvent is raised. Font names and the locale
 * are reached without the app, so a test that changes the locale puts it back.
 */
#include "core/events/EventManager.h"
#include "core/utilities/I18n.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/TestScreen.h"
#include "support/TemporaryHome.h"
#include "ui/resting/Texti18n.h"
#include "ui/texts/CustomFontUpdater.h"

namespace Mokura {

namespace {

class Texts : private TemporaryHome, public TestScreen {};

TEST_F(Texts, TakeTheFontThatTheHostAppAsksFor) {
  Fonts::AddName("House-Regular", "NunitoSans-Regular");
  Fonts::AddName("House-Bold", "NunitoSans-Bold");
  Fonts::AddName("Light-Regular", "NunitoSans-Regular");
  struct {
    // "House" finds its fonts by the endings -Regular and -Bold. A missing bold font gives way to
    // the regular one, and a name without any font leaves the labels as they were.
    const char *wanted, *plain, *bold;
  } cases[] = {
      {"", "NunitoSans-Regular", "NunitoSans-ExtraBold"},
      {"Bangers-Regular", "Bangers-Regular", "Bangers-Regular"},  // one font for all
      {"House", "House-Regular", "House-Bold"},
      {"Light", "Light-Regular", "Light-Regular"},  // without a bold one
      {"Nowhere", "NunitoSans-Regular", "NunitoSans-ExtraBold"},
  };
  for (auto& font : cases) {
    app.Service<Preferences>().SetText("customfont", font.wanted);
    Label &plain = AddLabel(*canvas, "Plain"), &bold = AddLabel(*canvas, "Bold");
    plain.font = "NunitoSans-Regular";
    bold.font = "NunitoSans-ExtraBold";
    CustomFontUpdater::AddTo(canvas->Owner());
    EXPECT_EQ(plain.font, font.plain) << font.wanted;
    EXPECT_EQ(bold.font, font.bold) << font.wanted;
  }
}

TEST_F(Texts, FollowTheLanguage) {
  auto& texts = I18n::Instance();
  Label &named = AddLabel(*canvas, "?"), &plain = AddLabel(*canvas, "As it is");
  // The key is set in the callback, since the text is expected to be translated without a further
  // call.
  named.Owner().AddComponent<Texti18n>([](Texti18n& text) { text.LanguageKey = "Label_Ago"; });
  plain.Owner().AddComponent<Texti18n>();
  std::string english = named.text;
  EXPECT_EQ(english, texts.Translate("Label_Ago"));
  texts.SetLocale("id-ID");
  Raise(LanguageChangeEvent("id-ID"));
  EXPECT_NE(named.text, english);
  EXPECT_EQ(plain.text, "As it is");
  texts.SetLocale("en-US");
}

TEST_F(Texts, AFontTableNamesTheFontOfALanguage) {
  auto table = FromJson<Texti8nFonts>(
      R"({"fonts": [{"fontName": "Bangers", "languageId": "id-ID", "fontAsset": "Nunito Sans"}]})");
  ASSERT_TRUE(table.Ok());
  ASSERT_TRUE(table->GetFont("id-ID", "Bangers"));
  EXPECT_EQ(table->GetFont("id-ID", "Bangers")->fontAsset, "Nunito Sans");
  // The name alone isn't enough: an entry counts only for its own language.
  EXPECT_FALSE(table->GetFont("en-US", "Bangers"));
}

}  // namespace

}  // namespace Mokura
