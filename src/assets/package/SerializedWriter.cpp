/*
 * Writes a header and then the objects of a graph, one after another, from a queue of closures. An
 * object gets its id when something refers to it, while its body waits in the queue until the
 * object being written is complete. A list's element array goes to the front of the queue, so that
 * it directly follows its list. The steps share the stream, the queue and the id counter, so one
 * writer serves one call.
 */
#include <cstring>
#include <deque>
#include <functional>
#include <map>

#include "assets/package/SerializedFormat.h"
#include "assets/package/SerializedRecord.h"

namespace Mokura {

namespace {

constexpr int32_t LibraryId = 1 << 30;  // above the ids of all objects

// Types are told apart by the address of their ValueType, so a type must have a single such object
// in the whole program. A type outside the table makes at() throw std::out_of_range.
std::string ClassName(const ValueType& type) {
  static const std::map<const ValueType*, std::string> names{
      {&ValueTypeOf<FileInfo>::value, "FileInfo"},
      {&ValueTypeOf<FileCreator>::value, "FileCreator"},
      {&ValueTypeOf<MaterialListData>::value, "MaterialListData"},
      {&ValueTypeOf<ImageModel>::value, "ImageModel"},
      {&ValueTypeOf<MaterialModel>::value, "MaterialModel"},
      {&ValueTypeOf<MaterialData>::value, "MaterialData"},
      {&ValueTypeOf<MaterialTexProperty>::value, "MaterialTexProperty"},
      {&ValueTypeOf<MaterialColorProperty>::value, "MaterialColorProperty"},
      {&ValueTypeOf<std::string>::value, "String"},
      {&ValueTypeOf<float>::value, "Single"}};
  return names.at(&type);
}

// Objects refer to one another by id and follow each other in the stream.
class StreamWriter {
 public:
  Bytes Write(const ValueType& type, const void* value) {
    Put(RecordKind::Header);
    for (int32_t number : {1, -1, 1, 0}) Put(number);  // the root's id, no headers, the version
    if (type.kind == ValueKind::Record) {
      Put(RecordKind::Library);
      Put(LibraryId);
      PutText("FileAccessor");
    }
    Later(type, const_cast<void*>(value));
    while (!waiting_.empty()) {
      // Taken off before it runs, because running it can add to both ends of the queue.
      auto write = std::move(waiting_.front());
      waiting_.pop_front();
      write();
    }
    Put(RecordKind::End);
    return std::move(stream_);
  }

 private:
  template <class T>
  void Put(T value) {
    // Memory goes out as it lies, so the host must be little-endian and the enums must have the
    // width the format asks for.
    PutBytes(&value, sizeof value);
  }
  void PutBytes(const void* bytes, size_t size) {
    auto* first = static_cast<const uint8_t*>(bytes);
    stream_.insert(stream_.end(), first, first + size);
  }
  // The length goes first, in groups of seven bits from the lowest up, with the top bit set while
  // more follow: 300 becomes 0xAC 0x02.
  void PutText(std::string_view text) {
    size_t length = text.size();
    for (; length > 0x7f; length >>= 7) Put(uint8_t(length | 0x80));
    Put(uint8_t(length));
    PutBytes(text.data(), text.size());
  }

  // Returns the id at once and puts off the body. The closure keeps just the addresses of type and
  // value, so both must live until Write is done.
  int32_t Later(const ValueType& type, void* value) {
    int32_t id = nextId_++;
    waiting_.push_back([this, &type, value, id] {
      if (&type == &ValueTypeOf<Bytes>::value) {
        auto& bytes = *static_cast<const Bytes*>(value);
        PutArrayHead(RecordKind::PrimitiveArray, id, bytes.size());
        Put(Primitive::Byte);
        PutBytes(bytes.data(), bytes.size());
      } else if (type.kind == ValueKind::List) {
        WriteList(type, value, id);
      } else {
        WriteRecord(type, value, id);
      }
    });
    return id;
  }
  void PutReference(int32_t id) {
    Put(RecordKind::Reference);
    Put(id);
  }

  static MemberKind KindOf(const ValueType& type) {
    if (&type == &ValueTypeOf<Bytes>::value) return MemberKind::PrimitiveArray;
    switch (type.kind) {
      case ValueKind::Text:
        return MemberKind::Text;
      case ValueKind::List:
        return MemberKind::SystemClass;
      case ValueKind::Record:
        return MemberKind::Class;
      default:
        return MemberKind::Primitive;
    }
  }
  static std::string ListName(const ValueType& type) {
    return "System.Collections.Generic.List`1[[" + ClassName(*type.element) + "]]";
  }
  // Completes what KindOf began: it names the number type or the list class that the kind leaves
  // open. A text needs nothing more.
  void PutMoreOf(const ValueType& type) {
    if (&type == &ValueTypeOf<Bytes>::value) return Put(Primitive::Byte);
    switch (type.kind) {
      case ValueKind::Integer:
        return Put(Primitive::Int32);
      case ValueKind::Float:
        return Put(Primitive::Float);
      case ValueKind::List:
        return PutText(ListName(type));
      default:
        return;  // records occur only in lists
    }
  }

