#include <benchmark/benchmark.h>

#include "engine/physics/Collider.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/App.h"

using namespace Engine;

namespace {

void AddBoxes(App& app, int count, bool falls) {
  for (int i = 0; i < count; ++i) {
    SceneObject& box = app.CreateObject("Box");
    box.SetPosition({i % 10 * 1.5f, 0.5f + i / 100 * 1.2f, i / 10 % 10 * 1.5f});
    box.AddComponent<BoxCollider>();
    if (falls) box.AddComponent<RigidBody>();
  }
}

// What a tap costs in a large project.
void RayAmongColliders(benchmark::State& state) {
  App app;
  AddBoxes(app, static_cast<int>(state.range(0)), false);
  auto& world = app.Service<PhysicsWorld>();
  for (auto _ : state) benchmark::DoNotOptimize(world.Cast({{-5, 0.5f, 3}, Right}));
}
BENCHMARK(RayAmongColliders)->Arg(100)->Arg(1000);

void StepOfFallingBoxes(benchmark::State& state) {
  App app;
  SceneObject& ground = app.CreateObject("Ground");
  ground.AddComponent<BoxCollider>([](BoxCollider& box) { box.center.y = -0.5f, box.size = {100, 1, 100}; });
  AddBoxes(app, static_cast<int>(state.range(0)), true);
  for (auto _ : state) app.Step(0.02f);
}
BENCHMARK(StepOfFallingBoxes)->Arg(300)->Iterations(100)->Unit(benchmark::kMillisecond);

// One body among many copies of a detailed mesh, all in one place; a frame below 500 ms.
void BodyInACrowdOfMeshes(benchmark::State& state) {
  App app;
  MeshPtr mesh = Shapes::Sphere();
  for (int i = 0; i < 300; ++i) {
    SceneObject& object = app.CreateObject("Copy");
    object.AddComponent<MeshCollider>().mesh = mesh;
    if (i == 0) object.AddComponent<RigidBody>();
  }
  for (auto _ : state) app.Step(0.2f);  // as many steps as a frame ever takes
}
BENCHMARK(BodyInACrowdOfMeshes)->Iterations(20)->Unit(benchmark::kMillisecond);

}  // namespace
