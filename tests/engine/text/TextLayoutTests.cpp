/*
 * Tests how a text becomes lines and how these become vertices. TextLayout::Of takes a text, a
 * style and an optional box, whose height of 0 sets no limit; AppendTo then adds the glyphs to an
 * OverlayList, grouped into batches. The y axis points upwards, so lines further down have smaller
 * values. The fixture registers the fonts before each test, because the layouts look them up by
 * name.
 */
#include "engine/text/TextLayout.h"

#include <gtest/gtest.h>

#include <ctime>

#include "engine/text/Fonts.h"
#include "engine/text/RichText.h"

using namespace Engine;

namespace {

class TextLayoutTests : public testing::Test {
 protected:
  void SetUp() override { Fonts::AddFolder(MOKURA_RESOURCES "/fonts"); }
};

TextStyle In(TextAlignment alignment) {
  TextStyle style;
  style.alignment = alignment;
  return style;
}

}  // namespace

TEST_F(TextLayoutTests, FontsAreFoundByTheirNamesAndUnknownOnesReplaced) {
  // Case doesn't matter, a space may stand for the hyphen, and the family name alone is enough.
  for (auto name :
       {"Bangers-Regular", "bangers", "NunitoSans-SemiBold", "Nunito Sans SemiBold", "Nunito Sans"}) {
    EXPECT_TRUE(Fonts::Has(name)) << name;
  }
  EXPECT_FALSE(Fonts::Has("No Such Font"));
  EXPECT_FALSE(Fonts::AddFile(MOKURA_RESOURCES "/LICENSES.md"));
  Fonts::AddName("Headline", "Bangers-Regular");

  // The width of one word serves as a fingerprint of the font that was really used.
  auto widthIn = [](const char* font) {
    TextStyle style;
    style.font = font;
    return TextLayout::Of("Width", style)->Size().x;
  };
  EXPECT_EQ(widthIn("No Such Font"), widthIn("NunitoSans-Regular"));
  EXPECT_NE(widthIn("Bangers-Regular"), widthIn("NunitoSans-Regular"));
  EXPECT_NE(widthIn("NunitoSans-Bold"), widthIn("NunitoSans-Regular"));
  EXPECT_EQ(widthIn("headline"), widthIn("Bangers-Regular"));
}

TEST_F(TextLayoutTests, ATextFitsIntoItsPreferredSizeAndWrapsBelowIt) {
  const char* text = "Place your first object, then tap it";
  TextStyle style;
  // The odd size gives a width with a fraction. Laid out again in exactly that width, the text
  // must not wrap because of rounding.
  style.size = 17.3f;
  auto free = TextLayout::Of(text, style);
  EXPECT_EQ(TextLayout::Of(text, style, free->Size())->Lines().size(), 1u);
  auto narrow = TextLayout::Of(text, style, {free->Size().x * 0.6f, 0});
  EXPECT_EQ(narrow->Lines().size(), 2u);
  EXPECT_NEAR(narrow->Size().y, free->Size().y * 2, 0.1f);
  style.lineSpacing = 2;
  EXPECT_GT(TextLayout::Of(text, style, {free->Size().x * 0.6f, 0})->Size().y, free->Size().y * 2.5f);

  // Even an empty text has one line with a height, which gives a caret its place.
  EXPECT_EQ(TextLayout::Of("", style)->Lines().size(), 1u);
  EXPECT_GT(TextLayout::Of("", style)->Size().y, 10);
  // The byte 0xFF never occurs in valid UTF-8, yet the rest of the text has to survive it.
  EXPECT_FALSE(TextLayout::Of("broken \xff text", style)->Text().empty());
}

