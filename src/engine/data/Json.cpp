/*
 * Stores, looks up and writes JSON trees, while ReadJson does the parsing. Reading methods leave
 * the tree alone and answer a wrong kind or a missing key with a fallback, an empty list or one
 * shared null. Changing methods convert the value first where needed and hand out references into
 * the tree's own vectors. Writing walks the tree recursively through Append, where a level of -1
 * is handed down unchanged as the sign for compact text.
 */
#include "engine/data/Json.h"

#include <algorithm>
#include <cmath>

#include "engine/data/FieldTypes.h"
#include "engine/data/JsonFormat.h"

namespace Engine {
namespace {

// One static null serves the failed lookups, so the reference stays valid and a chain such as
// json["a"]["b"] can go on from it.
const Json& NullValue() {
  static const Json null;
  return null;
}

// `level` < 0: compact.
void Append(std::string& out, const Json& value, int level);

void StartLine(std::string& out, int level) {
  if (level >= 0) out.append("\n").append(2 * level, ' ');
}

template <class Elements, class AppendElement>
void AppendList(std::string& out, const char* brackets, const Elements& elements, int level,
                AppendElement append) {
  out += brackets[0];
  // A negative level is not raised: -1 + 1 would be 0 and switch to indented text one level down.
  int inner = level < 0 ? level : level + 1;
  for (size_t i = 0; i < elements.size(); ++i) {
    if (i > 0) out += ',';
    StartLine(out, inner);
    append(elements[i], inner);
  }
  if (!elements.empty()) StartLine(out, level);
  out += brackets[1];
}

void Append(std::string& out, const Json& value, int level) {
  if (value.IsObject()) {
    AppendList(out, "{}", value.Members(), level, [&](const Json::Member& member, int inner) {
      AppendJsonText(out, member.first);
      out += inner < 0 ? ":" : ": ";
      Append(out, member.second, inner);
    });
  } else if (value.IsArray()) {
    AppendList(out, "[]", value.Elements(), level,
               [&](const Json& element, int inner) { Append(out, element, inner); });
  } else if (value.IsText()) {
    AppendJsonText(out, value.AsText());
  } else if (value.IsInteger()) {
    AppendJsonNumber(out, value.AsInt64());
  } else if (value.IsFraction()) {
    AppendJsonNumber(out, value.AsDouble());
  } else {
    out += value.IsNull() ? "null" : value.AsBool() ? "true" : "false";
  }
}

}  // namespace

void AppendJson(std::string& out, const Json& value) { Append(out, value, -1); }

Json Json::Array(std::vector<Json> elements) {
  Json array;
  array.value_ = std::move(elements);
  return array;
}

Json Json::Object(std::vector<Member> members) {
  Json object;
  object.value_ = std::move(members);
  return object;
}

Result<Json> Json::Parse(std::string_view text) {
  Json tree;
  // A tree takes any kind of value, so this fails on faulty syntax, too deep nesting or lack of
  // memory, not on the outermost kind.
  if (Result<void> read = ReadJson(ValueTypeOf<Json>::value, &tree, text); !read) return read.AsFailure();
  return tree;
}

std::string Json::Write() const {
  std::string out;
  Append(out, *this, -1);
  return out;
}

std::string Json::WriteIndented() const {
  std::string out;
  Append(out, *this, 0);
  return out;
}

bool Json::AsBool(bool fallback) const {
  const bool* value = std::get_if<bool>(&value_);
  return value ? *value : fallback;
}

int Json::AsInt(int fallback) const {
  int64_t value = AsInt64(fallback);
  // 3000000000 does not survive the cast to int and gives the fallback, while 3.0 has already
  // become 3 in AsInt64.
  return value == static_cast<int>(value) ? static_cast<int>(value) : fallback;
}

int64_t Json::AsInt64(int64_t fallback) const {
  if (const int64_t* value = std::get_if<int64_t>(&value_)) return *value;
  const double* value = std::get_if<double>(&value_);
  // Below 9e15, just under 2^53, a double holds whole numbers exactly, so the cast loses nothing.
  // 3.5 differs from its floor and gives the fallback, as does NaN, which fails the comparisons.
  return value && std::abs(*value) < 9e15 && *value == std::floor(*value) ? static_cast<int64_t>(*value)
                                                                          : fallback;
}

double Json::AsDouble(double fallback) const {
  if (const double* value = std::get_if<double>(&value_)) return *value;
  const int64_t* value = std::get_if<int64_t>(&value_);
  return value ? static_cast<double>(*value) : fallback;
}

std::string Json::AsText(std::string_view fallback) const {
  const std::string* value = std::get_if<std::string>(&value_);
  return value ? *value : std::string(fallback);
}

std::string Json::ToText() const { return IsText() ? AsText() : IsNull() ? "" : Write(); }

size_t Json::Count() const { return IsArray() ? Elements().size() : Members().size(); }

const std::vector<Json>& Json::Elements() const {
  static const std::vector<Json> none;
  const auto* elements = std::get_if<std::vector<Json>>(&value_);
  return elements ? *elements : none;
}

const std::vector<Json::Member>& Json::Members() const {
  static const std::vector<Member> none;
  const auto* members = std::get_if<std::vector<Member>>(&value_);
  return members ? *members : none;
}

std::vector<Json>& Json::MakeArray() {
  if (!IsArray()) value_ = std::vector<Json>();
  return std::get<std::vector<Json>>(value_);
}

std::vector<Json::Member>& Json::MakeObject() {
  if (!IsObject()) value_ = std::vector<Member>();
  return std::get<std::vector<Member>>(value_);
}

const Json* Json::Find(std::string_view key) const {
  for (const auto& [name, value] : Members()) {
    if (name == key) return &value;
  }
  return nullptr;
}

const Json& Json::operator[](std::string_view key) const {
  const Json* value = Find(key);
  return value ? *value : NullValue();
}

const Json& Json::operator[](size_t index) const {
  return index < Elements().size() ? Elements()[index] : NullValue();
}

// The returned reference points into the member vector, so adding another member later can
// invalidate it.
Json& Json::Set(std::string_view key, Json value) {
  // The const comes from Find alone; this object may be changed here.
  if (const Json* known = Find(key)) return const_cast<Json&>(*known) = std::move(value);
  return MakeObject().emplace_back(key, std::move(value)).second;
}

Json& Json::Add(Json element) { return MakeArray().emplace_back(std::move(element)); }

bool Json::Remove(std::string_view key) {
  // The kind is checked first, since MakeObject would replace an array or a text with an empty
  // object.
  return IsObject() &&
         std::erase_if(MakeObject(), [&](const Member& member) { return member.first == key; }) > 0;
}

}  // namespace Engine
