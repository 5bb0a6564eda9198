/*
 * Runs once and brings the storage addresses into use in two steps: first those kept in the
 * preferences, then, if the last fetch is too old, those from the server. Each way through calls
 * OnFinished, also when the request fails, so that whoever waits for the addresses can go on with
 * the ones there are.
 */
#include <ctime>

#include "backend/Backend.h"
#include "backend/Callbacks.h"
#include "core/state/GameStatic.h"
#include "core/utilities/RecordTime.h"
#include "engine/base/LocalTime.h"
#include "engine/data/Json.h"
#include "engine/scene/App.h"
#include "engine/storage/Preferences.h"

namespace Mokura {

// The addresses of the storage servers: what the app knows from its last fetch, fetched anew when that is
// hours old.
namespace {

constexpr const char* lastFetchKey = "LastSyncRemoteData";
constexpr double secondsBetweenFetches = 3 * 60 * 60;

struct StorageAddress {
  const char* remoteKey;
  const char* preference;
  // Refers to the setting itself, so assigning to it changes the address for the whole app.
  std::string& inUse;
};
const StorageAddress storageAddresses[] = {
    {"StoragePath", "dynamicStorageServerPath", GameStatic::dynamicStorageServerPath},
    {"StoragePathR2", "dynamicStorageServerPathR2", GameStatic::dynamicStorageServerPathR2}};

bool IsFetchDue(const std::string& lastFetch) {
  auto time = ReadRecordTime(lastFetch);
  if (!time) return true;
  double age = std::difftime(std::time(nullptr), *time);
  // After two hours the age is 7200 and below 10800, so nothing is fetched; at exactly three hours
  // it is due.
  return age < 0 || age >= secondsBetweenFetches;  // below 0: the clock was wrong then or is now
}

// True when the reply had an address.
bool TakeAddresses(const Json& reply, Preferences& preferences) {
  bool hasAny = false;
  for (const Json& element : reply.Elements()) {
    for (const StorageAddress& address : storageAddresses) {
      std::string base = element["value"][address.remoteKey].AsText();
      // An address missing from the reply leaves the one in use as it is.
      if (base.empty()) continue;
      if (!base.ends_with('/')) base += '/';
      address.inUse = base;
      preferences.SetText(address.preference, base);
      hasAny = true;
    }
  }
  return hasAny;
}

}  // namespace

Routine Backend::GetRemoteConfigData(Done OnFinished) {
  if (remoteConfigInitialized_) {
    Call(OnFinished);
    co_return;
  }
  // Set before the fetch, so a second call during it finishes at once, with the addresses known so
  // far.
  remoteConfigInitialized_ = true;
  Logger::Info("GetRemoteConfigData");

  auto& preferences = GetApp().Service<Preferences>();
  for (const StorageAddress& address : storageAddresses) {
    if (preferences.Has(address.preference)) address.inUse = preferences.GetText(address.preference);
  }
  // On the first run this makes the age about 0, so the check below ends the routine without a
  // fetch.
  if (!preferences.Has(lastFetchKey)) preferences.SetText(lastFetchKey, LocalTimeText());
  if (!IsFetchDue(preferences.GetText(lastFetchKey))) {
    Logger::Info("Finish GetRemoteConfigData");
    Call(OnFinished);
    co_return;
  }

  co_await EndOfFrame();
  Logger::Info("requst data remote url from server");
  auto finish = [OnFinished, &preferences](HttpResponse& reply) {
    // The time is renewed just for a reply with an address. After any other, the fetch stays due
    // for the next run.
    if (TakeAddresses(Json::Parse(reply.Text()).ValueOr({}), preferences)) {
      preferences.SetText(lastFetchKey, LocalTimeText());
    }
    Call(OnFinished);
  };
  auto fail = [OnFinished](const std::string&) { Call(OnFinished); };
  auto address = Locations::ProductionApi("/api/settings/list-app/?key=mobile_app_config");
  StartRoutine(GetRequest(FromApp(address), finish, fail));
}

}  // namespace Mokura
