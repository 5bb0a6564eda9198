/*
 * Measures drawing a lit scene and picking in a large mesh. The drawing cases share one function
 * that differs in whether the spheres move and how edges are smoothed; each frame changes the
 * scene, steps the app and reads a pixel back. Picking needs no stage: it sends rays at a
 * generated ground and also reports how many hit.
 */
#include <benchmark/benchmark.h>

#include <cmath>

#include "engine/render/Picking.h"
#include "engine/render/Stage.h"

using namespace Engine;

namespace {

// 200 lit, shadowed spheres of 1,536 triangles on a ground, 1280 x 720.
void DrawSpheres(benchmark::State& state, bool isMoving, EdgeSmoothing smoothing) {
  Stage stage(1280, 720, MOKURA_RESOURCES "/shaders");
  stage.app.Service<Graphics>().SetSmoothing(smoothing);
  stage.AddSun();
  stage.Look({0, 8, -12}, Zero);
  stage.camera->fieldOfView = 50;
  stage.Add(Shapes::Plane(), Painted({0.8f, 0.8f, 0.8f}, 0.3f), {0, -0.5f, 0}, {3, 1, 3});
  std::vector<SceneObject*> spheres;
  for (int i = 0; i < 200; ++i) {
    // Ten rows of 20, from -10.5 to 10.4 across and from -5 to 4.9 in depth.
    Vec3 place(i % 20 * 1.1f - 10.5f, 0, i / 20 * 1.1f - 5);
    spheres.push_back(
        &stage.Add(Shapes::Sphere(), Painted(FromHsv({i / 200.0f, 0.6f, 0.9f}), 0.6f), place).Owner());
  }
  auto draw = [&] {
    stage.app.Step(1.0f / 60);
    // Waits until the picture is finished.
    benchmark::DoNotOptimize(stage.app.Service<Graphics>().ReadScreen({0, 0, 1, 1}));
  };
  // Work that only the first frames do stays out of the time.
  for (int i = 0; i < 5; ++i) draw();
  for (auto _ : state) {
    // The camera turns in all cases, so no two frames in a row show the same view.
    stage.camera->Owner().RotateAround(Zero, Up, 0.2f);
    for (SceneObject* sphere : spheres) {
      if (isMoving) sphere->Translate({0, 0.01f * std::sin(float(stage.app.Time().Now()) * 6), 0});
    }
    draw();
  }
}
BENCHMARK_CAPTURE(DrawSpheres, OnlyCameraMoving, false, EdgeSmoothing::Quick)
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime()
    ->MeasureProcessCPUTime();
BENCHMARK_CAPTURE(DrawSpheres, AllMoving, true, EdgeSmoothing::Quick)
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime()
    ->MeasureProcessCPUTime();
BENCHMARK_CAPTURE(DrawSpheres, AllMovingFourSamples, true, EdgeSmoothing::Best)
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime()
    ->MeasureProcessCPUTime();

// A hilly ground of 200,000 triangles.
MeshPtr MakeHills() {
  // 316 * 316 squares of two triangles are 199,712; the points number 317 in each direction.
  constexpr uint32_t side = 316;
  auto mesh = std::make_shared<Mesh>();
  mesh->subMeshes.resize(1);
  for (uint32_t z = 0; z <= side; ++z) {
    for (uint32_t x = 0; x <= side; ++x) {
      mesh->positions.push_back({x * 0.1f, std::sin(x * 0.1f) * std::cos(z * 0.13f) * 2, z * 0.1f});
      // The last points of a row or column close squares but start none.
      if (x == side || z == side) continue;
      // The point "b" lies one row further: a = 0 gives b = 317 and the triangles 0, 317, 318 and
      // 0, 318, 1.
      uint32_t a = z * (side + 1) + x, b = a + side + 1;
      mesh->subMeshes[0].indices.insert(mesh->subMeshes[0].indices.end(), {a, b, b + 1, a, b + 1, a + 1});
    }
  }
  return mesh;
}

void PickInLargeMesh(benchmark::State& state) {
  App app;
  auto& renderer = app.CreateObject("hills").AddComponent<MeshRenderer>();
  renderer.mesh = MakeHills();
  int number = 0, hits = 0;
  auto pick = [&] {
    ++number;
    // Targets spread from 0 to 29.9 both ways, inside the ground's 31.6, and repeat after 300
    // picks.
    Vec3 target(number * 7 % 300 * 0.1f, 0, number * 13 % 300 * 0.1f), eye(15, 12, -10);
    hits += PickRenderer({eye, glm::normalize(target - eye)}).has_value();
  };
  // What only the first pick has to do isn't timed.
  pick();
  for (auto _ : state) pick();
  // A share from 0 to 1; the untimed pick is in both numbers.
  state.counters["hits"] = double(hits) / number;
}
BENCHMARK(PickInLargeMesh)->Unit(benchmark::kMicrosecond);

}  // namespace
