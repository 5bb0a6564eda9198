#pragma once
#include <optional>
#include <string>
#include <vector>

#include "core/Engine.h"
#include "engine/render/Material.h"
#include "engine/scene/Component.h"

namespace Mokura::DevTools {

// Writes materials for the library of the web pages: what one sees of the texture as PNG, all else as ".mat",
// in a folder for each family of materials.
class TextureGenerator final : public Component {
 public:
  std::vector<MaterialPtr> mat;
  std::string folder;

  void OnFirstFrame() override;
  Result<void> Export(const Material& material) const;

 private:
  Result<void> WriteTexture(const Material& material, const std::string& path) const;
};

// What a material shows of a texture of that size, in pixels; empty when that lies outside.
struct PixelArea {
  int x = 0, y = 0, width = 0, height = 0;
  bool operator==(const PixelArea&) const = default;
};
PixelArea VisiblePart(int width, int height, Vec2 scale, Vec2 offset);

}  // namespace Mokura::DevTools
