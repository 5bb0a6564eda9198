/*
 * Resolves each pass of a material into a Look: blending, queue, defines, textures and the numbers
 * of the Surface block. ForEachValue alone decides where a property lies in that block; the
 * shader's header and the values both go through it and so agree. Looks caches the results by the
 * material's version, so a changed material gets new ones without any notice. BeginFrame has to
 * run once a frame, as it counts the frames by which old entries are dropped.
 */
#include "engine/render/Look.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "engine/render/Fingerprint.h"

namespace Engine {
namespace {

// Calls back for each property but "_Color", which goes with each copy of a mesh: first the vectors, each
// with its place, then the numbers, four to a place.
template <class OnVector, class OnNumber>
size_t ForEachValue(const ShaderInfo& shader, OnVector onVector, OnNumber onNumber) {
  // The first three places are taken by SurfaceValue. With two vectors and five numbers, the
  // vectors get places 3 and 4, the numbers 5.x to 5.w and 6.x, and the result is 7, the size of
  // the block.
  size_t next = FirstPropertyValue;
  for (auto& [name, value] : shader.properties) {
    if (std::holds_alternative<Vec4>(value) && name != "_Color") onVector(name, next++);
  }
  size_t number = next * 4;
  for (auto& [name, value] : shader.properties) {
    if (!std::holds_alternative<float>(value)) continue;
    onNumber(name, number / 4, number % 4);
    ++number;
  }
  return (number + 3) / 4;
}

std::string MakeHeader(const ShaderInfo& shader) {
  std::string names;
  auto place = [](size_t index) { return "values[" + std::to_string(index) + "]"; };
  size_t count = ForEachValue(
      shader,
      [&](const std::string& name, size_t index) { names += "#define " + name + " " + place(index) + "\n"; },
      [&](const std::string& name, size_t index, size_t part) {
        names += "#define " + name + " " + place(index) + "." + "xyzw"[part] + "\n";
      });
  // The samplers are declared in the order in which MakeLook lists the textures.
  for (auto& [name, value] : shader.properties) {
    if (std::holds_alternative<TextureSlot>(value)) names += "uniform sampler2D " + name + ";\n";
  }
  return "layout(std140) uniform Surface { vec4 values[" + std::to_string(count) + "]; };\n" +
         "#define mainTransform values[0]\n#define isOpaque values[1].x\n#define receivesShadows "
         "values[1].y\n#define mainTurn values[1].zw\n#define movedBy values[2].xy\n" +
         names;
}

const std::string& HeaderOf(const ShaderInfo& shader) {
  // Looks keep pointers to these strings. A map doesn't move its entries when others are added, so
  // they stay valid.
  static std::map<const ShaderInfo*, std::string> headers;
  std::string& header = headers[&shader];
  if (header.empty()) header = MakeHeader(shader);
  return header;
}

uint64_t KeyOf(const Look& look) {
  // Whatever must keep two meshes from being drawn together has to go in here. "_Color" doesn't:
  // ForEachValue leaves it out of the values.
  Fingerprint key;
  key.Add(look.header, look.defines, look.queue);
  key.Add(look.pass.source, look.pass.target, look.pass.cull, look.pass.writesDepth);
  for (Texture* texture : look.textures) key.Add(texture);
  for (Vec4 value : look.values) key.Add(value);
  return key.Value();
}

void ApplyMaterialBlending(const Material& material, ShaderPass& pass) {
  // Passes that leave only depth, and outlines, keep the blending given by the shader.
  if (!pass.writesColor || pass.isOutline) return;
  pass.source = BlendFactor(int(material.GetFloat("_SrcBlend")));
  pass.target = BlendFactor(int(material.GetFloat("_DstBlend")));
  pass.writesDepth = material.GetFloat("_ZWrite") > 0.5f;
  pass.cull = CullMode(int(material.GetFloat("_Cull")));
}

// When it is drawn: materials come in the order of their numbers, see Queue.
int QueueOf(const Material& material, const ShaderPass& pass) {
  // When all that it surrounds is there; that of solid things also stays behind what is see-through.
  if (pass.isOutline)
    return material.GetFloat("_ZWrite") > 0.5f ? Queue::Transparent - 2 : Queue::InFront - 1;
  // The sky is drawn after the solid things, wherever they left no depth: what leaves none comes later. What
  // leaves nothing but depth comes before all that is see-through.
  if (!pass.writesColor) return Queue::Transparent - 1;
  int queue = material.RenderQueue();
  // A material with queue 2000 that writes no depth moves up to just before Queue::Transparent; a
  // later queue stays as it is.
  return pass.writesDepth ? queue : std::max(queue, Queue::Transparent - 1);
}

Look MakeLook(const Material& material, const ShaderPass& pass) {
  const ShaderInfo& shader = material.Info();
  Look look;
  look.pass = pass;
  look.header = &HeaderOf(shader);
  // Comes first: the queue, IsGlass, IsBlended and isLitLater below all read the blending that is
  // set here.
  if (shader.hasMaterialBlending) ApplyMaterialBlending(material, look.pass);
  look.queue = QueueOf(material, look.pass);

  look.defines = pass.defines;
  if (material.IsKeywordEnabled("_ALPHATEST_ON")) {
    look.defines += " CUTOUT";
    look.pass.isCutOut = true;
  }
  if (look.IsGlass()) look.defines += " GLASS";
  for (auto& [name, value] : shader.properties) {
    if (!std::holds_alternative<TextureSlot>(value)) continue;
    // A missing texture is entered as null, so that those after it keep their texture units.
    look.textures.push_back(material.GetTexture(name).get());
    // "_MainTex" becomes HAS_MainTex; a name without a leading underscore is given one.
    if (look.textures.back()) look.defines += " USES_UV HAS" + std::string(name[0] == '_' ? "" : "_") + name;
  }

  bool usesSecond = std::any_of(shader.properties.begin(), shader.properties.end(), [&](auto& property) {
    return property.first.ends_with("Uv") && material.GetFloat(property.first) > 0;
  });
  if (usesSecond) look.defines += " HAS_SECOND_UV";

  // This first run only counts the places.
  look.values.resize(ForEachValue(
      shader, [](auto&&...) {}, [](auto&&...) {}));
  look.values[MainTransformValue] =
      Vec4(material.GetTextureScale("_MainTex"), material.GetTextureOffset("_MainTex"));
  // Shaders without this property read 0 and get the cosine 1 and sine 0, which is no turn; 90
  // degrees would give 0 and 1.
  float turn = glm::radians(material.GetFloat("baseColorTurn"));
  look.values[FlagsValue] = Vec4(look.IsBlended() ? 0 : 1, 1, std::cos(turn), std::sin(turn));
  ForEachValue(
      shader, [&](const std::string& name, size_t index) { look.values[index] = material.GetVector(name); },
      [&](const std::string& name, size_t index, size_t part) {
        look.values[index][part] = material.GetFloat(name);
      });
  bool glows =
      material.HasProperty("_EmissionColor") && ToLinear(material.GetColor("_EmissionColor")) != Vec3(0);
  look.isLitLater = pass.isLit && !pass.hasOutline && !glows && look.pass.writesDepth && !look.IsBlended();
  // Last, since it takes in the fields filled above.
  look.key = KeyOf(look);
  return look;
}

}  // namespace

void Looks::BeginFrame() {
  ++frame_;
  // Small caches are left alone. From 1000 entries on, one last used in frame 5 survives frame 7
  // and goes in frame 8.
  if (entries_.size() < 1000) return;
  std::erase_if(entries_, [&](auto& entry) { return entry.second.lastFrame + 2 < frame_; });
}

const std::vector<Look>& Looks::Of(const Material& material) {
  // Adding entries to an unordered_map leaves references to the others valid, so callers may hold
  // several results until BeginFrame.
  Entry& entry = entries_[material.Version()];
  entry.lastFrame = frame_;
  if (entry.looks.empty()) {
    for (const ShaderPass& pass : material.Info().passes) entry.looks.push_back(MakeLook(material, pass));
  }
  return entry.looks;
}

}  // namespace Engine
