#pragma once
#include <cstdint>

// The numbers of the .NET remoting binary format (MS-NRBF), as far as packages use it.
namespace Mokura {

enum class RecordKind : uint8_t {
  Header = 0,
  ClassWithId = 1,  // its members are those of an earlier object
  SystemClass = 4,
  Class = 5,
  Text = 6,
  Array = 7,
  Reference = 9,
  Null = 10,
  End = 11,
  Library = 12,
  NullsByte = 13,  // a number of nulls in a row
  Nulls = 14,
  PrimitiveArray = 15,
  ObjectArray = 16,
  TextArray = 17
};

enum class MemberKind : uint8_t {
  Primitive,
  Text,
  Object,
  SystemClass,
  Class,
  ObjectArray,
  TextArray,
  PrimitiveArray
};

enum class Primitive : uint8_t { Bool = 1, Byte = 2, Int32 = 8, Float = 11 };

}  // namespace Mokura
