/*
 * Records which projects are published, each in a JSON file named by a public id; the id of the
 * project it was made from is kept beside it as the draft's id. Lookups accept either. Publish and
 * End hold the lock from the lookup to the writing, so that two calls at once can't both find
 * nothing and make two publications of one project.
 */
#include "site/Publications.h"

#include <algorithm>

#include "engine/data/Crypto.h"
#include "engine/storage/Files.h"

namespace Mokura::Site {

namespace {

// A match by public id wins over a match by draft id, wherever they are in the list.
std::optional<Publication> FindByAnyIdAmong(const std::vector<Publication>& all, const std::string& id) {
  auto found = std::ranges::find(all, id, &Publication::id);
  if (found == all.end()) found = std::ranges::find(all, id, &Publication::draftId);
  return found == all.end() ? std::nullopt : std::optional(*found);
}

}  // namespace

std::vector<Publication> Publications::All() const {
  std::vector<Publication> all;
  for (const std::string& file : Files::List(files_.Root() + "/published")) {
    auto publication = FromJson<Publication>(Files::ReadText(file).ValueOr(""));
    // Programs that synchronise folders leave copies under other names.
    if (publication && file.ends_with("/" + publication->id + ".json")) all.push_back(*publication);
  }
  return all;
}

std::optional<Publication> Publications::FindAmong(const std::vector<Publication>& all,
                                                   const std::string& id) const {
  auto publication = FindByAnyIdAmong(all, id);
  // The project was moved: what has its earlier id now is another one.
  if (publication && publication->id != id && isHere_(publication->id)) return std::nullopt;
  return publication;
}

std::optional<Publication> Publications::FindByAnyId(const std::string& id) const {
  // Without the check in FindAmong, so a draft's id leads to its publication even after the
  // project was moved.
  return FindByAnyIdAmong(All(), id);
}

Result<void> Publications::Save(const Publication& publication) {
  auto file = files_.Path({"published", publication.id + ".json"});
  return file ? Files::Write(*file, ToJson(publication)) : file.AsFailure();
}

Result<Publication> Publications::Publish(const std::string& id, bool isPrivate,
                                          const std::string& publisherId) {
  std::lock_guard guard(lock_);
  // Read only to learn whether it can be. All leaves out unreadable files silently, and the
  // project would then get a second publication. A missing folder just means that nothing was
  // published yet.
  auto files = Files::ReadFolder(files_.Root() + "/published");
  if (!files && !files.Is(Cause::Missing)) return files.AsFailure();  // the project's own may be among them
  auto known = Find(id);
  if (!known) {
    // Reached with a match only if the project was moved. The old link is cleared before the new
    // record is saved, so two never claim the same draft.
    for (Publication& other : All()) {
      if (other.draftId != id) continue;
      other.draftId.clear();  // the id leads to the new one from now on
      if (auto saved = Save(other); !saved) return saved.AsFailure();
    }
  }
  Publication publication = known.value_or(Publication{.id = NewGuid(), .draftId = id});
  publication.isPrivate = isPrivate;
  // The first publisher stays. If it was published with nobody signed in, whoever publishes it
  // again while signed in becomes the publisher.
  if (publication.publisherId.empty()) publication.publisherId = publisherId;
  auto saved = Save(publication);
  return saved ? Result<Publication>(publication) : saved.AsFailure();
}

Result<void> Publications::End(const std::string& id) {
  std::lock_guard guard(lock_);
  auto publication = Find(id);
  auto file = publication ? files_.Path({"published", publication->id + ".json"}) : Failure{"none"};
  // Nothing to end counts as success, so ending twice does no harm.
  return file ? Files::Delete(*file) : Result<void>();
}

}  // namespace Mokura::Site
