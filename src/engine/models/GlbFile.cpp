/*
 * Takes a GLB file apart and reads its typed arrays as floats or whole numbers. The constructor
 * finds the JSON and the binary chunk; later, Floats and Integers look up an accessor, LayoutOf
 * checks where its numbers lie, and Numbers converts them and lays sparse changes over them.
 * Whatever doesn't fit throws BadModel. The binary half is a view, so the bytes of the file must
 * outlive the object.
 */
#include "engine/models/GlbFile.h"

#include <algorithm>
#include <cmath>
#include <cstring>

namespace Engine {
namespace {

constexpr uint32_t Magic = 0x46546C67, JsonChunk = 0x4E4F534A, BinaryChunk = 0x004E4942;

// The names without a number count on from the one before: UInt16 is 5123. 5124 is left out, so
// UInt32 needs its own number, and Float32 is 5126.
enum { Int8 = 5120, UInt8, Int16, UInt16, UInt32 = 5125, Float32 };

size_t SizeOf(int componentType) {
  switch (componentType) {
    case Int8:
    case UInt8:
      return 1;
    case Int16:
    case UInt16:
      return 2;
    case UInt32:
    case Float32:
      return 4;
  }
  throw BadModel("unknown number type");
}

int ComponentCount(const std::string& type) {
  static constexpr std::pair<std::string_view, int> table[] = {
      {"SCALAR", 1}, {"VEC2", 2}, {"VEC3", 3}, {"VEC4", 4}, {"MAT2", 4}, {"MAT3", 9}, {"MAT4", 16}};
  for (auto& [name, count] : table) {
    if (name == type) return count;
  }
  throw BadModel("unknown element type");
}

template <class T>
T Load(const uint8_t* data) {
  // Copied byte by byte, because numbers in a file may lie at addresses that their type doesn't
  // allow.
  T value;
  std::memcpy(&value, data, sizeof value);
  return value;
}

uint32_t Word(ByteView file, size_t offset) {
  if (offset + 4 > file.size()) throw BadModel("the file ends too early");
  return Load<uint32_t>(file.data() + offset);
}

template <class T, class Stored>
T Converted(const uint8_t* data, bool isNormalized) {
  Stored value = Load<Stored>(data);
  if constexpr (std::is_same_v<T, float>) {
    // Infinity and NaN become 0, so that they don't spread through later calculations.
    if constexpr (std::is_same_v<Stored, float>) return std::isfinite(value) ? value : 0;
    // The largest value becomes 1: 255 of UInt8 gives 1.0. Int8 reaches down to -128, and -128 /
    // 127 would be just below -1, hence the limit.
    if (isNormalized) return std::max(-1.0f, float(value) / float(std::numeric_limits<Stored>::max()));
  }
  return static_cast<T>(value);
}

template <class T>
T Number(const uint8_t* data, int componentType, bool isNormalized) {
  switch (componentType) {
    case Int8:
      return Converted<T, int8_t>(data, isNormalized);
    case UInt8:
      return Converted<T, uint8_t>(data, isNormalized);
    case Int16:
      return Converted<T, int16_t>(data, isNormalized);
    case UInt16:
      return Converted<T, uint16_t>(data, isNormalized);
    case UInt32:
      return Converted<T, uint32_t>(data, isNormalized);
  }
  // LayoutOf has sent the type through SizeOf, so only Float32 can be left here. Whole numbers are
  // not made from it.
  if constexpr (std::is_same_v<T, float>) return Converted<T, float>(data, isNormalized);
  throw BadModel("whole numbers expected");
}

// A missing value gives the fallback. Negative ones are refused before the cast would turn them
// into huge sizes.
size_t Size(const Json& value, size_t fallback = 0) {
  int64_t size = value.AsInt64(int64_t(fallback));
  if (size < 0) throw BadModel("a negative size");
  return size_t(size);
}

}  // namespace

bool GlbFile::IsGlb(ByteView file) { return file.size() >= 12 && Load<uint32_t>(file.data()) == Magic; }

GlbFile::GlbFile(ByteView file) {
  if (!IsGlb(file)) throw BadModel("not a GLB file");
  if (Word(file, 4) != 2) throw BadModel("only GLB version 2 can be read");
  // Chunks follow 12 bytes of header, each with 8 bytes of its own: a chunk of 100 bytes at 12 has
  // its data at 20, and the next one begins at 120. A rest of fewer than 8 bytes is ignored.
  for (size_t offset = 12; offset + 8 <= file.size();) {
    size_t size = Word(file, offset);
    uint32_t kind = Word(file, offset + 4);
    offset += 8;
    // offset is at most the size of the file here, so the subtraction can't wrap around.
    if (size > file.size() - offset) throw BadModel("the file ends too early");
    ByteView chunk = file.subspan(offset, size);
    // Once json_ and binary_ are filled, further chunks of their kinds are passed over, just like
    // unknown kinds.
    if (kind == JsonChunk && json_.IsNull()) {
      Result<Json> json = Json::Parse(AsText(chunk));
      if (!json) throw BadModel(json.Error());
      json_ = json.Take();
    } else if (kind == BinaryChunk && binary_.empty()) {
      binary_ = chunk;
    }
    offset += size;
  }
  if (!json_.IsObject()) throw BadModel("the GLB file describes no scene");
}

// Only a missing index gives -1. A -1 written in the file throws like any other wrong number.
int GlbFile::Index(const char* list, const Json& index) const {
  if (index.IsNull()) return -1;
  int number = index.AsInt(-1);
  if (number < 0 || size_t(number) >= json_[list].Count()) {
    throw BadModel(std::string("a wrong number in \"") + list + "\"");
  }
  return number;
}

const Json& GlbFile::Element(const char* list, const Json& index) const {
  int number = Index(list, index);
  if (number < 0) throw BadModel(std::string("a missing number in \"") + list + "\"");
  return json_[list][size_t(number)];
}

ByteView GlbFile::View(const Json& bufferView) const {
  const Json& view = Element("bufferViews", bufferView);
  // Only buffer 0 without a "uri" is the binary chunk of this file.
  if (view["buffer"].AsInt() != 0 || json_["buffers"][size_t(0)].Has("uri")) {
    throw BadModel("the model refers to other files");
  }
  size_t offset = Size(view["byteOffset"]), size = Size(view["byteLength"]);
  // offset is tested first, so the subtraction can't wrap around, and no sum of two large numbers
  // is needed.
  if (offset > binary_.size() || size > binary_.size() - offset) throw BadModel("data outside of the file");
  return binary_.subspan(offset, size);
}

GlbFile::Layout GlbFile::LayoutOf(const Json& accessor, int components) const {
  if (ComponentCount(accessor["type"].AsText()) != components) throw BadModel("a list of another type");
  return LayoutOf(accessor, accessor, Size(accessor["count"]), components);
}

// `place` says where in which buffer view the numbers are and of which type.
GlbFile::Layout GlbFile::LayoutOf(const Json& accessor, const Json& place, size_t count,
                                  int components) const {
  // The values of a sparse list name no type of their own and take that of the accessor; its
  // indices do name one.
  Layout layout{.count = count,
                .stride = 0,
                .componentType = place["componentType"].AsInt(accessor["componentType"].AsInt()),
                .isNormalized = accessor["normalized"].AsBool()};
  size_t elementSize = SizeOf(layout.componentType) * components;
  // Without a buffer view data stays null, which stands for a list of zeros.
  if (!place.Has("bufferView")) return layout;

  ByteView view = View(place["bufferView"]);
  // Without "byteStride" the elements lie close together.
  layout.stride = Size(Element("bufferViews", place["bufferView"])["byteStride"], elementSize);
  size_t offset = Size(place["byteOffset"]);
  if (layout.stride == 0 || offset > view.size()) throw BadModel("data outside of the file");
  size_t available = view.size() - offset;
  // The last element needs its own size but not a whole stride. With 100 bytes, elements of 12 and
  // a stride of 16 there is room for (100 - 12) / 16 + 1 = 6, the last one ending at 92.
  if (count > 0 && (available < elementSize || (available - elementSize) / layout.stride + 1 < count)) {
    throw BadModel("data outside of the file");
  }
  layout.data = view.data() + offset;
  return layout;
}

template <class T>
std::vector<T> GlbFile::Numbers(const Json& accessor, int components) {
  Layout layout = LayoutOf(accessor, components);
  // Taken before the vector is made, so a false count can't claim the memory. The limit on count
  // keeps the product from overflowing, and a count that reaches it is far beyond the budget
  // anyway.
  budget_.Take(std::min<uint64_t>(layout.count, UINT32_MAX) * components * sizeof(T));
  // Starts as zeros, which is already the result for an accessor without data.
  std::vector<T> numbers(layout.count * components);
  auto read = [&](const Layout& from, size_t index, size_t target) {
    const uint8_t* element = from.data + index * from.stride;
    for (int i = 0; i < components; ++i) {
      numbers[target * components + i] =
          Number<T>(element + i * SizeOf(from.componentType), from.componentType, from.isNormalized);
    }
  };
  if (layout.data) {
    for (size_t i = 0; i < layout.count; ++i) read(layout, i, i);
  }

  const Json& sparse = accessor["sparse"];
  if (sparse.IsNull()) return numbers;
  size_t changes = Size(sparse["count"]);
  // Indices say which elements the values replace: with indices 2 and 5, value 0 goes to element 2
  // and value 1 to element 5.
  Layout targets = LayoutOf(sparse["indices"], sparse["indices"], changes, 1);
  Layout values = LayoutOf(accessor, sparse["values"], changes, components);
  if (!targets.data || !values.data) throw BadModel("a sparse list without values");
  for (size_t i = 0; i < changes; ++i) {
    uint32_t target = Number<uint32_t>(targets.data + i * targets.stride, targets.componentType, false);
    // `read` doesn't check its target, so a wrong one must be stopped here before it writes
    // outside of the vector.
    if (target >= layout.count) throw BadModel("data outside of its list");
    read(values, i, target);
  }
  return numbers;
}

int GlbFile::ComponentsOf(const Json& accessor) const {
  return ComponentCount(Element("accessors", accessor)["type"].AsText());
}

std::vector<float> GlbFile::Floats(const Json& accessor, int components) {
  return Numbers<float>(Element("accessors", accessor), components);
}

std::vector<uint32_t> GlbFile::Integers(const Json& accessor, int components) {
  return Numbers<uint32_t>(Element("accessors", accessor), components);
}

}  // namespace Engine
