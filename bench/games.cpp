/*
 * Measures two moments of the games: smoothing a drawn stroke, which needs only a list of points,
 * and drawing a running collector game. The latter goes through the whole app, so the scene, the
 * camera picture and the pieces must be there before the loop starts.
 */
#include <benchmark/benchmark.h>

#include <cmath>

#include "app/AppDriver.h"
#include "engine/ar/ARSession.h"
#include "engine/ar/SimulatedRoom.h"
#include "games/campaign/GameplayARCollector.h"
#include "games/campaign/ObjectScript.h"
#include "games/letters/SmoothCurve.h"

using namespace Mokura;

// When a finger is lifted; shall take less than 10 ms.
static void SmoothAStrokeOf300Points(benchmark::State& state) {
  std::vector<Vec3> points;
  for (int i = 0; i < 300; ++i) points.emplace_back(i * 0.02f, std::sin(i * 0.05f), 0);
  for (auto _ : state) benchmark::DoNotOptimize(Games::SmoothCurve::MakeSmoothCurve(points, 10));
}
BENCHMARK(SmoothAStrokeOf300Points)->Unit(benchmark::kMillisecond);

// 30 coins and ghosts all around somebody who turns in the simulated room; below 33 ms.
static void DrawAFrameOfTheCollector(benchmark::State& state) {
  AppDriver player({"screen", 1280, 720, 96, 0, 0, true});
  App& app = player.app;
  app.LoadScene("ARCollector");
  // The scene loads and the simulated camera starts over several frames.
  player.RunUntil([&] { return app.Service<ARSession>().Frame().picture != nullptr; });
  auto& game = *app.FindComponent<Games::GameplayARCollector>();
  // The game is started directly below, without its panel and introduction.
  game.checkARPanel->SetActive(false);
  game.introduction = nullptr;
  game.InitializeGame(R"({"total_coin": 24, "coin_spawn_time": 900, "total_enemy": 6, "playtime": 900,
    "range_spawn_enemy_max_x": 50, "range_spawn_enemy_max_y": 6, "range_spawn_enemy_max_z": 50,
    "range_spawn_enemy_min_y": -6, "range_spawn_coin_max_x": 26, "range_spawn_coin_max_y": 7,
    "range_spawn_coin_max_z": 26, "range_spawn_coin_min_y": -9, "distance_enemy_with_player": 30,
    "distance_coin_with_player": 12, "speed_enemy": 0})",
                      true);
  app.Run(4);
  // 24 + 6 = 30. With fewer pieces the frames would be cheaper and the result would mislead.
  if (app.FindComponents<Games::ObjectScript>().size() != 30)
    return state.SkipWithError("pieces are missing");
  float angle = 0;
  for (auto _ : state) {
    angle += 0.01f;
    // The camera stays in place and looks at a point circling it one unit away; at 0.01 a frame a
    // full turn takes about 628 frames.
    app.Service<ARSession>().Room()->MoveCamera({0, 1.5f, 0}, {std::sin(angle), 1.5f, std::cos(angle)});
    app.Step(1.0f / 60);
    benchmark::DoNotOptimize(app.Service<Graphics>().ReadScreen({0, 0, 1, 1}));  // waits for the picture
  }
}
BENCHMARK(DrawAFrameOfTheCollector)->Unit(benchmark::kMillisecond)->MinTime(3)->UseRealTime();
