#pragma once
#include <chrono>
#include <thread>

#include "engine/scene/App.h"

namespace Engine {

// How long tests wait, in real seconds, for what servers, decoders and other threads do. It costs nothing
// when all is well, and is enough on the busiest machine. Once it was in vain, something is broken, and the
// program's later waits are short.
inline double patience = 120;

// Runs the app until the condition holds; false when the real time was up before. The app's own time goes on
// by `frame` in every `pause`: it flies, unless what is waited for has to keep pace with it.
template <class Condition>
bool RunUntil(App& app, Condition&& condition, double seconds = patience, float frame = 0.02f,
              std::chrono::microseconds pause = std::chrono::microseconds(200)) {
  using Clock = std::chrono::steady_clock;
  auto end = Clock::now() + std::chrono::duration<double>(seconds);
  while (!condition()) {
    if (Clock::now() > end) {
      if (seconds >= patience) patience = 5;
      return false;
    }
    app.Step(frame);
    std::this_thread::sleep_for(pause);
  }
  return true;
}

}  // namespace Engine
