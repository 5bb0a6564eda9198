#pragma once
#include <functional>
#include <string>

#include "backend/records/RoomDB.h"
#include "core/Engine.h"
#include "engine/net/Http.h"

namespace Engine {
class App;
}

namespace Mokura {

// What the app itself asks, in its user's name: of its servers, or a file of this device. Never for an
// address that a project, a package or somebody's page has named: those ask as strangers, which is
// HttpRequest's own way.
HttpRequest FromApp(HttpRequest request);

// What a project asks, by a script or by an address in its file. Only what the user has made or copied
// reaches this computer and private networks; the app's own servers may be there in any case.
HttpRequest FromProject(HttpRequest request, const std::string& projectId);

// The same for an address that may be from a project that is shown. The scanner shows those of several
// people.
HttpRequest FromShownProject(const std::string& address);

// Projects of people who have no account here are everybody's.
bool IsOfAnotherAccount(const RoomDB& record);

// By this key the site on this computer knows the app, since any program and any script can reach its port.
// An app service; without a site of its own the app has none.
class SiteKey {
 public:
  explicit SiteKey(App&) {}

  std::string site;    // "http://127.0.0.1:8420"
  std::string cookie;  // "name=value"; never shown or logged
  std::function<bool(const std::string& id)> hasAccount = [](auto&) { return false; };
};

}  // namespace Mokura
