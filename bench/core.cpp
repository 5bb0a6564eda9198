// Opening and saving a project file, and finding an object by uid.
#include <benchmark/benchmark.h>

#include <filesystem>

#include "core/project/PmokLoader.h"
#include "engine/data/Crypto.h"
#include "engine/storage/Files.h"

namespace Mokura {

namespace {

std::shared_ptr<Object3DData> MakeObject(int number) {
  auto object = std::make_shared<Object3DData>();
  object->uid = NewGuid();
  object->aliasName = "chair " + std::to_string(number);
  // The middle number repeats after 40 objects while the id at the end does not: number 45 becomes
  // "11_furnitures_5_chair-01_id145".
  object->nameObject =
      "11_furnitures_" + std::to_string(number % 40) + "_chair-01_id" + std::to_string(100 + number);
  object->position = VectorValueExtension::ToVectorValue({number * 0.37f, 0.125f, -number * 1.013f});
  object->rotation = VectorValueExtension::ToVectorValue({0, float(number * 7 % 360), 0});
  object->scale = {"1", "1", "1"};
  return object;
}

// Every object is made anew with its own uid, also across scenes: 50 scenes of 100 objects are
// 5000 separate records.
PmokLoader::PMOKData MakeProject(int scenes, int objects) {
  PmokLoader::PMOKData project;
  for (int i = 0; i < scenes; ++i) {
    auto scene = std::make_shared<PmokLoader::SceneFile>();
    scene->fileId = NewGuid();
    scene->data = std::make_shared<GameSaveManager>();
    for (int k = 0; k < objects; ++k) scene->data->object3DData.push_back(MakeObject(k));
    project.sceneList.scenes.push_back(std::move(scene));
  }
  return project;
}

// Shared by SaveProject, which overwrites it in each iteration, and OpenProject, which removes it
// at the end.
const std::string path = (std::filesystem::temp_directory_path() / "mokura-bench.pmok").string();

void SaveProject(benchmark::State& state) {
  auto project = MakeProject(50, 100);
  for (auto _ : state) {
    if (!PmokLoader::CreatePmok(1, project, path)) state.SkipWithError("not written");
  }
}
BENCHMARK(SaveProject)->Unit(benchmark::kMillisecond);

void OpenProject(benchmark::State& state) {
  auto project = MakeProject(50, 100);
  // Writes the file itself, so that this benchmark can also run without SaveProject before it.
  if (!PmokLoader::CreatePmok(1, project, path)) state.SkipWithError("not written");
  for (auto _ : state) {
    auto file = Files::Read(path);
    auto read = PmokLoader::Read(*file);
    if (!read || (*read)->sceneList.scenes.size() != 50) state.SkipWithError("not read");
  }
  std::filesystem::remove(path);
}
BENCHMARK(OpenProject)->Unit(benchmark::kMillisecond);

void FindByUid(benchmark::State& state) {
  auto project = MakeProject(1, state.range(0));
  auto& scene = *project.sceneList.scenes[0]->data;
  size_t next = 0;
  for (auto _ : state) {
    // 97 is prime and divides none of the sizes, so every object is looked up once before one
    // comes again, from all parts of the list: 97, 94, 91 and so on with 100 objects. A fixed
    // object would show only the cost of its own place.
    next = (next + 97) % scene.object3DData.size();
    benchmark::DoNotOptimize(scene.GetObjectWithUID(scene.object3DData[next]->uid));
  }
}
BENCHMARK(FindByUid)->Arg(100)->Arg(1000)->Arg(10000);

}  // namespace

}  // namespace Mokura
