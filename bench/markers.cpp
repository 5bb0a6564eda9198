// What the marker scanner costs, in the simulated room at 1280 x 720.
#include <benchmark/benchmark.h>

#include <chrono>
#include <filesystem>

#include "app/AppDriver.h"
#include "backend/Backend.h"
#include "backend/Locations.h"
#include "engine/ar/ARSession.h"
#include "engine/ar/SimulatedRoom.h"
#include "engine/storage/Files.h"
#include "markers/content/AssetLoaderQueue.h"
#include "markers/content/MarkerLoader.h"
#include "markers/targets/TrackerMarkerLoader.h"
#include "project/MokInterface.h"

namespace Mokura {

namespace {

const DeviceProfile screen{"screen", 1280, 720, 96, 0, 0, true};

// Drives the app with the scanner in real time. The constructor puts the projects on the device,
// Open goes to the scanning scene, and the benchmarks then move the camera and wait with Until for
// what should follow.
class Scanner : public AppDriver {
 public:
  Scanner() : AppDriver(screen) {
    Keep("little-harbour", ProjectOpener::Samples().at(0));
    for (const std::string& file : Files::List(MOKURA_RESOURCES "/markerProjects")) {
      Keep(std::filesystem::path(file).stem(), file);
    }
  }
  // The project is on the device.
  void Keep(const std::string& id, const std::string& file) {
    // A missing project would make a later wait endless, so the program ends at once.
    if (!Files::Copy(file, *Locations::Instance().ProjectFile(id))) std::abort();
  }
  void Open() {
    Start([this] { app.LoadScene("ARMarkerScan"); });
    // The markers being ready isn't enough: the room must also have hung up more than six prints,
    // which PlaceOf searches.
    Until([&] { return IsReady() && Room().Prints().size() > 6; });
  }
  // In real time.
  void Until(const std::function<bool()>& condition) {
    // Each step is as long as the frame before it took, so the app's time keeps up with the clock.
    // There is no limit: a condition that never comes true keeps it going.
    for (double last = Now(); !condition();) {
      double now = Now();
      app.Step(float(now - last));
      benchmark::DoNotOptimize(app.Service<Graphics>().ReadScreen({0, 0, 1, 1}));  // waits for the picture
      last = now;
    }
  }
  static double Now() {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
  }

  // The scene is asked first, so the session's frame is looked at only once the scanner is on.
  bool HasPicture() { return IsOn("ARMarkerScan") && app.Service<ARSession>().Frame().picture; }
  bool IsReady() {
    auto* markers = app.FindComponent<Markers::TrackerMarkerLoader>();
    return markers && markers->markerInitilized;
  }
  SimulatedRoom& Room() { return *app.Service<ARSession>().Room(); }
  Markers::AssetLoaderQueue& Queue() { return *app.FindComponent<Markers::AssetLoaderQueue>(); }
  Vec3 PlaceOf(const std::string& marker) {
    // Takes the first print whose picture name contains the text.
    for (const RoomPrint& print : Room().Prints()) {
      if (print.picture->name.find(marker) != std::string::npos) return print.pose.position;
    }
    std::abort();
  }
  // Looks down at 45 degrees; 0.4 puts the camera about 0.57 away.
  void Look(Vec3 at, float from) { Room().MoveCamera(at + Vec3(from, from, 0), at); }
};

// Two projects on their prints, with a hand that isn't quite still; below 33 ms.
void TwoProjects(benchmark::State& state) {
  Scanner user;
  user.Open();
  auto& markers = *user.app.FindComponent<Markers::TrackerMarkerLoader>();
  std::vector<RoomPrint> two;
  for (const RoomPrint& print : user.Room().Prints()) {
    const std::string& name = print.picture->name;
    bool isWanted = name.find("little-harbour") != name.npos || name.find("harbour-whale") != name.npos;
    // The size before adding is the place on the table, so the two get 0 and 1.
    if (isWanted) two.push_back(RoomPrint::OnTable(print.picture, int(two.size())));
  }
  // Must come before PlaceOf is asked below, since the prints have new places from here on.
  user.Room().SetPrints(two);
  Vec3 middle(0);
  for (const char* id : {"little-harbour", "harbour-whale"}) {
    user.Look(user.PlaceOf(id), 0.4f);
    auto& target = *markers.Owner().FindChild(id)->GetComponent<Markers::TrackerImageTargetController>();
    // Each project is loaded from close by before the camera goes on to the next.
    user.Until([&] { return target.markerLoader->finishedLoadingObject; });
    // Half of each place adds up to the point midway between the two.
    middle += user.PlaceOf(id) / 2.0f;
  }
  user.Look(middle, 0.7f);
  // From further away both have to be in sight and active, or only one would be measured.
  user.Until([&] { return user.Queue().MarkerActive.Count() >= 2; });
  float time = 0;
  for (auto _ : state) {
    // Sways by 0.02 to either side, once in about 209 frames.
    user.Look(middle + Vec3(0, 0, 0.02f * std::sin(time += 0.03f)), 0.7f);
    user.app.Step(1.0f / 30);
    benchmark::DoNotOptimize(user.app.Service<Graphics>().ReadScreen({0, 0, 1, 1}));
  }
}
BENCHMARK(TwoProjects)->Unit(benchmark::kMillisecond)->MinTime(3)->UseRealTime();

// Of all known markers, one that comes into sight; below 0.5 s.
void FindAMarker(benchmark::State& state) {
  Scanner user;
  user.Open();
  for (auto _ : state) {
    // Looks away until no marker is active, so that each iteration starts from nothing found. This
    // isn't timed.
    user.Room().MoveCamera({0, 1.5f, 0}, {0, 1.5f, 2});
    user.Until([&] { return user.Queue().MarkerActive.IsEmpty(); });
    double start = Scanner::Now();
    user.Look(user.PlaceOf("harbour-whale"), 0.4f);
    user.Until([&] { return !user.Queue().MarkerActive.IsEmpty(); });
    state.SetIterationTime(Scanner::Now() - start);
  }
}
BENCHMARK(FindAMarker)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(5);

// From the press on "Scan" to the camera's picture, below 3 s of which the page takes one to give way, and
// from there until the markers are ready, below 2 s.
void OpenTheScanner(benchmark::State& state) {
  bool isForMarkers = state.range(0);
  for (auto _ : state) {
    // A new app each time, as the scanner can be opened for the first time only once in each.
    Scanner user;
    user.Start([&] { user.app.LoadScene("WebInterface"); });
    user.app.Run(2);
    double start = Scanner::Now();
    MokInterface::OpenScanner();
    user.Until([&] { return user.HasPicture(); });
    double seen = Scanner::Now();
    if (isForMarkers) user.Until([&] { return user.IsReady(); });
    // Without markers, the second that the page takes is added, because OpenScanner is called
    // directly here. With markers, only the time after the first picture counts.
    state.SetIterationTime(isForMarkers ? Scanner::Now() - seen : seen - start + 1);
  }
}
BENCHMARK(OpenTheScanner)
    ->Unit(benchmark::kMillisecond)
    ->UseManualTime()
    ->Iterations(3)
    ->Arg(false)
    ->Arg(true);

}  // namespace

}  // namespace Mokura
