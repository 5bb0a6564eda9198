#pragma once
#include <string_view>

#include "core/Engine.h"
#include "core/project/ItemData.h"
#include "engine/base/Result.h"

namespace Mokura {

struct ItemDataParser {
  // Reads {"<item key>": {"DisplayName": ..., "Coin": ...}, ...}. An item that can't be read is logged and
  // left out.
  static Result<ItemData> ParseJSON(std::string_view json);
};

}  // namespace Mokura
