#pragma once
#include <optional>
#include <string>

#include "backend/projects/StoredProject.h"
#include "engine/storage/FolderLock.h"

namespace Mokura {

// A project file that is only looked at, whatever id it bears. What it brings and fetches lies under an id of
// its own, and goes with this object; when the app crashes, at the next start.
class GuestProject {
 public:
  GuestProject();
  ~GuestProject();
  GuestProject(const GuestProject&) = delete;

  const std::string& Id() const { return place_.Id(); }

  // What crashed apps have left. Any thread; it takes its time.
  static void DeleteAbandoned(const Locations& where);

 private:
  StoredProject place_;
  std::optional<FolderLock> lock_;  // tells the other windows that it is in use
};

}  // namespace Mokura
