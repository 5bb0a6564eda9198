#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/Bytes.h"
#include "engine/base/Result.h"
#include "engine/math/Color.h"
#include "engine/math/Geometry.h"

namespace Engine {

// Pixels in memory: red, green, blue, alpha, one byte each; row 0 is the bottom row.
struct Picture {
  int width = 0, height = 0;
  std::vector<uint8_t> pixels;

  Picture() = default;
  Picture(int width, int height, Color fill = Color::Clear);

  bool IsEmpty() const { return pixels.empty(); }
  Color At(int x, int y) const;
  void Set(int x, int y, Color color);
  uint8_t* Row(int y) { return pixels.data() + size_t(y) * width * 4; }
  const uint8_t* Row(int y) const { return pixels.data() + size_t(y) * width * 4; }
  bool operator==(const Picture&) const = default;
};

// Reads PNG, JPEG and the first picture of a GIF, told apart by content; see also Photo.h. Fails for damaged
// data, and by Cause::TooLarge for more than `maxPixels`, before any memory is taken for them; JPEGs are made
// smaller instead.
Result<Picture> DecodePicture(ByteView file, int64_t maxPixels = 16384ll * 4096);
Bytes EncodePng(const Picture& picture);  // the same pixels always give the same bytes
Bytes EncodeJpeg(const Picture& picture, int quality = 75);

Picture Resized(const Picture& picture, int width, int height);  // smooth, also for strong reductions
// The part that lies inside the picture.
Picture Cropped(const Picture& picture, int x, int y, int width, int height);

}  // namespace Engine
