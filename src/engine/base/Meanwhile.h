#pragma once
#include <utility>

namespace Engine {

// Sets a value for as long as it lives.
template <class T>
class Meanwhile {
 public:
  Meanwhile(T& place, T value) : place_(place), earlier_(std::exchange(place, std::move(value))) {}
  ~Meanwhile() { place_ = std::move(earlier_); }
  Meanwhile(const Meanwhile&) = delete;

 private:
  T& place_;
  T earlier_;
};

}  // namespace Engine
