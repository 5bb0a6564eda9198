#pragma once
#include "core/Engine.h"
#include "engine/base/MemoryShare.h"
#include "engine/images/Picture.h"
#include "engine/render/Texture.h"

namespace Mokura {

// For the pictures that a project shows. Any thread.

// With no edge longer than that; 0: of any size.
Result<Picture> ReadProjectPicture(ByteView file, int longestEdge = 0);

// All these textures share a part of the memory: the fuller it is, the smaller the next ones become.
inline MemoryShare projectPictures(1 << 30);
TexturePtr MakeProjectTexture(Picture picture, MemoryShare& memory = projectPictures);

}  // namespace Mokura
