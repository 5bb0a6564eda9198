/*
 * Keeps a directory from uid to the components that bear it. Each component subscribes to its own
 * uid and moves its entry when that changes; its destructor takes the entry out.
 */
#include "core/project/ComponentMetaData.h"

#include <unordered_map>

#include "engine/data/Crypto.h"

namespace Mokura {

namespace {

using Directory = std::unordered_map<std::string, std::vector<ComponentMetaData*>>;

Directory& ByUID() {
  static Directory& directory = *new Directory;  // components may go after it otherwise
  return directory;
}

}  // namespace

ComponentMetaData::ComponentMetaData() { FollowUID(); }
ComponentMetaData::ComponentMetaData(const ComponentMetaData& other)
    : Component(other), metaData(other.metaData) {
  // The copy needs a subscription of its own, because the handler captures `this`.
  FollowUID();
}
ComponentMetaData::~ComponentMetaData() { Leave(); }

void ComponentMetaData::SetMetaData(const MetaData& source) {
  // Only these two values are taken over; originalName and isDefaultData stay as they are.
  metaData.uid = source.uid.Get();
  metaData.aliasName = source.aliasName.Get();
}

void ComponentMetaData::GenerateNewUID() { metaData.uid = NewGuid(); }

std::vector<ComponentMetaData*> ComponentMetaData::WithUID(const std::string& uid) {
  auto found = ByUID().find(uid);
  if (found == ByUID().end()) return {};
  // A copy, so the caller may change uids or destroy components while walking it. Destroyed
  // components stay in the directory until their destructor runs, hence the filter.
  auto living = found->second;
  std::erase_if(living, [](ComponentMetaData* data) { return data->IsDestroyed(); });
  return living;
}

void ComponentMetaData::FollowUID() {
  following_ = metaData.uid.Subscribe([this](const std::string& uid) {
    Leave();
    enteredUID_ = uid;
    ByUID()[uid].push_back(this);
  });
}

void ComponentMetaData::Leave() {
  // Looks under the uid it was entered with, not the current one: on a change from "a" to "b" the
  // entry is still under "a".
  auto found = ByUID().find(enteredUID_);
  if (found == ByUID().end()) return;
  std::erase(found->second, this);
  if (found->second.empty()) ByUID().erase(found);
}

}  // namespace Mokura