TEST_F(TextLayoutTests, LinesStandWhereTheAlignmentPutsThem) {
  const Vec2 box{300, 0};
  auto start = [&](const char* text, TextAlignment alignment) {
    auto layout = TextLayout::Of(text, In(alignment), box);
    // Takes the last line, which in the case with two lines is the one that the align tag changes.
    return layout->Lines().back().area;
  };
  Rect left = start("word", TextAlignment::Left), center = start("word", TextAlignment::Center);
  EXPECT_EQ(left.x, 0);
  EXPECT_NEAR(center.Center().x, 150, 0.1f);
  EXPECT_NEAR(start("word", TextAlignment::Right).Max().x, 300, 0.1f);
  // Arabic runs from right to left, so Left means the side where reading starts, which is the
  // right edge at 300.
  EXPECT_NEAR(start("مرحبا", TextAlignment::Left).Max().x, 300, 0.1f);
  EXPECT_NEAR(start("first\n<align=center>word", TextAlignment::Left).Center().x, 150, 0.1f);
}

TEST_F(TextLayoutTests, TooLongTextsEndInAnEllipsis) {
  TextStyle style;
  style.overflow = TextOverflow::Ellipsis;
  const char* text = "Much too long for the small box that it is put in";
  // With wrapping the height of 45 limits the text to two lines; without it, below, the width of
  // 120 cuts the single line.
  auto twoLines = TextLayout::Of(text, style, {120, 45});
  EXPECT_TRUE(twoLines->IsShortened());
  EXPECT_EQ(twoLines->Lines().size(), 2u);
  style.wraps = false;
  auto oneLine = TextLayout::Of(text, style, {120, 0});
  EXPECT_TRUE(oneLine->IsShortened());
  EXPECT_EQ(oneLine->Lines().size(), 1u);
  EXPECT_LE(oneLine->Size().x, 120.1f);
  EXPECT_FALSE(TextLayout::Of("Short", style, {120, 0})->IsShortened());
}

TEST_F(TextLayoutTests, CaretsAndPointsLeadToEachOther) {
  TextStyle style;
  // Keeps <b> as three ordinary characters that the caret steps through.
  style.isRich = false;
  // Wrapped and broken lines, a combining accent, an emoji of several code points.
  std::string text = "caf\u0065\u0301 au lait, bitte sehr\n<b>👍🏽 end";
  auto layout = TextLayout::Of(text, style, {90, 0});
  ASSERT_GT(layout->Lines().size(), 2u);
  int steps = 0;
  for (size_t index = 0;; index = layout->NextIndex(index), ++steps) {
    Rect caret = layout->CaretAt(index);
    // The middle of a caret must lead back to its own index, also around wraps and the line break.
    EXPECT_EQ(layout->IndexAt(caret.Center()), index);
    EXPECT_TRUE(index == 0 || layout->NextIndex(layout->PreviousIndex(index)) == index);
    if (index == text.size()) break;
  }
  // 24 steps for the first line, where e and its accent count as one, 1 for the line break, 3 for
  // <b>, 1 for the emoji with its skin tone and 4 for the end.
  EXPECT_EQ(steps, 33);
  EXPECT_EQ(layout->IndexAt({-50, 50}), 0u);
  EXPECT_EQ(layout->IndexAt({1000, -1000}), text.size());

  auto words = TextLayout::Of("two words", style);
  // Going forward stops at the ends of words, 3 and 9; going back stops at their starts, here 4.
  EXPECT_EQ(words->NextWord(0), 3u);
  EXPECT_EQ(words->NextWord(3), 9u);
  EXPECT_EQ(words->PreviousWord(9), 4u);
  auto areas = words->SelectionAreas(4, 9);
  ASSERT_EQ(areas.size(), 1u);
  EXPECT_NEAR(areas[0].x, words->CaretAt(4).x, 0.1f);
  EXPECT_NEAR(areas[0].Max().x, words->Size().x, 0.1f);
  EXPECT_EQ(layout->SelectionAreas(0, text.size()).size(), layout->Lines().size());
}

