/*
 * Checks that archives keep their entries, that damage is noticed and that limits hold against
 * archives that unpack to far more than they weigh. The helper Archive packs names and contents in
 * memory, and the reader opens the bytes or a file. Opening looks at the directory with its
 * declared sizes; the content is checked when an entry is read, so one bad entry leaves the others
 * readable.
 */
#include "engine/data/Zip.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>

using namespace Engine;

namespace {

// The names must differ, since Write fails on a repeated one and its result is taken here
// unchecked.
Bytes Archive(const std::vector<std::pair<std::string, std::string>>& entries) {
  ZipWriter writer;
  for (const auto& [name, content] : entries) writer.Add(name, std::string_view(content));
  return writer.Write().Take();
}

// Overwrites the last place where `from` stands.
void Patch(Bytes& archive, const Bytes& from, const Bytes& to) {
  // The last place is the one wanted because a zip file has its directory at the end, behind the
  // entries.
  auto place = std::find_end(archive.begin(), archive.end(), from.begin(), from.end());
  ASSERT_NE(place, archive.end());
  std::copy(to.begin(), to.end(), place);
}

}  // namespace

TEST(Zip, KeepsEntriesAndTheirOrder) {
  std::string picture(100000, '\0');
  for (size_t i = 0; i < picture.size(); ++i) picture[i] = static_cast<char>(i * i >> 7);
  Bytes archive = Archive({{"z/last", picture}, {"a", ""}, {"../größe 語.txt", "text"}});

  Result<ZipReader> reader = ZipReader::Open(archive);
  ASSERT_TRUE(reader) << reader.Error();
  EXPECT_EQ(reader->Names(), (std::vector<std::string>{"z/last", "a", "../größe 語.txt"}));
  EXPECT_EQ(AsText(*reader->Read(0)), picture);
  // An empty entry is read successfully with no bytes, unlike a missing name, which fails.
  EXPECT_EQ(reader->Read("a")->size(), 0u);
  EXPECT_EQ(AsText(*reader->Read("../größe 語.txt")), "text");
  EXPECT_FALSE(reader->Read("A"));
}

TEST(Zip, WritesFilesWholeOrNotAtAll) {
  std::string path = testing::TempDir() + "mokura_zip_test.zip";
  ZipWriter writer;
  writer.Add("first", std::string_view("1"));
  ASSERT_TRUE(writer.WriteFile(path));
  writer.Add("first", std::string_view("again"));
  // The repeated name makes both ways of writing fail, and the file written before keeps its
  // content, as the reader shows below.
  EXPECT_FALSE(writer.WriteFile(path));
  EXPECT_FALSE(writer.Write());

  Result<ZipReader> reader = ZipReader::OpenFile(path);
  ASSERT_TRUE(reader) << reader.Error();
  EXPECT_EQ(AsText(*reader->Read("first")), "1");
  std::filesystem::remove(path);
  EXPECT_FALSE(ZipReader::OpenFile(path));
  EXPECT_FALSE(writer.WriteFile("/no/such/folder/x.zip"));
}

TEST(Zip, DamagedEntryFailsAlone) {
  std::string text = "some text that stays as it is";
  Bytes archive = Archive({{"damaged", text}, {"sound", "fine"}});
  archive[archive.size() / 8] ^= 0x55;  // inside the first entry's content
  Result<ZipReader> reader = ZipReader::Open(archive);
  ASSERT_TRUE(reader) << reader.Error();
  EXPECT_FALSE(reader->Read("damaged"));
  EXPECT_EQ(AsText(*reader->Read("sound")), "fine");
}

TEST(Zip, RefusesWhatIsNoArchive) {
  Bytes cut = Archive({{"a", "content"}});
  // This cuts off the directory at the end, without which the entries cannot be found.
  cut.resize(cut.size() / 2);
  for (const Bytes& bytes : {Bytes(), ToBytes("PK"), ToBytes("not a zip archive at all"), cut}) {
    Result<ZipReader> reader = ZipReader::Open(bytes);
    ASSERT_FALSE(reader);
    EXPECT_EQ(reader.Error(), "Cannot read that as a ZipFile");
  }
}

TEST(Zip, StopsArchivesThatUnpackToTooMuch) {
  std::string zeros(3'000'000, '\0');
  Bytes archive = Archive({{"bomb", zeros}, {"small", "x"}, {"bomb 2", zeros}});
  ASSERT_LT(archive.size(), 20000u);
  // The archive has three entries that declare 6,000,001 bytes together, so either limit is enough
  // to refuse it at opening.
  EXPECT_FALSE(ZipReader::Open(archive, {.entries = 2}));
  EXPECT_FALSE(ZipReader::Open(archive, {.totalBytes = 5'000'000}));
  // With a limit for each entry the same archive opens; the large entries fail when they are read
  // and the small one stays usable.
  Result<ZipReader> reader = ZipReader::Open(archive, {.entryBytes = 2'000'000, .totalBytes = 5'000'000});
  ASSERT_TRUE(reader);
  EXPECT_FALSE(reader->Read("bomb"));
  EXPECT_TRUE(reader->Read("small"));

  // The size in the archive's directory is a lie.
  Patch(archive, {0xC0, 0xC6, 0x2D, 0x00}, {0x10, 0, 0, 0});
  // C0 C6 2D 00 is 3,000,000 with the low byte first, and the patch makes it 16. The declared
  // sizes now add up to 3,000,017 and pass the limit, so reading must notice that the content is
  // longer than declared.
  Result<ZipReader> liar = ZipReader::Open(archive, {.totalBytes = 5'000'000});
  ASSERT_TRUE(liar);
  EXPECT_FALSE(liar->Read("bomb 2"));
}
