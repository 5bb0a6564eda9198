#include "engine/device/AddressOpener.h"

#include <algorithm>

#include "engine/base/Logger.h"
#include "engine/base/LowerCase.h"

namespace Engine {

Result<void> AddressOpener::Open(const std::string& address) {
  std::string scheme = LowerCase(address.substr(0, address.find(':')));
  bool isAllowed = scheme == "http" || scheme == "https" || scheme == "mailto";
  bool hasControls = std::any_of(address.begin(), address.end(),
                                 [](char letter) { return static_cast<unsigned char>(letter) < ' '; });
  if (!isAllowed || hasControls || scheme.size() == address.size()) {
    return Failure{"not an address that may be opened: " + scheme};
  }
  opened_.push_back(address);
  Launch(address);
  return {};
}

void AddressOpener::Launch(const std::string&) {
  Logger::Info("there is no window from which an address could be opened");
}

}  // namespace Engine
