#pragma once
#include <string>

namespace Mokura::Web {

// What the host app wants to be shown.
struct HostIntent {
  std::string message;  // "launch_message": free text
  std::string action;   // "action_message": "scan" or "view"
  std::string config;   // "nativeDataConfig_message": JSON
};

// An app that this one runs in. Bound in the app's container when there is one.
class IHostApp {
 public:
  virtual ~IHostApp() = default;
  virtual HostIntent Intent() = 0;
  virtual void ShowMainActivity(const std::string& argument) = 0;  // it takes over again
};

}  // namespace Mokura::Web
