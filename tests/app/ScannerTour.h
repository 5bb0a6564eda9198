#pragma once
#include "app/InTheRoom.h"
#include "app/RunningApp.h"
#include "app/SmallProject.h"
#include "backend/Locations.h"
#include "engine/ar/ImageTracker.h"
#include "engine/storage/Files.h"
#include "engine/storage/Preferences.h"
#include "markers/MarkerCaches.h"
#include "markers/content/AssetLoaderQueue.h"
#include "markers/content/MarkerLoader.h"
#include "markers/targets/TrackerMarkerLoader.h"
#include "support/RunUntil.h"

namespace Mokura {

// A user in the marker scanner, who has the projects on their device.
class ScannerTour : public RunningApp {
 public:
  // The markers that the scanner knows, among those that come with the app. The small project stands on each,
  // with this script.
  void KnowMarkers(const std::vector<std::string>& ids, const std::string& script = "") {
    app.Service<Preferences>().SetFloat("MarkerVersion", Markers::MarkerCaches::markerVersion);
    ListMarkerData list;
    for (const std::string& id : ids) {
      list.marker_id.push_back(id);
      list.project_id.push_back(id);
      ASSERT_TRUE(WriteSmallProject(*Locations::Instance().ProjectFile(id), script));
    }
    std::string path = *Markers::MarkerCaches(app).List("MokuraMarker");
    ASSERT_TRUE(Files::Write(path, std::string_view(ToJson(list))));
  }
  void OpenScanner() {
    Start([this] { app.LoadScene("ARMarkerScan"); });
    ASSERT_TRUE(RunUntil([&] { return IsOn("ARMarkerScan"); }));
    app.FindComponent<ImageTracker>()->patience = 1.5f;  // other tests may slow this one down
    ASSERT_TRUE(Wait([&] { return markers().markerInitilized; }));
    double end = app.Time().Now() + 3;
    Wait([&] { return FindButton("OK") || app.Time().Now() > end; });
    if (auto* ok = FindButton("OK")) ok->Click();  // phones ask to mind the surroundings
  }

  // In real time: other threads look for the markers.
  bool Wait(const std::function<bool()>& condition) {
    return Engine::RunUntil(app, condition, patience, 1 / 30.0f, std::chrono::milliseconds(15));
  }
  void Rest(double seconds) {
    Wait([&, end = app.Time().Now() + seconds] { return app.Time().Now() >= end; });
  }

  Markers::TrackerMarkerLoader& markers() { return *app.FindComponent<Markers::TrackerMarkerLoader>(); }
  Markers::AssetLoaderQueue& queue() { return *app.FindComponent<Markers::AssetLoaderQueue>(); }
  Markers::TrackerImageTargetController& Target(const std::string& markerId) {
    return *markers().Owner().FindChild(markerId)->GetComponent<Markers::TrackerImageTargetController>();
  }
  bool IsPlaced(const std::string& markerId) { return Target(markerId).markerLoader->finishedLoadingObject; }
  SimulatedRoom& room() { return RoomOf(*this); }

  // The control with this text.
  void TapText(const std::string& text) {
    for (Label* label : app.FindComponents<Label>()) {
      if (label->text != text) continue;
      Tap(Middle(*label));
      return app.Run(0.3);
    }
    FAIL() << "nothing says " << text;
  }
};

}  // namespace Mokura
