/*
 * Wraps a list in a record for writing and unwraps it after reading, since the record functions
 * work on named fields.
 */
#pragma once
#include <string_view>
#include <vector>

#include "core/Engine.h"
#include "engine/data/Record.h"

namespace Mokura {

// Lists as JSON objects with the single key "Items".
struct JsonHelper {
  template <class T>
  struct Wrapper {
    std::vector<T> Items;
    RECORD_FIELDS(Items)
  };

  template <class T>
  static std::string ToJson(const std::vector<T>& items) {
    return Engine::ToJson(Wrapper<T>{items});
  }
  template <class T>
  static Result<std::vector<T>> FromJson(std::string_view text) {
    auto read = Engine::FromJson<Wrapper<T>>(text);
    // A failed read is passed on with its error, so callers can tell it from an empty list.
    if (!read) return read.AsFailure();
    return std::move(read->Items);
  }
};

}  // namespace Mokura
