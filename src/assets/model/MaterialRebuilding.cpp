/*
 * Replaces a model's materials by those recorded in its package. SetMaterial goes through the
 * model's slots and asks one Rebuilding for a material by name; where the records have none, the
 * imported one stays. Names are compared without their instance suffix. Textures are decoded, made
 * smaller and shared between the materials of that model.
 */
#include "assets/model/MaterialRebuilding.h"

#include <map>

#include "core/project/NameUtility.h"
#include "engine/base/Logger.h"
#include "engine/models/MaterialRecord.h"

namespace Mokura {

namespace {

// What the importer calls the material of a mesh that has none.
constexpr const char* NoMaterial = "DefaultMaterial";

// Stands in for a picture that the package lacks: it changes nothing about the surface.
Color NeutralColor(const std::string& property) {
  // The colour of a flat normal map: 0.5 stands for 0 in x and y, since 0.5 * 2 - 1 = 0, and 1 for
  // straight up in z.
  if (property == "_BumpMap") return {0.5f, 0.5f, 1, 1};
  if (property == "_MetallicGlossMap") return {0, 0, 0, 0.5f};
  if (property == "_ParallaxMap") return {0.5f, 0.5f, 0.5f, 1};
  return Color::White;
}

// Lives for one SetMaterial call. It keeps a reference to the records, which must therefore
// outlive it, and the textures made so far.
class Rebuilding {
 public:
  Rebuilding(const MaterialListData& records, int longestEdge)
      : records_(records), longestEdge_(longestEdge) {}

  // Null when the package says nothing about that name.
  MaterialPtr Make(const std::string& name) {
    if (name.empty() || name == NoMaterial) return MakeNameless();
    const MaterialModel* model = ModelOf(name);
    return model ? MakeFrom(*model) : nullptr;
  }

 private:
  const MaterialModel* ModelOf(const std::string& name) const {
    for (const MaterialData& object : records_.list) {
      for (const std::string& recorded : object.materialNames) {
        // `name` comes without the instance suffix, so the recorded one is compared without it
        // too. The lookup below needs the name as recorded, and the search goes on if that finds
        // nothing.
        if (NameUtility::RemoveInstance(recorded) != name) continue;
        if (const MaterialModel* model = records_.GetMaterialModelFromList(recorded)) return model;
      }
    }
    return nullptr;
  }

  MaterialPtr MakeNameless() {
    auto isNameless = [](const MaterialData& object) {
      return std::find(object.materialNames.begin(), object.materialNames.end(), "") !=
             object.materialNames.end();
    };
    // Unless some object in the records lists an empty name, the importer's material is left
    // alone.
    if (std::none_of(records_.list.begin(), records_.list.end(), isNameless)) return nullptr;
    auto material = std::make_shared<Material>("Mobile/DiffuseTint", NoMaterial);
    material->enableInstancing = true;
    if (const ImageModel* image = records_.GetFirstImage()) {
      material->SetMainTexture(TextureOf(image->imageId, "_MainTex"));
    }
    return material;
  }

  MaterialPtr MakeFrom(const MaterialModel& model) {
    auto material = std::make_shared<Material>(model.shader.empty() ? "Standard" : model.shader, model.name);
    material->enableInstancing = true;
    for (const std::string& id : model.materialFloatIds) {
      // The recorded ids may include some that this shader doesn't have; they are passed over, as
      // for colours and textures below.
      if (material->HasProperty(id)) material->SetFloat(id, model.GetFloatProperty(id));
    }
    for (const std::string& id : model.materialColorIds) {
      const MaterialColorProperty* color = model.GetColorProperty(id);
      if (color && material->HasProperty(id))
        material->SetVector(id, {color->x, color->y, color->z, color->w});
    }
    for (const std::string& id : model.materialTexIds) {
      // The slot is looked up by the id as recorded, but the shader knows the property without the
      // suffix.
      std::string property = NameUtility::RemoveInstance(id);
      const MaterialTexProperty* slot = model.GetTextureProperty(id);
      if (!slot || slot->imageId.empty() || !material->HasProperty(property)) continue;
      material->SetTexture(property, TextureOf(slot->imageId, property));
    }
    if (material->HasProperty("_Mode")) ChangeRenderMode(*material, model.blendMode);
    // Comes after the recorded blend mode, so for this shader Fade wins.
    if (material->Shader() == "StandardCustom/Transparent2") {
      SetRenderMode(*material, RenderMode::Fade);
      material->SetFloat("_Cutoff", 0.5f);
    }
    return material;
  }

  TexturePtr TextureOf(const std::string& imageId, const std::string& property) {
    bool isColor = property == "_MainTex" || property == "_EmissionMap";
    // The key includes the use, because one picture may serve as colours in one slot and as plain
    // data in another, and `isColor` belongs to the texture. The reference points into the map, so
    // assigning to it below fills the cache.
    TexturePtr& texture = textures_[{imageId, isColor}];
    if (texture) return texture;
    const ImageModel* image = records_.GetImage(imageId);
    Result<Picture> picture = image ? DecodePicture(image->imageData) : Failure{"Image not found"};
    if (!picture) {
      Logger::Error(picture.Error() + ": " + imageId);
      auto stand = std::make_shared<Texture>(Picture(1, 1, NeutralColor(property)), imageId);
      stand->isColor = isColor;
      return stand;
    }
    int longest = std::max(picture->width, picture->height);
    if (longest > longestEdge_) {
      // Scales both edges alike: with a limit of 1024, 4096 x 1024 becomes 1024 x 256. The product
      // is taken in 64 bits so that large edges don't overflow, and a very thin picture keeps at
      // least one pixel: 2 * 1024 / 4096 would give 0.
      auto scaled = [&](int edge) { return std::max(1, int(int64_t(edge) * longestEdge_ / longest)); };
      picture = Resized(*picture, scaled(picture->width), scaled(picture->height));
    }
    texture = std::make_shared<Texture>(picture.Take(), imageId);
    texture->isColor = isColor;
    return texture;
  }

  const MaterialListData& records_;
  int longestEdge_;
  std::map<std::pair<std::string, bool>, TexturePtr> textures_;  // by picture and whether it holds colours
};

}  // namespace

void ChangeRenderMode(Material& material, int blendMode) {
  // Checked before the cast; a number outside the enum leaves the material as it was.
  if (blendMode < 0 || blendMode > static_cast<int>(RenderMode::Transparent)) return;
  SetRenderMode(material, static_cast<RenderMode>(blendMode));
}

void SetMaterial(ModelData& model, const MaterialListData& records, int longestEdge) {
  Rebuilding rebuilding(records, longestEdge);
  for (MaterialPtr& material : model.materials) {
    // Replaces the pointer within its slot, so the order of the model's materials stays the same.
    if (MaterialPtr made = rebuilding.Make(NameUtility::RemoveInstance(material->name))) {
      material = std::move(made);
    } else {
      Logger::Info("the package says nothing about the material " + material->name);
    }
  }
}

}  // namespace Mokura
