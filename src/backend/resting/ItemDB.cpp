/*
 * Reads one catalogue entry from JSON, stopping at the first bad key and naming it in the failure.
 */
#include "backend/resting/ItemDB.h"

#include "engine/math/Math.h"

namespace Mokura {

Result<void> ItemDB::Deserialize(const Json& values) {
  // Work goes on in a copy: if "Limit" is "ten", the texts already read are dropped with it.
  // Members that aren't read, such as `Rarity`, keep their values.
  ItemDB read = *this;
  for (auto [key, text] :
       {std::pair{"ID", &read.ID}, {"Name", &read.Name}, {"Description", &read.Description}}) {
    if (!values.Has(key)) return Failure{std::string("an item lacks \"") + key + "\""};
    *text = values[key].ToText();
  }
  for (auto [key, number] : {std::pair{"Availability", &read.Availability}, {"Limit", &read.Limit}}) {
    if (!ParseInteger(values[key].ToText(), *number)) {
      return Failure{std::string("an item's \"") + key + "\" is no whole number"};
    }
  }
  *this = std::move(read);
  return {};
}

Result<ItemDB> ItemDB::ConvertFromDictionary(const Json& values) {
  ItemDB item;
  if (auto read = item.Deserialize(values); !read) return read.AsFailure();
  return item;
}

}  // namespace Mokura
