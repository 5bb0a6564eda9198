/*
 * Makes the engine's materials from those of a GLB file, in the same order. ReadMaterial chooses
 * the shader and render mode, ReadSurface fills in colours, numbers and textures. Textures pass
 * through SetTexture to TextureAt, which reads each one once and shares it between materials; use_
 * decides whether they are read and whether a bad one ends the reading. Pictures take their memory
 * from the budget of the file.
 */
#include <cmath>

#include "engine/base/Logger.h"
#include "engine/data/Crypto.h"
#include "engine/models/GlbReader.h"
#include "engine/models/MaterialRecord.h"

namespace Engine {
namespace {

// The sRGB curve, straight near black: 0.5 of the light becomes about 0.74.
float ToScreen(float linear) {
  return linear <= 0.0031308f ? linear * 12.92f : 1.055f * std::pow(linear, 1 / 2.4f) - 0.055f;
}

// Files hold light, the engine holds colours as people name them.
Color ReadColor(const Json& factors, Color fallback, float strength = 1) {
  if (!factors.IsArray()) return fallback;
  // The strength multiplies light, so it has to come before the curve. Missing channels count as
  // 1, negative ones end as 0.
  auto channel = [&](size_t i) { return ToScreen(std::max(0.0f, factors[i].AsFloat(1) * strength)); };
  // Alpha is no light: it gets neither the curve nor the strength.
  return {channel(0), channel(1), channel(2), factors[3].AsFloat(1)};
}

constexpr int ClampToEdge = 33071, NearestFilter = 9728;

BadModel BadTexture(const std::string& name, const std::string& reason) {
  return BadModel("Texture \"" + name + "\" is not readable: " + reason, Cause::Missing);
}

}  // namespace

std::vector<MaterialPtr> GlbMaterialReader::Read() {
  std::vector<MaterialPtr> materials;
  for (const Json& source : file_.Root()["materials"].Elements()) materials.push_back(ReadMaterial(source));
  return materials;
}

MaterialPtr GlbMaterialReader::ReadMaterial(const Json& source) {
  // Files that we wrote carry the whole material.
  if (const Json& record = source["extras"]["material"]; record.IsObject()) {
    // Textures are named by their index in this same file. isData marks those that hold no
    // colours. Nothing else of the source is read then.
    return FromMaterialRecord(
        record, [&](const Json& name) { return TextureAt(name["index"], !name["isData"].AsBool()); });
  }
  bool isUnlit = source["extensions"].Has("KHR_materials_unlit");
  auto material = std::make_shared<Material>(isUnlit ? "Mokura/GlbUnlit" : "Mokura/Glb",
                                             source["name"].AsText("Material"));
  // Any other mode, or none, leaves the render mode as the new material has it.
  std::string alphaMode = source["alphaMode"].AsText();
  if (alphaMode == "MASK") {
    SetRenderMode(*material, RenderMode::Cutout);
    material->SetFloat("_Cutoff", source["alphaCutoff"].AsFloat(0.5f));
  } else if (alphaMode == "BLEND") {
    SetRenderMode(*material, RenderMode::Fade);
  }
  if (source["doubleSided"].AsBool()) material->SetFloat("_Cull", 0);
  ReadSurface(source, *material);
  return material;
}

void GlbMaterialReader::ReadSurface(const Json& source, Material& material) {
  const Json& surface = source["pbrMetallicRoughness"];
  const Json& extensions = source["extensions"];
  material.SetColor(ReadColor(surface["baseColorFactor"], Color::White));
  material.SetFloat("_Metallic", surface["metallicFactor"].AsFloat(1));
  // Roughness is the opposite of glossiness: 0.3 becomes 0.7, and a missing one counts as 1 and
  // gives 0.
  material.SetFloat("_Glossiness", 1 - surface["roughnessFactor"].AsFloat(1));
  SetTexture(material, "baseColorTexture", surface["baseColorTexture"], true);
  SetTexture(material, "metallicRoughnessTexture", surface["metallicRoughnessTexture"], false);

  // An older way to describe surfaces; close enough without its colour of reflections.
  if (const Json& glossy = extensions["KHR_materials_pbrSpecularGlossiness"]; glossy.IsObject()) {
    // Has to come after the values above, as it replaces them. A missing diffuseTexture leaves the
    // base colour texture that was set before.
    material.SetColor(ReadColor(glossy["diffuseFactor"], Color::White));
    material.SetFloat("_Metallic", 0);
    material.SetFloat("_Glossiness", glossy["glossinessFactor"].AsFloat(1));
    SetTexture(material, "baseColorTexture", glossy["diffuseTexture"], true);
  }

  SetTexture(material, "normalTexture", source["normalTexture"], false);
  material.SetFloat("_BumpScale", source["normalTexture"]["scale"].AsFloat(1));
  SetTexture(material, "occlusionTexture", source["occlusionTexture"], false);
  material.SetFloat("_OcclusionStrength", source["occlusionTexture"]["strength"].AsFloat(1));
  SetTexture(material, "emissiveTexture", source["emissiveTexture"], true);
  float strength = extensions["KHR_materials_emissive_strength"]["emissiveStrength"].AsFloat(1);
  material.SetColor("_EmissionColor", ReadColor(source["emissiveFactor"], Color::Black, strength));
}

void GlbMaterialReader::SetTexture(Material& material, const char* property, const Json& reference,
                                   bool isColor) {
  if (!reference.IsObject()) return;
  TexturePtr texture = TextureAt(reference["index"], isColor);
  // Null when textures are not wanted or this one couldn't be read; the material then goes without
  // it.
  if (!texture) return;
  material.SetTexture(property, std::move(texture));
  const Json& placement = reference["extensions"]["KHR_texture_transform"];
  // A "texCoord" in the transform goes before that of the reference.
  if (placement["texCoord"].AsInt(reference["texCoord"].AsInt()) == 1) {
    std::string name = property;
    // "baseColorTexture" becomes "baseColorUv". A property must therefore contain "Texture", or
    // replace throws.
    material.SetFloat(name.replace(name.rfind("Texture"), name.npos, "Uv"), 1);
  }
  if (!placement.IsObject()) return;
  Vec2 scale(placement["scale"][size_t(0)].AsFloat(1), placement["scale"][1].AsFloat(1));
  Vec2 offset(placement["offset"][size_t(0)].AsFloat(), placement["offset"][1].AsFloat());
  // Files count from the top, the engine from the bottom, so the offset has to be where the bottom
  // left corner lands. Without a turn, scale 0.5 and offset 0 give 1 - 0 - 0.5 = 0.5 upwards,
  // which is still the upper half of the picture.
  float turn = placement["rotation"].AsFloat(), sine = std::sin(turn), cosine = std::cos(turn);
  material.SetTextureScale(property, scale);
  // From the top to the bottom left.
  material.SetTextureOffset(property, {offset.x + sine * scale.y, 1 - offset.y - cosine * scale.y});
  // Compares the text; two plain pointers would be compared by address.
  if (property == std::string_view("baseColorTexture"))
    material.SetFloat("baseColorTurn", glm::degrees(turn));
}

TexturePtr GlbMaterialReader::TextureAt(const Json& index, bool isColor) {
  if (use_ == TextureUse::None) return nullptr;
  // The key includes isColor, so a picture used both as colour and as data gives two textures. The
  // entry exists before reading: after a failure it stays null, and later uses get that null
  // without another try or warning.
  auto [place, isNew] = textures_.try_emplace({file_.Index("textures", index), isColor});
  if (!isNew) return place->second;
  try {
    place->second = ReadTexture(file_.Element("textures", index), isColor);
  } catch (const BadModel& failure) {
    if (use_ == TextureUse::Required) throw;
    Logger::Warning(failure.what());
  }
  return place->second;
}

TexturePtr GlbMaterialReader::ReadTexture(const Json& source, bool isColor) {
  const Json& image = file_.Element("images", source["source"]);
  std::string name = image["name"].AsText();
  Bytes own;
  if (std::string address = image["uri"].AsText(); address.starts_with("data:")) {
    // What can't be decoded leaves `own` empty, and the buffer view is tried below; if there is
    // none either, View throws.
    own = FromBase64(std::string_view(address).substr(address.find(',') + 1)).ValueOr({});
  } else if (!image.Has("bufferView")) {
    throw BadTexture(name, "it is another file");
  }
  // `own` lives until the end of the method, so a view of it lasts through the decoding.
  ByteView file = own.empty() ? file_.View(image["bufferView"]) : own;
  // A quarter of the bytes left goes along as the limit, as pixels have four bytes. What the
  // picture holds is taken from the budget afterwards, so each picture leaves less for the next.
  Result<Picture> picture = DecodePicture(file, file_.Budget().Left() / 4);
  if (!picture) throw BadTexture(name, picture.Error());
  file_.Budget().Take(picture->pixels.size());

  auto texture = std::make_shared<Texture>(picture.Take(), name);
  texture->isColor = isColor;
  if (!source.Has("sampler")) return texture;
  const Json& sampler = file_.Element("samplers", source["sampler"]);
  // Other values, also missing ones, leave what a new Texture has.
  if (sampler["wrapS"].AsInt() == ClampToEdge) texture->wrap = TextureWrap::Clamp;
  if (sampler["magFilter"].AsInt() == NearestFilter) texture->filter = TextureFilter::Nearest;
  return texture;
}

}  // namespace Engine
