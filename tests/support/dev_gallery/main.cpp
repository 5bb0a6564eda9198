// dev_gallery FOLDER phone|tablet|desktop [BUTTON...]: the app as it is started for developers, with the
// sample project open; a picture after each press of a button, which is named by its object.
#include "core/state/MokuraRuntimeSettings.h"
#include "support/AppGallery.h"

using namespace Mokura;

int main(int count, char** arguments) {
  auto profile = count > 2 ? DeviceNamed(arguments[2]) : std::nullopt;
  if (!profile)
    return std::fprintf(stderr, "usage: dev_gallery FOLDER phone|tablet|desktop [BUTTON...]\n"), 2;
  MokuraRuntimeSettings::isDevStart = true;
  AppGallery driver(arguments[1], *profile);
  App& app = driver.app;
  driver.StartWithFile(ProjectOpener::Samples().at(0));
  driver.RunUntil([&] { return !driver.ShownScene().empty(); });
  app.Run(1);
  for (int i = 2; i < count; ++i) {
    if (i > 2) {
      SceneObject* object = app.FindObject(arguments[i]);
      if (!object) return std::fprintf(stderr, "there is no %s\n", arguments[i]), 1;
      driver.Tap(AppDriver::Middle(*object->GetComponent<UIRect>()));
      for (int frame = 0; frame < 60; ++frame) {
        app.Step(0.02f);
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
      }
    }
    driver.Take(std::to_string(i - 2) + "-" + (i > 2 ? arguments[i] : "start"));
  }
}
