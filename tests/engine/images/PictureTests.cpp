/*
 * Checks reading, writing, resizing and cropping of pictures by sending small synthetic images
 * through the codecs and comparing single pixels or whole pictures. The helpers draw a
 * four-coloured square and alter or shorten its encoded bytes, so most damaged files stem from
 * valid ones. Coordinates start at the bottom left, so the highest y is the top row. PNG results
 * must match exactly, whereas JPEG results get a tolerance because that format is lossy.
 */
#include "engine/images/Photo.h"

#include <gtest/gtest.h>

using namespace Engine;

namespace {

// Seen upright, green and blue lie above red and white. Four different corners make a turn or a
// mirroring recognizable. For size 8, x and y from 4 up count as right and top.
Picture Quarters(int size) {
  Picture picture(size, size);
  for (int y = 0; y < size; ++y) {
    for (int x = 0; x < size; ++x) {
      bool right = x >= size / 2, top = y >= size / 2;
      picture.Set(x, y, top ? (right ? Color::Blue : Color::Green) : (right ? Color::White : Color::Red));
    }
  }
  return picture;
}

// Overwrites the big-endian width and height in the header chunk, which follows the 8-byte
// signature, and leaves the pixel data alone. The checksum is renewed so that a decoder which
// verifies it can't reject the file for that instead of for its size.
Bytes WithPngSize(Bytes png, uint32_t width, uint32_t height) {
  for (int i = 0; i < 4; ++i) {
    png[16 + i] = uint8_t(width >> (24 - 8 * i));
    png[20 + i] = uint8_t(height >> (24 - 8 * i));
  }
  uint32_t crc = ~0u;
  // The checksum covers the chunk's type and data, bytes 12 to 28, but not the length before them.
  for (int i = 12; i < 29; ++i) {
    crc ^= png[i];
    for (int bit = 0; bit < 8; ++bit) crc = crc >> 1 ^ (crc & 1 ? 0xedb88320u : 0);
  }
  for (int i = 0; i < 4; ++i) png[29 + i] = uint8_t(~crc >> (24 - 8 * i));
  return png;
}

// Needs a baseline JPEG, whose frame header begins with ff c0. Two length bytes and one for the
// precision follow the marker, hence the height at offset 5 and the width at 7.
Bytes WithJpegSize(Bytes jpeg, uint16_t width, uint16_t height) {
  size_t frame = AsText(jpeg).find(std::string_view("\xff\xc0", 2));
  jpeg[frame + 5] = uint8_t(height >> 8), jpeg[frame + 6] = uint8_t(height);
  jpeg[frame + 7] = uint8_t(width >> 8), jpeg[frame + 8] = uint8_t(width);
  return jpeg;
}

Bytes FirstPart(const Bytes& file, double share) {
  return {file.begin(), file.begin() + size_t(file.size() * share)};
}

}  // namespace

TEST(Picture, PngKeepsEveryPixelAndIsTheSameEachTime) {
  Picture picture = Quarters(8);
  // One half-transparent pixel with unequal channels also checks alpha and values between the
  // extremes.
  picture.Set(3, 5, {0.2f, 0.4f, 0.6f, 0.5f});
  Bytes file = EncodePng(picture);
  EXPECT_EQ(file, EncodePng(picture));
  auto decoded = DecodePicture(file);
  ASSERT_TRUE(decoded) << decoded.Error();
  EXPECT_EQ(*decoded, picture);
}

TEST(Picture, FilesStoreTheTopRowFirst) {
  // 1 x 2 pixels, red above blue, made by another program.
  const uint8_t file[] = {137, 80,  78,  71, 13, 10,  26,  10, 0,   0,   0,  13, 73,  72, 68,  82, 0, 0,
                          0,   1,   0,   0,  0,  2,   8,   2,  0,   0,   0,  22, 227, 33, 112, 0,  0, 0,
                          13,  73,  68,  65, 84, 120, 156, 99, 248, 207, 0,  2,  255, 1,  8,   0,  1, 255,
                          217, 144, 187, 53, 0,  0,   0,   0,  73,  69,  78, 68, 174, 66, 96,  130};
  auto decoded = DecodePicture(file);
  ASSERT_TRUE(decoded) << decoded.Error();
  EXPECT_EQ(decoded->At(0, 1), Color::Red);
  EXPECT_EQ(decoded->At(0, 0), Color::Blue);
}

