/*
 * Lists the hosts to reach without a proxy; the lower-case variable wins over the upper-case one,
 * even when it is set but empty.
 */
#include "engine/net/Proxies.h"

#include <cstdlib>

namespace Engine {

std::string HostsWithoutProxy() {
  const char* variable = std::getenv("no_proxy");
  if (!variable) variable = std::getenv("NO_PROXY");
  std::string hosts = variable ? variable : "";
  constexpr const char* thisComputer = "localhost,127.0.0.1,::1";
  if (hosts == "*" || hosts.ends_with(thisComputer)) return hosts;
  return (hosts.empty() ? "" : hosts + ",") + thisComputer;
}

}  // namespace Engine
