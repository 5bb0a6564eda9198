/*
 * Finds and changes the records of a package in memory. A material keeps each kind of property as
 * two parallel lists, so Find and Set take the position of an id in one list and use the same
 * position in the other. Lists of whole records are searched by one member through FindBy. The
 * searches run from the front, and the first match counts.
 */
#include "assets/package/MokRecords.h"

#include <algorithm>

#include "engine/data/Crypto.h"

namespace Mokura {

namespace {

// An unknown id gives ids.size(), which callers compare with to tell that nothing was found.
size_t IndexOf(const std::vector<std::string>& ids, std::string_view id) {
  return std::find(ids.begin(), ids.end(), id) - ids.begin();
}

// The two lists may differ in length after loading, so an id without a value counts as unknown:
// with three ids and two values, the third id gives null. The pointer leads into the list and is
// void once that list grows.
template <class T>
const T* Find(const std::vector<std::string>& ids, const std::vector<T>& values, std::string_view id) {
  size_t index = IndexOf(ids, id);
  return index < std::min(ids.size(), values.size()) ? &values[index] : nullptr;
}

template <class T>
void Set(std::vector<std::string>& ids, std::vector<T>& values, const std::string& id, T value) {
  size_t index = IndexOf(ids, id);
  if (index == ids.size()) ids.push_back(id);
  // This also evens out lists of different lengths, so that values[index] exists. With 3 ids and 1
  // value, a new id gets index 3, and the values grow to 4 with empty ones at 1 and 2.
  values.resize(ids.size());
  values[index] = std::move(value);
}

template <class List, class Member>
auto* FindBy(List& list, Member member, std::string_view value) {
  auto found = std::find_if(list.begin(), list.end(), [&](auto& item) { return item.*member == value; });
  return found == list.end() ? nullptr : &*found;
}

}  // namespace

const AnimationModel* AnimationData::Get(std::string_view purpose) const {
  return FindBy(list, &AnimationModel::animationPurpose, purpose);
}

void MaterialModel::SetTextureProperty(const std::string& id, MaterialTexProperty value) {
  Set(materialTexIds, materialTexProperties, id, std::move(value));
}
void MaterialModel::SetFloatProperty(const std::string& id, float value) {
  Set(materialFloatIds, materialFloatProperties, id, value);
}
void MaterialModel::SetColorProperty(const std::string& id, MaterialColorProperty value) {
  Set(materialColorIds, materialColorProperties, id, value);
}
void MaterialModel::SetTagProperty(const std::string& id, std::string value) {
  Set(materialTagIds, materialTagProperties, id, std::move(value));
}

const MaterialTexProperty* MaterialModel::GetTextureProperty(std::string_view id) const {
  return Find(materialTexIds, materialTexProperties, id);
}
// A stored 0 and an unknown id give the same result; HasProperty tells whether the id is listed.
float MaterialModel::GetFloatProperty(std::string_view id) const {
  const float* value = Find(materialFloatIds, materialFloatProperties, id);
  return value ? *value : 0;
}
const MaterialColorProperty* MaterialModel::GetColorProperty(std::string_view id) const {
  return Find(materialColorIds, materialColorProperties, id);
}
const std::string* MaterialModel::GetTagProperty(std::string_view id) const {
  return Find(materialTagIds, materialTagProperties, id);
}

bool MaterialModel::HasProperty(std::string_view id) const {
  for (auto* ids : {&materialTagIds, &materialTexIds, &materialFloatIds, &materialColorIds}) {
    if (IndexOf(*ids, id) < ids->size()) return true;
  }
  return false;
}

// Being named by a mesh object is not enough: the result is still null when materialList has no
// material of that name.
const MaterialModel* MaterialListData::GetMaterialModel(std::string_view name) const {
  for (const MaterialData& object : list) {
    if (IndexOf(object.materialNames, name) < object.materialNames.size())
      return GetMaterialModelFromList(name);
  }
  return nullptr;
}
const MaterialModel* MaterialListData::GetMaterialModelFromList(std::string_view name) const {
  return FindBy(materialList, &MaterialModel::name, name);
}
const ImageModel* MaterialListData::GetImage(std::string_view id) const {
  return FindBy(imageList, &ImageModel::imageId, id);
}

void MaterialListData::SetImage(const std::string& id, Bytes data) {
  if (ImageModel* known = FindBy(imageList, &ImageModel::imageId, id)) {
    known->imageData = std::move(data);
  } else {
    imageList.push_back({id, std::move(data)});
  }
}

void MaterialListData::SetMaterialImageData(std::string_view material, const std::string& property,
                                            Bytes data) {
  if (!GetMaterialModel(material)) return;
  // The id is made before the data is moved away. Equal pictures get equal ids, so a second use
  // adds only a reference and no second copy.
  std::string id = Md5Hex(data);
  if (!GetImage(id)) SetImage(id, std::move(data));
  // The test at the top has shown that the material is in materialList, so FindBy can't give null
  // here.
  FindBy(materialList, &MaterialModel::name, material)->SetTextureProperty(property, {.imageId = id});
}

void LoadedMokData::Dispose() {
  std::fill(data.begin(), data.end(), uint8_t{0});
  *this = {};
}

std::string GetFileNameFormat(const std::string& userId, const std::string& fileName) {
  return "1_" + userId + "_1_mokf-" + fileName;
}

}  // namespace Mokura
