/*
 * Reads streams of the .NET binary format into the records of packages, in two passes.
 * StreamReader first turns the whole stream into plain values, kept by their ids; Filler then
 * walks the description of the wanted type and copies what fits, matching members by name. The
 * passes are separate because a reference may come before the object it names, so references are
 * followed only while filling. Whatever is wrong with the stream throws BadStream, which
 * ReadSerialized turns into false.
 */
#include <cstring>
#include <map>
#include <stdexcept>
#include <variant>

#include "assets/package/SerializedFormat.h"
#include "assets/package/SerializedRecord.h"

namespace Mokura {

namespace {

struct BadStream : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// Stands for an object kept under this id; StreamReader::Resolve leads to the object itself.
struct Reference {
  int32_t id;
};
struct Value;
using List = std::vector<Value>;
using Members = std::vector<std::pair<std::string, Value>>;
// The first alternative, monostate, is a null. Bools and single bytes are held as int32_t, and
// only arrays of bytes become Bytes.
struct Value : std::variant<std::monostate, int32_t, float, std::string, Bytes, List, Members, Reference> {
  using variant::variant;
};

// Turns the stream into values. It makes no objects of any class; whatever the format allows beyond the
// records of packages is refused.
class StreamReader {
 public:
  explicit StreamReader(ByteView stream) : rest_(stream) {}

  // The header only names the id of the root, which is looked up once all records are read. The
  // values returned by ReadRecord can be dropped here because objects stay in objects_. The stream
  // may end with or without an end record.
  const Value& ReadRoot() {
    if (Take<RecordKind>() != RecordKind::Header) throw BadStream("no header");
    int32_t root = Take<int32_t>();
    Skip(12);  // the id of headers, which nobody writes, and the version
    while (!rest_.empty() && rest_[0] != uint8_t(RecordKind::End)) ReadRecord(0);
    return Find(root);
  }

  // One step is enough: what Keep stores is an object, a text or a list, and not itself a
  // reference.
  const Value& Resolve(const Value& value) const {
    auto* reference = std::get_if<Reference>(&value);
    return reference ? Find(reference->id) : value;
  }

 private:
  struct Member {
    std::string name;
    MemberKind kind;
    Primitive primitive;
  };
  using MemberList = std::shared_ptr<const std::vector<Member>>;
  // ReadRecord calls itself for nested objects, so this limits how much stack a stream can use.
  static constexpr int MaxDepth = 32;
  static constexpr size_t MaxElements = 1 << 20;  // of all lists together: nulls take no room in the stream

  template <class T>
  T Take() {
    T value;
    // Copies byte by byte because the position may not be aligned. The stream is little-endian,
    // and the bytes are taken as they are.
    std::memcpy(&value, TakeBytes(sizeof value).data(), sizeof value);
    return value;
  }
  // All reading ends up here, so this one test keeps it inside the stream.
  ByteView TakeBytes(size_t count) {
    if (count > rest_.size()) throw BadStream("too short");
    ByteView taken = rest_.first(count);
    rest_ = rest_.subspan(count);
    return taken;
  }
  void Skip(size_t count) { TakeBytes(count); }

  // The length comes in groups of seven bits, lowest first, and a set high bit says that another
  // follows. The bytes 0xAC 0x02 give 44 + 2 * 128 = 300. The fifth group, at shift 28, must be
  // the last.
  std::string TakeText() {
    size_t length = 0;
    for (int shift = 0;; shift += 7) {
      uint8_t part = Take<uint8_t>();
      length |= size_t(part & 0x7f) << shift;
      if (part < 0x80) break;
      if (shift == 28) throw BadStream("a text is too long");
    }
    return std::string(AsText(TakeBytes(length)));
  }
  size_t TakeLength() {
    int32_t length = Take<int32_t>();
    if (length < 0) throw BadStream("a negative length");
    return static_cast<size_t>(length);
  }

  const Value& Find(int32_t id) const {
    auto found = objects_.find(id);
    if (found == objects_.end()) throw BadStream("a reference to nothing");
    return found->second;
  }
  // Stores an object and gives back a reference to it, so that nested values stay small and shared
  // objects are held once.
  Value Keep(int32_t id, Value value) {
    if (!objects_.emplace(id, std::move(value)).second) throw BadStream("an id for two things");
    return Reference{id};
  }

