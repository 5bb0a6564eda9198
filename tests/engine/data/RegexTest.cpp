/*
 * Checks searching and replacing with compiled patterns, on text with several lines, characters of
 * more than one byte and broken bytes. A bad pattern fails in Compile, an endless search only when
 * it runs.
 */
#include "engine/data/Regex.h"

#include <gtest/gtest.h>

#include "engine/base/Logger.h"

using namespace Engine;

TEST(Regex, FindsGroupsAcrossLinesInDotAllMode) {
  std::string script = "x = 1\nfunction OnTap(uid)\n--@<:OnTap:>\nbody\nmore\n--@</:OnTap:>\n\nend";
  std::string pattern = R"(function OnTap(?: *)\((.*?)\)(.*)--@<:OnTap:>(?:\n)(.*?)--@</:OnTap:>(?:\n*))";
  std::optional<RegexMatch> match = Regex::Compile(pattern, RegexMode::DotAll)->Find(script);
  ASSERT_TRUE(match);
  // "x = 1" and its line break are six characters, so the function starts at 6.
  EXPECT_EQ(match->position, 6u);
  EXPECT_EQ(match->groups[1], "uid");
  EXPECT_EQ(match->groups[2], "\n");
  EXPECT_EQ(match->groups[3], "body\nmore\n");
  EXPECT_EQ(script.substr(match->End()), "end");
  // Without DotAll the dot stops at a line break, and group 2 has to cross one.
  EXPECT_FALSE(Regex::Compile(pattern)->Matches(script));
}

TEST(Regex, FindsAllMatches) {
  std::vector<RegexMatch> matches = Regex::Compile(R"((é+)(\d)?)")->FindAll("é1 x éé");
  ASSERT_EQ(matches.size(), 2u);
  EXPECT_EQ(matches[0].groups, (std::vector<std::string>{"é1", "é", "1"}));
  // The optional digit took no part here, and its group is an empty text.
  EXPECT_EQ(matches[1].groups, (std::vector<std::string>{"éé", "éé", ""}));
  EXPECT_EQ(Regex::Compile("x*")->FindAll("語x").size(), 3u);  // before 語, the x, the end
}

TEST(Regex, ReplacesLiterally) {
  Regex number = Regex::Compile(R"(\d+)").Take();
  EXPECT_EQ(number.Replace("a1b22", "$1\\0"), "a$1\\0b$1\\0");
  EXPECT_EQ(number.Replace("a1b22c", [](const RegexMatch& match) { return "<" + match.Text() + ">"; }),
            "a<1>b<22>c");
  // The two bytes of é stay together, with no dash between them.
  EXPECT_EQ(Regex::Compile("")->Replace("é", "-"), "-é-");
  EXPECT_EQ(number.Replace("\xff 1 \xff", "2"), "\xff 2 \xff");
}

TEST(Regex, SurvivesBadPatternsAndEndlessSearches) {
  EXPECT_FALSE(Regex::Compile("(unclosed"));
  // Has to exist before the search, whose message it catches.
  LogCapture log;
  EXPECT_FALSE(Regex::Compile("(a+)+$")->Matches(std::string(40, 'a') + "b"));
  EXPECT_TRUE(log.Contains("given up"));
}
