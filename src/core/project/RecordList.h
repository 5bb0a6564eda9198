#pragma once
#include <memory>
#include <string>
#include <unordered_map>
#include <utility>
#include <vector>

namespace Mokura {

// The records of one kind in a scene, in order, found by uid in the same time however many there are. Change
// the list through its methods. A record may be given a uid while it is listed, but then keeps it.
template <class T>
class RecordList {
 public:
  using value_type = std::shared_ptr<T>;

  size_t size() const { return records_.size(); }
  bool empty() const { return records_.empty(); }
  const value_type& operator[](size_t index) const { return records_[index]; }
  const value_type& front() const { return records_.front(); }
  const value_type& back() const { return records_.back(); }
  auto begin() { return records_.begin(); }
  auto end() { return records_.end(); }
  auto begin() const { return records_.begin(); }
  auto end() const { return records_.end(); }

  void push_back(value_type record) { records_.push_back(std::move(record)); }
  value_type& emplace_back() { return records_.emplace_back(std::make_shared<T>()); }
  void clear() {
    records_.clear();
    ForgetPlaces();
  }

  // The first record with that uid, or null.
  value_type Find(const std::string& uid) const {
    size_t place = PlaceOf(uid);
    return place < records_.size() ? records_[place] : nullptr;
  }
  // Takes the place of the first record with the same uid, or comes last.
  void Set(value_type record) {
    size_t place = PlaceOf(record->uid);
    if (place < records_.size()) {
      records_[place] = std::move(record);
    } else {
      push_back(std::move(record));
    }
  }
  // All records with that uid. False when there is none.
  bool Remove(const std::string& uid) {
    if (PlaceOf(uid) >= records_.size()) return false;
    std::erase_if(records_, [&](const value_type& record) { return record->uid == uid; });
    ForgetPlaces();
    return true;
  }

 private:
  size_t PlaceOf(const std::string& uid) const {
    if (entered_ > records_.size()) ForgetPlaces();
    for (; entered_ < records_.size(); ++entered_) Enter(entered_);
    auto found = places_.find(uid);
    if (found != places_.end()) return found->second;
    // Records of old files get their uid when their objects are made.
    for (size_t place : std::exchange(nameless_, {})) Enter(place);
    if (uid.empty()) return nameless_.empty() ? records_.size() : nameless_.front();
    found = places_.find(uid);
    return found != places_.end() ? found->second : records_.size();
  }
  void Enter(size_t place) const {
    const std::string& uid = records_[place]->uid;
    if (uid.empty()) {
      nameless_.push_back(place);
    } else {
      places_.try_emplace(uid, place);
    }
  }
  void ForgetPlaces() const {
    entered_ = 0;
    places_.clear();
    nameless_.clear();
  }

  std::vector<value_type> records_;
  // What `places_` and `nameless_` know: the first `entered_` records.
  mutable size_t entered_ = 0;
  mutable std::unordered_map<std::string, size_t> places_;
  mutable std::vector<size_t> nameless_;
};

}  // namespace Mokura
