#pragma once
#include <memory>

#include "core/Engine.h"
#include "engine/scene/App.h"

namespace Mokura {

// Files that the user has chosen for the project and that other threads still read. The project names them
// only afterwards: saving waits for them a while. An app service.
class FilesBeingRead {
 public:
  explicit FilesBeingRead(App&) {}

  Subscription Add() {  // one more, until it ends
    ++*count_;
    return Subscription([count = count_] { --*count; });
  }
  bool AreThereAny() const { return *count_ > 0; }

 private:
  std::shared_ptr<int> count_ = std::make_shared<int>(0);
};

}  // namespace Mokura
