/*
 * Fills typed memory or a Json tree straight from the events of nlohmann's SAX parser. The
 * destination of the next value is a Place: key() sets it for members of objects, and TakePlace
 * makes a new element for arrays. Opening an object or array pushes a container and closing it
 * pops it, while one without a destination is only counted in skipped_, so that its contents are
 * passed over. Values that do not fit are dropped, which counts as a failure only for the
 * outermost one. Faulty syntax, too deep nesting or too much memory ends the reading at once.
 */
#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstring>
#include <limits>
#include <nlohmann/json.hpp>
#include <unordered_map>

#include "engine/data/FieldTypes.h"
#include "engine/data/Json.h"

namespace Engine {
namespace {

constexpr size_t maxDepth = 512;
// What the records of a text may take in memory: "{}," can be one of a kilobyte, but no program writes it so
// short.
constexpr size_t freeBytes = 256 << 10, bytesPerLetter = 8;

bool HasRepeatedKeys(const std::vector<Json::Member>& members) {
  std::vector<std::string_view> keys(members.size());
  std::transform(members.begin(), members.end(), keys.begin(),
                 [](const Json::Member& member) { return std::string_view(member.first); });
  // Sorting the views puts equal keys side by side without copying them, so objects with distinct
  // keys avoid the map in MergeRepeatedKeys.
  std::sort(keys.begin(), keys.end());
  return std::adjacent_find(keys.begin(), keys.end()) != keys.end();
}

// A key that stands twice in one object: its last value, in the place of the first.
void MergeRepeatedKeys(std::vector<Json::Member>& members) {
  if (!HasRepeatedKeys(members)) return;
  std::unordered_map<std::string, size_t> places;
  std::vector<Json::Member> merged;
  for (auto& [key, value] : members) {
    // {"a":1,"b":2,"a":3} becomes {"a":3,"b":2}: the second "a" is found at place 0, and its 3
    // overwrites the 1 there.
    auto [place, isNew] = places.try_emplace(key, merged.size());
    if (isNew)
      merged.emplace_back(std::move(key), std::move(value));
    else
      merged[place->second].second = std::move(value);
  }
  members = std::move(merged);
}

// Takes the parser's events and puts each value where it belongs: into a record's field, a container or a
// tree. Nothing is built in between, and no call nests however deep the text does.
class JsonReader final : public nlohmann::json_sax<nlohmann::json> {
 public:
  JsonReader(const ValueType& type, void* value) : next_{&type, value} {}

  Result<void> Read(std::string_view text) {
    bytesLeft_ = freeBytes + text.size() * bytesPerLetter;
    bool read = nlohmann::json::sax_parse(text.begin(), text.end(), this);
    // By now parse_error or Enter has filled error_.
    if (!read) return Failure{error_};
    if (misfit_) return Failure{"the JSON text holds another kind of value than expected"};
    return {};
  }

  bool null() override {
    Place place = TakePlace();
    // Null empties only a field marked emptyIsNull, matching how its empty pointer is written;
    // other typed fields keep their value.
    if (place.type && place.emptyIsNull)
      place.type->clear(place.address);
    else if (Json* tree = place.As<Json>(ValueKind::Tree))
      *tree = Json();
    else
      Skip();
    return true;
  }

  bool boolean(bool value) override {
    // The elements of a vector<bool> are packed bits without an address, so no Place can point to
    // one and the value is appended here.
    if (std::vector<bool>* list = EnclosingBoolList()) {
      list->push_back(value);
      return true;
    }
    Place place = TakePlace();
    if (bool* field = place.As<bool>(ValueKind::Bool))
      *field = value;
    else if (Json* tree = place.As<Json>(ValueKind::Tree))
      *tree = value;
    else
      Skip();
    return true;
  }

  bool number_integer(number_integer_t value) override {
    Place place = TakePlace();
    if (Json* tree = place.As<Json>(ValueKind::Tree))
      *tree = value;
    else if (float* narrow = place.As<float>(ValueKind::Float))
      *narrow = static_cast<float>(value);
    else if (double* wide = place.As<double>(ValueKind::Double))
      *wide = static_cast<double>(value);
    else if (!place.StoreInteger(value))
      Skip();
    return true;
  }

