#pragma once
#include <algorithm>
#include <functional>
#include <map>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "core/Engine.h"
#include "core/events/ProjectSceneEvents.h"
#include "engine/scene/Clock.h"
#include "engine/scripting/LuaInterpreter.h"
#include "interactions/ProgramScenes.h"
#include "scene_objects/instances/CreationInstance.h"

namespace Mokura::Interactions {

// What a program has started. Forgets by itself what has ended.
template <class T>
class RunningList {
 public:
  static constexpr size_t most = 10000;

  // For what a script wants to start: throws when too much runs already.
  void CheckRoom() {
    if (items_.size() >= most) Tidy();
    if (items_.size() >= most) throw std::length_error("the program does too many things at once");
  }
  void Add(T started) {
    if (items_.size() >= 2 * runningCount_ + 16) Tidy();
    items_.push_back(std::move(started));
  }
  template <class Predicate>
  std::vector<T> Take(Predicate isMeant) {
    auto rest = std::stable_partition(items_.begin(), items_.end(), isMeant);
    std::vector<T> taken(std::make_move_iterator(items_.begin()), std::make_move_iterator(rest));
    items_.erase(items_.begin(), rest);
    runningCount_ = std::min(runningCount_, items_.size());
    return taken;
  }

 private:
  void Tidy() {
    std::erase_if(items_, [](const T& item) { return !item.IsRunning(); });
    runningCount_ = items_.size();
  }

  std::vector<T> items_;
  size_t runningCount_ = 0;
};

// Something that the host does for a program, such as a motion, from its delay to its end.
struct HostWork {
  RoutineHandle routine;
  bool outlastsScenes;
  double askedAt, beginsAt;  // by the app's clock

  bool IsRunning() const { return routine.IsRunning(); }
};

// The program of one project: its scripts, what it has started and made, and the objects that it has named.
class LuaRunner {
 public:
  explicit LuaRunner(std::string projectId) : projectId_(std::move(projectId)) {}

  LuaInterpreter::Scripts scriptMap;
  std::shared_ptr<LuaInterpreter> scriptHolder;  // from the program's start to its stop
  RoutineHandle startRoutine;
  RunningList<RoutineHandle> routines;
  RunningList<HostWork> engineRoutines;
  bool hasBegun = false;  // its function "Start" was called
  ProgramScenes scenes;   // of which it hears when it has begun

  // The project's objects, by the names that users give or by uid; null for an unknown one. A name stays with
  // the object that was found first, until that has gone.
  CreationInstance* FindObject(std::string_view aliasName);
  CreationInstance* FindObjectUID(std::string_view uid);
  // Any active object of the app scene, by its name or by names from a root on, joined by "/".
  SceneObject* FindObjectRawName(std::string_view name);

  bool IsNameTaken(std::string_view aliasName) const;  // by an object that the program has found or made
  void CheckRoomForObject(bool isBody);                // throws when the program has made too many
  // An object that the program has made; it ends with the program.
  void AddObject(const std::string& aliasName, CreationInstance& made);

  // Ends what was begun in the scene before. A tap may change the scene and begin something, both at once or
  // later: what begins with the change or after it belongs to the new one.
  void EnterScene(const CurrentSceneSetEvent& event, const Clock& time);
  void Stop();

 private:
  template <class T>
  using Index = std::map<std::string, Ref<T>, std::less<>>;
  using MetaText = Reactive<std::string> ComponentMetaData::MetaData::*;
  CreationInstance* Find(Index<CreationInstance>& index, MetaText key, std::string_view value);

  std::string projectId_;
  Index<CreationInstance> objectNames, objectUIDs;
  Index<SceneObject> rawObjectNames;
  std::vector<Ref<CreationInstance>> instantiatedObjects;
};

}  // namespace Mokura::Interactions
