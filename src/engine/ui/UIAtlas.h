#pragma once
#include <map>
#include <vector>

#include "engine/render/Texture.h"
#include "engine/ui/Icon.h"

namespace Engine {

// The small shapes that all canvases share, on few textures, so that boxes, symbols and shadows are drawn
// together: white, with the shape as alpha.
class UIAtlas {
 public:
  static UIAtlas& Shared();

  struct Shape {
    TexturePtr texture;
    Rect uv;
  };
  Shape Solid();
  Shape Symbol(Icon icon, int pixels);
  // The bottom left corner of a soft shadow, from `blur` outside the box to radius + blur inside it. Its last
  // row and column go on along the edges.
  Shape ShadowCorner(float radiusInBlurs);

 private:
  Shape Add(const Picture& alpha);

  struct Page {
    TexturePtr texture;
    int x = 0, y = 0, rowHeight = 0;
  };
  std::vector<Page> pages_;
  std::map<std::pair<Icon, int>, Shape> symbols_;
  std::map<int, Shape> shadows_;
  Shape solid_;
};

// The symbol in a square of that many pixels.
Picture DrawIcon(Icon icon, int pixels);

}  // namespace Engine
