/*
 * Builds the field table of a record type and uses such tables to part a copied value from the
 * objects it shares. FieldList::Add pairs names with fields by position and stores offsets, not
 * addresses, so one table serves all records of a type. Unshare walks a value along these tables.
 */
#include "engine/data/FieldTypes.h"

#include <algorithm>
#include <cassert>

namespace Engine {
namespace {

// "OrNull(score), tags" gives "score" and leaves "tags".
std::string_view TakeName(std::string_view& names) {
  std::string_view name = names.substr(0, names.find(','));
  // The last name has no comma after it, so the cut is held to what is left.
  names.remove_prefix(std::min(names.size(), name.size() + 1));
  if (size_t bracket = name.find('('); bracket != name.npos)
    name = name.substr(bracket + 1, name.find(')') - bracket - 1);
  while (name.starts_with(' ')) name.remove_prefix(1);
  while (name.ends_with(' ')) name.remove_suffix(1);
  return name;
}

bool MayShare(const ValueType& type) { return type.kind == ValueKind::Record || type.element != nullptr; }

}  // namespace

void FieldList::Add(std::string_view names, std::initializer_list<FieldReference> fields) {
  for (const FieldReference& reference : fields) {
    size_t offset = static_cast<const char*>(reference.address) - static_cast<const char*>(record_);
    RecordType::Field field{TakeName(names), reference.type, offset, reference.emptyIsNull};
    assert(!field.name.empty());
    auto known = std::find_if(type_.fields.begin(), type_.fields.end(),
                              [&](const RecordType::Field& other) { return other.name == field.name; });
    if (known != type_.fields.end())
      *known = field;
    else
      type_.fields.push_back(field);
  }
}

void Unshare(const ValueType& type, void* value) {
  if (type.kind == ValueKind::Record) {
    for (const RecordType::Field& field : type.record().fields) {
      if (MayShare(*field.type)) Unshare(*field.type, static_cast<char*>(value) + field.offset);
    }
  } else if (type.kind == ValueKind::Shared) {
    bool filled = false;
    // Asks whether the pointer is set, since add would make a new target for an empty one.
    type.forEach(value, &filled,
                 [](void* found, std::string_view, void*) { *static_cast<bool*>(found) = true; });
    // add puts a copy in place of the target. That copy still shares whatever its own pointers
    // reach, so the walk goes on inside it.
    if (filled) Unshare(*type.element, type.add(value, {}));
  } else if (type.element && MayShare(*type.element)) {
    auto unshareElement = [](void* elementType, std::string_view, void* element) {
      Unshare(*static_cast<const ValueType*>(elementType), element);
    };
    type.forEach(value, const_cast<ValueType*>(type.element), unshareElement);
  }
}

}  // namespace Engine
