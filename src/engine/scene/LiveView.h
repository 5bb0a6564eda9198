#pragma once
#include <cstddef>
#include <iterator>
#include <vector>

namespace Engine {

// What a scene object gives out of its lists. The list may change while somebody goes through it: destroying
// or moving away the item at hand skips none, and new items are left out.
template <class T>
class LiveView {
 public:
  class Iterator {
   public:
    using iterator_category = std::forward_iterator_tag;
    using value_type = T*;
    using difference_type = std::ptrdiff_t;
    using pointer = T* const*;
    using reference = T* const&;

    Iterator() = default;
    Iterator(const std::vector<T*>& list, size_t left) : list_(&list), left_(left) { Read(); }

    reference operator*() const { return item_; }
    pointer operator->() const { return &item_; }
    Iterator& operator++() {
      if (index_ < list_->size() && (*list_)[index_] == item_) ++index_;
      --left_;
      Read();
      return *this;
    }
    Iterator operator++(int) {
      Iterator before = *this;
      ++*this;
      return before;
    }
    bool operator==(const Iterator& other) const { return left_ == other.left_; }

   private:
    void Read() {
      if (left_ == 0) return;
      if (index_ < list_->size()) {
        item_ = (*list_)[index_];
      } else {
        left_ = 0;
      }
    }

    const std::vector<T*>* list_ = nullptr;
    size_t index_ = 0;
    size_t left_ = 0;
    T* item_ = nullptr;
  };

  LiveView(const std::vector<T*>& list) : list_(&list) {}

  Iterator begin() const { return {*list_, list_->size()}; }
  Iterator end() const { return {*list_, 0}; }
  size_t size() const { return list_->size(); }
  bool empty() const { return list_->empty(); }
  T* operator[](size_t index) const { return (*list_)[index]; }
  T* front() const { return list_->front(); }
  T* back() const { return list_->back(); }

 private:
  const std::vector<T*>* list_;
};

}  // namespace Engine
