// What the editor's user waits for: a project of 20 scenes that share 100 built-in objects, from its file to
// the objects in the world, and back into the file.
#include <benchmark/benchmark.h>

#include "core/events/ProjectEvents.h"
#include "project/ProjectManager.h"
#include "project/ProjectWorld.h"
#include "project/RichProject.h"

namespace Mokura {

namespace {

struct Editor : ProjectWorld {
  // GoogleTest leaves TestBody pure virtual, so without this empty body the benchmarks could not
  // create an Editor themselves.
  void TestBody() override {}

  Editor() {
    GameStatic::Logger::SetFilter(LogLevel::Exception);
    PmokLoader::PMOKData project;
    for (int scene = 0; scene < 20; ++scene) {
      auto info = std::make_shared<PmokLoader::SceneInfo>();
      info->fileId = "scene " + std::to_string(scene);
      project.sceneSettings->sceneInfos.push_back(info);
      auto records = std::make_shared<GameSaveManager>();
      // The names "wall 0" to "wall 99" come back in each scene, so the 20 x 100 = 2,000 records
      // stand for the 100 objects that OpenProject counts.
      for (int i = 0; i < 100; ++i) {
        auto wall = NewRecord<Object3DData>("wall " + std::to_string(i), std::to_string(scene).c_str());
        wall->nameObject = "12_architectural_01_wall";
        records->object3DData.push_back(wall);
      }
      project.sceneList.scenes.push_back(std::make_shared<PmokLoader::SceneFile>(info->fileId, records));
    }
    // A constructor returns nothing, and without the file neither benchmark has a project to open,
    // so a failure ends the whole run.
    if (!PmokLoader::CreatePmok(1, project, FileOf("room"))) std::abort();
  }
};

void OpenProject(benchmark::State& state) {
  Editor editor;
  for (auto _ : state) {
    editor.OpenEditor("room");
    editor.RunUntilRaised<BuildModeEvents::FinishLoadProjectEvent>();
    if (editor.Get<ProjectManager>().GetLoadGameSettings().creationHolder->ChildCount() != 100) {
      state.SkipWithError("not loaded");
    }
  }
}
// Real time includes waits and the work of other threads, which the main thread's processor time
// leaves out.
BENCHMARK(OpenProject)->Unit(benchmark::kMillisecond)->UseRealTime();

void SaveProject(benchmark::State& state) {
  Editor editor;
  editor.OpenEditor("room");
  // Loading ends before the loop starts, so the time is that of saving alone.
  editor.RunUntilRaised<ViewerEvents::ProjectFinishLoaded>();
  for (auto _ : state) {
    // New in each iteration, so that an earlier save cannot end this wait.
    bool isSaved = false;
    editor.Get<ProjectManager>().SaveGame([&] { isSaved = true; });
    if (!editor.RunUntil([&] { return isSaved; })) state.SkipWithError("not saved");
  }
}
BENCHMARK(SaveProject)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace

}  // namespace Mokura
