// marker_gallery FOLDER [phone|tablet|desktop ...]: pictures of the marker scanner in the simulated room.
#include <fstream>
#include <iostream>

#include "app/AppDriver.h"
#include "backend/Backend.h"
#include "engine/ar/ARSession.h"
#include "engine/ar/SimulatedRoom.h"
#include "engine/storage/Files.h"
#include "markers/content/AssetLoaderQueue.h"

using namespace Mokura;

namespace {

class Gallery : public AppDriver {
 public:
  Gallery(const std::string& folder, const DeviceProfile& profile)
      : AppDriver(profile), prefix_(folder + "/" + profile.name + "-") {}

  void TakeAll() {
    std::string sample = ProjectOpener::Samples().at(0);
    if (!Files::Copy(sample, *Backend::Instance().Where().ProjectFile("little-harbour"))) return;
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
    if (!Wait([&] { return !queue.MarkerActive.IsEmpty(); }, 10)) std::cerr << "no marker is found\n";
    Take("2-found");
    if (!Wait([&] { return queue.progressMarkerDownload.Get() > 0; }, 40)) std::cerr << "no project comes\n";
    Rest(1.5);
    Take("3-layout");
    if (auto* done = FindButton("Done")) done->Click();
    Rest(1);
    Take("4-placed");
    Look({0, 1.5f, 0}, {0, 1, 2});
    Rest(1);
    Take("5-lost");
  }

 private:
  ARSession& Session() { return app.Service<ARSession>(); }
  void Look(Vec3 from, Vec3 at) { Session().Room()->MoveCamera(from, at); }
  // In real time, for the threads that look for markers.
  bool Wait(const std::function<bool()>& condition, double seconds) {
    for (int frame = 0; frame < seconds * 30; ++frame) {
      if (condition()) return true;
      app.Step(1 / 30.0f);
      std::this_thread::sleep_for(std::chrono::milliseconds(20));
    }
    return false;
  }
  void Rest(double seconds) {
    Wait([] { return false; }, seconds);
  }
  void Take(const std::string& name) {
    app.Step(0.02f);
    Bytes file = EncodePng(app.Service<Graphics>().ReadScreen());
    std::ofstream(prefix_ + name + ".png", std::ios::binary)
        .write(reinterpret_cast<const char*>(file.data()), long(file.size()));
  }

  std::string prefix_;
};

}  // namespace

int main(int count, char** arguments) {
  if (count < 2) {
    std::cerr << "marker_gallery: say where the pictures go\n";
    return 2;
  }
  std::vector<std::string> names(arguments + 2, arguments + count);
  if (names.empty()) names = {"phone", "tablet", "desktop"};
  for (const std::string& name : names) Gallery(arguments[1], *DeviceProfile::Named(name)).TakeAll();
}
