#pragma once
#include <mutex>
#include <optional>
#include <string>

#include "core/Engine.h"
#include "engine/data/Record.h"
#include "engine/storage/Storage.h"

namespace Mokura::Site {

struct Publication {
  std::string id;       // the final one
  std::string draftId;  // the project's before
  bool isPrivate = true;
  std::string publisherId;  // whose it is, if it was nobody's
  RECORD_FIELDS(id, draftId, isPrivate, publisherId)
};

// Which projects were published, and for whom. The projects themselves stay where they are.
class Publications {
 public:
  explicit Publications(const std::string& folder) : files_(folder) {}

  // Of a project's final id or of the one that it had before.
  std::optional<Publication> Find(const std::string& id) const;
  // The first time gives the project its final id. Any thread.
  Result<Publication> Publish(const std::string& id, bool isPrivate, const std::string& publisherId);

 private:
  Storage files_;
  std::mutex lock_;
};

}  // namespace Mokura::Site
