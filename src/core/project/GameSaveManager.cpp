#include "core/project/GameSaveManager.h"

#include <algorithm>

namespace {

// Calls `visit(number, list)` for the list of each kind, in the order in which objects are searched.
template <class Scene, class Visit>
void ForEachList(Scene& scene, Visit visit) {
  visit(0, scene.annotationData);
  visit(1, scene.worldTextData);
  visit(2, scene.imageData);
  visit(3, scene.videoData);
  visit(4, scene.object3DData);
  visit(5, scene.audioData);
}

}  // namespace

void GameSaveManager::CopyFrom(const GameSaveManager& data) {
  auto version = FileVersion;
  auto mode = BuildMode;
  *this = DeepCopy(data);
  FileVersion = version;
  BuildMode = mode;
}

InstantiablePtr GameSaveManager::GetObjectWithUID(const std::string& wanted) const {
  std::array<size_t, 6> counts;
  ForEachList(*this, [&](int kind, auto& list) { counts[kind] = list.size(); });
  if (counts == index_.counts) {
    if (auto place = index_.places.find(wanted); place != index_.places.end()) {
      InstantiablePtr found;
      ForEachList(*this, [&](int kind, auto& list) {
        if (kind == place->second.first) found = list[place->second.second];
      });
      if (found->uid == wanted) return found;
    }
  }

  index_.counts = counts;
  index_.places.clear();
  InstantiablePtr found;
  ForEachList(*this, [&](int kind, auto& list) {
    for (size_t i = 0; i < list.size(); ++i) {
      index_.places.try_emplace(list[i]->uid, kind, i);
      if (!found && list[i]->uid == wanted) found = list[i];
    }
  });
  return found;
}

void GameSaveManager::RemoveObjectWithUID(const std::string& unwanted) {
  bool isDone = false;
  ForEachList(*this, [&](int, auto& list) {
    if (!isDone) isDone = std::erase_if(list, [&](auto& record) { return record->uid == unwanted; }) > 0;
  });
}

std::vector<InstantiablePtr> GameSaveManager::GetAllInstantiables() const {
  std::vector<InstantiablePtr> all;
  ForEachList(*this, [&](int, auto& list) { all.insert(all.end(), list.begin(), list.end()); });
  return all;
}

template <class T>
void GameSaveManager::Set(List<T>& list, std::shared_ptr<T> record) {
  auto found = std::find_if(list.begin(), list.end(), [&](auto& other) { return other->uid == record->uid; });
  if (found != list.end()) {
    *found = std::move(record);
  } else {
    list.push_back(std::move(record));
  }
}

template void GameSaveManager::Set(List<AnnotationData>&, std::shared_ptr<AnnotationData>);
template void GameSaveManager::Set(List<WorldTextData>&, std::shared_ptr<WorldTextData>);
template void GameSaveManager::Set(List<ImageObjectData>&, std::shared_ptr<ImageObjectData>);
template void GameSaveManager::Set(List<VideoObjectData>&, std::shared_ptr<VideoObjectData>);
template void GameSaveManager::Set(List<Object3DData>&, std::shared_ptr<Object3DData>);
template void GameSaveManager::Set(List<AudioObjectData>&, std::shared_ptr<AudioObjectData>);

void GameSaveManager::SetRecord(const InstantiablePtr& record) {
  ForEachList(*this, [&](int, auto& list) {
    using Record = typename std::remove_reference_t<decltype(list)>::value_type::element_type;
    if (auto own = std::dynamic_pointer_cast<Record>(record)) Set(list, std::move(own));
  });
}
