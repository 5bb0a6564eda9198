/*
 * Checks how structs that list their fields become JSON, are read back and are copied. The records
 * below cover inheritance, shared pointers, maps and a type that holds its own kind. FromJson
 * starts from a default record and ReadJson from the given one, so a field that is missing or does
 * not fit keeps what it had. Results are often compared as written text, which covers all listed
 * fields at once.
 */
#include "engine/data/Record.h"

#include <gtest/gtest.h>

#include <limits>
#include <map>

#include "engine/data/Json.h"
#include "engine/math/Color.h"

using namespace Engine;

namespace {

// Modes are written as their numbers, so the default Clamp appears as 7.
enum class Mode { Loop, Clamp = 7 };

struct Track {
  std::string title = "untitled";
  float volume = 0.1f;
  std::vector<std::string> tags;
  RECORD_FIELDS(title, volume, tags)
};

struct Placed {
  std::string uid;
  Vec3 position{0, 0.5f, -1};
  int results = 5;
  RECORD_FIELDS(uid, position, results)
};

struct Film : Placed {
  Color tint;
  Mode mode = Mode::Clamp;
  bool hidden = true;
  int64_t bytes = 1234567890123;
  double exact = 0.1;
  std::shared_ptr<Track> score;
  std::shared_ptr<Track> commentary;
  std::vector<std::shared_ptr<Track>> tracks;
  std::vector<bool> flags;
  std::vector<float> levels;
  std::map<std::string, Track> byName;
  Json extra;
  // Hides the int of the same name in Placed. The JSON has the name once, at the place of the
  // base's field but with this text, which is why defaultFilm shows it before the tint.
  std::string results = "mine";
  // With OrNull an empty commentary is written as null, and null empties it. The plain score is
  // written as a default Track when it is empty, and null leaves it unchanged.
  RECORD_FIELDS_AFTER(Placed, tint, mode, hidden, bytes, exact, score, OrNull(commentary), tracks, flags,
                      levels, byName, extra, results)
};

struct Page {
  std::string text;
  // An empty next is written as one default Page whose own next is null, so that the writing comes
  // to an end.
  std::shared_ptr<Page> next;
  std::vector<Page> notes;
  RECORD_FIELDS(text, next, notes)
};

const std::string defaultFilm =
    R"({"uid":"","position":{"x":0.0,"y":0.5,"z":-1.0},"results":"mine","tint":{"r":0.0,"g":0.0,"b":0.0,"a":1.0},)"
    R"("mode":7,"hidden":true,"bytes":1234567890123,"exact":0.1,"score":{"title":"untitled","volume":0.1,"tags":[]},)"
    R"("commentary":null,"tracks":[],"flags":[],"levels":[],"byName":{},"extra":null})";

}  // namespace

TEST(Record, WritesFieldsInOrderBaseFirstWithReplacedFieldsInPlace) {
  EXPECT_EQ(ToJson(Film()), defaultFilm);
}

TEST(Record, ReadsBackWhatItWrote) {
  Film film;
  film.uid = "line\n\"quoted\" \\ é 語 😀 \x01";
  // The numbers are compared exactly after reading, so the text must carry enough digits to give
  // back the same float.
  film.position = {1.0f / 3, 16777216, 1e-20f};
  film.mode = Mode::Loop;
  film.bytes = std::numeric_limits<int64_t>::min();
  film.exact = 1.0 / 3;
  film.commentary = std::make_shared<Track>(Track{"voices", 3.4028235e38f, {"a", ""}});
  film.tracks = {std::make_shared<Track>(), film.commentary};
  film.flags = {true, false, true};
  film.levels = {0.1f, 100000, 123456.789f, -0.25f};
  film.byName["one"].volume = 2;
  film.extra.Set("any", 3.0);

  std::string text = ToJson(film);
  Result<Film> read = FromJson<Film>(text);
  ASSERT_TRUE(read) << read.Error();
  EXPECT_EQ(ToJson(*read), text);
  EXPECT_EQ(read->uid, film.uid);
  EXPECT_EQ(read->position, film.position);
  EXPECT_EQ(read->exact, film.exact);
  EXPECT_EQ(read->levels, film.levels);
  EXPECT_EQ(read->flags, film.flags);
  EXPECT_EQ(read->tracks[1]->tags, film.commentary->tags);
  // The float nearest to 123456.789 is already identified by 123456.79, so no further digits are
  // written.
  EXPECT_NE(text.find(R"("levels":[0.1,100000.0,123456.79,-0.25])"), std::string::npos) << text;
}

