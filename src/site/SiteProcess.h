#pragma once
#include <chrono>
#include <string>

#include "core/Engine.h"
#include "engine/base/Result.h"
#include "engine/data/Crypto.h"

namespace Mokura::Site {

// The web application in a process of its own, so that the app's frames don't wait for it. It ends with this
// object, and also when the app crashes. Its port belongs to the app: whoever got it while no site is there
// could give the app orders. While the site can't start, the port is kept, but nobody is answered there.
class SiteProcess {
 public:
  SiteProcess();
  explicit SiteProcess(std::string program) : program_(std::move(program)) {}
  ~SiteProcess();
  SiteProcess(const SiteProcess&) = delete;

  static constexpr int listenerInSite = 3;  // the open file that the site answers at

  const std::string& Address() const { return address_; }
  // By which the site knows the app and its pages: see Website. Another one each time.
  const std::string& Cookie() const { return cookie_; }

  // `home`: the folder of the app's files. Returns the address, such as "http://127.0.0.1:40123". The site
  // goes on starting; who asks it meanwhile waits for the answer.
  Result<std::string> Start(const std::string& home);
  // Starts it again when it has ended, with a long pause after many quick ends. To be called all the time:
  // that costs nothing.
  void KeepRunning();
  // For when somebody asks for it again; nothing while it runs.
  void TryAgain();

 private:
  void Launch();  // a failure counts as an end

  std::string program_, home_, address_;
  const std::string cookie_ = "mokura=" + NewGuid();
  std::chrono::steady_clock::time_point launched_;
  int quickEnds_ = 0;  // one after the other
  int process_ = -1;
  int listener_ = -1;
  int lifeline_ = -1;  // by it the site learns the cookie, and it ends when this is closed
};

}  // namespace Mokura::Site
