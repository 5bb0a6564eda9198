/*
 * Times reading a model from GLB bytes in memory. The sheet is built and written once before the
 * loop, so neither counts.
 */
#include <benchmark/benchmark.h>

#include "engine/models/ModelFiles.h"

using namespace Engine;

// A sheet of about 200,000 triangles.
static void ReadLargeGlb(benchmark::State& state) {
  // 316 * 316 * 2 = 199,712 triangles.
  constexpr uint32_t Side = 317;
  auto mesh = std::make_shared<Mesh>();
  SubMesh& part = mesh->subMeshes.emplace_back();
  for (uint32_t y = 0; y < Side; ++y) {
    for (uint32_t x = 0; x < Side; ++x) {
      mesh->positions.push_back({x, y, (x * y) % 7});
      // The first row and column have no neighbours behind them to subtract.
      if (x == 0 || y == 0) continue;
      uint32_t corner = y * Side + x;
      // Corner 318 gives the triangles 318, 317, 1 and 317, 0, 1.
      for (uint32_t back : {0u, 1u, Side, 1u, Side + 1, Side}) part.indices.push_back(corner - back);
    }
  }
  mesh->RecalculateNormals();
  ModelData model{.name = "Sheet"};
  model.nodes = {{.name = "Sheet", .mesh = 0}};
  model.meshes = {{mesh, {-1}}};
  Bytes file = WriteGlb(model);
  for (auto _ : state) benchmark::DoNotOptimize(ReadModel(file));
}
BENCHMARK(ReadLargeGlb)->Unit(benchmark::kMillisecond);
