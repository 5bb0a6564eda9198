/*
 * Writes packages, reads them back and damages them on purpose. Each test starts from
 * SampleContent; Write makes a file of it and returns its bytes, and WithEntry rebuilds such bytes
 * with one entry replaced or removed. The later tests go one layer down, to the byte streams in
 * which keys and materials are stored, and check them against fixed bytes, against a stream laid
 * out differently and against damaged ones.
 */
#include <gtest/gtest.h>

#include "SamplePackage.h"
#include "assets/package/SerializedRecord.h"
#include "core/Engine.h"
#include "engine/data/Zip.h"
#include "engine/storage/Files.h"
#include "support/TemporaryHome.h"

namespace Mokura {

namespace {

class PackageTest : public testing::Test {
 protected:
  // Reads the file back from `resultURL`, so the bytes are those on disk. They are empty if
  // nothing could be read.
  Bytes Write(MokContent& content, int version) {
    Result<void> written = CreateMokFile(content, version);
    EXPECT_TRUE(written) << written.Error();
    return Files::Read(content.resultURL).ValueOr({});
  }
  // The package with one entry changed; an empty one removes it.
  static Bytes WithEntry(const Bytes& package, const std::string& changed, const Bytes& content) {
    ZipReader reader = ZipReader::Open(package).Take();
    ZipWriter writer;
    for (const std::string& name : reader.Names()) {
      if (name != changed) {
        writer.Add(name, reader.Read(name).Take());
      } else if (!content.empty()) {
        writer.Add(name, content);
      }
    }
    return writer.Write().Take();
  }

