/*
 * Reads the catalogue that comes with the app and lists the object packages found on the device.
 * Both work by names: entries of the bundle become categories, and file names become the ids from
 * which owner, category and display name are taken.
 */
#include "editor/library/ObjectCatalogue.h"

#include <algorithm>
#include <filesystem>

#include "backend/Locations.h"
#include "core/project/ItemDataParser.h"
#include "core/project/NameUtility.h"
#include "core/state/Resources.h"
#include "engine/bundles/Bundle.h"
#include "engine/storage/Files.h"

namespace Mokura::Editor {

Result<ObjectCatalogue> ObjectCatalogue::Read(const std::string& path) {
  auto bundle = Bundle::OpenFile(path);
  if (!bundle) return bundle.AsFailure();
  Result<ItemData> items = ItemDataParser::ParseJSON((*bundle)->LoadText("items"));
  if (!items) return items.AsFailure();
  ObjectCatalogue catalogue{{}, items.Take()};
  for (const std::string& name : (*bundle)->Names()) {
    // This entry is the text parsed above; each other one is loaded as the picture of a category.
    // Their order here is the order of the chips.
    if (name == "items") continue;
    catalogue.categories.Categories.push_back({name, MakeSprite((*bundle)->LoadTexture(name))});
  }
  return catalogue;
}

UserObjectInfoData FindUserObjects() {
  UserObjectInfoData objects;
  auto isKnown = [&](const std::string& id) {
    return std::ranges::any_of(objects.data, [&](auto& object) { return object.Id == id; });
  };
  for (const std::string& folder :
       {Locations::Instance().SaveData() + "UserComponents", Resources::Path("AssetData/objects")}) {
    for (const std::string& path : Files::ListBelow(folder)) {
      std::filesystem::path file(path);
      std::string id = file.stem().string();
      bool isUserMade = file.extension() == ".mok" && !NameUtility::ExtractMokObjectName(id).empty();
      // The first file with an id wins, so a package in the save folder hides one of the same id
      // that came with the app.
      if (!isUserMade || isKnown(id)) continue;
      UserObjectInfoModel& object = objects.data.emplace_back();
      object.Id = id;
      object.MokPath = file.filename().string();
      object.UserId = NameUtility::ExtractMokOwnerId(id);
      object.Category = NameUtility::ExtractCategoryId(id);
    }
  }
  return objects;
}

}  // namespace Mokura::Editor
