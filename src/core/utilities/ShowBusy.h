#pragma once
#include <functional>
#include <string>

#include "core/Engine.h"
#include "engine/events/Subscription.h"

namespace Mokura {

// The spinner in the middle, with nothing behind it to be touched, until the subscription ends: also when the
// app scene is left meanwhile. With `cancel` it has a button for that.
[[nodiscard]] Subscription ShowBusy(const std::string& text, std::function<void()> cancel = {});

}  // namespace Mokura
