/*
 * Stores what was set on a material over the defaults of its shader. Names of GLB textures are
 * translated to the standard ones on the way in and out, so both reach the same value. Reading
 * tries the material's own value, then the shader's default, then a neutral one such as 0 or a
 * scale of 1. What changes the look also takes a new version number, by which Looks notices it.
 */
#include "engine/render/Material.h"

#include <algorithm>
#include <array>
#include <atomic>

#include "engine/base/Logger.h"
#include "engine/render/ShaderTable.h"

namespace Engine {
namespace {

// The textures of GLB models have names of their own; each is the same thing as one of the standard ones.
struct TextureName {
  std::string glb, standard;
};
const std::array<TextureName, 4> textureNames{{{"baseColorTexture", "_MainTex"},
                                               {"normalTexture", "_BumpMap"},
                                               {"occlusionTexture", "_OcclusionMap"},
                                               {"emissiveTexture", "_EmissionMap"}}};

const std::string& StandardName(const std::string& property) {
  for (const TextureName& name : textureNames) {
    // Without a match the caller's own string is returned by reference; HasProperty relies on
    // that.
    if (name.glb == property) return name.standard;
  }
  return property;
}

const std::string& GlbName(const std::string& property) {
  for (const TextureName& name : textureNames) {
    if (name.standard == property) return name.glb;
  }
  return property;
}

}  // namespace

Material::Material(std::string shader, std::string materialName) : name(std::move(materialName)) {
  SetShader(std::move(shader));
}

void Material::SetShader(std::string shader) {
  // An unknown name is still kept in shader_, while info_ points to Standard. Values set earlier
  // stay and apply to the new shader too.
  info_ = FindShader(shader);
  if (!info_) {
    Logger::Warning("Unknown shader \"" + shader + "\": drawn as Standard");
    info_ = FindShader("Standard");
  }
  shader_ = std::move(shader);
  MarkChanged();
}

void Material::MarkChanged() {
  // One counter for all materials: a number is never given to two separate changes, so only copies
  // can share one.
  static std::atomic<uint32_t> last{0};
  version_ = ++last;
}

// A value of another type counts as not set: after SetFloat("_Color", 1) GetColor still gives the
// shader's default. The pointer leads into the stored value and is only for reading at once.
template <class T>
const T* Material::Find(const std::string& property) const {
  const std::string& name = StandardName(property);
  if (auto own = values_.find(name); own != values_.end()) {
    if (auto* value = std::get_if<T>(&own->second)) return value;
  }
  auto known = info_->properties.find(name);
  return known != info_->properties.end() ? std::get_if<T>(&known->second) : nullptr;
}

void Material::Set(const std::string& property, MaterialValue value) {
  values_[StandardName(property)] = std::move(value);
  MarkChanged();
}

bool Material::HasProperty(const std::string& property) const {
  const std::string& name = StandardName(property);
  // Differing addresses mean that the name was translated. "baseColorTexture" is thus unknown to a
  // shader without GLB names, although the getters would read "_MainTex" for it.
  if (&name != &property && !info_->hasGlbNames) return false;
  return values_.contains(name) || info_->properties.contains(name);
}

float Material::GetFloat(const std::string& property) const {
  auto* value = Find<float>(property);
  return value ? *value : 0;
}

Vec4 Material::GetVector(const std::string& property) const {
  auto* value = Find<Vec4>(property);
  return value ? *value : Vec4(0);
}

Color Material::GetColor(const std::string& property) const {
  Vec4 value = GetVector(property);
  return {value.r, value.g, value.b, value.a};
}

TexturePtr Material::GetTexture(const std::string& property) const {
  auto* slot = Find<TextureSlot>(property);
  return slot ? slot->texture : nullptr;
}

Vec2 Material::GetTextureScale(const std::string& property) const {
  auto* slot = Find<TextureSlot>(property);
  return slot ? slot->scale : Vec2(1);
}

Vec2 Material::GetTextureOffset(const std::string& property) const {
  auto* slot = Find<TextureSlot>(property);
  return slot ? slot->offset : Vec2(0);
}

void Material::SetFloat(const std::string& property, float value) { Set(property, value); }
void Material::SetColor(const std::string& property, Color value) { Set(property, value.AsVec4()); }
void Material::SetVector(const std::string& property, Vec4 value) { Set(property, value); }

TextureSlot& Material::Slot(const std::string& property) {
  MaterialValue& value = values_[StandardName(property)];
  // A new entry starts as a float, the variant's first type, and is replaced by an empty slot. The
  // shader's default slot isn't copied: setting just a scale leaves the texture null.
  if (!std::holds_alternative<TextureSlot>(value)) value = TextureSlot();
  // The version changes before the caller writes through the reference, so the setters write right
  // away.
  MarkChanged();
  return std::get<TextureSlot>(value);
}

void Material::SetTexture(const std::string& property, TexturePtr texture) {
  Slot(property).texture = std::move(texture);
}
void Material::SetTextureScale(const std::string& property, Vec2 scale) { Slot(property).scale = scale; }
void Material::SetTextureOffset(const std::string& property, Vec2 offset) { Slot(property).offset = offset; }

std::vector<std::string> Material::TextureProperties() const {
  std::vector<std::string> names;
  auto add = [&](const auto& values, auto&& isNew) {
    for (auto& [name, value] : values) {
      if (!std::holds_alternative<TextureSlot>(value) || !isNew(name)) continue;
      names.push_back(info_->hasGlbNames ? GlbName(name) : name);
    }
  };
  add(info_->properties, [](const std::string&) { return true; });
  // Only those that the shader lacks, so that no name comes twice.
  add(values_, [&](const std::string& name) { return !info_->properties.contains(name); });
  return names;
}

void Material::CopyPropertiesFrom(const Material& other) {
  // The defaults are copied too, as this shader may have others for the same names. They go first,
  // so that the other material's own values replace them. Values that only this material has are
  // kept.
  for (auto& [name, value] : other.info_->properties) values_[name] = value;
  for (auto& [name, value] : other.values_) values_[name] = value;
  keywords_ = other.keywords_;
  // The other's queue is stored as if set here, even where it came from its shader; it no longer
  // follows this shader.
  renderQueue_ = other.RenderQueue();
  if (!other.info_->hasMaterialBlending) {  // its shader says how it is laid over what lies behind
    auto shown = std::find_if(other.info_->passes.begin(), other.info_->passes.end(),
                              [](const ShaderPass& pass) { return pass.writesColor; });
    // Enums are stored as numbers, which ApplyMaterialBlending casts back. They take effect only
    // if this material's shader leaves blending to the material.
    values_["_SrcBlend"] = float(shown->source);
    values_["_DstBlend"] = float(shown->target);
    values_["_ZWrite"] = shown->writesDepth ? 1.0f : 0.0f;
    values_["_Cull"] = float(shown->cull);
    if (shown->isCutOut) keywords_.insert("_ALPHATEST_ON");
  }
  MarkChanged();
}

void Material::EnableKeyword(const std::string& keyword) {
  // Enabling a keyword again keeps the version, and with it the cached looks.
  if (keywords_.insert(keyword).second) MarkChanged();
}

void Material::DisableKeyword(const std::string& keyword) {
  if (keywords_.erase(keyword)) MarkChanged();
}

// 0 counts as set; any negative number means the shader's queue.
int Material::RenderQueue() const { return renderQueue_ >= 0 ? renderQueue_ : info_->renderQueue; }

void Material::SetRenderQueue(int queue) {
  renderQueue_ = queue;
  MarkChanged();
}

}  // namespace Engine
