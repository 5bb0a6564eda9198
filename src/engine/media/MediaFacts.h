#pragma once

namespace Engine {

struct MediaFacts {
  int width = 0, height = 0;         // 0: only sound
  double length = 0;                 // in seconds; 0 when the file doesn't tell
  int sampleRate = 0, channels = 0;  // 0: no sound
};

}  // namespace Engine
