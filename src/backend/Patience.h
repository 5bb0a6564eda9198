#pragma once
#include <chrono>
#include <map>
#include <string>

#include "core/Engine.h"
#include "engine/net/Http.h"

namespace Mokura {

// How long servers may take to begin an answer, and who was asked in vain: a server that accepts requests and
// stays silent must not hold up what can go on without it. An app service.
class Patience {
 public:
  explicit Patience(App&) {}

  double seconds = 10;
  double shortSeconds = 3;   // where the device has a copy, or the same server has just kept silent
  double pauseSeconds = 10;  // within an answer, where the device has a copy; else HttpRequest::pauseLimit

  void Limit(HttpRequest& request, bool hasCopy = false) const;
  void Note(const std::string& address, const HttpResponse& response);
  // The address has kept silent, or everything lately asked of its server. Whoever has other ways doesn't ask
  // it again for a minute.
  bool IsInVain(const std::string& address) const;
  void Renew();  // the user wants to try again

 private:
  using Clock = std::chrono::steady_clock;  // the servers' time, not that of the app
  struct Silence {
    int count = 0;  // since the last answer
    Clock::time_point last;
  };
  static int Count(const std::map<std::string, Silence>& silences, const std::string& name);

  std::map<std::string, Silence> addresses_, servers_;
};

}  // namespace Mokura
