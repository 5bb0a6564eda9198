#pragma once
#include <cassert>
#include <concepts>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <type_traits>
#include <utility>

namespace Engine {

// What scene objects and components share: an identity that is never used twice. Only the engine creates
// them.
class Object {
 public:
  virtual ~Object();
  Object& operator=(const Object&) { return *this; }

  uint64_t InstanceId() const { return instanceId_; }
  // True from the call of Destroy on; the object itself lives to the end of that frame.
  bool IsDestroyed() const { return isDestroyed_; }

 protected:
  Object();
  Object(const Object& other);

 private:
  friend class ObjectTable;
  friend class App;
  friend class SceneObject;

  uint64_t instanceId_;
  uint32_t slot_;
  bool isDestroyed_ = false;
};

// Knows for each slot whether the object that took it still lives. Main thread only.
class ObjectTable {
 public:
  struct Slot {
    void* memory = nullptr;  // where the whole object begins
    uint32_t generation = 1;
    uint32_t copyNumber = 0;  // the running copy in which copySlot was reserved
    uint32_t copySlot = 0;
  };

  static bool IsAlive(uint32_t slot, uint32_t generation) { return slots_[slot].generation == generation; }
  static uint32_t GenerationOf(uint32_t slot) { return slots_[slot].generation; }
  static uint32_t SlotOf(const Object& object) { return object.slot_; }

  // The next Object constructed takes this memory's slot.
  static uint32_t Reserve(void* memory);
  static void ConstructIn(uint32_t slot) { pendingSlot_ = slot; }

  // Between these two, copied references that point to an object with a reserved copy point to that copy.
  static void BeginCopy();
  static void ReserveCopy(const Object& original, void* memory);
  static uint32_t CopySlotOf(const Object& original) { return slots_[original.slot_].copySlot; }
  static void EndCopy();
  static bool IsCopying() { return copyDepth_ > 0; }
  static bool FindCopy(uint32_t slot, uint32_t& copySlot, ptrdiff_t& distance);

 private:
  friend class Object;
  static uint32_t TakePendingSlot();
  static void Release(uint32_t slot);

  static Slot* slots_;
  static uint32_t pendingSlot_;
  static constinit thread_local uint32_t copyDepth_;  // other threads may copy what holds a Ref meanwhile
  static uint32_t copyNumber_;
};

// Remembers an object or component over time. Reads as null once the target has gone. T may be an interface
// that the target implements.
template <class T>
class Ref {
 public:
  using Target = T;

  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* target) { Set(target); }
  Ref(T& target) { Set(&target); }
  template <class Other>
  requires std::convertible_to<Other*, T*> Ref(const Ref<Other>& other) { Set(other.Get()); }
  Ref(const Ref& other) : pointer_(other.pointer_), slot_(other.slot_), generation_(other.generation_) {
    if (ObjectTable::IsCopying()) PointIntoCopy();
  }
  Ref& operator=(const Ref& other) = default;

  T* Get() const { return ObjectTable::IsAlive(slot_, generation_) ? pointer_ : nullptr; }
  T* operator->() const {
    assert(Get());
    return pointer_;
  }
  T& operator*() const {
    assert(Get());
    return *pointer_;
  }
  explicit operator bool() const { return Get() != nullptr; }

  friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }
  friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }

  // Stays the same after the target has gone; for ordered and hashed containers.
  uint64_t Key() const { return uint64_t(generation_) << 32 | slot_; }
  friend bool operator<(const Ref& a, const Ref& b) { return a.Key() < b.Key(); }

 private:
  void Set(T* target) {
    if (!target) return;
    const Object* object;
    if constexpr (std::is_base_of_v<Object, T>) {
      object = target;
    } else {
      object = dynamic_cast<const Object*>(target);
      assert(object && "a Ref needs a scene object or component");
    }
    pointer_ = target;
    slot_ = ObjectTable::SlotOf(*object);
    generation_ = ObjectTable::GenerationOf(slot_);
  }

  void PointIntoCopy() {
    ptrdiff_t distance;
    uint32_t copy;
    if (!ObjectTable::IsAlive(slot_, generation_) || !ObjectTable::FindCopy(slot_, copy, distance)) return;
    pointer_ =
        reinterpret_cast<T*>(reinterpret_cast<char*>(const_cast<std::remove_cv_t<T>*>(pointer_)) + distance);
    slot_ = copy;
    generation_ = ObjectTable::GenerationOf(copy);
  }

  T* pointer_ = nullptr;
  uint32_t slot_ = 0;
  uint32_t generation_ = 0;  // slot 0 has generation 1 and holds nothing
};

}  // namespace Engine

template <class T>
struct std::hash<Engine::Ref<T>> {
  size_t operator()(const Engine::Ref<T>& ref) const { return std::hash<uint64_t>()(ref.Key()); }
};
// As a key, a reference stays itself when its target has gone.
template <class T>
struct std::equal_to<Engine::Ref<T>> {
  bool operator()(const Engine::Ref<T>& a, const Engine::Ref<T>& b) const { return a.Key() == b.Key(); }
};
