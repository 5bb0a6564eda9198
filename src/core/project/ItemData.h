#pragma once
#include <map>
#include <string>

namespace Mokura {

// One item of the item catalogue.
struct ItemModel {
  std::string Key;
  std::string Description;
  std::string DisplayName;
  int Coin = 0;
  int Diamond = 0;
  bool Infinite = false;
  bool Active = false;
  std::string UpdatedTime;
};

// The item catalogue, by item key.
class ItemData {
 public:
  void Clear() { itemData_.clear(); }
  // False, and nothing changes, when the key is taken.
  bool AddItem(const std::string& key, ItemModel item) {
    return itemData_.try_emplace(key, std::move(item)).second;
  }
  int Count() const { return int(itemData_.size()); }
  const ItemModel* Get(const std::string& id) const {
    auto found = itemData_.find(id);
    return found == itemData_.end() ? nullptr : &found->second;
  }
  const std::map<std::string, ItemModel>& Items() const { return itemData_; }

 private:
  std::map<std::string, ItemModel> itemData_;
};

}  // namespace Mokura
