// marker_gallery FOLDER [phone|tablet|desktop ...]: pictures of the marker scanner in the simulated room.
#include <iostream>

#include "backend/Locations.h"
#include "engine/ar/ARSession.h"
#include "engine/ar/SimulatedRoom.h"
#include "engine/storage/Files.h"
#include "markers/content/AssetLoaderQueue.h"
#include "support/AppGallery.h"

using namespace Mokura;

namespace {

// Plays one scan from start to end and takes a picture at each stage. The steps build on each
// other, since the app and the camera keep their state between pictures.
class Gallery : public AppGallery {
 public:
  using AppGallery::AppGallery;

  void TakeAll() {
    // A sample takes the place of the file of "little-harbour"; if it can't be copied, no picture
    // is taken.
    std::string sample = ProjectOpener::Samples().at(0);
    if (!Files::Copy(sample, *Locations::Instance().ProjectFile("little-harbour"))) return;
    Start([this] { app.LoadScene("ARMarkerScan"); });
    RunUntil([&] { return IsOn("ARMarkerScan"); });
    app.Run(0.3);
    Take("0-loading");
    RunUntil([&] { return !app.FindObject("LoadingPanel") && Session().Frame().picture; });
    app.Run(1.5);
    if (auto* ok = FindButton("OK")) ok->Click();
    app.Run(1);
    Take("1-nothing");

    Look({-0.7f, 1.35f, 0.6f}, {-1.5f, 0.756f, 0.6f});
    auto& queue = *app.FindComponent<Markers::AssetLoaderQueue>();
    // A timeout is only reported. The pictures are still taken and show how far the scan came.
    if (!Wait([&] { return !queue.MarkerActive.IsEmpty(); }, 10)) std::cerr << "no marker is found\n";
    Take("2-found");
    if (!Wait([&] { return queue.progressMarkerDownload.Get() > 0; }, 40)) std::cerr << "no project comes\n";
    Rest(1.5);
    Take("3-layout");
    if (auto* done = FindButton("Done")) done->Click();
    Rest(1);
    Take("4-placed");
    // Turns the camera from the spot that it has faced since "2-found" to another side of the
    // room.
    Look({0, 1.5f, 0}, {0, 1, 2});
    Rest(1);
    Take("5-lost");
  }

 private:
  ARSession& Session() { return app.Service<ARSession>(); }
  void Look(Vec3 from, Vec3 at) { Session().Room()->MoveCamera(from, at); }
  // In real time, for the threads that look for markers.
  bool Wait(const std::function<bool()>& condition, double seconds) {
    // Ten seconds are 300 frames of app time. With 20 ms of sleep each they last at least 6 real
    // seconds.
    for (int frame = 0; frame < seconds * 30; ++frame) {
      if (condition()) return true;
      app.Step(1 / 30.0f);
      std::this_thread::sleep_for(std::chrono::milliseconds(20));
    }
    return false;
  }
  // The condition never holds, so the full time passes.
  void Rest(double seconds) {
    Wait([] { return false; }, seconds);
  }
};

}  // namespace

int main(int count, char** arguments) { return TakeOnDevices<Gallery>(count, arguments); }
