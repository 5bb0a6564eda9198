/*
 * Turns picture files into textures while limiting the memory they take. ReadProjectPicture
 * decodes, two files at a time at most, and shrinks to the wanted edge. MakeProjectTexture halves
 * the picture until a part of the MemoryShare can be taken for it.
 */
#include "scene_objects/ProjectPicture.h"

#include <algorithm>
#include <cmath>
#include <semaphore>

#include "engine/images/Photo.h"

namespace Mokura {

namespace {

Picture Scaled(const Picture& picture, double scale) {
  auto side = [scale](int length) { return std::max(1, int(std::lrint(length * scale))); };
  return Resized(picture, side(picture.width), side(picture.height));
}

// At most a quarter of what is left, so that there is always room for another one.
std::shared_ptr<void> FindRoom(Picture& picture, MemoryShare& memory) {
  constexpr size_t small = 1 << 16;
  std::shared_ptr<void> room;
  while (!room && picture.pixels.size() > small) {
    // Halving both edges quarters the size: with 320 MB left the limit is 80, so a picture of 100
    // MB goes in as 25.
    if (picture.pixels.size() <= memory.Left() / 4) room = memory.Take(picture.pixels.size());
    if (!room) picture = Scaled(picture, 0.5);
  }
  return room;
}

}  // namespace

Result<Picture> ReadProjectPicture(ByteView file, int longestEdge) {
  // A small file can unpack to 256 MB.
  static std::counting_semaphore<> places(2);
  places.acquire();
  // The deleter gives the place back on every way out, exceptions included.
  std::shared_ptr<void> place(&places, [](void*) { places.release(); });
  Result<Picture> picture = DecodePhoto(file);
  int longer = picture ? std::max(picture->width, picture->height) : 0;
  // A failed decoding has a longer edge of 0 and so leaves here with its error.
  if (longestEdge <= 0 || longer <= longestEdge) return picture;
  return Scaled(*picture, double(longestEdge) / longer);
}

TexturePtr MakeProjectTexture(Picture picture, MemoryShare& memory) {
  std::shared_ptr<void> room = FindRoom(picture, memory);
  // The deleter holds room, so the memory counts as taken at least until the texture is deleted.
  return TexturePtr(new Texture(std::move(picture)), [room](Texture* texture) { delete texture; });
}

}  // namespace Mokura
