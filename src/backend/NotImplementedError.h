#pragma once
#include <stdexcept>
#include <string>

namespace Mokura {

// Thrown by operations that this app's implementation of an interface doesn't offer.
struct NotImplementedError : std::logic_error {
  explicit NotImplementedError(const std::string& operation)
      : std::logic_error("not implemented: " + operation) {}
};

}  // namespace Mokura
