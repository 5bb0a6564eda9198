#include <benchmark/benchmark.h>

#include <cmath>

#include "games/letters/SmoothCurve.h"

using namespace Mokura;

// When a finger is lifted; shall take less than 10 ms.
static void SmoothAStrokeOf300Points(benchmark::State& state) {
  std::vector<Vec3> points;
  for (int i = 0; i < 300; ++i) points.emplace_back(i * 0.02f, std::sin(i * 0.05f), 0);
  for (auto _ : state) benchmark::DoNotOptimize(Games::SmoothCurve::MakeSmoothCurve(points, 10));
}
BENCHMARK(SmoothAStrokeOf300Points)->Unit(benchmark::kMillisecond);
