/*
 * Fetches the settings of campaigns' games and reports players and scores as JSON. The treasure
 * hunt uses the same addresses as the collector, under a fixed campaign name, so a change to those
 * affects both. Reports go out through one helper and give the caller no result; a failure shows
 * up only in the log.
 */
#include "backend/Backend.h"
#include "backend/Callbacks.h"
#include "backend/Locations.h"
#include "backend/records/CampaignRecords.h"
#include "engine/base/Logger.h"
#include "engine/data/Json.h"

namespace Mokura {

namespace {

// The treasure hunt is a campaign without a name of its own.
constexpr const char* treasureHunt = "treasure-hunt";

// The campaign comes from the caller and is encoded to stay a single piece of the path; `part` is
// one of this file's own words and goes in unchanged.
std::string AddressOf(const std::string& campaign, const char* part) {
  return Locations::Instance().Api("/api/campaign/" + UrlEncode(campaign) + "/" + part);
}

void Report(Backend& backend, const std::string& address, const std::string& content) {
  auto request = HttpRequest::Post(address, content, "application/json");
  SendRequest(backend, FromApp(std::move(request)), [](HttpResponse& reply) {
    if (!reply.Ok()) Logger::Warning("The campaign's server: " + reply.error);
  });
}

}  // namespace

void Backend::GetTarvoGameplayContent(OnText OnFinished) {
  GetCollectorGameplayContent(treasureHunt, OnFinished);
}

void Backend::SetTarvoUserData(const TarvoUser& user) {
  Report(*this, AddressOf(treasureHunt, "player"), ToJson(user));
}

void Backend::UpdateTarvoScore(int score, const std::string& player) {
  UpdateCollectorScore(treasureHunt, score, player, "");
}

void Backend::GetCollectorGameplayContent(const std::string& campaign, OnText OnFinished) {
  auto finish = [OnFinished](HttpResponse& reply) { Call(OnFinished, std::string(reply.Text())); };
  // With no OnError, a failed request ends in ReportFailure's log entry and OnFinished isn't
  // called.
  StartRoutine(GetRequest(FromApp(AddressOf(campaign, "settings")), finish, {}));
}

void Backend::SetCollectorUserData(const CollectorUser& user, const std::string& campaign) {
  Report(*this, AddressOf(campaign, "player"), ToJson(user));
}

void Backend::UpdateCollectorScore(const std::string& campaign, int score, const std::string& player,
                                   const std::string& session) {
  Report(*this, AddressOf(campaign, "score"),
         Json::Object({{"id", player}, {"score", score}, {"session", session}}).Write());
}

}  // namespace Mokura
