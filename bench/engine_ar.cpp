/*
 * Measures AR in a simulated room: drawing the room, and finding or following posters, codes and
 * small prints in pictures of it. Visit holds a stage and its session, and is stepped frame by
 * frame where drawing is timed. The searches take their snapshots before the timed loop, so only
 * the ImageFinder counts there. A new finder has to search from nothing, while one that is kept
 * between looks can build on what it saw; the benchmarks differ mainly in this.
 */
#include <benchmark/benchmark.h>

#include <random>

#include "engine/ar/ARCamera.h"
#include "engine/ar/ImageFinder.h"
#include "engine/ar/Posters.h"
#include "engine/ar/SimulatedRoom.h"
#include "engine/ar/Views.h"
#include "engine/codes/QRCode.h"
#include "engine/images/ReadPicture.h"
#include "engine/render/Stage.h"
#include "engine/tasks/TaskPool.h"

using namespace Engine;

namespace {

// An AR camera in the room, 1280 x 720, with a poster on the sideboard.
struct Visit {
  Visit() : stage(1280, 720, MOKURA_RESOURCES "/shaders") {
    // The device comes first, because the room whose prints are set next belongs to it.
    session.UseDevice(std::make_unique<SimulatedRoom>(MOKURA_RESOURCES "/Room/room.glb"));
    session.Room()->SetPrints({RoomPrint::OnSideboard(std::make_shared<Texture>(MakePoster(3)))});
    stage.camera->Owner().AddComponent<ARCamera>();
  }
  void Step() {
    stage.app.Step(1.0f / 60);
    // Waits until the picture is finished.
    benchmark::DoNotOptimize(stage.app.Service<Graphics>().ReadScreen({0, 0, 1, 1}));
  }
  // Aims at the first print, so the room must have one; the constructor sees to that.
  void Look(Vec3 from) { session.Room()->MoveCamera(from, session.Room()->Prints()[0].pose.position); }