  // Names, kinds, type details and values are separate runs over the same fields and must keep the
  // same order. A FileInfo as root has id 1, one name "info", one kind, the byte type, the library
  // and a reference to id 2, whose bytes come next from the queue.
  void WriteRecord(const ValueType& type, void* value, int32_t id) {
    const std::vector<RecordType::Field>& fields = type.record().fields;
    Put(RecordKind::Class);
    Put(id);
    PutText(ClassName(type));
    Put(static_cast<int32_t>(fields.size()));
    for (auto& field : fields) PutText(field.name);
    for (auto& field : fields) Put(KindOf(*field.type));
    for (auto& field : fields) PutMoreOf(*field.type);
    Put(LibraryId);
    for (auto& field : fields) PutValue(*field.type, static_cast<char*>(value) + field.offset);
  }

  void PutValue(const ValueType& type, void* value) {
    switch (type.kind) {
      case ValueKind::Integer:
        return Put(*static_cast<int32_t*>(value));
      case ValueKind::Float:
        return Put(*static_cast<float*>(value));
      case ValueKind::Text:
        Put(RecordKind::Text);
        // A text stands in place and uses up an id, though nothing refers to it; an equal text
        // later is written out again.
        Put(nextId_++);
        return PutText(*static_cast<std::string*>(value));
      default:
        return PutReference(Later(type, value));
    }
  }

  // A list is an object with three members, whose elements follow as an array with an id of its
  // own. Both _size and _version get the number of elements.
  void WriteList(const ValueType& type, void* value, int32_t id) {
    std::vector<void*> elements;
    auto collect = [](void* list, std::string_view, void* element) {
      static_cast<std::vector<void*>*>(list)->push_back(element);
    };
    type.forEach(value, &elements, collect);

    const ValueType& element = *type.element;
    int32_t arrayId = nextId_++;
    Put(RecordKind::SystemClass);
    Put(id);
    PutText(ListName(type));
    Put(int32_t{3});
    for (const char* name : {"_items", "_size", "_version"}) PutText(name);
    MemberKind kind = KindOf(element);
    Put(kind == MemberKind::Text    ? MemberKind::TextArray
        : kind == MemberKind::Class ? MemberKind::Class
                                    : MemberKind::PrimitiveArray);
    Put(MemberKind::Primitive);
    Put(MemberKind::Primitive);
    if (kind == MemberKind::Class) {
      PutText(ClassName(element) + "[]");
      Put(LibraryId);
    } else {
      PutMoreOf(element);
    }
    Put(Primitive::Int32);
    Put(Primitive::Int32);
    PutReference(arrayId);
    Put(static_cast<int32_t>(elements.size()));
    Put(static_cast<int32_t>(elements.size()));
    // The closure holds its own copy of the pointers, as the local vector ends with this call.
    waiting_.push_front([this, &element, elements, arrayId] { WriteElements(element, elements, arrayId); });
  }

  // Records become references here and their bodies join the back of the queue. Numbers stand bare
  // one after another, and a text brings its own record.
  void WriteElements(const ValueType& type, const std::vector<void*>& elements, int32_t id) {
    if (type.kind == ValueKind::Record) {
      Put(RecordKind::Array);
      Put(id);
      Put(uint8_t{0});  // one row
      Put(int32_t{1});
      Put(static_cast<int32_t>(elements.size()));
      Put(MemberKind::Class);
      PutText(ClassName(type));
      Put(LibraryId);
    } else {
      bool isText = type.kind == ValueKind::Text;
      PutArrayHead(isText ? RecordKind::TextArray : RecordKind::PrimitiveArray, id, elements.size());
      if (!isText) PutMoreOf(type);
    }
    for (void* element : elements) PutValue(type, element);
  }
  void PutArrayHead(RecordKind kind, int32_t id, size_t length) {
    Put(kind);
    Put(id);
    Put(static_cast<int32_t>(length));
  }

  Bytes stream_;
  std::deque<std::function<void()>> waiting_;
  // Must start at the root's id in the header, since the root is the first to be given one.
  int32_t nextId_ = 1;
};

}  // namespace

Bytes WriteSerialized(const ValueType& type, const void* value) { return StreamWriter().Write(type, value); }

}  // namespace Mokura
