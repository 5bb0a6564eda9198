// Opens the objects of a project scene: 300 objects from 20 packages of the device, each with about 15,000
// triangles and two pictures of 1024 x 1024. And what the first start costs more since it brings the device
// the app's own bundles.
#include <benchmark/benchmark.h>

#include <chrono>
#include <ctime>
#include <thread>

#include "assets/objects/CustomComponentController.h"
#include "assets/objects/DefaultDataCopier.h"
#include "assets/package/FileFormat.h"
#include "backend/Backend.h"
#include "backend/Locations.h"
#include "engine/base/Logger.h"
#include "engine/data/Crypto.h"
#include "engine/models/ModelFiles.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "support/TemporaryHome.h"

namespace Mokura {

namespace {

constexpr int PackageCount = 20, ObjectCount = 300;

// OpenScene finds the loaded objects by the start of this id when it clears up; change both
// together.
std::string IdOf(int package) { return "1_maker_1_mokf-object-" + std::to_string(package); }

Bytes NoisyPicture(int seed) {
  Picture picture(1024, 1024, Color::White);
  for (size_t i = 0; i < picture.pixels.size(); ++i) {
    // Every fourth byte, the alpha, stays as it is. The others lie between 64 and 207 (128 ± 64,
    // plus 0 to 15), so nothing overflows a byte. The `+ 1` gives seed 0 a wave as well.
    if (i % 4 != 3) picture.pixels[i] = uint8_t(128 + 64 * std::sin(i * 0.0013 * (seed + 1)) + i * 31 % 16);
  }
  return EncodeJpeg(picture, 75);
}

void WritePackages() {
  ModelData model;
  model.name = "Model";
  model.materials = {std::make_shared<Material>("Standard", "Skin")};
  model.meshes = {{Shapes::Torus(0.5f, 0.2f), {0}}, {Shapes::Sphere(), {0}}};
  size_t triangles = 0;
  // Adds a torus and a sphere in turn until the limit is reached, so the model exceeds 15,000
  // triangles by less than one mesh.
  for (int i = 0; triangles < 15000; ++i) {
    model.nodes.push_back({.name = "Part" + std::to_string(i), .position = Vec3(i, 0, 0), .mesh = i % 2});
    triangles += model.meshes[i % 2].mesh->TriangleCount();
  }
  for (int i = 0; i < PackageCount; ++i) {
    MokContent content;
    content.data = WriteGlb(model);
    content.fileType = "glb";
    content.resultURL = *Locations::Instance().Package(IdOf(i));
    MaterialModel skin{.name = "Skin", .shader = "Standard"};
    for (const char* property : {"_MainTex", "_BumpMap"}) {
      // The second letter tells the two properties apart: package 3 takes seed 6 for _MainTex and
      // 7 for _BumpMap. All 40 pictures thus have seeds of their own, and no two packages share
      // one.
      Bytes picture = NoisyPicture(i * 2 + (property[1] == 'B'));
      // The hash of the file is the key that joins the material to its picture, so the same bytes
      // must be hashed here and in SetImage.
      skin.SetTextureProperty(property, {.imageId = Md5Hex(picture)});
      content.materiallistdata.SetImage(Md5Hex(picture), picture);
    }
    content.materiallistdata.materialList = {skin};
    content.materiallistdata.list = {{"Part0", "Part0", {"Skin"}}};
    if (auto written = CreateMokFile(content, 5); !written) throw std::runtime_error(written.Error());
  }
}

// Work of the calling thread only: sleeping and what other threads do are not in it.
double MainThreadMilliseconds() {
  timespec time;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return time.tv_sec * 1e3 + time.tv_nsec / 1e6;
}

void OpenScene(benchmark::State& state) {
  TemporaryHome home;
  Logger::SetFilter(LogLevel::Error);
  App app;
  WritePackages();
  double longestFrame = 0;
  for (auto _ : state) {
    auto& controller = CreateObject("Objects").AddComponent<CustomComponentController>();
    int placed = 0;
    for (int i = 0; i < ObjectCount; ++i) {
      // Each of the 20 packages is asked for 15 times, all before the first step. An object counts
      // as placed once its callback has made an instance.
      controller.OpenMokFromId(IdOf(i % PackageCount), [&](const LoadedCustomObject& object) {
        Instantiate(*object.sceneObjectData).SetActive(true);
        ++placed;
      });
    }
    while (placed < ObjectCount) {
      double start = MainThreadMilliseconds();
      app.Step(1.0f / 60);
      // Measured before the sleep and in CPU time, whereas the benchmark itself reports real time,
      // with the waits for other threads.
      longestFrame = std::max(longestFrame, MainThreadMilliseconds() - start);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    // Clearing up is not timed. The step after the Destroy calls lets them take effect before the
    // next iteration fills the scene again.
    state.PauseTiming();
    for (SceneObject* root : app.AllRoots()) {
      if (root->Name().starts_with("1_maker")) Destroy(*root);
    }
    Destroy(controller.Owner());
    app.Step(1.0f / 60);
    state.ResumeTiming();
  }
  state.counters["longest frame, ms"] = longestFrame;
}
BENCHMARK(OpenScene)->Unit(benchmark::kMillisecond)->UseRealTime()->MinTime(3);

void CopyDefaultData(benchmark::State& state) {
  TemporaryHome home;
  Logger::SetFilter(LogLevel::Error);
  App app;
  const Backend& backend = Backend::Instance();
  for (auto _ : state) {
    bool isDone = false;
    // Starts at minus the time now, so adding the time at the end leaves the difference: -120 +
    // 150 = 30 ms. Only the main thread's work is counted, not the sleeps.
    double spent = -MainThreadMilliseconds();
    DefaultDataCopier::ExecuteCopyDefaultData(Backend::Instance(), true, true, [&] { isDone = true; });
    while (!isDone) {
      app.Step(1.0f / 60);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    spent += MainThreadMilliseconds();
    state.SetIterationTime(spent / 1e3);
    // A copy that had found nothing to do would be very fast; an empty folder is therefore
    // reported as an error.
    if (Files::ListBelow(backend.saveDataPath + backend.pathPlatform).empty())
      state.SkipWithError("no bundles");
  }
}
BENCHMARK(CopyDefaultData)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(20);

}  // namespace

}  // namespace Mokura