  Stage stage;
  // Refers to a service inside `stage`, which therefore has to be declared before it.
  ARSession& session = stage.app.Service<ARSession>();
};

void FirstPictureOfTheRoom(benchmark::State& state) {
  // The whole visit is made anew each time, so loading the room and its shaders is part of the
  // result.
  for (auto _ : state) {
    Visit visit;
    while (!visit.session.Frame().picture) visit.Step();
  }
}
BENCHMARK(FirstPictureOfTheRoom)->Unit(benchmark::kMillisecond)->UseRealTime()->MeasureProcessCPUTime();

void RoomWithMovingCamera(benchmark::State& state) {
  Visit visit;
  while (!visit.session.Frame().picture) visit.Step();
  float way = 0;
  for (auto _ : state) {
    // The camera swings 0.8 to either side and keeps the poster in view; one swing takes about 314
    // frames.
    visit.Look({std::sin(way += 0.02f) * 0.8f, 1.5f, 0.5f});
    visit.Step();
  }
}
BENCHMARK(RoomWithMovingCamera)->Unit(benchmark::kMillisecond)->UseRealTime()->MeasureProcessCPUTime();

std::vector<ImageFinder::KnownPtr> TenPosters() {
  std::vector<ImageFinder::KnownPtr> targets;
  // Number 3 is among them, the one that Visit puts on the sideboard, so a search must find
  // exactly one.
  for (int i = 0; i < 10; ++i) {
    targets.push_back(ImageFinder::Learn({"", std::make_shared<Picture>(MakePoster(i)), 0.42f}));
  }
  return targets;
}

ARSnapshot PosterInSight() {
  Visit visit;
  while (!visit.session.Frame().picture) visit.Step();
  // Moves only after a first picture exists, and then takes one more step, so that the snapshot
  // shows the view from the new place.
  visit.Look({0.2f, 1.6f, 2.1f});
  visit.Step();
  return visit.session.TakeSnapshot();
}

void FindOneOfTenPosters(benchmark::State& state) {
  ARSnapshot snapshot = PosterInSight();
  auto posters = TenPosters();
  for (auto _ : state) {
    // A new finder in each iteration, so none can profit from an earlier hit.
    ImageFinder finder;
    if (finder.Look(snapshot, posters).size() != 1) state.SkipWithError("not found");
  }
}
BENCHMARK(FindOneOfTenPosters)->Unit(benchmark::kMillisecond)->UseRealTime()->MeasureProcessCPUTime();

// Also what it costs to look for one where there is none.
void FindACode(benchmark::State& state) {
  bool isThere = state.range(0);
  Visit visit;
  Picture code = *MakeQRCode("http://localhost:8080/s/Ab3dE6gH");
  // Leaves a white rim of 4 pixels on every side, which readers need to tell a code from its
  // surroundings: a code 29 wide gives a print of 37.
  Picture print(code.width + 8, code.height + 8, Color::White);
  for (int y = 0; y < code.height; ++y) {
    for (int x = 0; x < code.width; ++x) print.Set(x + 4, y + 4, code.At(x, y));
  }
  auto texture = std::make_shared<Texture>(print);
  // The print has few pixels and is shown enlarged; smoothing would blur the edges between black
  // and white.
  texture->filter = TextureFilter::Nearest;
  // Without the code, the poster from Visit's constructor stays in sight: the finder then has a
  // picture to examine but must report nothing.
  if (isThere) visit.session.Room()->SetPrints({RoomPrint::OnSideboard(texture)});
  while (!visit.session.Frame().picture) visit.Step();
  visit.Look({0.2f, 1.6f, 2.1f});
  visit.Step();
  ARSnapshot snapshot = visit.session.TakeSnapshot();
  std::vector<ImageFinder::KnownPtr> target{ImageFinder::Learn({.name = "code", .isCode = true})};
  for (auto _ : state) {
    ImageFinder finder;
    if (finder.Look(snapshot, target).size() != size_t(isThere)) state.SkipWithError("wrong");
  }
}
BENCHMARK(FindACode)
    ->Arg(true)
    ->Arg(false)
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime()
    ->MeasureProcessCPUTime();

void FollowAPoster(benchmark::State& state) {  // with a search for others now and then
  ARSnapshot snapshot = PosterInSight();
  auto posters = TenPosters();
  // Kept across the iterations, unlike in FindOneOfTenPosters, so after the first look the poster
  // is already known.
  ImageFinder finder;
  for (auto _ : state) {
    if (finder.Look(snapshot, posters).size() != 1) state.SkipWithError("not found");
  }
}
BENCHMARK(FollowAPoster)->Unit(benchmark::kMillisecond)->UseRealTime()->MeasureProcessCPUTime();

// What it costs to follow a print of so many millimetres at such a distance, and how often it is seen to lean
// in another way than it does.
void FollowASmallPrint(benchmark::State& state) {
  constexpr int views = 24, looks = 6;
  constexpr float wrong = 15;  // degrees
  // The arguments are in thousandths: 150 and 1000 become a width of 0.15 and a distance of 1.
  const float width = float(state.range(0)) / 1000, distance = float(state.range(1)) / 1000;
  const Picture print = ReadPicture(MOKURA_RESOURCES "/Markers/harbour-gull.mokura").Take();
  const std::vector<ImageFinder::KnownPtr> target{
      ImageFinder::Learn({"", std::make_shared<Picture>(print), width})};
  // The fixed seed gives the same views in every run, so results can be compared. upTo stays below
  // its limit: upTo(38) returns at most 37.962.
  std::mt19937 dice(7);
  auto upTo = [&](float most) { return most * float(dice() % 1000) / 1000; };
  std::vector<std::pair<ARSnapshot, Quaternion>> photos;
  for (int i = 0; i < views; ++i) {
    Sheet sheet = Before(print, distance, 12 + upTo(38), upTo(360), width);
    photos.emplace_back(Photograph({sheet}), sheet.pose.rotation);
  }
  int found = 0, leaning = 0;
  for (auto _ : state) {
    for (auto& [photo, turn] : photos) {
      // One finder per photo, kept for its six looks: the first has to search, the others can
      // follow.
      ImageFinder finder;
      for (int look = 0; look < looks; ++look) {
        auto seen = finder.Look(photo, target);
        if (seen.empty()) continue;
        ++found;
        // Compares only where the two prints face. A turn about that axis does not change it and
        // is not counted as leaning.
        leaning += AngleBetween(seen[0].pose.rotation * Forward, turn * Forward) > wrong;
      }
    }
  }
  // The counter is multiplied by the iterations and divided by the time, which gives looks per
  // second from the 24 * 6 = 144 of one iteration.
  state.counters["looks"] = benchmark::Counter(views * looks, benchmark::Counter::kIsIterationInvariantRate);
  // A share of the looks that found the print: 7 wrong of 140 are 5 %. With no find at all, the 1
  // prevents a division by zero.
  state.counters["wrong %"] = 100.0 * leaning / std::max(found, 1);
}
BENCHMARK(FollowASmallPrint)
    ->Args({150, 1000})
    ->Args({150, 1500})
    ->Args({70, 750})
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime()
    ->MeasureProcessCPUTime();

}  // namespace
