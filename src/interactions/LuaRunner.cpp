/*
 * Keeps what one program has made and found, so that it can be looked up again and cleared away
 * together. Lookups try an index first, then search the scene and enter what they find. EnterScene
 * ends host work that doesn't outlast the change of scene, and Stop ends everything, routines
 * before the interpreter they run in.
 */
#include "interactions/LuaRunner.h"

#include <algorithm>

#include "engine/physics/RigidBody.h"
#include "engine/scene/App.h"
#include "scene_objects/instances/SceneObjectCreationExtension.h"

namespace Mokura::Interactions {

namespace {

// A destroyed object lives to the end of the frame; scripts don't see it any more.
template <class T>
T* Living(const Ref<T>& object) {
  return object && !object->IsDestroyed() ? object.Get() : nullptr;
}

}  // namespace

auto LuaRunner::Find(Index<CreationInstance>& index, MetaText key, std::string_view value)
    -> CreationInstance* {
  auto known = index.find(value);
  if (known != index.end() && Living(known->second)) return known->second.Get();
  // An object entered under another name is passed over: a copy that AddObject listed as Box2
  // isn't found as Box, even if its metadata says so.
  auto isIndexed = [&](CreationInstance* instance) {
    return std::any_of(index.begin(), index.end(), [&](auto& entry) { return entry.second == instance; });
  };
  for (CreationInstance* instance : SceneObjectCreationExtension::GetCreationInstances()) {
    auto* data = instance->IsDestroyed() ? nullptr : instance->GetComponent<ComponentMetaData>();
    if (!data || (data->metaData.*key).Get() != value || instance->ProjectId != projectId_) continue;
    if (isIndexed(instance)) continue;
    index.insert_or_assign(std::string(value), Ref<CreationInstance>(instance));
    return instance;
  }
  return nullptr;
}

auto LuaRunner::FindObject(std::string_view aliasName) -> CreationInstance* {
  return Find(objectNames, &ComponentMetaData::MetaData::aliasName, aliasName);
}

auto LuaRunner::FindObjectUID(std::string_view uid) -> CreationInstance* {
  return Find(objectUIDs, &ComponentMetaData::MetaData::uid, uid);
}

SceneObject* LuaRunner::FindObjectRawName(std::string_view name) {
  auto known = rawObjectNames.find(name);
  if (known != rawObjectNames.end() && Living(known->second)) return known->second.Get();
  // Looks through the whole active scene, whatever the project. A miss isn't kept, so an object
  // that appears later is found by the next call.
  SceneObject* found = App::Current().ActiveScene().FindObject(name);
  if (found) rawObjectNames.insert_or_assign(std::string(name), Ref<SceneObject>(found));
  return found;
}

bool LuaRunner::IsNameTaken(std::string_view aliasName) const {
  auto known = objectNames.find(aliasName);
  return known != objectNames.end() && Living(known->second);
}

void LuaRunner::CheckRoomForObject(bool isBody) {
  constexpr size_t mostObjects = 1000;
  constexpr int mostBodies = 300;  // in one place, each touches all others
  auto& made = instantiatedObjects;
  // Objects that are gone are dropped before the count. With 999 left one more fits; at 1000, or
  // for a body at 300 bodies, it throws.
  std::erase_if(made, [](auto& object) { return !object; });
  auto hasBody = [](auto& object) { return object->template GetComponent<RigidBody>() != nullptr; };
  if (made.size() >= mostObjects ||
      (isBody && std::count_if(made.begin(), made.end(), hasBody) >= mostBodies))
    throw std::length_error("the program has made too many objects");
}

void LuaRunner::AddObject(const std::string& aliasName, CreationInstance& made) {
  instantiatedObjects.push_back(made);
  // A newer object takes over the name; the older one stays in instantiatedObjects, so Stop still
  // destroys it.
  objectNames.insert_or_assign(aliasName, Ref<CreationInstance>(made));
}

void LuaRunner::EnterScene(const CurrentSceneSetEvent& event, const Clock& time) {
  scenes.Enter(event.SceneInfoData, event.PreviousSceneInfoData, time.Now());
  // Host work counts as begun if it was due by the frame before: at 10 with a frame of 0.02, work
  // due at 9.5 has begun, work due at 9.99 has not.
  double frameBefore = time.Now() - time.Delta();
  auto isOver = [&](const HostWork& work) {
    bool hasBegun = !ProgramScenes::IsLater(work.beginsAt, frameBefore);
    return !work.outlastsScenes && (hasBegun || !scenes.IsAwaited(work.askedAt));
  };
  for (HostWork& work : engineRoutines.Take(isOver)) work.routine.Stop();
}

void LuaRunner::Stop() {
  // A start still under way goes first, or it could make a new interpreter after this. The
  // scriptMap stays, so the program can start again without being loaded.
  startRoutine.Stop();
  auto all = [](const auto&) { return true; };
  for (RoutineHandle& routine : routines.Take(all)) routine.Stop();
  for (HostWork& work : engineRoutines.Take(all)) work.routine.Stop();
  if (auto interpreter = std::exchange(scriptHolder, nullptr)) interpreter->Stop();
  for (auto& object : std::exchange(instantiatedObjects, {})) {
    if (object) Destroy(object->Owner());
  }
  objectNames.clear();
  hasBegun = false;
}

}  // namespace Mokura::Interactions
