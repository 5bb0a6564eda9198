#pragma once
#include <string>
#include <vector>

#include "assets/objects/UserObjectInfo.h"
#include "core/project/ItemData.h"
#include "engine/base/Result.h"
#include "engine/ui/Sprite.h"

namespace Mokura::Editor {

struct CategoryData {
  std::string Name;  // as ids of objects have it
  SpritePtr DisplayImage;
};
struct ObjectCategories {
  std::vector<CategoryData> Categories;
};

// What the object library offers. The app comes with a bundle of it: a picture for each category, in their
// order, and the text "items" with the names of categories and objects.
struct ObjectCatalogue {
  ObjectCategories categories;
  ItemData items;

  static Result<ObjectCatalogue> Read(const std::string& path);
};

// The packages that this device has.
UserObjectInfoData FindUserObjects();

}  // namespace Mokura::Editor
