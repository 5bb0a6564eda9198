/*
 * Sends each line that passes the level filter to the standard error stream and then to the hooks.
 * The hooks are shared by all threads under one lock, the level is atomic. LogCapture is itself
 * such a hook, gathering lines in a state of its own.
 */
#include "engine/base/Logger.h"

#include <atomic>
#include <cstdio>
#include <map>
#include <mutex>

namespace Engine {
namespace {

struct Hooks {
  std::mutex lock;
  std::map<int, std::shared_ptr<Logger::Hook>> byId;
  int nextId = 1;
};

// Never destroyed: objects that outlive main() may still log.
Hooks& AllHooks() {
  static Hooks& hooks = *new Hooks;
  return hooks;
}

std::atomic<LogLevel> lowestLevel{LogLevel::Info};

const char* Prefix(LogLevel level) {
  switch (level) {
    case LogLevel::Info:
      return "";
    case LogLevel::Warning:
      return "warning: ";
    case LogLevel::Error:
      return "error: ";
    case LogLevel::Exception:
      return "exception: ";
  }
  return "";
}

}  // namespace

void Logger::Write(LogLevel level, std::string_view message) {
  // Relies on the order of the enumerators, from Info up to Exception.
  if (level < lowestLevel) return;
  // The copy ends in a null character, which `%s` needs and a string_view doesn't promise.
  std::string text(message);
  std::fprintf(stderr, "%s%s\n", Prefix(level), text.c_str());

  // Called outside the lock, so that a hook may log or remove itself.
  std::map<int, std::shared_ptr<Hook>> hooks;
  {
    std::lock_guard guard(AllHooks().lock);
    if (AllHooks().byId.empty()) return;
    hooks = AllHooks().byId;
  }
  // These are shared pointers, so a hook that is removed meanwhile stays alive and may still get
  // this line.
  for (auto& [id, hook] : hooks) (*hook)(level, text);
}

void Logger::SetFilter(LogLevel lowest) { lowestLevel = lowest; }

int Logger::AddHook(Hook hook) {
  std::lock_guard guard(AllHooks().lock);
  int id = AllHooks().nextId++;
  AllHooks().byId[id] = std::make_shared<Hook>(std::move(hook));
  return id;
}

void Logger::RemoveHook(int id) {
  std::lock_guard guard(AllHooks().lock);
  AllHooks().byId.erase(id);
}

struct LogCapture::State {
  std::mutex lock;
  std::string text;
};

LogCapture::LogCapture() : state_(std::make_shared<State>()) {
  // Holds the state and not `this`, since a call already under way on another thread can outlast
  // the capture.
  hook_ = Logger::AddHook([state = state_](LogLevel, const std::string& message) {
    std::lock_guard guard(state->lock);
    state->text += message + "\n";
  });
}

LogCapture::~LogCapture() { Logger::RemoveHook(hook_); }

std::string LogCapture::Text() const {
  std::lock_guard guard(state_->lock);
  return state_->text;
}

}  // namespace Engine
