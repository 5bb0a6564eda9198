/*
 * Checks hashes, ciphers, Base64 and GUIDs. Known values show that the results agree with other
 * implementations, round trips that decrypting undoes encrypting, and wrong keys, lengths or texts
 * that failures are reported in the result. Calls that must succeed are dereferenced directly, the
 * others are only asked whether they failed.
 */
#include "engine/data/Crypto.h"

#include <gtest/gtest.h>

#include <set>

#include "engine/data/Regex.h"

using namespace Engine;

namespace {

// Takes two digits for each byte. A single digit at the end is dropped, and std::stoi throws if a
// pair doesn't begin with a hex digit.
Bytes Hex(std::string_view digits) {
  Bytes bytes;
  for (size_t i = 0; i + 1 < digits.size(); i += 2) {
    bytes.push_back(static_cast<uint8_t>(std::stoi(std::string(digits.substr(i, 2)), nullptr, 16)));
  }
  return bytes;
}

}  // namespace

TEST(Crypto, HashesMatchPublishedValues) {
  EXPECT_EQ(Md5Hex(""), "d41d8cd98f00b204e9800998ecf8427e");
  EXPECT_EQ(Md5Hex("abc"), "900150983cd24fb0d6963f7d28e17f72");
  EXPECT_EQ(Sha256Hex(""), "e3b0c44298fc1c149afbf4c8996fb92427ae41e4649b934ca495991b7852b855");
  EXPECT_EQ(Sha256Hex("abc"), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
}

TEST(Crypto, CiphersMatchPublishedValues) {
  // AES: NIST SP 800-38A, F.2.1 and F.2.5.
  Bytes plain = Hex("6bc1bee22e409f96e93d7e117393172a"), vector = Hex("000102030405060708090a0b0c0d0e0f");
  Bytes key128 = Hex("2b7e151628aed2a6abf7158809cf4f3c");
  Bytes key256 = Hex("603deb1015ca71be2b73aef0857d77811f352c073b6108d72d9810a30914dff4");
  // The text is exactly one block of 16 bytes, so it needs no padding and the result is one block
  // too.
  EXPECT_EQ(ToHex(*EncryptAes(plain, key128, vector, Padding::None)), "7649abac8119b246cee98e9b12e9197d");
  EXPECT_EQ(ToHex(*EncryptAes(plain, key256, vector, Padding::None)), "f58c4c04d6e5f1ba779eabfb5f7bfbd6");

  // Two equal keys make TripleDES plain DES, whose textbook example this is.
  Bytes equalKeys = Hex("133457799bbcdff1133457799bbcdff1");
  Bytes block = Hex("0123456789abcdef");
  EXPECT_EQ(ToHex(*EncryptTripleDes(block, equalKeys, {}, Padding::None)), "85e813540f0ab405");
  // A vector of zeros doesn't change the first block, so the result must be the same as without a
  // vector.
  EXPECT_EQ(ToHex(*EncryptTripleDes(block, equalKeys, Bytes(8), Padding::None)), "85e813540f0ab405");
}

TEST(Crypto, DecryptsWhatItEncrypted) {
  // Nothing, a single byte, whole blocks of 8 and 16, one byte less than a block, and many blocks.
  for (size_t length : {0, 1, 8, 15, 16, 1000}) {
    Bytes plain = RandomBytes(length), key = RandomBytes(32), vector = RandomBytes(16);
    // Views into the longer key and vector, which must outlive them: TripleDES takes 16 and 8
    // bytes here.
    ByteView desKey = ByteView(key).first(16), desVector = ByteView(vector).first(8);
    EXPECT_EQ(*DecryptAes(*EncryptAes(plain, key, vector), key, vector), plain);
    EXPECT_EQ(*DecryptTripleDes(*EncryptTripleDes(plain, desKey), desKey), plain);
    EXPECT_EQ(*DecryptTripleDes(*EncryptTripleDes(plain, desKey, desVector), desKey, desVector), plain);
  }
}

TEST(Crypto, ReportsWrongKeysAndLengths) {
  // Fixed values instead of random ones, so the wrong key below gives the same outcome in each
  // run.
  Bytes key(16, 1), vector(16);
  Bytes cipher = *EncryptAes(ToBytes("text"), key, vector);
  EXPECT_FALSE(EncryptAes(ToBytes("text"), Bytes(15), vector));
  EXPECT_FALSE(EncryptAes(ToBytes("text"), key, Bytes(8)));
  // Four bytes are no whole block, and without padding nothing fills it up.
  EXPECT_FALSE(EncryptAes(ToBytes("text"), key, vector, Padding::None));
  EXPECT_FALSE(EncryptTripleDes(ToBytes("text"), Bytes(24)));
  EXPECT_FALSE(DecryptAes(cipher, Bytes(16, 2), vector));
  // One byte is missing from the block.
  EXPECT_FALSE(DecryptAes(ByteView(cipher).first(15), key, vector));
}

TEST(Crypto, Base64) {
  // One, two and three bytes need two, one and no padding signs. The last text has a slash, which
  // the URL alphabet writes differently.
  for (auto [plain, text] :
       {std::pair{"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {"~~?>", "fn4/Pg=="}}) {
    EXPECT_EQ(ToBase64(AsBytes(plain)), text);
    EXPECT_EQ(AsText(*FromBase64(text)), plain);
  }
  // Strict reading refuses missing or misplaced padding, line ends, the URL alphabet and foreign
  // signs.
  for (const char* text : {"Zg", "Zg=", "Z", "Zg==\n", "fn4_Pg==", "Zg==Zg==", "====", "Zm9$"}) {
    EXPECT_FALSE(FromBase64(text)) << text;
  }
  // Tolerant reading skips white space, takes the underscore for a slash and does without padding.
  EXPECT_EQ(AsText(*FromBase64(" fn4_\r\nPg", Base64Reading::Tolerant)), "~~?>");
  EXPECT_FALSE(FromBase64("Zm9$", Base64Reading::Tolerant));
  // The fifth letter stands alone: its 6 bits are too few for a byte, so even tolerant reading
  // fails.
  EXPECT_FALSE(FromBase64("Zm9vZ", Base64Reading::Tolerant));
}

TEST(Crypto, GuidsAreNewAndWellFormed) {
  std::set<std::string> guids;
  for (int i = 0; i < 100; ++i) guids.insert(NewGuid());
  // The set drops duplicates, so a hundred entries mean that none came twice.
  EXPECT_EQ(guids.size(), 100u);
  // A random GUID has a 4 at the start of its third group and 8, 9, a or b at the start of the
  // fourth.
  Regex form = *Regex::Compile("^[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$");
  for (const std::string& guid : guids) EXPECT_TRUE(form.Matches(guid)) << guid;
}