TEST_F(TextLayoutTests, AScreenOfLabelsIsOneBatchOnWholePixels) {
  TextSprites::Register("dot", Picture(8, 8, Color::Red));
  OverlayList list;
  TextPlacement placement;
  placement.pixelsPerUnit = 1.5f;
  placement.color = Color::White.WithAlpha(0.5f);
  for (int i = 0; i < 40; ++i) {
    // The offsets miss the pixel grid on purpose: the second label lies 20.7 * 1.5 = 31.05 pixels
    // up and has to be moved to a whole one.
    placement.toList = glm::translate(Matrix4(1), Vec3(3.3f * i, 20.7f * i, 0));
    TextStyle style;
    style.size = 12 + i % 5;
    TextLayout::Of("Label <u>" + std::to_string(i) + "</u> <sprite name=dot> 😀", style)
        ->AppendTo(list, placement);
  }
  // Letters, underlines, sprites and emojis must share one texture, since another texture would
  // need another batch.
  ASSERT_EQ(list.batches.size(), 1u);
  EXPECT_EQ(list.batches[0].indexCount, list.indices.size());
  for (const OverlayVertex& vertex : list.vertices) {
    float y = vertex.position.y * 1.5f;
    ASSERT_NEAR(y, std::round(y), 0.01f);
    // The highest byte is alpha: 0.5 * 255 = 127.5, rounded to 128.
    ASSERT_EQ(vertex.color >> 24, 128u);
  }
  // A different clip can't be drawn together with the rest, so it opens a second batch.
  placement.clip = Rect{0, 0, 10, 10};
  TextLayout::Of("clipped", {})->AppendTo(list, placement);
  EXPECT_EQ(list.batches.size(), 2u);
}

TEST_F(TextLayoutTests, GlyphsShowTheirShapeAndColor) {
  TextStyle style;
  style.size = 100;
  style.overflow = TextOverflow::Clip;
  OverlayList list;
  TextLayout::Of("<color=#FF0000>I</color>", style, {200, 60})->AppendTo(list, {});
  ASSERT_EQ(list.vertices.size(), 4u);
  // Red is in the lowest byte and alpha in the highest.
  EXPECT_EQ(list.vertices[0].color, 0xFF0000FFu);
  EXPECT_NEAR(list.vertices[0].position.y, -60, 0.01f);  // cut at the box
  const Picture& pixels = list.batches[0].texture->Pixels();
  // Corners 0 and 2 lie opposite each other, so their mean is the middle of the glyph, inside the
  // stroke of the I. The texture is white there because the color comes from the vertices.
  Vec2 middle = (list.vertices[0].uv + list.vertices[2].uv) * 0.5f * Vec2(pixels.width, pixels.height);
  EXPECT_EQ(pixels.At(int(middle.x), int(middle.y)), Color::White);
}

TEST_F(TextLayoutTests, GlyphsThatAreNoLongerDrawnLeaveTheMemory) {
  // A weak pointer watches the texture without keeping it alive; each list lets go of its batches
  // at the end of its round.
  std::weak_ptr<Texture> first;
  for (int size = 300; size < 320; size += 5) {
    TextStyle style;
    style.size = float(size);
    OverlayList list;
    TextLayout::Of("ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz", style)->AppendTo(list, {});
    if (size == 300) first = list.batches[0].texture;
  }
  EXPECT_TRUE(first.expired());
}

TEST_F(TextLayoutTests, EndlessTextsTakeNoTimeAndAreDrawnOnlyWhereTheyAreSeen) {
  std::string word;
  for (int i = 0; i < 50'000; ++i) word += char('a' + i % 26);
  // clock counts the processor time of this process, so waiting for other programs hardly matters.
  std::clock_t start = std::clock();
  auto layout = TextLayout::Of(word, {}, {300, 0});
  EXPECT_LT(double(std::clock() - start) / CLOCKS_PER_SEC, 3);  // it took 25 s
  EXPECT_LE(layout->Size().x, 300.1f);
  // All the accents belong to a single a, which gives one huge cluster without a place to break.
  std::string accents = "a";
  for (int i = 0; i < 100'000; ++i) accents += "\u0301";
  start = std::clock();
  TextLayout::Of(accents, {}, {300, 0});
  EXPECT_LT(double(std::clock() - start) / CLOCKS_PER_SEC, 3);

  OverlayList list;
  TextPlacement placement;
  // Only a strip 100 high, far down in the text, is in sight. At four vertices for a glyph, all
  // 50,000 letters would give 200,000.
  placement.sight = Rect{0, -5000, 300, 100};
  EXPECT_FALSE(layout->AppendTo(list, placement));
  EXPECT_GT(list.vertices.size(), 100u);
  EXPECT_LT(list.vertices.size(), 2000u);
}
