/*
 * Measures what the scene costs by itself: update hooks, waiting routines, copying a tree and
 * following references. Each benchmark fills an app of its own before the loop, and the frames are
 * advanced by hand with steps of one millisecond.
 */
#include <benchmark/benchmark.h>

#include "engine/scene/App.h"

using namespace Engine;

namespace {

struct Counting : Component {
  int frames = 0;
  void OnUpdate() override { ++frames; }
};

// Wanted: below 1 ms for 10,000 active objects with an update hook each.
void FrameWithObjects(benchmark::State& state) {
  App app;
  for (int i = 0; i < state.range(0); ++i) CreateObject("object").AddComponent<Counting>();
  // The first step after creating the objects is left out of the time.
  app.Step(0.001f);
  for (auto _ : state) app.Step(0.001f);
}
BENCHMARK(FrameWithObjects)->Arg(0)->Arg(10000)->Unit(benchmark::kMillisecond);

struct Waiting : Component {
  // A million seconds are a billion steps of the loop below, so this wait doesn't end during a
  // run.
  Routine IESeconds() { co_await Seconds(1e6); }
  Routine IEFrames() {
    while (true) co_await NextFrame();
  }
};

// Wanted: no cost for routines that wait for a time.
void FrameWithWaitingRoutines(benchmark::State& state) {
  App app;
  auto& owner = CreateObject("owner").AddComponent<Waiting>();
  for (int i = 0; i < 10000; ++i) owner.StartRoutine(state.range(0) ? owner.IEFrames() : owner.IESeconds());
  for (auto _ : state) app.Step(0.001f);
}
BENCHMARK(FrameWithWaitingRoutines)->ArgName("each frame")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

struct A : Component {
  Ref<SceneObject> target;
};
struct B : Component {
  // With 31 characters it is too long for the buffer inside a usual string, so each copy
  // allocates.
  std::string text = "a text that is kept on the heap";
};

// Wanted: below 0.2 ms for 100 objects with 3 components each. Destruction is not counted.
void InstantiateTree(benchmark::State& state) {
  App app;
  SceneObject& root = CreateObject("root");
  SceneObject* branch = &root;
  for (int i = 0; i < 100; ++i) {
    // Every tenth object hangs on the root and carries the nine that follow: 11 to 19 are children
    // of 10, while 1 to 9 belong to the root itself.
    SceneObject& object = i == 0 ? root : CreateObject("object", i % 10 == 0 ? &root : branch);
    if (i % 10 == 0) branch = &object;
    object.AddComponent<A>().target = root;
    object.AddComponent<B>();
    object.AddComponent<Counting>();
  }
  for (auto _ : state) {
    SceneObject& copy = Instantiate(root);
    // Each copy is removed again with the clock stopped, so the scene doesn't grow from one
    // iteration to the next.
    state.PauseTiming();
    Destroy(copy);
    app.Step(0.001f);
    state.ResumeTiming();
  }
}
BENCHMARK(InstantiateTree)->Unit(benchmark::kMillisecond);

// Wanted: a few nanoseconds.
void LookUpThroughRef(benchmark::State& state) {
  App app;
  std::vector<Ref<Counting>> refs;
  for (int i = 0; i < 1000; ++i) refs.push_back(CreateObject("object").AddComponent<Counting>());
  size_t i = 0;
  for (auto _ : state) benchmark::DoNotOptimize(refs[++i % 1000].Get());
}
BENCHMARK(LookUpThroughRef);

}  // namespace
