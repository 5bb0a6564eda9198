#pragma once
#include <functional>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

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
  using IsHere = std::function<bool(const std::string& id)>;

  // `isHere`: whether a project with this id is on the device.
  Publications(const std::string& folder, IsHere isHere) : files_(folder), isHere_(std::move(isHere)) {}

  std::vector<Publication> All() const;
  // Of the project that has this id now. The one from before counts until the app has moved the project.
  std::optional<Publication> Find(const std::string& id) const { return FindAmong(All(), id); }
  // For questions about many projects: all files are read once only.
  std::optional<Publication> FindAmong(const std::vector<Publication>& all, const std::string& id) const;
  // Also of the project that had the id before: pages may still ask for it.
  std::optional<Publication> FindByAnyId(const std::string& id) const;
  // The first time gives the project its final id. Any thread.
  Result<Publication> Publish(const std::string& id, bool isPrivate, const std::string& publisherId);
  Result<void> End(const std::string& id);  // fine when there is none

 private:
  Result<void> Save(const Publication& publication);

  Storage files_;
  IsHere isHere_;
  std::mutex lock_;
};

}  // namespace Mokura::Site
