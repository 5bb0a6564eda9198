/*
 * Builds the item catalogue from its JSON text. Text that doesn't parse fails as a whole; below
 * that, an entry that is no object is logged and skipped, and a field that can't be used falls
 * back to a default while its item stays.
 */
#include "core/project/ItemDataParser.h"

#include <algorithm>
#include <cctype>

#include "engine/base/Logger.h"
#include "engine/base/LowerCase.h"
#include "engine/data/Json.h"
#include "engine/math/Math.h"

namespace Mokura {

namespace {

// A whole number, also one in a text. False for a text that is none.
bool ReadPrice(const Json& value, int& price) {
  // A value that is neither an integer nor a text, such as a missing one, gives 0 and still counts
  // as read.
  price = value.IsInteger() ? value.AsInt() : 0;
  return !value.IsText() || ParseInteger(value.AsText(), price);
}

// `whenMissing` decides for null only: "TRUE" is true, and a present "yes" is false even where the
// default is true.
bool ReadFlag(const Json& value, bool whenMissing) {
  if (value.IsNull()) return whenMissing;
  return LowerCase(value.ToText()) == "true";
}

ItemModel ReadItem(const std::string& key, const Json& value) {
  ItemModel item;
  item.Key = key;
  item.Description = value["Description"].AsText();
  item.DisplayName = value["DisplayName"].AsText();
  if (!ReadPrice(value["Coin"], item.Coin)) {
    Logger::Error("Data coin for " + key + " can't be parsed");
  }
  ReadPrice(value["Diamond"], item.Diamond);
  item.Infinite = ReadFlag(value["Infinite"], false);
  item.Active = ReadFlag(value["Active"], true);
  item.UpdatedTime = value["UpdatedTime"].ToText();
  return item;
}

}  // namespace

Result<ItemData> ItemDataParser::ParseJSON(std::string_view json) {
  Result<Json> root = Json::Parse(json);
  if (!root) return root.AsFailure();
  ItemData catalogue;
  for (auto& [key, value] : root->Members()) {
    if (value.IsObject()) {
      catalogue.AddItem(key, ReadItem(key, value));
    } else {
      Logger::Error("The item " + key + " of the catalogue is no record");
    }
  }
  return catalogue;
}

}  // namespace Mokura
