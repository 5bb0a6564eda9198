// workshop_gallery FOLDER [phone|tablet|desktop ...]: pictures of the toy workshop: at rest, at work, and after.
#include <fstream>

#include "app/AppDriver.h"
#include "engine/ui/Toggle.h"
#include "interactions/machines/SwitchManager.h"
#include "viewer/scenes/SceneScrollRect.h"

using namespace Mokura;

namespace {

class Gallery : public AppDriver {
 public:
  Gallery(const std::string& folder, const DeviceProfile& profile)
      : AppDriver(profile), prefix_(folder + "/" + profile.name + "-") {
    StartWithFile(ProjectOpener::Samples().at(1));
    RunUntil([&] { return !ShownScene().empty(); });
    app.Run(4, 0.1f);
  }

  void Take(const std::string& name) {
    app.Step(0.02f);
    Bytes file = EncodePng(app.Service<Graphics>().ReadScreen());
    std::ofstream(prefix_ + name + ".png", std::ios::binary)
        .write(reinterpret_cast<const char*>(file.data()), long(file.size()));
  }

  void TakeMachines() {
    Take("1-machines");
    Click("Machines");
    Take("2-menu");
    FindButton("Play")->Click();
    app.Run(1, 0.05f);
    Take("3-playing");
    auto& list = *app.FindComponent<Interactions::SwitchManager>()->MechanicalSelection;
    for (int i : {0, 3}) list.SetValue(i);
    app.Run(0.3, 0.1f);
    Take("4-switches");
    FindButton("Stop")->Click();
    Click("Machines");
    app.FindComponent<Interactions::ToggleSwitch>()->Press();
    for (int i = 0; i < 6; ++i) {
      app.Run(i ? 1.5 : 0.25, 0.04f);
      Take("5-at-work-" + std::to_string(i));
    }
    Click("Machines");
    FindButton("Stop")->Click();
    Click("Machines");
    Take("6-after");
  }

  void TakeOthers() {
    auto& strip = *app.FindComponent<Viewer::SceneScrollRect>();
    for (size_t i : {1, 2}) {
      strip.GetSceneButtons()[i]->switchSceneButton->Click();
      app.Run(4, 0.1f);
      Take("7-" + ShownScene());
    }
  }

 private:
  void Click(const char* toggle) {
    auto& button = *app.FindObject(toggle)->GetComponent<Toggle>();
    button.SetIsOn(!button.IsOn());
    app.Run(0.6, 0.1f);
  }

  std::string prefix_;
};

}  // namespace

int main(int count, char** arguments) {
  if (count < 2) return 1;
  for (const DeviceProfile& profile :
       {DeviceProfile::Phone(), DeviceProfile::Tablet(), DeviceProfile{"desktop", 1280, 800, 96, 0, 0, true}}) {
    if (count > 2 && std::find(arguments + 2, arguments + count, profile.name) == arguments + count) continue;
    Gallery gallery(arguments[1], profile);
    gallery.TakeMachines();
    gallery.TakeOthers();
  }
}
