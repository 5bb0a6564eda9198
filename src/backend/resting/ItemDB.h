#pragma once
#include <string>

#include "core/Engine.h"
#include "engine/data/Json.h"

namespace Mokura {

// An item as older item catalogues list it.
struct ItemDB {
  enum ItemType { Item, Material };
  enum ItemRarity { Common, Rare, Ultra_Rare };
  enum ItemInventory { Starting, Claimed, Purchased };

  std::string ID, Name, Description;
  int Availability = 0, Limit = 0;
  ItemType Type = Item;
  ItemRarity Rarity = Common;
  int RequiredLevel = 0;
  ItemInventory InventoryType = Starting;

  // Reads the texts and the two numbers. Fails, and changes nothing, when one is missing or no number.
  Result<void> Deserialize(const Json& values);
  static Result<ItemDB> ConvertFromDictionary(const Json& values);
};

}  // namespace Mokura
