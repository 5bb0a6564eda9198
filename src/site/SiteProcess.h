#pragma once
#include <chrono>
#include <string>

#include "core/Engine.h"
#include "engine/base/Result.h"

namespace Mokura::Site {

// The web application in a process of its own, so that the app's frames don't wait for it. It ends with this
// object, and also when the app crashes.
class SiteProcess {
 public:
  SiteProcess() = default;
  ~SiteProcess();
  SiteProcess(const SiteProcess&) = delete;

  // `home`: the folder of the app's files. The app goes on starting meanwhile.
  Result<void> Start(const std::string& home);
  // Waits until the site is there. Such as "http://127.0.0.1:40123".
  Result<std::string> Address();
  // Starts it again at its old address when it has ended. To be called all the time: that costs nothing.
  void KeepRunning();

 private:
  Result<void> Launch(int output);  // a pipe that takes the address

  std::string home_, port_;  // no port: the site chooses one
  std::chrono::steady_clock::time_point launched_;
  int process_ = -1;
  int address_ = -1;   // it is read from here, once
  int lifeline_ = -1;  // the site ends when this is closed
};

}  // namespace Mokura::Site
