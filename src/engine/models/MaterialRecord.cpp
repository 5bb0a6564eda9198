/*
 * Turns materials into compact JSON and back. Writing walks the properties that the shader lists
 * and stores only values that differ from its defaults, with textures named by the caller's
 * function. Reading starts from a fresh material of the recorded shader, applies the render mode
 * first and then lays the stored values and the queue over it, so the order decides which value
 * wins.
 */
#include "engine/models/MaterialRecord.h"

#include "engine/render/ShaderTable.h"

namespace Engine {
namespace {

template <class Vector>
Json ListOf(const Vector& vector) {
  Json list = Json::Array();
  for (int i = 0; i < vector.length(); ++i) list.Add(vector[i]);
  return list;
}

Vec2 PairFrom(const Json& list, Vec2 fallback) {
  return {list[size_t(0)].AsFloat(fallback.x), list[1].AsFloat(fallback.y)};
}

}  // namespace

void SetRenderMode(Material& material, RenderMode mode) {
  struct Settings {
    BlendFactor source, target;
    bool writesDepth;
    const char* keyword;
    int queue;
  };
  // The rows follow the order of RenderMode, since its value is the index. Fade weighs the colour
  // by alpha, so at alpha 0.25 a pixel is 0.25 of the source plus 0.75 of the target; Transparent
  // adds the source whole and weakens only the target.
  static const Settings table[] = {
      {BlendFactor::One, BlendFactor::Zero, true, "", -1},
      {BlendFactor::One, BlendFactor::Zero, true, "_ALPHATEST_ON", Queue::CutOut},
      {BlendFactor::SourceAlpha, BlendFactor::OneMinusSourceAlpha, false, "_ALPHABLEND_ON",
       Queue::Transparent},
      {BlendFactor::One, BlendFactor::OneMinusSourceAlpha, false, "_ALPHAPREMULTIPLY_ON", Queue::Transparent},
  };
  const Settings& settings = table[static_cast<int>(mode)];
  material.SetFloat("_Mode", static_cast<float>(mode));
  material.SetFloat("_SrcBlend", static_cast<float>(settings.source));
  material.SetFloat("_DstBlend", static_cast<float>(settings.target));
  material.SetFloat("_ZWrite", settings.writesDepth);
  // The keywords of all modes go first, so that changing from Cutout to Fade doesn't leave
  // _ALPHATEST_ON set beside _ALPHABLEND_ON.
  for (const Settings& other : table) material.DisableKeyword(other.keyword);
  if (*settings.keyword) material.EnableKeyword(settings.keyword);
  material.SetRenderQueue(settings.queue);
}

Json ToMaterialRecord(const Material& material, const std::function<Json(const TexturePtr&)>& nameOf) {
  Json record, numbers, vectors, textures;
  record.Set("name", material.name);
  record.Set("shader", material.Shader());
  if (material.enableInstancing) record.Set("instancing", true);
  for (auto& [property, fallback] : material.Info().properties) {
    if (auto* number = std::get_if<float>(&fallback)) {
      if (material.GetFloat(property) != *number) numbers.Set(property, material.GetFloat(property));
    } else if (auto* vector = std::get_if<Vec4>(&fallback)) {
      if (material.GetVector(property) != *vector)
        vectors.Set(property, ListOf(material.GetVector(property)));
    } else if (TexturePtr texture = material.GetTexture(property)) {
      Json name = nameOf(texture);
      if (name.IsNull()) continue;
      Json& slot = textures.Set(property, Json::Object());
      slot.Set("texture", std::move(name));
      slot.Set("scale", ListOf(material.GetTextureScale(property)));
      slot.Set("offset", ListOf(material.GetTextureOffset(property)));
    }
  }
  if (material.RenderQueue() != material.Info().renderQueue) record.Set("queue", material.RenderQueue());
  // Each group stays null until its first Set, so an empty one is not written at all.
  if (!numbers.IsNull()) record.Set("numbers", std::move(numbers));
  if (!vectors.IsNull()) record.Set("vectors", std::move(vectors));
  if (!textures.IsNull()) record.Set("textures", std::move(textures));
  return record;
}

MaterialPtr FromMaterialRecord(const Json& record, const std::function<TexturePtr(const Json&)>& textureOf) {
  auto material = std::make_shared<Material>(record["shader"].AsText("Standard"), record["name"].AsText());
  material->enableInstancing = record["instancing"].AsBool();
  int mode = record["numbers"]["_Mode"].AsInt();
  // The range check keeps a number from the record from indexing past the table in SetRenderMode.
  // Mode 0 leaves the material as it was made.
  if (mode > 0 && mode <= static_cast<int>(RenderMode::Transparent)) {
    SetRenderMode(*material, static_cast<RenderMode>(mode));
  }
  // These come after the mode and overrule it: a stored _ZWrite of 1 wins over the 0 that Fade has
  // just set.
  for (auto& [property, value] : record["numbers"].Members()) material->SetFloat(property, value.AsFloat());
  for (auto& [property, value] : record["vectors"].Members()) {
    Vec4 vector(0);
    for (int i = 0; i < 4; ++i) vector[i] = value[size_t(i)].AsFloat();
    material->SetVector(property, vector);
  }
  for (auto& [property, slot] : record["textures"].Members()) {
    TexturePtr texture = textureOf(slot["texture"]);
    if (!texture) continue;
    material->SetTexture(property, std::move(texture));
    material->SetTextureScale(property, PairFrom(slot["scale"], Vec2(1)));
    material->SetTextureOffset(property, PairFrom(slot["offset"], Vec2(0)));
  }
  // Last, because SetRenderMode may have set a queue of its own.
  if (const Json* queue = record.Find("queue")) material->SetRenderQueue(queue->AsInt(-1));
  return material;
}

}  // namespace Engine
