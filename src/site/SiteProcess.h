#pragma once
#include <chrono>
#include <string>

#include "core/Engine.h"
#include "engine/base/Result.h"

namespace Mokura::Site {

// The web application in a process of its own, so that the app's frames don't wait for it. It ends with this
// object, and also when the app crashes. Its port belongs to the app: whoever got it while no site is there
// could give the app orders.
class SiteProcess {
 public:
  SiteProcess() = default;
  ~SiteProcess();
  SiteProcess(const SiteProcess&) = delete;

  static constexpr int listenerInSite = 3;  // the open file that the site answers at

  // `home`: the folder of the app's files. Returns the address, such as "http://127.0.0.1:40123". The site
  // goes on starting; who asks it meanwhile waits for the answer.
  Result<std::string> Start(const std::string& home);
  // Starts it again when it has ended. To be called all the time: that costs nothing.
  void KeepRunning();

 private:
  Result<void> Launch();

  std::string home_;
  std::chrono::steady_clock::time_point launched_;
  int process_ = -1;
  int listener_ = -1;
  int lifeline_ = -1;  // the site ends when this is closed
};

}  // namespace Mokura::Site
