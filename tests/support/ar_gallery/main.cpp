// ar_gallery FOLDER [phone|tablet|desktop ...]: pictures of the sample project in the simulated room, from
// the search for a place on.
#include <iostream>

#include "engine/ar/ARSession.h"
#include "engine/ar/SimulatedRoom.h"
#include "engine/render/Camera.h"
#include "support/AppGallery.h"
#include "viewer/menus/WatermarkController.h"
#include "viewer/modes/ARManager.h"

using namespace Mokura;

namespace {

// Leads one running app through a fixed tour in which each picture builds on the state the
// previous steps left, so the order of the steps matters. Press, Look and Pull let frames run
// before a picture is taken.
class Gallery : public AppGallery {
 public:
  using AppGallery::AppGallery;

  void TakeAll() {
    StartWithFile(ProjectOpener::Samples().at(0));
    RunUntil([&] { return !ShownScene().empty(); });
    app.Run(3, 0.1f);
    auto& band = *app.FindComponent<Viewer::WatermarkController>();
    band.projectNameText->text = "Little Harbour";
    band.creatorNameText->text = "By Marigold";
    band.ShowWatermark(true);
    app.Run(0.2);
    Take("0-3d");
    band.ShowWatermark(false);
    Press("Surroundings");
    Take("1-surroundings");
    Press("Surroundings");

    Press("AR");
    // Without a camera picture the tour ends here, with just the two pictures taken so far.
    if (!RunUntil([&] { return app.Service<ARSession>().Frame().picture != nullptr; })) {
      std::cerr << "AR doesn't begin\n";
      return;
    }
    app.Run(1.5, 0.1f);
    // The warning is optional: when there is no OK button, picture 2 is left out and the tour goes
    // on.
    if (auto* ok = FindButton("OK")) {
      Take("2-warning");
      ok->Click();
    }
    Look("3-searching", {0, 1.5f, 0}, {0, 1.6f, 2});
    for (int step = 0; step < 12; ++step) {  // around the room, as people do
      // Over the twelve steps the camera goes forward from z 0 to 1.1, while the point it looks at
      // sweeps from x -1.5 to 0.7.
      Room().MoveCamera({0, 1.5f, 0.1f * float(step)}, {-1.5f + 0.2f * float(step), 0, 1.7f});
      app.Run(0.3, 0.05f);
    }
    Look("4-floor", {0, 1.5f, 0}, {0.1f, 0, 1.5f});
    Press("PlaceButton");
    app.Run(2, 0.05f);
    Take("5-placed");
    Look("6-above", {0.1f, 1.7f, 1.1f}, {0.1f, 0, 1.5f});
    Look("7-low", {0, 0.35f, 0.6f}, {0.1f, 0.15f, 1.5f});
    Look("8-close", {-0.3f, 0.5f, 1}, {0.1f, 0.1f, 1.5f});
    Pull();
    Press("ShowTips");
    Take("9-tips");
    Press("ShowTips");

    Press("ResetPosition");
    Look("a-table", {-0.4f, 1.45f, 0.7f}, {-1.6f, 0.75f, 1.1f});
    Press("PlaceButton");
    app.Run(2, 0.05f);
    Take("b-on-table");

    Press("ResetPosition");
    Look("c-poster", {0.1f, 1.5f, 1.9f}, {-0.05f, 0.78f, 2.74f});
    Press("3D");
    app.Run(2, 0.1f);
    Take("d-3d-again");
  }

 private:
  SimulatedRoom& Room() { return *app.Service<ARSession>().Room(); }
  void Press(const char* name) {
    SceneObject* control = app.FindObject(name);
    // A missing control is reported and passed over, so the later pictures are still taken.
    if (!control) {
      std::cerr << "there is no " << name << "\n";
      return;
    }
    Tap(control->GetComponent<UIRect>()->ScreenArea().Center());
    app.Run(0.6, 0.05f);
  }
  // A finger on the project moves it.
  void Pull() {
    auto& input = app.Service<Input>();
    const SceneObject& world = *app.FindComponent<Viewer::ARManager>()->mokuraWorldGO;
    // The touch begins where the project's position falls on the screen.
    Vec2 finger(Camera::Main(app)->WorldToScreen(world.Position()));
    input.PostTouch(1, TouchPhase::Began, finger);
    for (int step = 1; step < 12; ++step) {
      app.Step(0.02f);
      // Offsets count from the first point, not from the last one: step 11 gives (110, 33), which
      // is also where the finger lifts.
      input.PostTouch(1, TouchPhase::Moved, finger + Vec2(10, 3) * float(step));
    }
    app.Step(0.02f);
    // Taken while the finger is still down.
    Take("8-pulled");
    input.PostTouch(1, TouchPhase::Ended, finger + Vec2(110, 33));
    app.Run(0.2);
  }
  void Look(const char* name, Vec3 from, Vec3 at) {
    Room().MoveCamera(from, at);
    app.Run(1.5, 0.05f);
    Take(name);
  }
};

}  // namespace

int main(int count, char** arguments) { return TakeOnDevices<Gallery>(count, arguments); }