  bool number_unsigned(number_unsigned_t value) override {
    if (value <= number_unsigned_t(std::numeric_limits<int64_t>::max())) return number_integer(value);
    // Integers above the int64_t range go on as fractions, along with their digits, so that a
    // float field is still rounded only once.
    return number_float(static_cast<double>(value), std::to_string(value));
  }

  bool number_float(number_float_t value, const std::string& digits) override {
    Place place = TakePlace();
    if (float* field =
            place.As<float>(ValueKind::Float)) {  // from the digits: rounding twice can miss the float
      std::from_chars(digits.data(), digits.data() + digits.size(), *field);  // out of range: stays as it is
    } else if (double* wide = place.As<double>(ValueKind::Double)) {
      *wide = value;
    } else if (Json* tree = place.As<Json>(ValueKind::Tree)) {
      *tree = value;
    } else if (std::abs(value) > 9e15 || value != std::floor(value) || !place.StoreInteger(int64_t(value))) {
      Skip();
    }
    return true;
  }

  bool string(string_t& value) override {
    Place place = TakePlace();
    if (std::string* field = place.As<std::string>(ValueKind::Text))
      *field = value;
    else if (Json* tree = place.As<Json>(ValueKind::Tree))
      *tree = Json(value);
    else
      Skip();
    return true;
  }

  bool binary(binary_t&) override { return false; }  // no part of JSON texts

  bool start_object(size_t) override {
    Place place = TakePlace();
    // A field's shared pointer gets its record only once an object starts, so a text or number in
    // its place leaves the pointer as it was.
    if (place.type && place.type->kind == ValueKind::Shared) place = Counted(place.Target());
    // A map is emptied first and then holds just what the text names, while a record keeps the
    // fields that the text leaves out.
    if (Json* tree = place.As<Json>(ValueKind::Tree))
      *tree = Json::Object();
    else if (place.As<void>(ValueKind::Map))
      place.type->clear(place.address);
    else if (!place.As<void>(ValueKind::Record))
      return SkipContainer();
    return Enter({place, place.type->record ? &place.type->record() : nullptr});
  }

  bool key(string_t& name) override {
    if (skipped_ > 0) return true;
    Container& object = containers_.back();
    if (object.record)
      next_ = FieldOf(object, name);
    else
      next_ = Counted(NewElement(object.place, name));
    return true;
  }

  bool end_object() override {
    if (skipped_ == 0) {
      // Merging waits for the end because it moves the members: done earlier, it would leave the
      // place of a value still being read pointing to old storage.
      if (Json* tree = containers_.back().place.As<Json>(ValueKind::Tree))
        MergeRepeatedKeys(tree->MakeObject());
    }
    return Leave();
  }

  bool start_array(size_t) override {
    Place place = TakePlace();
    if (Json* tree = place.As<Json>(ValueKind::Tree))
      *tree = Json::Array();
    else if (auto* bools = place.As<std::vector<bool>>(ValueKind::BoolList))
      bools->clear();
    else if (place.As<void>(ValueKind::List))
      place.type->clear(place.address);
    else
      return SkipContainer();
    return Enter({place, nullptr, true});
  }

  bool end_array() override { return Leave(); }

  bool parse_error(size_t, const std::string&, const nlohmann::detail::exception& error) override {
    std::string_view message = error.what();  // "[json.exception.parse_error.101] parse error at line 1…"
    error_ = message.substr(message.find(']') + 2);
    return false;
  }

 private:
  // Where a value goes; nowhere when `type` is null.
  struct Place {
    const ValueType* type = nullptr;
    void* address = nullptr;
    bool emptyIsNull = false;

    template <class T>
    T* As(ValueKind kind) const {
      return type && type->kind == kind ? static_cast<T*>(address) : nullptr;
    }

    Place Target() const { return {type->element, type->add(address, {})}; }

