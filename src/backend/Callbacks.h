#pragma once
#include <utility>

namespace Mokura {

// Calls a callback that may be absent.
template <class Callback, class... Arguments>
void Call(const Callback& callback, Arguments&&... arguments) {
  if (callback) callback(std::forward<Arguments>(arguments)...);
}

}  // namespace Mokura
