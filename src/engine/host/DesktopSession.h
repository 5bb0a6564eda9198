#pragma once
#include <gio/gio.h>

#include <functional>
#include <string>
#include <vector>

namespace Engine {

// The user's session on the desktop. While there is work that may not be saved, it asks before it ends. Its
// end, and that of the program by the system, call `close` as a click that closes the window does.
class DesktopSession {
 public:
  DesktopSession(std::string id, std::function<void()> close);
  ~DesktopSession();
  DesktopSession(const DesktopSession&) = delete;

  void SetUnsaved(bool isUnsaved);

 private:
  void Join();
  void OnSignal(const std::string& name);
  // Of the session's manager, or of what it has for this program. Null when it fails.
  GVariant* Call(const std::string& object, const char* interface, const char* method, GVariant* arguments);

  std::string id_;
  std::function<void()> close_;
  GDBusConnection* bus_;  // null without one
  std::string client_;    // what the manager has for this program; empty without a manager
  unsigned listening_ = 0;
  bool isUnsaved_ = false;
  unsigned hold_ = 0;  // on the session; 0: none
  std::vector<unsigned> signals_;
};

}  // namespace Engine
