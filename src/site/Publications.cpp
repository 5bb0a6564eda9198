#include "site/Publications.h"

#include "engine/data/Crypto.h"
#include "engine/storage/Files.h"

namespace Mokura::Site {

std::optional<Publication> Publications::Find(const std::string& id) const {
  for (const std::string& file : Files::List(files_.Root() + "/published")) {
    auto publication = FromJson<Publication>(Files::ReadText(file).ValueOr(""));
    if (publication && (publication->id == id || publication->draftId == id)) return *publication;
  }
  return std::nullopt;
}

Result<Publication> Publications::Publish(const std::string& id, bool isPrivate,
                                          const std::string& publisherId) {
  std::lock_guard guard(lock_);
  Publication publication = Find(id).value_or(Publication{.id = NewGuid(), .draftId = id});
  publication.isPrivate = isPrivate;
  if (publication.publisherId.empty()) publication.publisherId = publisherId;
  auto file = files_.Path({"published", publication.id + ".json"});
  auto written = file ? Files::Write(*file, ToJson(publication)) : file.AsFailure();
  return written ? Result<Publication>(publication) : written.AsFailure();
}

}  // namespace Mokura::Site
