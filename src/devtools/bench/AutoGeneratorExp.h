#pragma once
#include <string>

#include "core/Engine.h"
#include "engine/text/TextRenderer.h"

namespace Mokura::DevTools {

// Counts up for as long as it is watched.
class AutoGeneratorExp final : public Component {
 public:
  float exp_points = 100;
  Wired<TextRenderer> expText{"expText"};
  std::string timeText;

  static std::string Format(float seconds);  // "01:40:000"
  void OnFirstFrame() override { StartRoutine(Run()); }

 private:
  Routine Run();
};

}  // namespace Mokura::DevTools
