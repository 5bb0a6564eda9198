#include "backend/FromApp.h"

#include "engine/scene/App.h"

namespace Mokura {

HttpRequest FromApp(HttpRequest request) {
  request.origin.clear();
  const SiteKey& key = App::Current().Service<SiteKey>();
  if (!key.site.empty() && request.address.starts_with(key.site + "/"))
    request.headers.emplace_back("Cookie", key.cookie);
  return request;
}

}  // namespace Mokura
