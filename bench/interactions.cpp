// What scripts cost: calls of the host, routines that run beside one another, and the start of a program.
#include <benchmark/benchmark.h>

#include "core/project/SceneProjectDataManager.h"
#include "engine/base/Logger.h"
#include "engine/scene/App.h"
#include "interactions/InteractionMachine.h"
#include "scene_objects/instances/CreationInstanceDummy.h"
#include "scene_objects/instances/SceneObjectCreationExtension.h"

namespace Mokura {

namespace {

using Model = SceneProjectDataManager;

// An app with one project "p", whose only script is the given text behind the line that loads the
// library. The constructor prepares everything but leaves the program stopped; Start, or the
// benchmark itself, loads and starts it.
struct Project {
  explicit Project(const std::string& script) {
    Logger::SetFilter(LogLevel::Error);
    auto& model = app.CreateObject("model").AddComponent<Model>();
    app.Bindings().Bind<Model>().ToInstance(model);
    auto scene = std::make_shared<SceneInfoData>();
    scene->SceneInfo = std::make_shared<PmokLoader::SceneInfo>();
    scene->SceneInfo->fileId = "1";
    scene->SceneData = std::make_shared<GameSaveManager>();
    model.AddScene("p", scene, false);
    model.InitiateScene(scene);
    model.GetProjectScene("p")->Scripts = {
        std::make_shared<PmokLoader::ScriptFile>("Main.lua", "require 'Mokura' " + script)};

    // Named Cube0 to Cube299, the names by which the scripts address them.
    for (int i = 0; i < 300; ++i) {
      SceneObject& object = app.CreateObject("object");
      object.AddComponent<ComponentMetaData>().metaData.aliasName = "Cube" + std::to_string(i);
      using Instance = CreationInstanceDummy;
      SceneObjectCreationExtension::AddCreationToScene<Instance>(object, scene, model);
    }
    machine = app.CreateObject("machine").AddComponent<Interactions::InteractionMachine>();
    app.Run(1);
  }
  // Runs before the members are destroyed, so the list is emptied while the app and its objects
  // still exist.
  ~Project() { PlacedObjects::Clear(); }
  // Loading must precede starting. The short run gives the script time to get through its outer
  // code, which defines functions or starts routines.
  void Start() {
    machine->LoadProgram("p");
    machine->StartProgram("p");
    app.Run(0.1);
  }

  App app;
  Ref<Interactions::InteractionMachine> machine;
};

// 100,000 times both. Wanted: below 60 ms.
void ReadAndSetPosition(benchmark::State& state) {
  // The script only defines Run; the loop calls it from outside, so one iteration is one call with
  // 100,000 reads and as many writes.
  Project project(R"(
    function Run()
      for i = 1, 100000 do
        local position = Mokura_GetObjectPosition(_ProjectId, "Cube200")
        position[1] = position[1] + 1
        Mokura_SetObjectPosition(_ProjectId, "Cube200", position)
      end
      finished = true
    end)");
  project.Start();
  // The runner is there only after Start.
  auto& program = *project.machine->FindRunner("p")->scriptHolder;
  LuaValue run = program.GetGlobal("Run");
  for (auto _ : state) {
    if (auto done = run.Call(); !done) state.SkipWithError(done.Error().c_str());
  }
}
BENCHMARK(ReadAndSetPosition)->Unit(benchmark::kMillisecond);

// A frame with 200 routines that each move an object, and one without. Wanted: below 1 ms more.
void Routines(benchmark::State& state) {
  // Each routine moves its own object once a frame and then yields; the clock makes the position a
  // new one each time.
  Project project(R"(
    for i = 0, 199 do
      Coroutine.start(function(name)
        while true do
          Scene.setPosition(name, {i, os.clock(), 0})
          coroutine.yield()
        end
      end, {"Cube" .. i})
    end)");
  // With 0 the program isn't started, which gives the frame to compare with. The 200 is merely a
  // label, as the number of routines is fixed in the script.
  if (state.range(0)) project.Start();
  for (auto _ : state) project.app.Step(0.016f);
}
BENCHMARK(Routines)->Arg(0)->Arg(200)->Unit(benchmark::kMicrosecond);

// With the whole script library, from its files to the end of "Main". Wanted: below 5 ms.
void StartProgram(benchmark::State& state) {
  Project project("");
  for (auto _ : state) {
    // The same project is loaded anew in each iteration; the step afterwards belongs to the time,
    // as it lets the program run.
    project.machine->LoadProgram("p");
    project.machine->StartProgram("p");
    project.app.Step(0.016f);
  }
}
BENCHMARK(StartProgram)->Unit(benchmark::kMillisecond);

}  // namespace

}  // namespace Mokura
