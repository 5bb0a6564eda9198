/*
 * Tests how markup is split into plain text and spans of looks. Describe writes the parsed text
 * back with each span in brackets, so one comparison covers text, borders and looks. It counts on
 * spans that come in order and don't overlap.
 */
#include "engine/text/RichText.h"

#include <gtest/gtest.h>

using namespace Engine;

namespace {

// The text with every span as [look:text].
std::string Describe(std::string_view source) {
  RichText rich = ParseRichText(source, 10);
  std::string described;
  size_t at = 0;
  for (const TextSpan& span : rich.spans) {
    described += rich.text.substr(at, span.begin - at) + "[";
    if (span.isBold) described += "b";
    if (span.isItalic) described += "i";
    if (span.isUnderlined) described += "u";
    if (span.isStruck) described += "s";
    if (span.color) described += "#" + HtmlRgb(*span.color);
    if (span.size) described += std::to_string(int(*span.size));
    // A sprite is shown by its name instead of the text it covers.
    described +=
        ":" + (span.sprite.empty() ? rich.text.substr(span.begin, span.end - span.begin) : span.sprite) + "]";
    at = span.end;
  }
  return described + rich.text.substr(at);
}

}  // namespace

TEST(RichText, TagsBecomeLooksAndAllElseStaysText) {
  // Sizes start from the 10 that Describe passes: 150% gives 15 and +4 gives 14, while the -2
  // nested in that counts from 14 and gives 12.
  const std::pair<const char*, const char*> cases[] = {
      {"plain", "plain"},
      {"a <b>bold <i>both</i></b> c", "a [b:bold ][bi:both] c"},
      {"<B>capital</B>", "[b:capital]"},
      {"<u>never closed", "[u:never closed]"},
      {"</b>closed <b>only</b></b> once", "closed [b:only] once"},
      {"<b><b>twice</b> still</b> not", "[b:twice][b: still] not"},
      {"<color=red>r<color=\"#00FF00\">g</color>r</color>", "[#FF0000:r][#00FF00:g][#FF0000:r]"},
      {"<#0000FF>blue</color>", "[#0000FF:blue]"},
      {"<size=20>a</size><size=150%>b</size><size=+4>c<size=-2>d", "[20:a][15:b][14:c][12:d]"},
      {"one<br>two<br/>three", "one\ntwo\nthree"},
      {"<sprite=\"icons\" name=\"box\" color=#a3acc9> Box", "[#A3ACC9:icons/box] Box"},
      {"<sprite name=box>", "[:box]"},
      {"1 < 2 <b>and</b> 3 > 2", "1 < 2 [b:and] 3 > 2"},
      {"<unknown> <color=nonsense> <size=big> <size=0> <>",
       "<unknown> <color=nonsense> <size=big> <size=0> <>"},
      {"ends with <", "ends with <"},
      {"<<b>twice opened</b>", "<[b:twice opened]"},
      {"<bold>", "<bold>"},
  };
  for (auto& [source, expected] : cases) EXPECT_EQ(Describe(source), expected) << source;
  // With true as the last argument, size tags stay in the text while other tags still work.
  EXPECT_EQ(ParseRichText("<size=40>A</size> <b>name</b>", 10, true).text, "<size=40>A</size> name");
}

TEST(RichText, ReadsManyOpenBracketsInNoTime) {
  // Searching for the closing bracket anew from each open one would take about 125 billion steps
  // here.
  const std::string brackets = std::string(500'000, '<') + ">";
  EXPECT_EQ(ParseRichText(brackets, 10).text, brackets);
}
