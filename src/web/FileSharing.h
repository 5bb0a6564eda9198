#pragma once
#include "backend/IFileSharing.h"

namespace Mokura::Web {

// A desktop has no apps to hand a file on to: the user chooses where to keep a copy.
class FileSharing final : public IFileSharing {
 public:
  void Share(const std::string& path, const std::string& name) override;
};

}  // namespace Mokura::Web