  TemporaryHome home_;
  // Built from home_, which therefore has to be declared first.
  std::string path_ = home_.Path() + "/sample.mok";
};

TEST_F(PackageTest, EachVersionIsReadBackWhole) {
  for (int version = 2; version <= 6; ++version) {
    SCOPED_TRACE(version);
    MokContent content = SampleContent(path_);
    Bytes file = Write(content, version);
    EXPECT_EQ(OpenMokVersion(file), version);
    // OpenMokFromByteArray refuses version 2, so that one goes through its own format.
    Result<LoadedMokData> read =
        version == 2 ? FileFormat_V2.OpenMokFromByteArray(file) : OpenMokFromByteArray(file);
    ASSERT_TRUE(read) << read.Error();
    EXPECT_EQ(read->data, content.data);
    EXPECT_EQ(read->mokVersion, version);
    // The structures are compared as JSON text, which also shows the difference when a check
    // fails.
    EXPECT_EQ(ToJson(read->mokuraMetadata), ToJson(content.metadata));
    EXPECT_EQ(ToJson(read->materialListData), ToJson(content.materiallistdata));
    ASSERT_TRUE(read->animationData);
    EXPECT_EQ(ToJson(*read->animationData), ToJson(content.animationData));
    EXPECT_EQ(read->icon->Pixels(), content.icon);
  }
}

TEST_F(PackageTest, OnlyTheVersionsInUseAreOpened) {
  MokContent content = SampleContent(path_);
  EXPECT_EQ(OpenMokFromByteArray(Write(content, 2)).Error(), "Unsupported Model Version");
  Bytes newer = WithEntry(Write(content, 5), "mokversion", ToBytes("\xEF\xBB\xBF{\"fileAccessorV\":7}"));
  EXPECT_EQ(OpenMokFromByteArray(newer).Error(), "Unsupported Model Version");
  // The version can still be told when the package can't be opened.
  EXPECT_EQ(OpenMokVersion(newer), 7);
  // What a network with a sign-in page may deliver in place of the file.
  EXPECT_EQ(OpenMokFromByteArray(ToBytes("<html>Sign in</html>")).Error(), "Cannot read that as a ZipFile");
}

TEST_F(PackageTest, ADamagedEntryGivesAReasonOrIsLeftOut) {
  // What each version says when an entry holds something else; "" where the rest can still be used.
  std::map<std::string, std::array<std::string, 3>> expected{
      {"mok3dcontent", {"File hash different", "cipher", "cipher"}},
      {"mokx", {"-", "-", ""}},
      {"metadata.data", {"Data not complete", "Data not complete", "Data not complete"}},
      {"info", {"cipher", "cipher", "cipher"}},
      {"creator", {"cipher", "cipher", "cipher"}},
      {"mokversion",
       {"the package has no version", "the package has no version", "the package has no version"}},
      {"animationdata", {"", "", ""}},
      {"icon.png", {"", "", ""}}};
  for (int version = 3; version <= 5; ++version) {
    MokContent content = SampleContent(path_);
    Bytes file = Write(content, version);
    std::vector<std::string> names = ZipReader::Open(file)->Names();
    for (const std::string& name : names) {
      SCOPED_TRACE(name + " of version " + std::to_string(version));
      auto known = expected.find(name);
      // Columns start at version 3, so version 5 reads index 2. A name missing from the table may
      // be damaged without making the package unreadable. "-" marks an entry that isn't in that
      // version's file: if it were, the comparison below would fail.
      std::string reason = known == expected.end() ? "" : known->second[version - 3];
      Result<LoadedMokData> read = OpenMokFromByteArray(WithEntry(file, name, ToBytes("damaged")));
      EXPECT_EQ(read.Ok(), reason.empty()) << read.Error();
      // "cipher" stands for a failure whose exact text isn't checked. For "" the comparison also
      // makes sure that no error is set.
      if (reason != "cipher") EXPECT_EQ(read.Error(), reason);
    }
  }
}

TEST_F(PackageTest, AFailedWriteKeepsTheOldPackage) {
  MokContent content = SampleContent(path_);
  Bytes old = Write(content, 5);
  // Two entries of the same name make the write fail, and the file from before must then be
  // unchanged byte for byte.
  content.materiallistdata.list.push_back(content.materiallistdata.list[0]);  // the same entry twice
  EXPECT_FALSE(CreateMokFile(content, 5));
  EXPECT_EQ(Files::Read(path_).ValueOr({}), old);
}

TEST_F(PackageTest, KeysAreWrittenAsOtherReadersExpectThem) {
  // Writing and reading back would not notice a change made to both sides alike, so the exact
  // bytes are compared.
  EXPECT_EQ(ToHex(ToByteArray(Bytes{0xab, 0xcd})),
            "0001000000ffffffff0100000000000000"  // header
            "0f010000000200000002abcd0b");        // an array of bytes, the end
}

// As another writer lays it out: members in its own order, unknown ones, an array with free room at its end.
TEST_F(PackageTest, MaterialsOfOtherWritersAreRead) {
  std::string stream;
  auto number = [&](int32_t value) { stream.append(reinterpret_cast<char*>(&value), 4); };
  // The length goes into a single byte, which is enough for the short texts here.
  auto text = [&](std::string_view value) { stream += char(value.size()) + std::string(value); };
  stream += '\0';
  for (int value : {1, -1, 1, 0}) number(value);
  stream += "\x0c", number(2), text("Library");
  // The stream names two members, and "owner" is unknown to MaterialListData. Its value has to be
  // read past for "imageList" to be found.
  stream += "\x05", number(1), text("MaterialListData"), number(2), text("owner"), text("imageList");
  stream += "\x01\x03", text("List"), number(2);
  stream += "\x06", number(3), text("someone");
  // Refers to object 4, which only follows in the next line. Objects 5, 6 and 8 are also named
  // before they appear, so links can't be resolved while reading.
  stream += "\x09", number(4);
  stream += "\x04", number(4), text("List"), number(3), text("_items"), text("_size"), text("_version");
  // The length is given explicitly because the literal contains zero bytes, at which it would
  // otherwise end.
  stream += std::string("\x04\x00\x00", 3), text("ImageModel[]"), number(2), stream += "\x08\x08";
  // The list's items are array 5, and 1 of them is in use. The array has 4 places: object 6 and
  // then three empty ones.
  stream += "\x09", number(5), number(1), number(1);
  stream += std::string("\x07\x05\x00\x00\x00\x00", 6), number(1), number(4), stream += "\x04";
  text("ImageModel"), number(2), stream += "\x09", number(6), stream += "\x0d\x03";
  stream += "\x05", number(6), text("ImageModel"), number(2), text("imageId"), text("imageData");
  stream += "\x01\x07\x02", number(2), stream += "\x06", number(7), text("abc"), stream += "\x09", number(8);
  stream += "\x0f", number(8), number(2), stream += "\x02hi\x0b";

  auto read = FromByteArray<MaterialListData>(AsBytes(stream));
  ASSERT_TRUE(read);
  // The list's own size counts, not the 4 places of its array.
  ASSERT_EQ(read->imageList.size(), 1u);
  EXPECT_EQ(read->imageList[0].imageId, "abc");
  EXPECT_EQ(AsText(read->imageList[0].imageData), "hi");
}

TEST_F(PackageTest, DamagedStreamsEndTheirReading) {
  Bytes stream = ToByteArray(SampleContent(path_).materiallistdata);
  // Each shorter beginning of the stream is read once. The results are ignored: what matters is
  // that reading returns and doesn't crash or hang.
  for (size_t length = 0; length < stream.size(); ++length) {
    FromByteArray<MaterialListData>(ByteView(stream).first(length));
  }
  for (size_t i = 0; i < stream.size(); ++i) {
    // One byte at a time is replaced, in a fresh copy, so that lengths, counts and marks are each
    // hit alone. Some changes still give a readable stream, so no result is expected.
    for (uint8_t value : {0x00, 0x7f, 0xff, 0x0e}) {
      Bytes changed = stream;
      changed[i] = value;
      FromByteArray<MaterialListData>(changed);
    }
  }
}

}  // namespace

}  // namespace Mokura
