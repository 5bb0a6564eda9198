#pragma once
#include <string>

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

// By this key the site on this computer knows the app, since any program and any script can reach its port.
// An app service; without a site of its own the app has none.
class SiteKey {
 public:
  explicit SiteKey(App&) {}

  std::string site;    // "http://127.0.0.1:8420"
  std::string cookie;  // "name=value"; never shown or logged
};

}  // namespace Mokura
