#pragma once
#include "engine/base/Result.h"
#include "engine/data/FieldTypes.h"

// A record is a plain struct that lists its fields once, after declaring them:
//
//   struct Track {
//     std::string title;
//     float volume = 1;
//     std::vector<std::string> tags;
//     RECORD_FIELDS(title, volume, tags)
//   };
//   struct Film : Track {
//     std::shared_ptr<Track> score;
//     RECORD_FIELDS_AFTER(Track, OrNull(score))
//   };
//
// Writing, reading and deep copies follow from the list. A field may be a bool, a number, a text, an enum
// (stored as its number), another record, a point or a colour ({"x":…}, {"r":…}), a Json tree, or a vector, a
// map from text or a shared_ptr of any of these. A derived record has its base's fields first; a field that
// it lists under a name of the base takes the place of the base's.
#define RECORD_FIELDS(...) \
  void Fields(::Engine::FieldList& recordFields_) { recordFields_.Add(#__VA_ARGS__, {__VA_ARGS__}); }
#define RECORD_FIELDS_AFTER(Base, ...)              \
  void Fields(::Engine::FieldList& recordFields_) { \
    Base::Fields(recordFields_);                    \
    recordFields_.Add(#__VA_ARGS__, {__VA_ARGS__}); \
  }

namespace Engine {

// An empty shared_ptr is written as a record with its defaults; one listed as OrNull(field) is written as
// null.
template <class T>
FieldReference OrNull(std::shared_ptr<T>& field) {
  FieldReference reference(field);
  reference.emptyIsNull = true;
  return reference;
}

// Compact JSON, fields in their order. Also takes vectors and maps of records.
template <class T>
std::string ToJson(const T& value) {
  return WriteJson(ValueTypeOf<T>::value, &value);
}

// Unknown keys are ignored; a missing key, null or a value of the wrong type leaves the field as it is, and
// in a vector leaves a default element, so that parallel vectors stay parallel. Fails when the text is not
// JSON or its outermost value does not fit; `value` may then be partly filled.
template <class T>
Result<void> ReadJson(std::string_view text, T& value) {
  return ReadJson(ValueTypeOf<T>::value, &value, text);
}

template <class T>
Result<T> FromJson(std::string_view text) {
  T value{};
  if (Result<void> read = ReadJson(text, value); !read) return read.AsFailure();
  return value;
}

// A copy whose listed fields share no record with the source. Empty pointers stay empty.
template <class T>
T DeepCopy(const T& value) {
  T copy = value;
  Unshare(ValueTypeOf<T>::value, &copy);
  return copy;
}

}  // namespace Engine
