#pragma once
#include <optional>

#include "assets/package/MokRecords.h"

namespace Mokura {

// The initialisation vector and the key of a package's cipher.
struct FileInfo {
  Bytes info;
  RECORD_FIELDS(info)
};
struct FileCreator {
  Bytes creator;
  RECORD_FIELDS(creator)
};

// The binary form of a few entries of packages: object graphs in the .NET remoting format (MS-NRBF), of which
// these four kinds are written and read and nothing else. Fields are told by their names.
template <class T>
concept Serialized = std::same_as<T, Bytes> || std::same_as<T, FileInfo> || std::same_as<T, FileCreator> ||
    std::same_as<T, MaterialListData>;

Bytes WriteSerialized(const ValueType& type, const void* value);
bool ReadSerialized(const ValueType& type, void* value, ByteView stream);

template <Serialized T>
Bytes ToByteArray(const T& value) {
  return WriteSerialized(ValueTypeOf<T>::value, &value);
}
// None when the stream is damaged or holds something else.
template <Serialized T>
std::optional<T> FromByteArray(ByteView stream) {
  T value;
  if (!ReadSerialized(ValueTypeOf<T>::value, &value, stream)) return std::nullopt;
  return value;
}

}  // namespace Mokura
