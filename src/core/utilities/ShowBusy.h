#pragma once
#include <functional>
#include <string>

#include "core/Engine.h"
#include "engine/events/Subscription.h"

namespace Mokura {

// The spinner in the middle, with nothing behind it to be touched, until the subscription ends: also when the
// app scene is left meanwhile.
[[nodiscard]] Subscription ShowBusy(const std::string& text);
// The ring that has a button for `cancel`, if there is one; over the home page, too.
[[nodiscard]] Subscription ShowWaiting(const std::string& text, std::function<void()> cancel);

}  // namespace Mokura