TEST(Picture, JpegKeepsPlacesAndColors) {
  auto decoded = DecodePicture(EncodeJpeg(Quarters(64), 95));
  ASSERT_TRUE(decoded) << decoded.Error();
  // These points lie 24 pixels from the borders between the quarters, where compression blends the
  // colours.
  EXPECT_TRUE(Approximately(decoded->At(8, 8), Color::Red, 0.03f));
  EXPECT_TRUE(Approximately(decoded->At(56, 8), Color::White, 0.03f));
  EXPECT_TRUE(Approximately(decoded->At(8, 56), Color::Green, 0.03f));
  EXPECT_TRUE(Approximately(decoded->At(56, 56), Color::Blue, 0.03f));
}

TEST(Picture, OfAGifTheFirstIsRead) {
  // 2 x 2 pixels: red beside green, then blue. Made by another program.
  const uint8_t file[] = {71, 73,  70,  56, 57, 97,  2, 0, 2,  0,   240, 0,   0,  255, 0,  0,  0,  255, 0,
                          33, 249, 4,   0,  0,  0,   0, 0, 33, 255, 11,  78,  69, 84,  83, 67, 65, 80,  69,
                          50, 46,  48,  3,  1,  0,   0, 0, 44, 0,   0,   0,   0,  2,   0,  2,  0,  0,   2,
                          2,  68,  92,  0,  33, 249, 4, 0, 0,  0,   0,   0,   44, 0,   0,  0,  0,  2,   0,
                          2,  0,   128, 0,  0,  255, 0, 0, 0,  2,   2,   132, 81, 0,   59};
  auto decoded = DecodePicture(file);
  ASSERT_TRUE(decoded) << decoded.Error();
  // Red and green still in place show that the later blue frame wasn't drawn over the first.
  EXPECT_EQ(decoded->At(0, 1), Color::Red);
  EXPECT_EQ(decoded->At(1, 0), Color(0, 1, 0, 1));
}

TEST(Picture, PhotosStandUprightHoweverTheCameraWasHeld) {
  // Splices an Exif segment in behind the two-byte start marker. Its length, 34, counts itself
  // (2), the Exif header (6) and big-endian TIFF data (26), whose single entry, tag 0x0112, holds
  // the orientation.
  auto heldAs = [](uint8_t turn) {
    const uint8_t exif[] = {0xff, 0xe1, 0, 34, 'E', 'x', 'i', 'f', 0, 0, 'M', 'M',  0, 42, 0, 0, 0, 8,
                            0,    1,    1, 18, 0,   3,   0,   0,   0, 1, 0,   turn, 0, 0,  0, 0, 0, 0};
    Bytes file = EncodeJpeg(Quarters(64), 95);
    file.insert(file.begin() + 2, std::begin(exif), std::end(exif));
    return file;
  };
  // With 6 the stored picture needs a quarter turn clockwise: its lower left, red, becomes the
  // upper left, and its upper left, green, the upper right. 0 and 9 lie outside the defined range
  // of 1 to 8 and count as upright.
  struct {
    uint8_t turn;
    Color topLeft, topRight;
  } const cases[] = {{0, Color::Green, Color::Blue}, {1, Color::Green, Color::Blue},
                     {2, Color::Blue, Color::Green}, {3, Color::White, Color::Red},
                     {4, Color::Red, Color::White},  {5, Color::Green, Color::Red},
                     {6, Color::Red, Color::Green},  {7, Color::White, Color::Blue},
                     {8, Color::Blue, Color::White}, {9, Color::Green, Color::Blue}};
  for (auto& [turn, topLeft, topRight] : cases) {
    Bytes file = heldAs(turn);
    auto photo = DecodePhoto(file);
    ASSERT_TRUE(photo) << photo.Error();
    EXPECT_TRUE(Approximately(photo->At(8, 56), topLeft, 0.03f)) << int(turn);
    EXPECT_TRUE(Approximately(photo->At(56, 56), topRight, 0.03f)) << int(turn);
    // DecodePicture leaves the pixels as stored, whatever the tag says; only DecodePhoto turns
    // them.
    EXPECT_EQ(*DecodePicture(file), *DecodePicture(heldAs(1)));
  }
  Bytes cut = heldAs(6);
  // The start marker and the inserted segment take 38 bytes, so these cuts fall before, inside and
  // shortly after it.
  for (size_t size = 0; size < 60; ++size)
    EXPECT_FALSE(DecodePhoto(FirstPart(cut, double(size) / cut.size())));
}