TEST(Record, SkipsWhatDoesNotFitAndKeepsDefaults) {
  // Both texts are read into a Film, and the two films must be written alike; sameAs holds just
  // the part of text that fits.
  struct Case {
    const char* text;
    const char* sameAs;
  };
  for (const Case& test : {
           // Numbers beyond the range of their field are skipped: 99999999999 for the mode, 1e300
           // for bytes, 1e39 for a float. A whole 12.0 does fit bytes. In a list an element that
           // does not fit becomes an empty value instead of vanishing, so [1,null,"2",3.5] gives
           // 1, 0, 0, 3.5 and later elements keep their index.
           Case{R"({"unknown":{"uid":"x","deep":[{"uid":"y"}]},"uid":"me"})", R"({"uid":"me"})"},
           Case{R"({"uid":5,"hidden":"no","mode":null,"bytes":[1],"position":[1,2],"results":{"a":1}})",
                "{}"},
           Case{R"({"position":{"y":2}})", R"({"position":{"x":0,"y":2,"z":-1}})"},
           Case{R"({"score":null,"tracks":{"a":1},"byName":[]})", "{}"},
           Case{R"({"mode":99999999999,"bytes":1e300,"exact":3})", R"({"exact":3.0})"},
           Case{R"({"bytes":12.0,"position":{"x":1e39}})", R"({"bytes":12})"},
           Case{R"({"levels":[1,null,"2",3.5],"flags":[true,7,[false],true]})",
                R"({"levels":[1.0,0.0,0.0,3.5],"flags":[true,false,false,true]})"},
           Case{R"({"tracks":[null,{"title":"b"},3]})", R"({"tracks":[{},{"title":"b"},{}]})"},
           Case{R"({"uid":"first","uid":"last","levels":[1,2],"levels":[3]})",
                R"({"uid":"last","levels":[3]})"},
           Case{"\xEF\xBB\xBF {} ", "{}"},
       }) {
    Result<Film> read = FromJson<Film>(test.text);
    Result<Film> expected = FromJson<Film>(test.sameAs);
    ASSERT_TRUE(read && expected) << test.text << read.Error() << expected.Error();
    EXPECT_EQ(ToJson(*read), ToJson(*expected)) << test.text;
  }
}

TEST(Record, ReportsTextsThatAreNoSuchRecord) {
  std::string deep(1000000, '[');
  std::string deepPages;
  // Each level is a field that Page really has, so the reader of records itself is led into the
  // depth, whereas the brackets in deep are no record from the first character on.
  for (int i = 0; i < 100000; ++i) deepPages += R"({"next":)";
  for (const std::string& text : {std::string(), std::string("null"), std::string("[]"), std::string("3"),
                                  std::string(R"({"uid":"x")"), std::string("{} {}"), deep, deepPages}) {
    Result<Page> read = FromJson<Page>(text);
    EXPECT_FALSE(read) << text.substr(0, 20);
    EXPECT_FALSE(read.Error().empty());
  }

  std::string films = "[{}";  // a few bytes each, that would take a hundred times as much memory
  for (int i = 0; i < 100000; ++i) films += ",{}";
  // The text is a correct list, so the message is compared to make sure that the memory limit
  // refused it.
  EXPECT_EQ(FromJson<std::vector<Film>>(films + "]").Error(), "the JSON text needs too much memory");
}

TEST(Record, ReadingIntoARecordChangesNoRecordThatOthersShare) {
  Film film;
  film.score = std::make_shared<Track>(Track{"old", 1, {"kept"}});
  std::shared_ptr<Track> other = film.score;
  ASSERT_TRUE(ReadJson(R"({"score":{"title":"new"}})", film));
  // The film got a changed copy of its Track: the new title, with the tags of the old one. The
  // Track that other points to was left alone.
  EXPECT_EQ(film.score->title, "new");
  EXPECT_EQ(film.score->tags, std::vector<std::string>{"kept"});
  EXPECT_EQ(other->title, "old");
  film.commentary = other;
  ASSERT_TRUE(ReadJson(R"({"score":null,"commentary":null})", film));
  EXPECT_TRUE(film.score);
  EXPECT_FALSE(film.commentary);
}

TEST(Record, MayHoldItsOwnKind) {
  EXPECT_EQ(ToJson(Page()), R"({"text":"","next":{"text":"","next":null,"notes":[]},"notes":[]})");
  Result<std::vector<Page>> pages = FromJson<std::vector<Page>>(R"([{"notes":[{"text":"a"},{"text":"b"}]}])");
  ASSERT_TRUE(pages);
  EXPECT_EQ((*pages)[0].notes[1].text, "b");
}

TEST(Record, DeepCopySharesNothing) {
  Film film;
  film.tracks = {std::make_shared<Track>(), nullptr};
  Page page;
  page.notes.resize(1);
  page.notes[0].next = std::make_shared<Page>();
  // The chain runs through a list and two pointers, so a copy that shared any of these levels
  // would change the original's end too.
  page.notes[0].next->next = std::make_shared<Page>(Page{"end", nullptr, {}});

  Film copy = DeepCopy(film);
  copy.tracks[0]->title = "changed";
  EXPECT_EQ(film.tracks[0]->title, "untitled");
  // An empty pointer stays empty in a copy and does not become a default Track.
  EXPECT_EQ(copy.tracks[1], nullptr);

  Page pageCopy = DeepCopy(page);
  pageCopy.notes[0].next->next->text = "changed";
  EXPECT_EQ(page.notes[0].next->next->text, "end");
}
