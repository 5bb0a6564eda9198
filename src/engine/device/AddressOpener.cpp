/*
 * Checks an address, counts it against a limit per minute and hands it to the virtual `Launch`,
 * which here only writes to the log. Addresses that fail the first check use up nothing of the
 * limit.
 */
#include "engine/device/AddressOpener.h"

#include <algorithm>

#include "engine/base/Logger.h"
#include "engine/base/LowerCase.h"
#include "engine/scene/App.h"

namespace Engine {

Result<void> AddressOpener::Open(const std::string& address) {
  std::string scheme = LowerCase(address.substr(0, address.find(':')));
  bool isAllowed = scheme == "http" || scheme == "https" || scheme == "mailto";
  bool hasControls = std::any_of(address.begin(), address.end(),
                                 [](char letter) { return static_cast<unsigned char>(letter) < ' '; });
  // Without a colon `find` gives npos, so the scheme is the whole address and the sizes match: a
  // bare "http" fails here.
  if (!isAllowed || hasControls || scheme.size() == address.size()) {
    return Failure{"not an address that may be opened: " + scheme};
  }
  if (IsOneTooMany()) {
    Failure failure{"Ten links were opened within a minute. Wait a moment before you open more."};
    // Told once for each run of refusals; the next address that passes arms it again.
    if (!std::exchange(isRefusing_, true) && OnTooMany) OnTooMany(failure.message);
    return failure;
  }
  isRefusing_ = false;
  opened_.push_back(address);
  Launch(address);
  return {};
}

// Refused attempts are not recorded, so they don't prolong the wait. With ten opened at seconds 0
// to 9, one at 59 is refused and one at 60 passes, as the first has then dropped out.
bool AddressOpener::IsOneTooMany() {
  double now = app_.Time().RealNow();
  while (!times_.empty() && times_.front() <= now - 60) times_.pop_front();
  if (times_.size() >= 10) return true;
  times_.push_back(now);
  return false;
}

void AddressOpener::Launch(const std::string&) {
  Logger::Info("there is no window from which an address could be opened");
}

}  // namespace Engine
