/*
 * Keeps a LuaRunner for each project and drives its scripts as coroutines. LoadProgram gathers the
 * scripts, StartProgram has an interpreter built at the end of the frame and Main run in it, and
 * Begin then starts the functions Start and Loop. Events such as taps go through RunRoutine by
 * function name and need an interpreter to arrive. While script code runs, task_ says for which
 * project it works. Scripts may stop or remove their own program, so a runner is looked up again
 * after steps that can run one.
 */
#include "interactions/InteractionMachine.h"

#include <algorithm>
#include <array>
#include <filesystem>
#include <stdexcept>

#include "core/events/EventManager.h"
#include "core/events/InteractionEvents.h"
#include "core/state/Resources.h"
#include "core/state/Settings.h"
#include "engine/base/Logger.h"
#include "engine/base/Meanwhile.h"
#include "engine/device/Screen.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "interactions/host_functions/InteractionConfig.h"

namespace Mokura::Interactions {

namespace {

constexpr std::array libraryScripts = {"Update",    "Wait",     "Tween",  "Variable", "Scene",
                                       "Coroutine", "Stitcher", "Audio",  "Web",      "SceneRaw",
                                       "Physics",   "App",      "Mokura", "Video"};

}  // namespace

void InteractionMachine::OnComponentCreated() {
  InteractionConfig::Clear();
  InteractionConfig::RegisterAllMachine(*this);
  InteractionConfig::RegisterAllDataManager(projectDataManager_);
  Listen(*this, &InteractionMachine::OnCurrentSceneSet);  // before the objects, which come later
  Listen(*this, &InteractionMachine::OnObjectOnCollisionEnter);
}

void InteractionMachine::OnUpdate() {
  // The ids are gathered first because TellOfScenes runs scripts, which may add or remove programs
  // and so change luaRunners under the loop. Changes for a program that hasn't begun wait in its
  // runner until Begin takes them.
  std::vector<std::string> running;
  for (auto& [projectId, runner] : *luaRunners) {
    // A program that has used up its time leaves nothing behind that could go on.
    if (runner.scriptHolder && runner.scriptHolder->IsStopped()) runner.Stop();
    if (runner.hasBegun) running.push_back(projectId);
  }
  for (const std::string& projectId : running) TellOfScenes(projectId);
}

// --- Programs

LuaRunner* InteractionMachine::FindRunner(std::string_view projectId) {
  auto found = luaRunners->find(projectId);
  return found == luaRunners->end() ? nullptr : &found->second;
}

void InteractionMachine::LoadProgram(std::string projectID) {
  if (projectID.empty()) {
    auto project = projectDataManager_->GetProjectScene();
    if (!project) return;
    projectID = project->ProjectId;
  }
  // A runner that exists is kept, with all it is doing; only its scripts are replaced.
  auto& scripts = luaRunners->try_emplace(projectID, projectID).first->second.scriptMap;
  scripts.clear();
  for (auto& project : projectDataManager_->ProjectSceneList) {
    if (project->ProjectId != projectID) continue;
    for (auto& file : project->Scripts) {
      // The key is the bare file name: "scripts/Main.lua" becomes "Main". Of two files with the
      // same stem, the later one counts.
      scripts[std::filesystem::path(file->fileId).stem().string()] = file->script;
    }
  }
  for (std::string name : libraryScripts) {
    if (scripts.contains(name)) Logger::Warning("the app's own script stands in for " + name);
    Result<std::string> text = Files::ReadText(Resources::Path("lua/" + name + ".lua"));
    if (!text) Logger::Error(text.Error());
    scripts[name] = text.ValueOr("");
  }
  OnProgramLoaded.Raise();
}

void InteractionMachine::StartProgram(const std::string& projectId) {
  if (logInputField) logInputField->SetText("");
  if (creationManager_) creationManager_->DeselectAllObject();
  StopProgram(projectId, false);
  // The old run has to end first, as Stop would also end a new start routine. This one gets no
  // further than its first wait before its handle is stored, so a StopProgram later in the frame
  // can still end it.
  RoutineHandle start = StartRoutine(IEStartProgram(projectId));
  if (LuaRunner* runner = FindRunner(projectId)) runner->startRoutine = std::move(start);
}

Routine InteractionMachine::IEStartProgram(std::string projectId) {
  co_await EndOfFrame();
  LuaRunner* runner = FindRunner(projectId);
  if (!runner) co_return;
  runner->scriptHolder = MakeInterpreter(projectId, *runner);
  if (runner->scriptMap.contains("Main")) {
    // Main may stop its own program, which empties scriptHolder; this copy keeps the interpreter
    // alive until IsStopped has been asked, and the exchange lets go of it before the wait. An
    // error in Main is shown but doesn't by itself keep Start and Loop from running.
    auto interpreter = runner->scriptHolder;
    if (Result<void> done = RunMain(projectId, *interpreter); !done) ShowError(done.Error());
    if (!std::exchange(interpreter, nullptr)->IsStopped()) {
      co_await EndOfFrame();
      Begin(projectId);
    }
  }
  // Raised also when Main is absent or has failed. Without Main, hasBegun stays false and neither
  // Start nor Loop runs.
  Raise(IMEvents::MachineStartEvent(projectId));
}

Result<void> InteractionMachine::RunMain(const std::string& projectId, LuaInterpreter& interpreter) {
  Meanwhile working(task_, Task{projectId, true});
  return interpreter.Run("Main");
}

void InteractionMachine::Begin(const std::string& projectId) {
  if (LuaRunner* runner = FindRunner(projectId)) runner->hasBegun = true;
  {
    // The true marks what Start and Loop begin as outlasting scenes, since TaskFor hands the flag
    // on. The block ends before OnSceneEnter, whose work isn't marked so.
    Meanwhile working(task_, Task{projectId, true});
    RunRoutine(projectId, "Start", {});
    RunRoutine(projectId, "Loop", {});
  }
  LuaRunner* runner = FindRunner(projectId);  // it may have stopped itself
  // Only the last scene is told, and no exit: if A and then B were entered before the start, the
  // program hears OnSceneEnter for B alone.
  auto changes = runner ? runner->scenes.TakeChanges() : std::vector<ProgramScenes::Change>();
  if (!changes.empty()) OnSceneEnter(projectId, changes.back().entered->SceneInfo->sceneAlias);
}

std::shared_ptr<LuaInterpreter> InteractionMachine::MakeInterpreter(const std::string& projectId,
                                                                    const LuaRunner& runner) {
  auto print = [this](const std::string& line) {
    WriteToField(line + "\n");
    Logger::Info(line);
  };
  // The settings are in milliseconds and megabytes: 1500 becomes 1.5 seconds, and 64 shifted by 20
  // bits becomes 67108864 bytes. The clock counts from here, so it begins at zero with each start
  // of the program.
  auto interpreter = LuaInterpreter::Create(
      runner.scriptMap,
      {.seconds = Settings::Number("scriptMilliseconds") / 1000.0,
       .bytes = size_t(Settings::Number("scriptMegabytes")) << 20,
       .print = print,
       .clock = [this, start = GetApp().Time().Now()] { return GetApp().Time().Now() - start; },
       .frame = [this] { return GetApp().Time().Frame(); },
       .library = {libraryScripts.begin(), libraryScripts.end()}});
  auto& screen = GetApp().Service<Screen>();
  interpreter->SetGlobal("_ProjectId", projectId);
  interpreter->SetGlobal("_ScreenWidth", double(screen.Width()));
  interpreter->SetGlobal("_ScreenHeight", double(screen.Height()));
  InteractionConfig::RegisterAllInteractions(*interpreter);
  return interpreter;
}

void InteractionMachine::StopProgram(const std::string& projectId, bool removeRunner) {
  LuaRunner* runner = FindRunner(projectId);
  if (!runner) return;
  runner->Stop();
  if (removeRunner) luaRunners->erase(projectId);
}

// --- Routines

void InteractionMachine::RunRoutine(const std::string& projectId, const std::string& functionName,
                                    const LuaArguments& parameter) {
  LuaRunner* runner = FindRunner(projectId);
  // A call for a program without an interpreter is logged and then dropped; one whose interpreter
  // has stopped isn't even logged. The Work lasts to the end of this method and so spans the
  // routine's first steps.
  std::optional<LuaInterpreter::Work> work;
  if (runner && runner->scriptHolder) {
    if (runner->scriptHolder->IsStopped()) return;
    work.emplace(*runner->scriptHolder);
  }
  Logger::Info("RunRoutine projectid: " + projectId);
  Logger::Info("RunRoutine function name: " + functionName);
  Logger::Info("RunRoutine param: " + TextOf(parameter));
  if (!work) return;
  LuaValue function = runner->scriptHolder->GetGlobal(functionName);
  Logger::Info("dyn value function string: " + function.Text());
  Logger::Info("dyn value function type: " + function.TypeName());
  if (function.IsNil()) return;
  Keep(projectId, StartRoutine(IERunByName(TaskFor(projectId), functionName, function, parameter)));
}

Routine InteractionMachine::IERunByName(Task task, std::string functionName, LuaValue function,
                                        LuaArguments parameter) {
  LuaCoroutine coroutine(function);
  while (true) {
    Result<bool> isPaused = Resume(task, coroutine, parameter);
    if (!isPaused) {
      Logger::Error("from: " + functionName + ", param: " + TextOf(parameter) + "=" + isPaused.Error());
    }
    if (!isPaused || !*isPaused) co_return;
    // At least a tenth of a second lies between two steps, so a Loop that pauses once a round
    // makes at most ten rounds a second. IERunFunction goes on each frame instead.
    co_await Seconds(0.1);
    co_await NextFrame();
  }
}

void InteractionMachine::RunRoutine(const std::string& projectId, const LuaValue& function,
                                    const LuaArguments& parameter) {
  if (FindRunner(projectId) && !function.IsNil()) {
    Keep(projectId, StartRoutine(IERunFunction(TaskFor(projectId), function, parameter)));
  }
}

Routine InteractionMachine::IERunFunction(Task task, LuaValue function, LuaArguments parameter) {
  LuaCoroutine coroutine(function);
  while (true) {
    Result<bool> isPaused = Resume(task, coroutine, parameter);
    if (!isPaused) ShowError(isPaused.Error());
    if (!isPaused || !*isPaused) co_return;
    co_await NextFrame();
  }
}

void InteractionMachine::RunEngineRoutine(const std::string& projectId, std::vector<double> delays,
                                          Routine targetRoutine) {
  if (!FindRunner(projectId)) return;
  // For the delays 2, -1 and 3 asked for at 10, beginsAt is 15: negative ones count as zero, just
  // as IERunAfter skips them. EnterScene needs both times to tell whether a change of scene ends
  // the work.
  double now = GetApp().Time().Now(), beginsAt = now;
  for (double delay : delays) beginsAt += std::max(0.0, delay);
  HostWork work{StartRoutine(IERunAfter(delays, std::move(targetRoutine))), task_.outlastsScenes, now,
                beginsAt};
  // Without delays the target's first steps are already done and may have removed the runner,
  // hence the second look.
  if (LuaRunner* runner = FindRunner(projectId)) runner->engineRoutines.Add(std::move(work));
}

Routine InteractionMachine::IERunAfter(std::vector<double> delays, Routine targetRoutine) {
  for (double delay : delays) {
    if (delay > 0) co_await Seconds(delay);
  }
  co_await std::move(targetRoutine);
}

Result<bool> InteractionMachine::Resume(const Task& task, LuaCoroutine& coroutine,
                                        const LuaArguments& parameter) {
  // Other scripts run between two steps, so task_ has to be set anew for each, or what this one
  // begins would be put down to another task or to none.
  Meanwhile working(task_, task);
  return coroutine.Resume(parameter);
}

std::function<void(const LuaArguments&)> InteractionMachine::Later(LuaCallback callback) {
  // The task is copied now, since task_ may be another by the time of the call. A call after the
  // machine is gone does nothing.
  return [self = Ref(*this), task = task_, callback](const LuaArguments& arguments) {
    if (!self) return;
    Meanwhile working(self->task_, task);
    if (Result<void> done = callback.Call(arguments); !done) self->ShowError(done.Error());
  };
}

// The first steps of a routine may have stopped its program. It then has nothing more to run.
void InteractionMachine::Keep(const std::string& projectId, RoutineHandle routine) {
  if (LuaRunner* runner = FindRunner(projectId)) runner->routines.Add(std::move(routine));
}

// --- What happens to a project

void InteractionMachine::OnTap(SceneObject* targetObject) {
  auto* data = targetObject ? targetObject->GetComponent<ComponentMetaData>() : nullptr;
  auto* instance = data ? targetObject->GetComponent<CreationInstance>() : nullptr;
  if (!instance) return;
  std::string projectId = instance->ProjectId,
              uid = data->metaData.uid;  // the first call may destroy the object
  RunRoutine(projectId, "OnTap", {data->metaData.aliasName.Get()});
  RunRoutine(projectId, "OnTapUID", {uid});
}

void InteractionMachine::OnSceneEnter(const std::string& projectId, const std::string& sceneName) {
  RunRoutine(projectId, "OnSceneEnter", {sceneName});
}

void InteractionMachine::OnSceneExit(const std::string& projectId, const std::string& sceneName) {
  RunRoutine(projectId, "OnSceneExit", {sceneName});
}

void InteractionMachine::OnWebViewMessage(const std::string& projectId,
                                          const std::map<std::string, std::string>& messages) {
  RunRoutine(projectId, "OnWebViewMessage", {messages});
}

void InteractionMachine::OnCurrentSceneSet(const CurrentSceneSetEvent& event) {
  LuaRunner* runner = event.SceneInfoData ? FindRunner(event.SceneInfoData->ProjectId) : nullptr;
  if (runner) runner->EnterScene(event, GetApp().Time());
}

// When all others have heard of them: a program may go on to another scene at once.
void InteractionMachine::TellOfScenes(const std::string& projectId) {
  LuaRunner* runner = FindRunner(projectId);
  if (!runner) return;
  // Entering comes before leaving: from A to B, the script gets OnSceneEnter for B, then
  // OnSceneExit for A. A change without a scene before it has no exit.
  for (auto& [entered, left] : runner->scenes.TakeChanges()) {
    OnSceneEnter(projectId, entered->SceneInfo->sceneAlias);
    if (left) OnSceneExit(projectId, left->SceneInfo->sceneAlias);
  }
}

void InteractionMachine::OnObjectOnCollisionEnter(const PhysicsEvents::ObjectOnCollisionEnter& event) {
  RunRoutine(event.ProjectId, "OnCollisionEnter", {event.ObjectA, event.ObjectB});
}

// --- Limits

void InteractionMachine::CountRequest(const std::string& what, size_t most, double seconds) {
  // A sliding window for each kind of request, shared by all programs of this machine. With at
  // most 3 in 10 seconds and requests at 0, 4 and 9, one at 9.5 throws, while one at 10 drops the
  // first and passes. A refused request isn't counted.
  auto& times = (*requestTimes_)[what];
  double now = GetApp().Time().Now();
  while (!times.empty() && times.front() <= now - seconds) times.pop_front();
  if (times.size() >= most) throw std::runtime_error("too many " + what + " in a short time");
  times.push_back(now);
}

// --- The log on the screen

void InteractionMachine::ShowError(const std::string& message) {
  WriteToField("<color=red>" + message + "</color>\n");
  Logger::Error(message);
}

void InteractionMachine::WriteToField(const std::string& text) {
  if (!logInputField) return;
  logInputField->SetText(logInputField->Text() + text);
  logInputField->MoveToEnd();
}

}  // namespace Mokura::Interactions
