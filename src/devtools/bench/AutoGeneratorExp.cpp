/*
 * A routine that raises a number twice a second and shows it as a time in the scene.
 */
#include "devtools/bench/AutoGeneratorExp.h"

#include "engine/scene/App.h"

namespace Mokura::DevTools {

std::string AutoGeneratorExp::Format(float seconds) {
  // Minutes, seconds and milliseconds are cut from one number: 75.25 gives 75 / 60 = 1, 75 % 60 =
  // 15 and 250, so "01:15:250".
  int whole = int(seconds), milliseconds = int(std::lround(std::fmod(seconds * 1000, 1000.0f)));
  char text[32];
  std::snprintf(text, sizeof text, "%02d:%02d:%03d", whole / 60, whole % 60, milliseconds);
  return text;
}

Routine AutoGeneratorExp::Run() {
  for (;;) {
    exp_points += 2 * GetApp().Time().Delta();
    timeText = Format(exp_points);
    expText->Show("EXP Pointauto-generated exp: " + timeText, {.depth = 0.05f});
    co_await Seconds(0.5);
  }
}

}  // namespace Mokura::DevTools
