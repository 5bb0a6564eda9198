/*
 * Decodes a picture and sets it upright by what the camera wrote into a JPEG's EXIF data.
 * CameraTurnOf walks the file's segments to that data and TurnIn finds the number in it; Upright
 * then mirrors and turns the pixels. Where the number is missing or out of range, the picture
 * stays as decoded.
 */
#include "engine/images/Photo.h"

#include <algorithm>

namespace Engine {
namespace {

constexpr int turnTag = 0x112;

// Numbers of a part of a file that may end anywhere: what is missing reads as 0.
struct Numbers {
  ByteView bytes;
  bool isBigEndian = true;

  size_t At(size_t place, int size) const {
    size_t number = 0;
    // Subtracting after the first test can't wrap, while `place + size` could for a huge place.
    if (place > bytes.size() || bytes.size() - place < size_t(size)) return 0;
    for (int i = 0; i < size; ++i) number = number << 8 | bytes[place + (isBigEndian ? i : size - 1 - i)];
    return number;
  }
};

int TurnIn(ByteView exif) {
  // "M" means the highest byte comes first: 12 34 reads as 0x1234, otherwise as 0x3412. Places in
  // the list count from here.
  Numbers numbers{exif, !exif.empty() && exif[0] == 'M'};
  size_t list = numbers.At(4, 4), count = numbers.At(list, 2);
  for (size_t i = 0; i < count; ++i) {
    // Entries follow the two bytes of the count, 12 bytes each, with the value at byte 8.
    size_t entry = list + 2 + i * 12;
    if (numbers.At(entry, 2) == turnTag) return int(numbers.At(entry + 8, 2));
  }
  return 1;
}

Picture Mirrored(const Picture& picture) {
  Picture result(picture.width, picture.height);
  for (int y = 0; y < picture.height; ++y) {
    const uint8_t* from = picture.Row(y);
    uint8_t* to = result.Row(y) + size_t(picture.width) * 4;
    // `to` starts behind the row's end and moves back one pixel each round.
    for (int x = 0; x < picture.width; ++x, from += 4) to = std::copy_n(from, 4, to - 4) - 4;
  }
  return result;
}

// How a camera says it was held, as EXIF data count it: 1 is upright, also where nothing is said.
int CameraTurnOf(ByteView jpeg) {
  constexpr std::string_view start("Exif\0\0", 6);
  Numbers numbers{jpeg};
  // A length counts its own two bytes but not the two of the marker: a segment at 2 with length 16
  // is followed by one at 20.
  for (size_t place = 2; numbers.At(place, 1) == 0xff; place += 2 + numbers.At(place + 2, 2)) {
    size_t kind = numbers.At(place + 1, 1), length = numbers.At(place + 2, 2);
    // A length below 2 would make `length - 2` wrap.
    if (kind == 0xda || length < 2 || place + 2 + length > jpeg.size()) break;  // the pixels begin
    ByteView content = jpeg.subspan(place + 4, length - 2);
    if (kind == 0xe1 && AsText(content).starts_with(start)) return TurnIn(content.subspan(start.size()));
  }
  return 1;
}

Picture Upright(const Picture& picture, int cameraTurn) {
  // Mirrored first, then turned against the clock: 6 needs three quarters, which is one with the
  // clock.
  constexpr struct {
    bool isMirrored;
    int quarters;
  } turns[] = {{false, 0}, {true, 0}, {false, 2}, {true, 2}, {true, 1}, {false, 3}, {true, 3}, {false, 1}};
  if (cameraTurn < 1 || cameraTurn > 8) return picture;
  auto [isMirrored, quarters] = turns[cameraTurn - 1];
  return Turned(isMirrored ? Mirrored(picture) : picture, quarters);
}

}  // namespace

Result<Picture> DecodePhoto(ByteView file) {
  auto picture = DecodePicture(file);
  int cameraTurn = CameraTurnOf(file);
  if (!picture || cameraTurn == 1) return picture;  // without a copy: it may be very large
  return Upright(*picture, cameraTurn);
}

Picture Turned(const Picture& picture, int quarters) {
  if (quarters == 0) return picture;
  bool isAcross = quarters % 2 != 0;
  Picture turned(isAcross ? picture.height : picture.width, isAcross ? picture.width : picture.height);
  for (int y = 0; y < picture.height; ++y) {
    const uint8_t* from = picture.Row(y);
    for (int x = 0; x < picture.width; ++x, from += 4) {
      int toX = x, toY = y;
      // Row 0 is the bottom one. In a picture 3 high, the bottom left pixel goes to (2, 0), the
      // bottom right.
      if (quarters == 1) toX = picture.height - 1 - y, toY = x;
      if (quarters == 2) toX = picture.width - 1 - x, toY = picture.height - 1 - y;
      if (quarters == 3) toX = y, toY = picture.width - 1 - x;
      std::copy_n(from, 4, turned.Row(toY) + toX * 4);
    }
  }
  return turned;
}

}  // namespace Engine
