#pragma once
#include <functional>

#include "core/Engine.h"
#include "engine/base/Result.h"

namespace Mokura {

// The way to change stored projects from the main thread: at once or, while another window is writing, in the
// background, so that this one doesn't stand still; always in the order of the calls. `done` follows on the
// main thread; a failure is for it to tell. Routines that wait in any case have InBackground.
void ChangeStored(std::function<Result<void>()> change, std::function<void(const Result<void>&)> done);

}  // namespace Mokura
