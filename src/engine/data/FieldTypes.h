#pragma once
// What Record.h knows about the types of fields. Records use only Record.h.
#include <cassert>
#include <cstdint>
#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <vector>

#include "engine/base/Result.h"

namespace Engine {

class Json;
class FieldList;
struct RecordType;

enum class ValueKind : uint8_t {
  Bool,
  Integer,
  Float,
  Double,
  Text,
  Tree,
  Record,
  List,
  BoolList,
  Map,
  Shared
};

// One table for each C++ type, so that reading and writing are compiled once and not for every record.
struct ValueType {
  using Visitor = void (*)(void* context, std::string_view key, void* element);

  ValueKind kind;
  uint8_t size = 0;         // Integer: bytes
  bool isUnsigned = false;  // Integer
  const RecordType& (*record)() = nullptr;

  // List, Map, Shared
  const ValueType* element = nullptr;
  void (*clear)(void* container) = nullptr;
  // A new last element; the element of a key; the target of a pointer, made anew as a copy of the old one.
  void* (*add)(void* container, std::string_view key) = nullptr;
  void (*forEach)(void* container, void* context, Visitor visit) = nullptr;
};

template <class T>
struct ValueTypeOf {
  static const ValueType value;
};

// A field of a living record, on its way into the list.
struct FieldReference {
  template <class T>
  FieldReference(T& field) : address(&field), type(&ValueTypeOf<T>::value) {}

  void* address;
  const ValueType* type;
  bool emptyIsNull = false;
};

struct RecordType {
  struct Field {
    std::string_view name;
    const ValueType* type;
    size_t offset;
    bool emptyIsNull;
  };
  const void* defaults;  // a record as its constructor makes it
  size_t size;           // in memory
  std::vector<Field> fields;
};

// Collects the fields of one record.
class FieldList {
 public:
  FieldList(const void* record, RecordType& type) : record_(record), type_(type) {}
  // `names` as the program spells the fields: "title, volume, OrNull(score)". A known name is replaced.
  void Add(std::string_view names, std::initializer_list<FieldReference> fields);

 private:
  const void* record_;
  RecordType& type_;
};

std::string WriteJson(const ValueType& type, const void* value);
Result<void> ReadJson(const ValueType& type, void* value, std::string_view text);
void Unshare(const ValueType& type, void* value);

// --- One table per type

template <class T>
void ListFields(T& record, FieldList& list) {
  if constexpr (requires { record.Fields(list); })
    record.Fields(list);
  else if constexpr (requires { record.x, record.w; })
    list.Add("x,y,z,w", {record.x, record.y, record.z, record.w});
  else if constexpr (requires { record.x, record.z; })
    list.Add("x,y,z", {record.x, record.y, record.z});
  else if constexpr (requires { record.x, record.y; })
    list.Add("x,y", {record.x, record.y});
  else if constexpr (requires { record.r, record.a; })
    list.Add("r,g,b,a", {record.r, record.g, record.b, record.a});
  else
    static_assert(!sizeof(T), "this type is no record: it has no RECORD_FIELDS");
}

template <class T>
const RecordType& RecordTypeOf() {
  static const RecordType& type = *[] {  // lives as long as the process: records are written until its end
    T* defaults = new T{};
    RecordType* made = new RecordType{defaults, sizeof(T), {}};
    FieldList list(defaults, *made);
    ListFields(*defaults, list);
    return made;
  }();
  return type;
}

template <class T>
struct SharedTarget;
template <class T>
struct SharedTarget<std::shared_ptr<T>> {
  using Type = T;
};

template <class T>
constexpr ValueType DescribeContainer(ValueKind kind) {
  ValueType type{.kind = kind};
  type.clear = [](void* container) { static_cast<T*>(container)->clear(); };
  if constexpr (requires { typename T::mapped_type; }) {
    type.element = &ValueTypeOf<typename T::mapped_type>::value;
    type.add = [](void* map, std::string_view key) -> void* {
      return &(*static_cast<T*>(map))[std::string(key)];
    };
    type.forEach = [](void* map, void* context, ValueType::Visitor visit) {
      for (auto& [key, element] : *static_cast<T*>(map)) visit(context, key, &element);
    };
  } else {
    type.element = &ValueTypeOf<typename T::value_type>::value;
    type.add = [](void* list, std::string_view) -> void* { return &static_cast<T*>(list)->emplace_back(); };
    type.forEach = [](void* list, void* context, ValueType::Visitor visit) {
      for (auto& element : *static_cast<T*>(list)) visit(context, {}, &element);
    };
  }
  return type;
}

template <class T>
constexpr ValueType DescribeValue();

template <class T>
constexpr ValueType DescribeShared() {
  using Target = typename SharedTarget<T>::Type;
  static_assert(DescribeValue<Target>().kind == ValueKind::Record,
                "a shared_ptr field must point to a record");
  ValueType type{.kind = ValueKind::Shared, .element = &ValueTypeOf<Target>::value};
  type.clear = [](void* pointer) { static_cast<T*>(pointer)->reset(); };
  type.add = [](void* pointer, std::string_view) -> void* {
    T& shared = *static_cast<T*>(pointer);
    if constexpr (std::is_polymorphic_v<Target>) assert(!shared || typeid(*shared) == typeid(Target));
    shared = shared ? std::make_shared<Target>(*shared) : std::make_shared<Target>();
    return shared.get();
  };
  type.forEach = [](void* pointer, void* context, ValueType::Visitor visit) {
    if (T& shared = *static_cast<T*>(pointer)) visit(context, {}, shared.get());
  };
  return type;
}

template <class T>
constexpr ValueType DescribeValue() {
  if constexpr (std::is_same_v<T, bool>)
    return {.kind = ValueKind::Bool};
  else if constexpr (std::is_same_v<T, float>)
    return {.kind = ValueKind::Float};
  else if constexpr (std::is_same_v<T, double>)
    return {.kind = ValueKind::Double};
  else if constexpr (std::is_same_v<T, std::string>)
    return {.kind = ValueKind::Text};
  else if constexpr (std::is_same_v<T, Json>)
    return {.kind = ValueKind::Tree};
  else if constexpr (std::is_same_v<T, std::vector<bool>>)
    return {.kind = ValueKind::BoolList};
  else if constexpr (std::is_enum_v<T> || std::is_integral_v<T>)
    return {.kind = ValueKind::Integer, .size = sizeof(T), .isUnsigned = std::is_unsigned_v<T>};
  else if constexpr (requires { typename T::mapped_type; })
    return DescribeContainer<T>(ValueKind::Map);
  else if constexpr (requires(T list) { list.emplace_back(); })
    return DescribeContainer<T>(ValueKind::List);
  else if constexpr (requires { typename SharedTarget<T>::Type; })
    return DescribeShared<T>();
  else
    return {.kind = ValueKind::Record, .record = &RecordTypeOf<T>};
}

template <class T>
const ValueType ValueTypeOf<T>::value = DescribeValue<T>();

}  // namespace Engine
