/*
 * Finds, removes, gathers and stores the records of a project across its six typed lists. All of
 * these go through VisitLists, so they share one search order and one way to stop early.
 */
#include "core/project/GameSaveManager.h"

namespace Mokura {

namespace {

// Calls `visit(list)` for each kind, in the order in which objects are searched, until it returns true.
template <class Scene, class Visit>
void VisitLists(Scene& scene, Visit visit) {
  // The || chain stops at the first list for which `visit` returns true.
  visit(scene.annotationData) || visit(scene.worldTextData) || visit(scene.imageData) ||
      visit(scene.videoData) || visit(scene.object3DData) || visit(scene.audioData);
}

}  // namespace

void GameSaveManager::CopyFrom(const GameSaveManager& data) {
  int version = FileVersion;
  // Moved out first, because the assignment below overwrites every field; version and mode remain
  // this object's own.
  std::string mode = std::move(BuildMode);
  *this = DeepCopy(data);
  FileVersion = version;
  BuildMode = std::move(mode);
}

InstantiablePtr GameSaveManager::GetObjectWithUID(const std::string& wanted) const {
  InstantiablePtr found;
  VisitLists(*this, [&](auto& list) { return (found = list.Find(wanted)) != nullptr; });
  return found;
}

void GameSaveManager::RemoveObjectWithUID(const std::string& unwanted) {
  VisitLists(*this, [&](auto& list) { return list.Remove(unwanted); });
}

std::vector<InstantiablePtr> GameSaveManager::GetAllInstantiables() const {
  std::vector<InstantiablePtr> all;
  VisitLists(*this, [&](auto& list) {
    all.insert(all.end(), list.begin(), list.end());
    // Never stops early, so all six lists are gathered.
    return false;
  });
  return all;
}

void GameSaveManager::SetRecord(const InstantiablePtr& record) {
  VisitLists(*this, [&](auto& list) {
    using Record = typename std::remove_reference_t<decltype(list)>::value_type::element_type;
    // The cast picks the list: the first whose record type fits takes the record. A null record,
    // or one that fits none, is stored nowhere.
    auto own = std::dynamic_pointer_cast<Record>(record);
    if (own) list.Set(own);
    return own != nullptr;
  });
}

}  // namespace Mokura
