#pragma once
#include <stdexcept>
#include <string>

namespace Mokura {

// A service of the desktop studio was asked for, which the app on phones doesn't have.
struct NotImplementedError : std::logic_error {
  explicit NotImplementedError(const std::string& operation)
      : std::logic_error("not implemented: " + operation) {}
};

}  // namespace Mokura
