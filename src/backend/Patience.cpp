/*
 * Remembers which servers and addresses have lately timed out, to shorten the next wait or to
 * spare it. Note writes these records; Limit and IsInVain read them through Count, for which a
 * record of a minute or more no longer counts.
 */
#include "backend/Patience.h"

namespace Mokura {

namespace {

constexpr std::chrono::minutes memory{1};
constexpr int silencesOfDeadServer = 3;

// "http://server:80" of "http://server:80/folder/file"
std::string ServerOf(const std::string& address) {
  size_t name = address.find("://");
  // The search skips the "://", whose slashes would otherwise end the server's name.
  return address.substr(0, name == address.npos ? name : address.find('/', name + 3));
}

}  // namespace

int Patience::Count(const std::map<std::string, Silence>& silences, const std::string& name) {
  auto silence = silences.find(name);
  return silence != silences.end() && Clock::now() - silence->second.last < memory ? silence->second.count
                                                                                   : 0;
}

void Patience::Limit(HttpRequest& request, bool hasCopy) const {
  bool isShort = hasCopy || Count(servers_, ServerOf(request.address)) > 0;
  request.answerLimit = isShort ? shortSeconds : seconds;
  if (hasCopy) request.pauseLimit = pauseSeconds;
}

void Patience::Note(const std::string& address, const HttpResponse& response) {
  std::string server = ServerOf(address);
  // Any status, even 500, shows that the server answers, so its count starts anew.
  if (response.status != 0) {
    servers_.erase(server);
  } else if (response.outcome == HttpOutcome::TimedOut) {
    addresses_[address] = {1, Clock::now()};
    // Timeouts at 0, 40 and 80 seconds make 3, as each follows the last within a minute.
    servers_[server] = {Count(servers_, server) + 1, Clock::now()};
  }
}

bool Patience::IsInVain(const std::string& address) const {
  return Count(addresses_, address) > 0 || Count(servers_, ServerOf(address)) >= silencesOfDeadServer;
}

void Patience::Renew() {
  addresses_.clear();
  servers_.clear();
}

}  // namespace Mokura
