#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace Engine {

enum class LogLevel { Info, Warning, Error, Exception };

// The process's log: free-text lines to the standard error stream and to hooks. Safe to call from any thread;
// hooks run on the calling thread.
class Logger {
 public:
  using Hook = std::function<void(LogLevel, const std::string& message)>;

  static void Info(std::string_view message) { Write(LogLevel::Info, message); }
  static void Warning(std::string_view message) { Write(LogLevel::Warning, message); }
  static void Error(std::string_view message) { Write(LogLevel::Error, message); }
  static void Exception(std::string_view message) { Write(LogLevel::Exception, message); }
  static void Write(LogLevel level, std::string_view message);

  // Lines below the filter go nowhere.
  static void SetFilter(LogLevel lowest);

  static int AddHook(Hook hook);
  static void RemoveHook(int id);
};

// Keeps every line that is logged while it lives; for tests and for screens that show the log.
class LogCapture {
 public:
  LogCapture();
  ~LogCapture();
  LogCapture(const LogCapture&) = delete;
  LogCapture& operator=(const LogCapture&) = delete;

  std::string Text() const;
  bool Contains(std::string_view part) const { return Text().find(part) != std::string::npos; }

 private:
  struct State;
  std::shared_ptr<State> state_;
  int hook_;
};

}  // namespace Engine
