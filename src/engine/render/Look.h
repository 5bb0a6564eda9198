#pragma once
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/render/ShaderTable.h"

namespace Engine {

// One pass of a material, resolved to what drawing needs. Materials that differ in their colour only have the
// same look: their meshes are drawn together.
struct Look {
  ShaderPass pass;  // with the material's own blending
  int queue = 0;
  uint64_t key = 0;  // the same for equal looks
  std::string defines;
  const std::string* header = nullptr;  // names the values and textures for the shader
  std::vector<Vec4> values;             // the shader's Surface block
  std::vector<Texture*> textures;       // by texture unit; null where the material has none

  bool isLitLater = false;  // may be lit when all that hides it is known

  bool IsBlended() const { return pass.target != BlendFactor::Zero; }
  bool IsGlass() const { return IsBlended() && pass.source == BlendFactor::One; }
  // Where colours are read from the texture's alpha or the colour's, the shadow has holes too.
  bool HasHoles() const { return IsBlended() || pass.isCutOut; }
};

// What the Surface block begins with, before the shader's own properties.
enum SurfaceValue { MainTransformValue, FlagsValue, AsideValue, FirstPropertyValue };

class Looks {
 public:
  // One for each pass. They hold until the next call of BeginFrame.
  const std::vector<Look>& Of(const Material& material);
  void BeginFrame();

 private:
  struct Entry {
    std::vector<Look> looks;
    uint32_t lastFrame = 0;
  };
  std::unordered_map<uint32_t, Entry> entries_;  // by the material's version
  uint32_t frame_ = 0;
};

}  // namespace Engine
