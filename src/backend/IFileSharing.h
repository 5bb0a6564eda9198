#pragma once
#include <string>

namespace Mokura {

// Lets the user hand a file on to another app. Bound in the app's container by whoever can.
class IFileSharing {
 public:
  virtual ~IFileSharing() = default;
  // `name`: of the copy; empty: that of the file.
  virtual void Share(const std::string& path, const std::string& name = "") = 0;
};

}  // namespace Mokura
