#include "engine/render/ShaderTable.h"

#include <algorithm>

namespace Engine {
namespace {

using Properties = std::map<std::string, MaterialValue>;

const Vec4 White(1), Clear(0), Black(0, 0, 0, 1);
const TextureSlot NoTexture;

constexpr auto Alpha = BlendFactor::SourceAlpha;
constexpr auto Rest = BlendFactor::OneMinusSourceAlpha;

Properties Standard(BlendFactor source, BlendFactor target, float mode) {
  return {{"_Color", White},
          {"_MainTex", NoTexture},
          {"_BumpMap", NoTexture},
          {"_BumpScale", 1.0f},
          {"_MetallicGlossMap", NoTexture},  // red: metallic, alpha: smoothness
          {"_OcclusionMap", NoTexture},      // green
          {"_OcclusionStrength", 1.0f},
          {"_ParallaxMap", NoTexture},  // green: height
          {"_Parallax", 0.02f},
          {"_EmissionMap", NoTexture},
          {"_EmissionColor", Black},
          {"_Metallic", 0.0f},
          {"_Glossiness", 0.5f},
          {"_Cutoff", 0.5f},
          {"_Mode", mode},
          {"_SrcBlend", float(source)},
          {"_DstBlend", float(target)},
          {"_ZWrite", mode < 2 ? 1.0f : 0.0f},
          {"_Cull", float(CullMode::Back)}};
}

Properties Glb() {
  Properties properties = Standard(BlendFactor::One, BlendFactor::Zero, 0);
  properties.erase("_MetallicGlossMap");
  properties.erase("_ParallaxMap");
  properties.erase("_Parallax");
  properties["metallicRoughnessTexture"] = NoTexture;  // green: roughness, blue: metallic
  // 1: that texture lies on the mesh as its second list of places says.
  for (const char* name : {"baseColorUv", "normalUv", "metallicRoughnessUv", "occlusionUv", "emissiveUv"}) {
    properties[name] = 0.0f;
  }
  properties["baseColorTurn"] = 0.0f;  // degrees, against the clock: how the mesh lies in the textures
  return properties;
}

Properties With(Properties properties, const Properties& more) {
  for (auto& [name, value] : more) properties[name] = value;
  return properties;
}

const Properties OutlineProperties{{"_OutlineColor", Vec4(1, 0.6f, 0.1f, 1)},
                                   {"_Outline", 0.005f}};  // part of the picture's height
// What lies behind shows through by the alpha.
ShaderPass Blended(std::string defines, CullMode cull = CullMode::Back,
                   DepthTest depthTest = DepthTest::LessOrEqual) {
  return {.defines = std::move(defines),
          .source = Alpha,
          .target = Rest,
          .writesDepth = false,
          .depthTest = depthTest,
          .cull = cull};
}
const ShaderPass OutlinePass{.defines = "OUTLINE", .source = Alpha, .target = Rest, .cull = CullMode::None};
const ShaderPass DepthPass{.defines = "UNLIT", .writesColor = false};

void FillAnswers(ShaderPass& pass) {
  const std::string words = " " + pass.defines + " ";
  auto has = [&](const char* word) { return words.find(word) != std::string::npos; };
  pass.isLit = has(" LIT ");
  pass.isOutline = has(" OUTLINE ");
  pass.isCutOut = has(" CUTOUT ");
  pass.showsOnlyShadows = has(" SHADOW_RECEIVER ");
}

std::vector<ShaderInfo> MakeShaders() {
  std::vector<ShaderInfo> shaders;
  auto add = [&](ShaderInfo shader) { shaders.push_back(std::move(shader)); };
  constexpr int transparent = Queue::Transparent;

  add({.name = "Standard",
       .passes = {{.defines = "LIT"}},
       .properties = Standard(BlendFactor::One, BlendFactor::Zero, 0),
       .hasMaterialBlending = true});
  add({.name = "Mokura/Glb",
       .passes = {{.defines = "LIT GLB"}},
       .properties = Glb(),
       .hasMaterialBlending = true,
       .hasGlbNames = true});
  add({.name = "Mokura/GlbUnlit",  // scans and drawings that carry their own light
       .passes = {{.defines = "UNLIT TINT"}},
       .properties = Glb(),
       .hasMaterialBlending = true,
       .hasGlbNames = true});
  add({.name = "StandardCustom/Transparent",
       .renderQueue = transparent,
       .passes = {{.defines = "LIT", .source = BlendFactor::One, .target = Rest, .writesDepth = false}},
       .properties = Standard(BlendFactor::One, Rest, 3),
       .hasMaterialBlending = true});
  add({.name = "StandardCustom/Transparent2",
       .renderQueue = transparent,
       .passes = {Blended("LIT")},
       .properties = Standard(Alpha, Rest, 2),
       .hasMaterialBlending = true});
  add({.name = "Mobile/DiffuseTint",
       .passes = {{.defines = "LIT DIFFUSE"}},
       .properties = {{"_Color", White}, {"_MainTex", NoTexture}}});
  add({.name = "Unlit/Texture", .passes = {{.defines = "UNLIT"}}, .properties = {{"_MainTex", NoTexture}}});
  add({.name = "Unlit/Color", .passes = {{.defines = "UNLIT TINT"}}, .properties = {{"_Color", White}}});

  add({.name = "Unlit/Transparent",  // pictures, seen from both sides
       .renderQueue = transparent,
       .passes = {Blended("UNLIT TINT", CullMode::None)},
       .properties = {{"_Color", White}, {"_MainTex", NoTexture}},
       .castsShadows = false});

  // The solid part first, then the soft rest around it.
  add({.name = "Legacy Shaders/Transparent/Cutout/Soft Edge Unlit",
       .renderQueue = Queue::CutOut,
       .passes = {{.defines = "UNLIT TINT CUTOUT", .cull = CullMode::None},
                  Blended("UNLIT TINT SOFT_EDGE", CullMode::None)},
       .properties = {{"_Color", White}, {"_MainTex", NoTexture}, {"_Cutoff", 0.5f}}});
  add({.name = "Mokura/AlphaMask",
       .renderQueue = transparent,
       .passes = {Blended("UNLIT TINT ALPHA_MASK")},
       .properties = {{"_Color", White}, {"_MainTex", NoTexture}, {"_Alpha", NoTexture}},
       .castsShadows = false});
  // "_Color" is the colour that vanishes; "_Sens" how far from it a colour may be.
  add({.name = "Mokura/Chromakey",
       .renderQueue = transparent,
       .passes = {Blended("UNLIT CHROMA_KEY", CullMode::None)},
       .properties = {{"_Color", Vec4(0, 177 / 255.0f, 64 / 255.0f, 1)},
                      {"_MainTex", NoTexture},
                      {"_Sens", 1.0f}},
       .castsShadows = false});
  add({.name = "Mokura/AnnoationAlwaysInFrontShader",
       .renderQueue = Queue::InFront,
       .passes = {Blended("UNLIT TINT", CullMode::Back, DepthTest::Always)},
       .properties = {{"_Color", White}, {"_MainTex", NoTexture}},
       .castsShadows = false});
  // Depth first: what lies inside a fading model doesn't show through it.
  add({.name = "Mokura/Fade",
       .renderQueue = transparent,
       .passes = {DepthPass, Blended("LIT FADE")},
       .properties = {
           {"_Color", White}, {"_MainTex", NoTexture}, {"_Emission", Black}, {"_Shininess", 0.0f}}});

  // What is selected keeps its own looks, with a line around it; see CopyPropertiesFrom.
  add({.name = "Mokura/Highlight",
       .passes = {DepthPass, {.defines = "LIT", .hasOutline = true}, OutlinePass},
       .properties = With(With(Standard(BlendFactor::One, BlendFactor::Zero, 0), Glb()), OutlineProperties),
       .hasMaterialBlending = true});
  // A ghost: a faint body in the outline's colour and a line around it.
  ShaderPass ghost = Blended("UNLIT GHOST");
  ghost.hasOutline = true;
  add({.name = "Mokura/Outline",
       .renderQueue = transparent,
       .passes = {DepthPass, ghost, OutlinePass},
       .properties = OutlineProperties,
       .castsShadows = false});
  // Handles of tools: where something hides them, "_OccludeColor" tints them.
  add({.name = "Mokura/Handle",
       .renderQueue = transparent,
       .passes = {Blended("UNLIT TINT OCCLUDED", CullMode::Back, DepthTest::Greater),
                  {.defines = "UNLIT TINT", .source = Alpha, .target = Rest}},
       .properties = {{"_Color", White}, {"_MainTex", NoTexture}, {"_OccludeColor", Vec4(1, 1, 1, 0.35f)}},
       .castsShadows = false});
  // Markers that stand on things: what something hides of them stays to be seen, but pale.
  add({.name = "Mokura/Marker",
       .renderQueue = Queue::InFront,
       .passes = {Blended("UNLIT TINT PALE", CullMode::Back, DepthTest::Greater), Blended("UNLIT TINT")},
       .properties = {{"_Color", White}, {"_MainTex", NoTexture}},
       .castsShadows = false});
  // A pie on a quad: "_MaskValue" of the full turn is filled, clockwise when "_FillDirection" is 1.
  add({.name = "Mokura/RadialFill",
       .renderQueue = transparent,
       .passes = {Blended("UNLIT TINT USES_UV RADIAL_FILL", CullMode::None, DepthTest::Always)},
       .properties = {{"_Color", White},
                      {"_MaskValue", 1.0f},
                      {"_FillDirection", 0.0f},
                      {"_Radius", 0.5f},
                      {"_InnerRadius", 0.0f}},
       .castsShadows = false});
  // Lines across a plane, fading between "_ODistance" and "_TDistance" metres from "_FocusPos".
  add({.name = "Mokura/Grid",
       .renderQueue = transparent,
       .passes = {Blended("UNLIT GRID", CullMode::None)},
       .properties = {{"_GridColor", Vec4(0.5f, 0.5f, 0.5f, 0.6f)},
                      {"_BaseColor", Clear},
                      {"_GridSpacing", 1.0f},
                      {"_FocusPos", Clear},
                      {"_ODistance", 10.0f},
                      {"_TDistance", 30.0f},
                      {"_InvertTopSide", 0.0f},
                      {"_BelowOpacity", 0.3f},
                      {"_Axis", Vec4(0, 1, 0, 0)}},
       .castsShadows = false});
  // Nothing is seen of it but the shadows that fall on it, in "_Color".
  add({.name = "Mokura/ShadowReceiver",
       .renderQueue = transparent,
       .passes = {Blended("LIT DIFFUSE SHADOW_RECEIVER")},
       .properties = {{"_Color", Vec4(0.12f, 0.18f, 0.27f, 0.5f)}},  // as on a white floor under the sky
       .castsShadows = false});
  add({.name = "Mokura/Line",
       .renderQueue = transparent,
       .passes = {Blended("UNLIT TINT", CullMode::None)},
       .properties = {{"_Color", White}, {"_MainTex", NoTexture}},
       .castsShadows = false});
  for (ShaderInfo& shader : shaders) {
    for (ShaderPass& pass : shader.passes) FillAnswers(pass);
  }
  return shaders;
}

}  // namespace

bool ShaderInfo::IsLit() const {
  return std::any_of(passes.begin(), passes.end(), [](const ShaderPass& pass) { return pass.isLit; });
}

const ShaderInfo* FindShader(const std::string& name) {
  static const std::vector<ShaderInfo> shaders = MakeShaders();
  for (const ShaderInfo& shader : shaders) {
    if (shader.name == name) return &shader;
  }
  return nullptr;
}

}  // namespace Engine