  // One value. Objects are kept by their id, and the value refers to them.
  Value ReadRecord(int depth) {
    if (depth > MaxDepth) throw BadStream("too deep");
    switch (Take<RecordKind>()) {
      case RecordKind::Library:
        Skip(4);
        TakeText();
        // A library record is no value; it stands before the record that needs it, so that one is
        // read in its place. The greater depth also limits a long row of libraries.
        return ReadRecord(depth + 1);
      case RecordKind::SystemClass:
        return ReadClass(depth, false);
      case RecordKind::Class:
        return ReadClass(depth, true);
      case RecordKind::ClassWithId: {
        // The first number is the id of the new object, the second that of an earlier object with
        // the same members. Only the values follow.
        int32_t id = Take<int32_t>();
        auto known = members_.find(Take<int32_t>());
        if (known == members_.end()) throw BadStream("an unknown class");
        return ReadMembers(id, known->second, depth);
      }
      case RecordKind::Text: {
        int32_t id = Take<int32_t>();
        return Keep(id, TakeText());
      }
      case RecordKind::Reference:
        return Reference{Take<int32_t>()};
      case RecordKind::Null:
        return {};
      case RecordKind::Array:
        return ReadArray(depth);
      case RecordKind::PrimitiveArray: {
        int32_t id = Take<int32_t>();
        size_t length = TakeLength();
        return Keep(id, TakePrimitives(Take<Primitive>(), length));
      }
      case RecordKind::ObjectArray:
      case RecordKind::TextArray: {
        int32_t id = Take<int32_t>();
        return Keep(id, ReadElements(TakeLength(), depth));
      }
      default:
        throw BadStream("an unknown kind of record");
    }
  }

  Value ReadClass(int depth, bool hasLibrary) {
    int32_t id = Take<int32_t>();
    TakeText();  // the name of the class: the members say enough
    // Each member takes at least one byte for its name, so a count above the bytes left is cut
    // before room is made for it.
    std::vector<Member> members(std::min(TakeLength(), rest_.size()));
    // The stream holds all names first, then all kinds, then the additions to the kinds, so the
    // three loops can't be joined.
    for (Member& member : members) member.name = TakeText();
    for (Member& member : members) member.kind = Take<MemberKind>();
    for (Member& member : members) member.primitive = TakeMoreOf(member.kind);
    if (hasLibrary) Skip(4);
    auto list = std::make_shared<const std::vector<Member>>(std::move(members));
    // Known before the values are read, because an object nested in them may already be of the
    // same class and refer to this id.
    members_[id] = list;
    return ReadMembers(id, list, depth);
  }
  // Takes what follows a kind: one byte for primitives, a class name for system classes, a class
  // name and a library id for other classes. It must be read even where it isn't used, or the next
  // read starts in the wrong place.
  Primitive TakeMoreOf(MemberKind kind) {
    if (kind == MemberKind::Primitive || kind == MemberKind::PrimitiveArray) return Take<Primitive>();
    if (kind == MemberKind::SystemClass || kind == MemberKind::Class) TakeText();
    if (kind == MemberKind::Class) Skip(4);
    return {};
  }

  Value ReadMembers(int32_t id, const MemberList& members, int depth) {
    Members values;
    for (const Member& member : *members) {
      bool isPrimitive = member.kind == MemberKind::Primitive;
      // Primitive members stand in the stream as bare values, while the others are records with a
      // kind of their own.
      values.emplace_back(member.name, isPrimitive ? TakePrimitive(member.primitive) : ReadRecord(depth + 1));
    }
    return Keep(id, std::move(values));
  }

  Value ReadArray(int depth) {
    int32_t id = Take<int32_t>();
    bool isPlain = Take<uint8_t>() == 0 && Take<int32_t>() == 1;  // one row, counted from 0
    if (!isPlain) throw BadStream("an array of an unknown kind");
    size_t length = TakeLength();
    MemberKind kind = Take<MemberKind>();
    Primitive primitive = TakeMoreOf(kind);
    if (kind == MemberKind::Primitive) return Keep(id, TakePrimitives(primitive, length));
    return Keep(id, ReadElements(length, depth));
  }

  // A run of nulls is one short record for many elements: an array of 4 may be one text followed
  // by a run of 3. A run must not be empty or go past the array's length.
  Value ReadElements(size_t length, int depth) {
    // Counted before the list grows, so a huge length is refused before it takes memory.
    CountElements(length);
    List list;
    while (list.size() < length) {
      size_t nulls = 0;
      if (!rest_.empty() && rest_[0] == uint8_t(RecordKind::NullsByte)) {
        Skip(1);
        nulls = Take<uint8_t>();
      } else if (!rest_.empty() && rest_[0] == uint8_t(RecordKind::Nulls)) {
        Skip(1);
        nulls = TakeLength();
      } else {
        list.push_back(ReadRecord(depth + 1));
        continue;
      }
      if (nulls == 0 || nulls > length - list.size()) throw BadStream("a wrong number of nulls");
      list.resize(list.size() + nulls);
    }
    return list;
  }