    bool StoreInteger(int64_t value) const {
      if (!type || type->kind != ValueKind::Integer) return false;
      // The bits left for the magnitude, 7 for an int8_t: 200 >> 7 is 1 and fails, while -128 >> 7
      // is -1 and fits. Fields of 64 bits skip the shift, which would be undefined by 64.
      int bits = 8 * type->size - (type->isUnsigned ? 0 : 1);
      if (bits < 63 && (value >> bits) != 0 && (type->isUnsigned || (value >> bits) != -1)) return false;
      if (type->isUnsigned && value < 0) return false;
      // Copies the lowest bytes of the value, which come first on little-endian machines.
      std::memcpy(address, &value, type->size);
      return true;
    }
  };

  // An object or array that is being read.
  struct Container {
    Place place;
    const RecordType* record = nullptr;
    bool isArray = false;
    size_t expectedField = 0;  // keys mostly come in the fields' order
  };

  static Place FieldOf(Container& object, std::string_view name) {
    const std::vector<RecordType::Field>& fields = object.record->fields;
    // The search starts after the last match, so keys in the fields' order need one comparison
    // each. With fields a, b, c and keys a, c, the search for c tries b, then c. After a full
    // round without a match, expectedField is back where it began.
    for (size_t tried = 0; tried < fields.size(); ++tried) {
      const RecordType::Field& field = fields[object.expectedField];
      object.expectedField = object.expectedField + 1 == fields.size() ? 0 : object.expectedField + 1;
      if (field.name == name) {
        return {field.type, static_cast<char*>(object.place.address) + field.offset, field.emptyIsNull};
      }
    }
    return {};
  }

  // Pointers in containers are never empty: whoever reads such a list need not check.
  static Place NewElement(const Place& container, std::string_view key) {
    if (Json* tree = container.As<Json>(ValueKind::Tree)) {
      if (tree->IsArray()) return {container.type, &tree->MakeArray().emplace_back()};
      return {container.type, &tree->MakeObject().emplace_back(key, Json()).second};
    }
    if (auto* bools = container.As<std::vector<bool>>(ValueKind::BoolList)) {
      // Reached for an element that is not a bool: false holds its position, and the empty place
      // lets its value be dropped.
      bools->push_back(false);
      return {};
    }
    Place element{container.type->element, container.type->add(container.address, key)};
    return element.type->kind == ValueKind::Shared ? element.Target() : element;
  }

  // Reading ends as if memory had run out when there is too much.
  Place Counted(Place made) {
    // Only records are charged for, each when its place is made. ReadJson turns the exception into
    // a Failure.
    size_t size = made.type && made.type->record ? made.type->record().size : 0;
    if (size > bytesLeft_) throw std::bad_alloc();
    bytesLeft_ -= size;
    return made;
  }

  std::vector<bool>* EnclosingBoolList() const {
    if (skipped_ > 0 || containers_.empty()) return nullptr;
    return containers_.back().place.As<std::vector<bool>>(ValueKind::BoolList);
  }

  Place TakePlace() {
    if (skipped_ > 0) return {};
    if (!containers_.empty() && containers_.back().isArray) {
      return Counted(NewElement(containers_.back().place, {}));
    }
    return std::exchange(next_, {});
  }

  void Skip() { misfit_ = misfit_ || (containers_.empty() && skipped_ == 0); }

  bool SkipContainer() {
    // This has to come before the count goes up, since Skip notes a misfit only while skipped_ is
    // 0.
    Skip();
    ++skipped_;
    return true;
  }

  bool Enter(Container container) {
    // Containers without a place are not in containers_ and do not count towards the depth.
    if (containers_.size() == maxDepth) {
      error_ = "the JSON text is nested too deeply";
      return false;
    }
    containers_.push_back(container);
    return true;
  }

  bool Leave() {
    if (skipped_ > 0)
      --skipped_;
    else
      containers_.pop_back();
    return true;
  }

  Place next_;
  std::vector<Container> containers_;
  size_t bytesLeft_ = 0;
  size_t skipped_ = 0;  // open objects and arrays that have no place
  bool misfit_ = false;
  std::string error_;
};

}  // namespace

Result<void> ReadJson(const ValueType& type, void* value, std::string_view text) try {
  return JsonReader(type, value).Read(text);
} catch (const std::bad_alloc&) {
  return Failure{"the JSON text needs too much memory"};
}

}  // namespace Engine
