#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/Engine.h"
#include "engine/data/Record.h"
#include "engine/math/Math.h"
#include "engine/render/Texture.h"

// Object packages (".mok"): zip archives in which user-made 3D objects travel, with the enciphered model
// file, its materials, the purposes of its clips and an icon. These are their records; the files use the same
// names.
namespace Mokura {

constexpr int FILEACCESSOR_VERSION = 6;

struct MokVersion {
  int32_t fileAccessorV = FILEACCESSOR_VERSION;
  RECORD_FIELDS(fileAccessorV)
};

struct MokuraMetadata {
  std::string name;
  std::string fileHash;  // MD5 of the enciphered model
  std::string fileType;  // "fbx", ".fbx", "glb", ...
  // Of the model below its root; degrees.
  Vec3 rotation{0}, scale{1}, position{0};
  Vec3 colliderSize{0}, colliderCenter{0};
  RECORD_FIELDS(name, fileHash, fileType, rotation, scale, position, colliderSize, colliderCenter)
};

// Which clip of the model serves a purpose: "default", "idle", "animation_1", ...
struct AnimationModel {
  std::string animationPurpose, animationName;
  RECORD_FIELDS(animationPurpose, animationName)
};
struct AnimationData {
  std::vector<AnimationModel> list;
  RECORD_FIELDS(list)

  const AnimationModel* Get(std::string_view purpose) const;  // null when there is none
};

// The values of `MaterialModel::blendMode`.
enum class BlendMode { NONE = -1, Opaque, Cutout, Fade, Transparent };

struct ImageModel {
  std::string imageId;  // MD5 of the data
  Bytes imageData;      // PNG or JPEG
  RECORD_FIELDS(imageId, imageData)
};

struct MaterialTexProperty {
  std::string imageId;
  float scaleX = 0, scaleY = 0, offsetX = 0, offsetY = 0;  // not used
  RECORD_FIELDS(imageId, scaleX, scaleY, offsetX, offsetY)
};

struct MaterialColorProperty {
  float x = 0, y = 0, z = 0, w = 0;  // red, green, blue, alpha
  RECORD_FIELDS(x, y, z, w)
};

// The properties of a material, each kind as a list of ids and one of values.
struct MaterialModel {
  std::string name;
  std::string shader;
  int32_t blendMode = 0;
  std::vector<std::string> materialTagIds, materialTexIds, materialFloatIds, materialColorIds;
  std::vector<std::string> materialTagProperties;
  std::vector<MaterialTexProperty> materialTexProperties;
  std::vector<float> materialFloatProperties;
  std::vector<MaterialColorProperty> materialColorProperties;
  RECORD_FIELDS(name, shader, blendMode, materialTagIds, materialTexIds, materialFloatIds, materialColorIds,
                materialTagProperties, materialTexProperties, materialFloatProperties,
                materialColorProperties)

  // Replace the value of a known id, or add both.
  void SetTextureProperty(const std::string& id, MaterialTexProperty value);
  void SetFloatProperty(const std::string& id, float value);
  void SetColorProperty(const std::string& id, MaterialColorProperty value);
  void SetTagProperty(const std::string& id, std::string value);
  // Null, or 0, for an unknown id.
  const MaterialTexProperty* GetTextureProperty(std::string_view id) const;
  float GetFloatProperty(std::string_view id) const;
  const MaterialColorProperty* GetColorProperty(std::string_view id) const;
  const std::string* GetTagProperty(std::string_view id) const;
  bool HasProperty(std::string_view id) const;
};

// The materials of one mesh object.
struct MaterialData {
  std::string objectName;
  std::string address;                     // names from below the model's root down, joined by "/"
  std::vector<std::string> materialNames;  // in the order of the renderer's slots
  RECORD_FIELDS(objectName, address, materialNames)
};

struct MaterialListData {
  std::vector<ImageModel> imageList;
  std::vector<MaterialModel> materialList;
  std::vector<MaterialData> list;
  RECORD_FIELDS(imageList, materialList, list)

  // Null when there is none.
  const MaterialModel* GetMaterialModel(
      std::string_view name) const;  // only of materials that a mesh object uses
  const MaterialModel* GetMaterialModelFromList(std::string_view name) const;
  const ImageModel* GetImage(std::string_view id) const;
  const ImageModel* GetFirstImage() const { return imageList.empty() ? nullptr : &imageList.front(); }

  void SetImage(const std::string& id, Bytes data);
  // Gives a material's texture property this picture; nothing when there is no such material.
  void SetMaterialImageData(std::string_view material, const std::string& property, Bytes data);
};

// An opened package.
struct LoadedMokData {
  Bytes data;  // the model file
  MokuraMetadata mokuraMetadata;
  MaterialListData materialListData;
  std::optional<AnimationData> animationData;
  TexturePtr icon;  // 1 x 1 when the package has none
  int mokVersion = 0;

  void Dispose();  // overwrites the model file before it lets go of everything
};

// "1_<user>_1_mokf-<file>": the id of a user's own package.
std::string GetFileNameFormat(const std::string& userId, const std::string& fileName);

}  // namespace Mokura