  Value TakePrimitive(Primitive kind) {
    switch (kind) {
      case Primitive::Bool:
      case Primitive::Byte:
        return int32_t(Take<uint8_t>());
      case Primitive::Int32:
        return Take<int32_t>();
      case Primitive::Float:
        return Take<float>();
    }
    throw BadStream("a number of an unknown kind");
  }
  Value TakePrimitives(Primitive kind, size_t length) {
    // Bytes are not counted as elements, since TakeBytes already holds their length against what
    // is left of the stream.
    if (kind == Primitive::Byte) {
      ByteView bytes = TakeBytes(length);
      return Bytes(bytes.begin(), bytes.end());
    }
    CountElements(length);
    List list;
    while (list.size() < length) list.push_back(TakePrimitive(kind));
    return list;
  }
  void CountElements(size_t count) {
    elementCount_ += count;
    if (elementCount_ > MaxElements) throw BadStream("too many elements");
  }

  ByteView rest_;
  std::map<int32_t, Value> objects_;
  std::map<int32_t, MemberList> members_;
  size_t elementCount_ = 0;
};

// Puts what was read into the fields of a record. Whatever doesn't fit leaves its field as it is.
class Filler {
 public:
  // A stream of 1000 bytes gets room for 2 * 1000 + 4096 = 6096.
  Filler(const StreamReader& reader, size_t streamSize) : reader_(reader), room_(streamSize * 2 + 4096) {}

  bool Fill(const ValueType& type, void* target, const Value& source) {
    const Value& value = reader_.Resolve(source);
    // Bytes are recognised by the address of their type description, ahead of the kinds, because
    // they are copied as one block.
    if (&type == &ValueTypeOf<Bytes>::value) return FillWith<Bytes>(target, value);
    switch (type.kind) {
      case ValueKind::Integer:
        return FillWith<int32_t>(target, value);
      case ValueKind::Float:
        return FillWith<float>(target, value);
      case ValueKind::Text:
        return FillWith<std::string>(target, value);
      case ValueKind::List:
        return FillList(type, target, value);
      case ValueKind::Record:
        return FillRecord(type.record(), target, value);
      default:
        return false;
    }
  }

 private:
  template <class T>
  bool FillWith(void* target, const Value& value) {
    const T* fitting = std::get_if<T>(&value);
    if (!fitting) return false;
    // Only texts and bytes have a size to charge, and they are charged before the copy is made.
    if constexpr (requires { fitting->size(); }) Take(fitting->size());
    *static_cast<T*>(target) = *fitting;
    return true;
  }

  // A list is an array with room for more behind its elements.
  bool FillList(const ValueType& type, void* target, const Value& value) {
    const Value* elements = &value;
    // Stays at the maximum for a plain array, so that its own length decides. A list object with 4
    // places in "_items" and a "_size" of 3 gives 3 elements.
    size_t size = SIZE_MAX;
    if (auto* members = std::get_if<Members>(&value)) {
      for (auto& [name, member] : *members) {
        if (name == "_items") elements = &reader_.Resolve(member);
        if (name == "_size" && std::holds_alternative<int32_t>(member)) {
          size = static_cast<size_t>(std::max(0, std::get<int32_t>(member)));
        }
      }
    }
    auto* list = std::get_if<List>(elements);
    if (!list) return false;
    // Cleared only now that a list has been found, so a value that doesn't fit leaves the old
    // elements.
    type.clear(target);
    for (size_t i = 0; i < std::min(size, list->size()); ++i) {
      // Each element is charged, even a null one, because adding it takes memory in the target.
      Take(type.element->kind == ValueKind::Record ? 64 : 4);
      // The element is added even when its value doesn't fit, so those after it keep their
      // positions. The parallel lists of a material rely on that.
      Fill(*type.element, type.add(target, {}), (*list)[i]);
    }
    return true;
  }

  // Members are matched by name, so their order doesn't matter and unknown ones are passed over.
  // The result is true once one name matches, even if that member's value didn't fit.
  bool FillRecord(const RecordType& record, void* target, const Value& value) {
    auto* members = std::get_if<Members>(&value);
    if (!members) return false;
    bool isFilled = false;
    for (const RecordType::Field& field : record.fields) {
      for (auto& [name, member] : *members) {
        if (name != field.name) continue;
        Fill(*field.type, static_cast<char*>(target) + field.offset, member);
        isFilled = true;
      }
    }
    return isFilled;
  }

  // Many references to one large thing would make a small stream large.
  void Take(size_t size) {
    // Each copy of a shared object is charged again. With a stream of 2000 bytes there is room for
    // 8096, so a text of 1000 bytes can be copied into eight fields, and the ninth is refused.
    if (size > room_) throw BadStream("more content than the stream has room for");
    room_ -= size;
  }

  const StreamReader& reader_;
  size_t room_;
};

}  // namespace

// The whole stream is read before the first field is filled, so a malformed stream leaves the
// value untouched. Running out of room happens while filling, so the value may then be partly
// filled although the result is false.
bool ReadSerialized(const ValueType& type, void* value, ByteView stream) {
  try {
    StreamReader reader(stream);
    return Filler(reader, stream.size()).Fill(type, value, reader.ReadRoot());
  } catch (const BadStream&) {
    return false;
  }
}

}  // namespace Mokura
