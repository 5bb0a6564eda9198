/*
 * Checks the JSON value type from parsing through lookup and change to writing. Parse gives a
 * Result, whose error the tests look at where a text is refused. Expected values are mostly
 * written texts, so the order of members and the spelling of numbers count as behaviour.
 */
#include "engine/data/Json.h"

#include <gtest/gtest.h>

using namespace Engine;

TEST(Json, KeepsWholeNumbersFractionsAndTextsApart) {
  Result<Json> read = Json::Parse(R"([3, 3.0, "3", 18446744073709551615, -9223372036854775808, 1e2])");
  ASSERT_TRUE(read) << read.Error();
  const Json& json = *read;
  EXPECT_EQ(json[0], Json(3));
  EXPECT_NE(json[0], json[1]);
  EXPECT_NE(json[0], json[2]);
  EXPECT_NE(json[1], json[2]);
  // 18446744073709551615 is past the range of int64_t and becomes a fraction, as does 1e2, while
  // the least int64_t stays whole.
  EXPECT_EQ(json.Write(), R"([3,3.0,"3",1.8446744073709552e+19,-9223372036854775808,100.0])");
}

TEST(Json, ReadsComfortably) {
  const Json json = *Json::Parse(R"({"a":{"list":[1,{"b":"text"}]},"n":null,"big":5000000000,"half":2.5})");
  EXPECT_EQ(json["a"]["list"][1]["b"].AsText(), "text");
  EXPECT_EQ(json["a"]["missing"][7]["b"].AsText("none"), "none");
  EXPECT_EQ(json["a"]["list"][0].AsText("none"), "none");
  EXPECT_EQ(json["a"]["list"].ToText(), R"([1,{"b":"text"}])");
  EXPECT_EQ(json["n"].ToText(), "");
  // 5000000000 does not fit 32 bits, so the fallback comes back instead of a cut number.
  EXPECT_EQ(json["big"].AsInt(-1), -1);
  EXPECT_EQ(json["big"].AsInt64(), 5000000000);
  EXPECT_EQ(json["half"].AsInt(-1), -1);
  EXPECT_TRUE(json.Has("n"));
  EXPECT_FALSE(json.Has("N"));
}

TEST(Json, ChangesKeepTheOrderOfMembers) {
  Json json;
  json.Set("z", 1);
  json.Set("a", "x").Set("inner", true);
  json.Set("m", Json::Array()).Add(2.0);
  json.Set("z", false);
  EXPECT_TRUE(json.Remove("missing") == false && json.Remove("a"));
  EXPECT_EQ(json.Write(), R"({"z":false,"m":[2.0]})");
  EXPECT_EQ(json.WriteIndented(), "{\n  \"z\": false,\n  \"m\": [\n    2.0\n  ]\n}");
}

TEST(Json, KeepsTheLastValueOfARepeatedKey) {
  // A repeated key keeps its first place but takes its last value, so b stays before c.
  EXPECT_EQ(Json::Parse(R"({"a":1,"b":2,"a":3,"c":4,"b":5})")->Write(), R"({"a":3,"b":5,"c":4})");
}

TEST(Json, HostileTextsGiveErrors) {
  std::string deep(5000000, '[');
  for (std::string text : {"", "{", "{\"a\":}", "[1,]", "nul", "\"\xff\"", "1e999", deep.c_str()}) {
    Result<Json> read = Json::Parse(text);
    EXPECT_FALSE(read) << text.substr(0, 20);
    EXPECT_FALSE(read.Error().empty());
  }
  // Parse refuses the byte FF, but a text set by the program is written with U+FFFD in its place.
  EXPECT_EQ(Json("broken \xff text").Write(), "\"broken \xEF\xBF\xBD text\"");
}
