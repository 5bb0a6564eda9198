#pragma once
#include <exception>
#include <string>
#include <string_view>

#include "engine/base/Logger.h"

namespace Engine {

// Runs code that the engine calls for someone else: a hook, a listener, a callback. A failure that leaves it
// is logged with these names, and the engine goes on. False when it failed.
template <class Action>
bool Guarded(std::string_view who, std::string_view what, Action&& action) {
  auto report = [&](const char* failure) {
    Logger::Exception(std::string(who) + ", " + std::string(what) + ": " + failure);
    return false;
  };
  try {
    action();
    return true;
  } catch (const std::exception& failure) {
    return report(failure.what());
  } catch (...) {
    return report("unknown failure");
  }
}

}  // namespace Engine
