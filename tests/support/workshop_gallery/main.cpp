// workshop_gallery FOLDER [phone|tablet|desktop ...]: pictures of the toy workshop: at rest, at work, and
// after.
#include "engine/ar/ARSession.h"
#include "engine/ar/SimulatedRoom.h"
#include "engine/render/Camera.h"
#include "engine/ui/Toggle.h"
#include "interactions/machines/SwitchManager.h"
#include "support/AppGallery.h"
#include "viewer/ar/PlaceARFrameworkObject.h"
#include "viewer/modes/ARManager.h"
#include "viewer/scenes/SceneInfoPopup.h"
#include "viewer/scenes/SceneScrollRect.h"

using namespace Mokura;

namespace {

// Each Take method assumes the state this constructor leaves: the second sample opened and one of
// its scenes shown. main makes a new gallery for each part, so no part has to tidy up for the
// next.
class Gallery : public AppGallery {
 public:
  Gallery(const std::string& folder, const DeviceProfile& profile) : AppGallery(folder, profile) {
    StartWithFile(ProjectOpener::Samples().at(1));
    // Loading takes an unknown number of frames, so this waits for a scene to show; the fixed run
    // after it lets things come to rest.
    RunUntil([&] { return !ShownScene().empty(); });
    app.Run(4, 0.1f);
  }

  // Click flips the menu's toggle, so its calls come in pairs: the menu is open for Play and Stop,
  // and closed while the machines are photographed at work.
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
      // A short first wait catches the start, then the pictures come at an even pace: 0.25, 1.75,
      // 3.25 seconds and so on up to 7.75.
      app.Run(i ? 1.5 : 0.25, 0.04f);
      Take("5-at-work-" + std::to_string(i));
    }
    Click("Machines");
    FindButton("Stop")->Click();
    Click("Machines");
    Take("6-after");
  }

  void TakeSounds() {
    Open(1);
    Take("7-sounds");
    TapOn("loudspeaker", 2.3);
    Take("8-music");
    TapOn("music-box", 2);
    TapOn("parrot", 0.5);
    Take("8-listening");
  }

  void TakeGarden() {
    Open(2);
    Take("9-garden");
    // Closed before the tap, so that the popup is neither hit nor in the picture.
    app.FindComponent<Viewer::SceneInfoPopup>()->Close();
    TapOn("present", 1.5);
    Take("9-present");
    Camera& camera = *Camera::Main(app);
    // Moves the camera towards the origin without turning it: a coordinate of 5 becomes 3.
    camera.Owner().SetPosition(camera.Owner().Position() * Vec3(0.6f));
    app.Run(2, 0.04f);
    Take("9-closer");
  }

  // On the floor of the simulated room.
  void TakeAR() {
    Open(2);
    app.FindComponent<Viewer::ARManager>()->SwitchARMode();
    // The room's camera is moved only once the session delivers pictures.
    RunUntil([&] { return app.Service<ARSession>().Frame().picture != nullptr; });
    auto look = [&](Vec3 from) { app.Service<ARSession>().Room()->MoveCamera(from, {0, 0, 1.4f}); };
    look({0.2f, 1.2f, 0.4f});
    auto& placement = *app.FindComponent<Viewer::PlaceARFrameworkObject>();
    // PlaceObject waits for a valid pose, which comes from looking at the floor for a while. The
    // second look goes from about 1.57 to 0.74 away from the point (0, 0, 1.4).
    RunUntil([&] { return placement.placementPoseIsValid; });
    placement.PlaceObject();
    app.Run(3, 0.1f);
    look({0.3f, 0.45f, 0.9f});
    app.Run(1, 0.1f);
    Take("10-garden-in-ar");
    // The mode stays on and nothing is placed again; the other scene is opened in the AR view as
    // it is.
    Open(0);
    app.FindComponent<Interactions::ToggleSwitch>()->Press();
    app.Run(3, 0.05f);
    Take("10-machines-in-ar");
  }

 private:
  // Flips the toggle rather than setting it, so a second call undoes the first.
  void Click(const char* toggle) {
    auto& button = *app.FindObject(toggle)->GetComponent<Toggle>();
    button.SetIsOn(!button.IsOn());
    app.Run(0.6, 0.1f);
  }

  // The index isn't checked, so it must be below the number of scenes in the sample.
  void Open(size_t scene) {
    app.FindComponent<Viewer::SceneScrollRect>()->GetSceneButtons()[scene]->switchSceneButton->Click();
    app.Run(3, 0.1f);
  }
  // Taps every creation whose name contains the given text, at the point where its position
  // appears on screen. If none matches, only the time passes.
  void TapOn(const std::string& toy, double seconds) {
    for (SceneObject* object : app.FindObject("Creations")->Children()) {
      if (object->Name().find(toy) == std::string::npos) continue;
      Vec3 point = Camera::Main(app)->WorldToScreen(object->Position());
      Tap({point.x, point.y});
    }
    app.Run(seconds, 0.04f);
  }
};

}  // namespace

int main(int count, char** arguments) {
  if (count < 2) return 1;
  const std::pair<std::string, void (Gallery::*)()> parts[] = {{"machines", &Gallery::TakeMachines},
                                                               {"sounds", &Gallery::TakeSounds},
                                                               {"garden", &Gallery::TakeGarden},
                                                               {"ar", &Gallery::TakeAR}};
  // The check above ensures at least two arguments; with fewer, this range would end before it
  // began.
  std::vector<std::string> wanted(arguments + 2, arguments + count);
  for (const char* device : {"phone", "tablet", "desktop"}) {
    for (auto& [name, take] : parts) {
      bool isWanted =
          wanted.empty() || std::ranges::count(wanted, name) + std::ranges::count(wanted, device) == 2;
      // The gallery is a temporary that lives until the chosen method returns, so each part on
      // each device starts with a fresh app.
      if (isWanted) (Gallery(arguments[1], *DeviceProfile::Named(device)).*take)();
    }
  }
}
