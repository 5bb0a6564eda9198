#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/render/Material.h"

namespace Engine {

namespace Queue {
inline constexpr int Opaque = 2000, CutOut = 2450, Transparent = 3000, InFront = 4000;
}

// The numbers that materials store in "_SrcBlend" and "_DstBlend".
enum class BlendFactor { Zero = 0, One = 1, SourceAlpha = 5, OneMinusSourceAlpha = 10 };
enum class DepthTest { LessOrEqual, Greater, Always };
enum class CullMode { None = 0, Front = 1, Back = 2 };

// One drawing of the mesh. A shader has one or more, drawn one after the other.
struct ShaderPass {
  std::string defines{};  // switches of the surface shader, separated by spaces
  BlendFactor source = BlendFactor::One, target = BlendFactor::Zero;
  bool writesDepth = true;
  bool writesColor = true;
  DepthTest depthTest = DepthTest::LessOrEqual;
  CullMode cull = CullMode::Back;
  bool hasOutline = false;  // outlines surround all of these together, and not the edges within

  // What its switches say to others than the shader; the table of shaders fills them in.
  bool isLit = false, isOutline = false, isCutOut = false, showsOnlyShadows = false;
};

// A shader as materials know it: its properties with their defaults and how it is drawn.
struct ShaderInfo {
  std::string name;
  int renderQueue = Queue::Opaque;
  std::vector<ShaderPass> passes;
  std::map<std::string, MaterialValue> properties;
  bool hasMaterialBlending = false;  // "_SrcBlend", "_DstBlend", "_ZWrite" and keywords override the pass
  bool hasGlbNames = false;          // its textures are called "baseColorTexture" and so on
  bool castsShadows = true;

  bool IsLit() const;  // it shows the scene's light
};

// Null for an unknown name.
const ShaderInfo* FindShader(const std::string& name);

}  // namespace Engine
