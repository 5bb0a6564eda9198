/*
 * Writes a value as compact JSON by walking its ValueType alongside its memory: Write picks the
 * form by kind, and records, lists and maps come back to it for their contents. All output is
 * appended to one string. Each item adds a comma behind itself, and Close turns the last one into
 * the bracket. An empty shared pointer is written from the defaults of its record type, unless
 * null is asked for or the same type is already being written that way.
 */
#include <cstring>

#include "engine/data/FieldTypes.h"
#include "engine/data/Json.h"
#include "engine/data/JsonFormat.h"

namespace Engine {
namespace {

int64_t LoadInteger(const ValueType& type, const void* value) {
  uint64_t bits = 0;
  std::memcpy(&bits, value, type.size);
  // An int8_t of -2 loads as 0xFE; shifting it left by 56 and back again fills the upper bits with
  // its sign and gives -2.
  int unused = 64 - 8 * type.size;
  return type.isUnsigned ? static_cast<int64_t>(bits) : static_cast<int64_t>(bits << unused) >> unused;
}

constexpr size_t maxKeptBytes = 32 << 20;

class RecordWriter {
 public:
  explicit RecordWriter(std::string& out) : out_(out) {}

  void Write(const ValueType& type, const void* value) {
    switch (type.kind) {
      case ValueKind::Bool:
        return Write(*static_cast<const bool*>(value));
      case ValueKind::Integer:
        return AppendJsonNumber(out_, LoadInteger(type, value));
      case ValueKind::Float:
        return AppendJsonNumber(out_, *static_cast<const float*>(value));
      case ValueKind::Double:
        return AppendJsonNumber(out_, *static_cast<const double*>(value));
      case ValueKind::Text:
        return AppendJsonText(out_, *static_cast<const std::string*>(value));
      case ValueKind::Tree:
        return AppendJson(out_, *static_cast<const Json*>(value));
      case ValueKind::Record:
        return WriteRecord(type.record(), value);
      case ValueKind::BoolList:
        return WriteBools(*static_cast<const std::vector<bool>*>(value));
      case ValueKind::List:
        return WriteElements('[', type, value, ']');
      case ValueKind::Map:
        return WriteElements('{', type, value, '}');
      case ValueKind::Shared:
        // Pointers that are elements of lists or maps carry no emptyIsNull, so an empty one is
        // written with defaults.
        return WriteShared(type, value, false);
    }
  }

 private:
  // A record with defaults that is being written for an empty pointer.
  struct StandIn {
    const RecordType* type;
    const StandIn* outer;
  };
  struct ElementContext {
    RecordWriter& writer;
    const ValueType& container;
  };

  void Write(bool value) { out_ += value ? "true" : "false"; }

  void WriteRecord(const RecordType& type, const void* record) {
    out_ += '{';
    for (const RecordType::Field& field : type.fields) {
      out_ += '"';
      // Written without escaping, so a field's name must hold no quote, backslash or control
      // character.
      out_ += field.name;
      out_ += "\":";
      const void* value = static_cast<const char*>(record) + field.offset;
      if (field.type->kind == ValueKind::Shared)
        WriteShared(*field.type, value, field.emptyIsNull);
      else
        Write(*field.type, value);
      out_ += ',';
    }
    Close('}');
  }

  void WriteBools(const std::vector<bool>& values) {
    out_ += '[';
    for (bool value : values) {
      Write(value);
      out_ += ',';
    }
    Close(']');
  }

  void WriteElements(char open, const ValueType& type, const void* container, char close) {
    out_ += open;
    ElementContext context{*this, type};
    ForEach(type, container, &context, [](void* opaque, std::string_view key, void* element) {
      auto& [writer, container] = *static_cast<ElementContext*>(opaque);
      if (container.kind == ValueKind::Map) {
        AppendJsonText(writer.out_, key);
        writer.out_ += ':';
      }
      writer.Write(*container.element, element);
      writer.out_ += ',';
    });
    Close(close);
  }

  void WriteShared(const ValueType& type, const void* pointer, bool emptyIsNull) {
    const void* target = nullptr;
    ForEach(type, pointer, &target,
            [](void* found, std::string_view, void* record) { *static_cast<const void**>(found) = record; });
    if (target) return Write(*type.element, target);
    const RecordType& record = type.element->record();
    if (emptyIsNull || IsStandIn(record)) {  // a record that points to its own kind would never end
      out_ += "null";
      return;
    }
    // For a record Node whose only field is a shared_ptr<Node> next, an empty next is written as
    // {"next":null}: the inner pointer finds Node in the chain. The links live on the call stack,
    // so standIns_ must be set back before this returns.
    StandIn standIn{&record, standIns_};
    standIns_ = &standIn;
    WriteRecord(record, record.defaults);
    standIns_ = standIn.outer;
  }

  bool IsStandIn(const RecordType& type) const {
    for (const StandIn* standIn = standIns_; standIn; standIn = standIn->outer) {
      if (standIn->type == &type) return true;
    }
    return false;
  }

  // The visitors here only read.
  static void ForEach(const ValueType& type, const void* container, void* context, ValueType::Visitor visit) {
    type.forEach(const_cast<void*>(container), context, visit);
  }

  void Close(char bracket) {
    // With no items the last character is the opening bracket, and a text that ends in a comma
    // still ends in a quote, so a comma found here is a separator.
    if (out_.back() == ',')
      out_.back() = bracket;
    else
      out_ += bracket;
  }

  std::string& out_;
  const StandIn* standIns_ = nullptr;
};

}  // namespace

std::string WriteJson(const ValueType& type, const void* value) {
  // Kept between calls: growing a large text anew takes longer than writing it.
  static thread_local std::string buffer;
  buffer.clear();
  RecordWriter(buffer).Write(type, value);
  // A copy rather than a move, so that the buffer keeps its memory for the next call on this
  // thread.
  std::string text = buffer;
  // Clearing keeps the capacity, so a buffer that has grown past 32 MiB is replaced to give its
  // memory back.
  if (buffer.capacity() > maxKeptBytes) buffer = std::string();
  return text;
}

}  // namespace Engine
