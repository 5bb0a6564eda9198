/*
 * Puts a good QR code between two with unusable content and expects the reader to find just the
 * good one. The damaged ones are stored as rows of bits, since MakeQRCode is only used here for
 * valid text. They are turned into pictures with one pixel for each module, then enlarged and set
 * side by side like the good one.
 */
#include "engine/codes/QRCode.h"

#include <gtest/gtest.h>

namespace Engine {
namespace {

constexpr int DamagedSize = 21;
using DamagedCode = std::array<uint32_t, DamagedSize>;  // rows from the top, a bit for each module

// Their error correction is right, their content isn't.
constexpr DamagedCode UnknownKindOfText = {0x1fc57f, 0x104a41, 0x17555d, 0x174a5d, 0x17455d, 0x104a41,
                                           0x1fd57f, 0x001a00, 0x1df5c4, 0x06a6aa, 0x06ed55, 0x0c02aa,
                                           0x1f4555, 0x001aaa, 0x1fd555, 0x105eaa, 0x175555, 0x174aaa,
                                           0x175955, 0x105aab, 0x1fd957};
constexpr DamagedCode LongerThanTheCode = {0x1fc57f, 0x104a41, 0x17555d, 0x174a5d, 0x17455d, 0x104a41,
                                           0x1fd57f, 0x001a00, 0x1df5c4, 0x04aeaa, 0x0a5955, 0x001aaa,
                                           0x185d55, 0x001aaa, 0x1fdd55, 0x1056aa, 0x175954, 0x174eaa,
                                           0x175d56, 0x1056aa, 0x1fd157};

Picture PictureOf(const DamagedCode& code) {
  Picture picture(DamagedSize, DamagedSize, Color::White);
  for (int y = 0; y < DamagedSize; ++y) {
    for (int x = 0; x < DamagedSize; ++x) {
      // The highest of the 21 bits is the left module. The rows are stored from the top while y
      // counts from the bottom, so y = 20 reads code[0].
      if (code[DamagedSize - 1 - y] >> (DamagedSize - 1 - x) & 1) picture.Set(x, y, Color::Black);
    }
  }
  return picture;
}

Picture SideBySide(const std::vector<Picture>& codes) {
  // Four modules of white around a code are the margin that readers need to find it.
  constexpr int moduleSize = 6, gap = 4 * moduleSize;
  // Three codes of 21 modules take 24 + 3 * 150 = 474 pixels of the width. Set larger or more
  // codes only if they still fit.
  Picture all(600, 250, Color::White);
  int left = gap;
  for (const Picture& code : codes) {
    int size = code.width * moduleSize;
    for (int y = 0; y < size; ++y) {
      for (int x = 0; x < size; ++x) all.Set(left + x, gap + y, code.At(x / moduleSize, y / moduleSize));
    }
    left += size + gap;
  }
  return all;
}

}  // namespace

TEST(QRCodeTest, DamagedCodesDoNotHideTheGoodOneBetweenThem) {
  auto codes = ReadQRCodes(
      SideBySide({PictureOf(UnknownKindOfText), *MakeQRCode("good"), PictureOf(LongerThanTheCode)}));
  ASSERT_EQ(codes.size(), 1u);
  EXPECT_EQ(codes[0].text, "good");
}

}  // namespace Engine
