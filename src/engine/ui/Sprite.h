#pragma once
#include "engine/render/Texture.h"
#include "engine/ui/UIRect.h"

namespace Engine {

// A texture or a part of one, as images show it.
struct Sprite {
  TexturePtr texture;
  Rect area;      // pixels; empty: the whole texture
  Insets border;  // pixels at the edges that keep their size in a sliced image
  std::string name = "";

  Vec2 Size() const {
    return area.width > 0 ? area.Size() : texture ? Vec2(texture->Width(), texture->Height()) : Vec2(0);
  }
  Rect Part() const;  // of the texture, from (0, 0) to (1, 1)
};

using SpritePtr = std::shared_ptr<const Sprite>;

SpritePtr MakeSprite(TexturePtr texture);  // null for no texture

}  // namespace Engine
