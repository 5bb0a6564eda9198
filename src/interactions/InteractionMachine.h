#pragma once
#include <deque>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "core/events/PhysicsEvents.h"
#include "core/events/ProjectSceneEvents.h"
#include "core/project/EditorHub.h"
#include "core/project/SceneProjectDataManager.h"
#include "engine/ui/TextInput.h"
#include "interactions/LuaRunner.h"

namespace Mokura::Interactions {

// Runs the scripts that projects carry, a program for each project, and tells them what happens: taps,
// changes of the scene, collisions. Each app scene that shows projects has one. What goes wrong in a script
// ends up in the log and leaves the rest alone.
class InteractionMachine final : public Component {
 public:
  Ref<TextInput> logInputField;  // shows what programs print and their errors; may be absent
  Signal<> OnProgramLoaded;

  void Construct(SceneProjectDataManager& projectDataManager, Ref<IEditorHub> creationManager) {
    projectDataManager_ = projectDataManager;
    creationManager_ = creationManager;
  }

  // Takes the project's scripts as they are now, for its next start. An empty id means the first project.
  void LoadProgram(std::string projectID);
  // Runs a loaded program anew: "Main" at the end of this frame, its functions "Start" and "Loop" a frame
  // later. Then it hears of the scene that was entered meanwhile or before.
  void StartProgram(const std::string& projectId);
  // Ends all that the program does and all objects that it has made. To be started again after a removal, it
  // has to be loaded.
  void StopProgram(const std::string& projectId, bool removeRunner);
  bool IsMachineRunning() const { return !luaRunners->empty(); }
  LuaRunner* FindRunner(std::string_view projectId);

  // Run a function of a program, which may pause; the first steps are done when the call returns. A global
  // function that the program lacks is passed over.
  void RunRoutine(const std::string& projectId, const std::string& functionName,
                  const LuaArguments& parameter);
  void RunRoutine(const std::string& projectId, const LuaValue& function, const LuaArguments& parameter);
  // Something that the host does for the program, when the delays are over, one after the other. It ends with
  // the program and, unless "Start" has begun it, with the scene.
  void RunEngineRoutine(const std::string& projectId, std::vector<double> delays, Routine targetRoutine);

  // For whom a script works. Whatever it begins is begun for the same.
  struct Task {
    std::string projectId;
    bool outlastsScenes = false;  // "Start" has begun it, or what that has begun
  };
  const Task& CurrentTask() const { return task_; }  // empty while no script runs
  // The script's function, to be called later for whom it was made. Its errors are shown.
  std::function<void(const LuaArguments&)> Later(LuaCallback callback);
  void ShowError(const std::string& message);  // of a script

  // What scripts ask of the world outside. Throws when they have asked too often within these seconds.
  void CountRequest(const std::string& what, size_t most, double seconds);
  PerLife<int> openWebRequests;

  // What happens to a project.
  void OnTap(SceneObject* targetObject);
  void OnSceneEnter(const std::string& projectId, const std::string& sceneName);
  void OnSceneExit(const std::string& projectId, const std::string& sceneName);
  void OnWebViewMessage(const std::string& projectId, const std::map<std::string, std::string>& messages);

  void OnComponentCreated() override;
  void OnUpdate() override;

 private:
  Routine IEStartProgram(std::string projectId);
  void Begin(const std::string& projectId);
  Routine IERunByName(Task task, std::string functionName, LuaValue function, LuaArguments parameter);
  Routine IERunFunction(Task task, LuaValue function, LuaArguments parameter);
  static Routine IERunAfter(std::vector<double> delays, Routine targetRoutine);
  Task TaskFor(const std::string& projectId) const { return {projectId, task_.outlastsScenes}; }
  Result<bool> Resume(const Task& task, LuaCoroutine& coroutine, const LuaArguments& parameter);
  Result<void> RunMain(const std::string& projectId, LuaInterpreter& interpreter);
  void TellOfScenes(const std::string& projectId);
  void Keep(const std::string& projectId, RoutineHandle routine);
  std::shared_ptr<LuaInterpreter> MakeInterpreter(const std::string& projectId, const LuaRunner& runner);
  void WriteToField(const std::string& text);

  void OnCurrentSceneSet(const CurrentSceneSetEvent& event);
  void OnObjectOnCollisionEnter(const PhysicsEvents::ObjectOnCollisionEnter& event);

  PerLife<std::map<std::string, LuaRunner, std::less<>>> luaRunners;  // by project id
  PerLife<std::map<std::string, std::deque<double>>> requestTimes_;
  Ref<SceneProjectDataManager> projectDataManager_;
  Ref<IEditorHub> creationManager_;
  Task task_;
};

}  // namespace Mokura::Interactions
