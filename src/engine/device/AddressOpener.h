#pragma once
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
  explicit AddressOpener(App&) {}
  virtual ~AddressOpener() = default;

  // Fails for anything but http, https and mailto: other kinds could start programs or show local files.
  Result<void> Open(const std::string& address);
  const std::vector<std::string>& Opened() const { return opened_; }
  std::function<void(const std::string& address)> OnNoProgram;  // the system has none for it

 protected:
  virtual void Launch(const std::string& address);

 private:
  std::vector<std::string> opened_;
};

}  // namespace Engine
