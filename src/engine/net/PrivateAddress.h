#pragma once
#include <string>

namespace Engine {

// Whether an IP address belongs to no place of the public internet, but to this computer, a private network
// or nobody. `own`: the one by which this computer asks, whose neighbours are private, too. Names are none.
bool IsPrivateAddress(const std::string& address, const std::string& own = "");

}  // namespace Engine
