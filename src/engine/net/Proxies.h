#pragma once
#include <string>

namespace Engine {

// What is asked without a proxy, as the variable "no_proxy" has it: the user's own exceptions and this
// computer, or "*" for all.
std::string HostsWithoutProxy();

}  // namespace Engine
