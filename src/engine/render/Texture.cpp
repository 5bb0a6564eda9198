/*
 * Keeps a texture's size and pixels, and notes what the renderer still has to take. Each change of
 * pixels raises the texture's own version and the count shared by all textures, and widens the
 * changed area until MarkTaken empties it.
 */
#include "engine/render/Texture.h"

#include <algorithm>
#include <cassert>
#include <cstring>

namespace Engine {

// Members are set in the order of their declaration, so the size is read before the picture is
// moved away.
Texture::Texture(Picture picture, std::string textureName)
    : name(std::move(textureName)),
      width_(picture.width),
      height_(picture.height),
      picture_(std::move(picture)),
      changed_{0, 0, float(width_), float(height_)} {
  ++allVersions_;
}

Texture::Texture(int width, int height, std::string textureName)
    : name(std::move(textureName)), width_(width), height_(height) {
  ++allVersions_;
}

std::atomic<uint32_t> Texture::allVersions_{0};

Texture::~Texture() = default;

void Texture::SetPixels(Picture picture) {
  width_ = picture.width;
  height_ = picture.height;
  picture_ = std::move(picture);
  changed_ = {0, 0, float(width_), float(height_)};
  ++version_;
  ++allVersions_;
}

void Texture::SetPixels(int x, int y, const Picture& part) {
  assert(x >= 0 && y >= 0 && x + part.width <= width_ && y + part.height <= height_);
  // A texture made by size alone gets its pixels with the first part. All of it counts as changed
  // then, not just the part.
  if (picture_.IsEmpty()) {
    picture_ = Picture(width_, height_);
    changed_ = {0, 0, float(width_), float(height_)};
  }
  for (int row = 0; row < part.height; ++row) {
    std::memcpy(picture_.Row(y + row) + size_t(x) * 4, part.Row(row), size_t(part.width) * 4);
  }
  Rect added{float(x), float(y), float(part.width), float(part.height)};
  if (changed_.width <= 0) {
    changed_ = added;
  } else {
    // One box around both changes: columns 0 to 10 and 90 to 100 become 0 to 100.
    Vec2 low = glm::min(changed_.Min(), added.Min()), high = glm::max(changed_.Max(), added.Max());
    changed_ = {low.x, low.y, high.x - low.x, high.y - low.y};
  }
  ++version_;
  ++allVersions_;
}

}  // namespace Engine
