// tutorial_gallery FOLDER phone|tablet|desktop: plays the editor's tutorial to its end, with a picture of
// each step before and after it is done.
#include <fstream>

#include "app/TutorialPlayer.h"
#include "core/events/EventManager.h"
#include "core/events/MenuEvents.h"

using namespace Mokura;

namespace {

const DeviceProfile profiles[] = {{"phone", 390, 844, 160, 0, 0, false},
                                  {"tablet", 1024, 768, 160, 0, 0, false},
                                  {"desktop", 1280, 800, 96, 0, 0, true}};

void Take(AppDriver& driver, const std::string& path) {
  Bytes file = EncodePng(driver.app.Service<Graphics>().ReadScreen());
  std::ofstream(path, std::ios::binary).write(reinterpret_cast<const char*>(file.data()), long(file.size()));
}

}  // namespace

int main(int count, char** arguments) {
  for (const DeviceProfile& profile : profiles) {
    if (count != 3 || profile.name != arguments[2]) continue;
    AppDriver driver(profile);
    driver.app.LoadScene("WebInterface");
    driver.app.Run(0.2, 0.1f);
    (void)driver.app.Service<ProjectOpener>().EditFile(ProjectOpener::Samples().at(0));
    driver.RunUntil([&] { return !driver.ShownScene().empty() && !driver.app.FindObject("LoadingPanel"); });
    driver.app.Run(1, 0.1f);
    Raise(MenuEvents::MenuOpenEvent{"ProjectMenu"});
    driver.app.Run(1, 0.1f);
    std::string path = std::string(arguments[1]) + "/" + profile.name + "-";
    Take(driver, path + "00.png");
    if (Button* button = driver.FindButton("Tutorial")) driver.Tap(AppDriver::Middle(*button));
    TutorialPlayer player(driver, profile.name == "desktop");
    int number = 1;
    for (const auto& step : TutorialPlayer::Steps()) {
      bool isThere = player.WaitFor(step);
      std::string name = path + (number < 10 ? "0" : "") + std::to_string(number);
      ++number;
      Take(driver, name + "a.png");
      bool isDone = isThere && player.Play(step);
      std::printf("%s %s: %s\n", profile.name.c_str(), step.message,
                  !isThere ? "didn't come"
                  : isDone ? "done"
                           : "NOT done");
      if (!isDone) return 1;
      driver.app.Run(0.6);
      Take(driver, name + "b.png");
    }
    return 0;
  }
  std::fprintf(stderr, "usage: tutorial_gallery FOLDER phone|tablet|desktop\n");
  return 2;
}
