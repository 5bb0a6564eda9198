/*
 * Times one frame with 10,000 tweens that swing back and forth without end, so their number stays
 * the same however long it runs.
 */
#include <benchmark/benchmark.h>

#include "engine/scene/App.h"
#include "engine/tween/Tween.h"

using namespace Engine;

namespace {

// Wanted: below 2 ms for 10,000 running tweens.
void FrameWithTweens(benchmark::State& state) {
  App app;
  for (int i = 0; i < 10000; ++i) {
    Tween::LocalPosition(CreateObject("object"), Up, 1).SetLoops(-1, LoopType::Yoyo).SetEase(Ease::InOutSine);
  }
  for (auto _ : state) app.Step(0.001f);
}
BENCHMARK(FrameWithTweens)->Unit(benchmark::kMillisecond);

}  // namespace