TEST(Picture, JpegsThatAreTooLargeAreMadeSmaller) {
  // The limit is a number of pixels: 64 x 64 = 4096 exceeds 1600, but half of each side gives 32 x
  // 32 = 1024.
  auto decoded = DecodePicture(EncodeJpeg(Quarters(64), 95), 40 * 40);
  ASSERT_TRUE(decoded) << decoded.Error();
  EXPECT_EQ(decoded->width, 32);
  EXPECT_TRUE(Approximately(decoded->At(4, 28), Color::Green, 0.03f));
  // Even an eighth of each side, 8 x 8 = 64 pixels, is more than 49, so the file is refused.
  EXPECT_FALSE(DecodePicture(EncodeJpeg(Quarters(64)), 7 * 7));
}

TEST(Picture, DamagedAndHostileFilesAreRefused) {
  Bytes png = EncodePng(Quarters(64)), jpeg = EncodeJpeg(Quarters(64));
  struct Case {
    const char* name;
    Bytes file;
  } cases[] = {
      {"nothing", {}},
      {"text", ToBytes("<html>404</html>")},
      {"a PNG's first bytes", FirstPart(png, 0.05)},
      {"half a PNG", FirstPart(png, 0.5)},
      {"half a JPEG", FirstPart(jpeg, 0.5)},
      {"a JPEG's first bytes", FirstPart(jpeg, 0.05)},
      {"a PNG that claims to be huge", WithPngSize(png, 60000, 60000)},
      {"a PNG that claims more than its bytes can hold", WithPngSize(png, 8000, 8000)},
      {"a JPEG that claims to be huge", WithJpegSize(jpeg, 60000, 60000)},
  };
  for (auto& [name, file] : cases) {
    auto decoded = DecodePicture(file);
    EXPECT_FALSE(decoded) << name;
    EXPECT_FALSE(decoded.Error().empty()) << name;
  }
  // The limit is inclusive: 4096 pixels pass at 64 * 64 but not at 64 * 63. Unlike a JPEG, a PNG
  // over the limit isn't reduced.
  EXPECT_TRUE(DecodePicture(png, 64 * 63).Is(Cause::TooLarge));
  EXPECT_TRUE(DecodePicture(png, 64 * 64));
}

TEST(Picture, AStrongReductionCountsEveryPixel) {
  Picture picture(400, 300, Color::Black);
  for (int y = 0; y < 300; ++y) {
    for (int x = 0; x < 400; x += 4) picture.Set(x, y, Color::White);
  }
  Picture small = Resized(picture, 10, 10);
  // Each small pixel stands for 40 x 30 large ones, of which every fourth column is white, hence
  // 0.25. Sampling just a few neighbours could miss the white columns.
  EXPECT_TRUE(Approximately(small.At(5, 5), {0.25f, 0.25f, 0.25f}, 0.02f));
  EXPECT_EQ(Resized(Picture(3, 5, Color::Blue), 40, 7), Picture(40, 7, Color::Blue));
}

TEST(Picture, ClearPixelsDontTintTheirNeighbours) {
  Picture picture(2, 1, {0, 1, 0, 0});
  picture.Set(1, 0, Color::Red);
  // Colours must be weighted by alpha: the clear green adds nothing to the red, only to the mean
  // alpha of 0.5. A plain mean would give (0.5, 0.5, 0, 0.5).
  EXPECT_TRUE(Approximately(Resized(picture, 1, 1).At(0, 0), {1, 0, 0, 0.5f}));
}

TEST(Picture, CroppingKeepsThePartInsideThePicture) {
  Picture picture = Quarters(8);
  EXPECT_EQ(Cropped(picture, 4, 4, 4, 4), Picture(4, 4, Color::Blue));
  // Columns -3 to 1 and rows 4 to 103 are asked for; columns 0 to 1 and rows 4 to 7 exist, so 2 x
  // 4 pixels remain.
  EXPECT_EQ(Cropped(picture, -3, 4, 5, 100), Picture(2, 4, Color::Green));
  EXPECT_TRUE(Cropped(picture, 8, 0, 3, 3).IsEmpty());
}
