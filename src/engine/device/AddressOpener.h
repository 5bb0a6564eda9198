#pragma once
#include <deque>
#include <functional>
#include <string>
#include <vector>

#include "engine/base/Result.h"

namespace Engine {

class App;

// Opens addresses in the user's browser or mail program. An app service; without a window it only remembers
// them and says so in the log.
class AddressOpener {
 public:
  explicit AddressOpener(App& app) : app_(app) {}
  virtual ~AddressOpener() = default;

  // Fails for anything but http, https and mailto: other kinds could start programs or show local files. Also
  // when many were opened within a minute, whoever asks: strangers' projects have many ways to do so.
  Result<void> Open(const std::string& address);
  const std::vector<std::string>& Opened() const { return opened_; }
  std::function<void(const std::string& address)> OnNoProgram;  // the system has none for it
  std::function<void(const std::string& message)> OnTooMany;    // at the first one that is refused

 protected:
  virtual void Launch(const std::string& address);

 private:
  bool IsOneTooMany();

  App& app_;
  std::vector<std::string> opened_;
  std::deque<double> times_;  // of those within the last minute
  bool isRefusing_ = false;
};

}  // namespace Engine
