/*
 * Passes app events on to the web view beside it, from the first frame on. Most handlers are a
 * single call in the header; the two here first have to build an address or a script.
 */
#include "web/resting/StudioRequests.h"

#include "core/events/EventManager.h"
#include "core/state/Settings.h"

namespace Mokura::Web {

void StudioRequests::OnFirstFrame() {
  using Self = StudioRequests;
  Listen(*this, &Self::OnHide);
  Listen(*this, &Self::OnReload);
  Listen(*this, &Self::OnAddUrl);
  Listen(*this, &Self::OnAlert);
  Listen(*this, &Self::OnScript);
  Listen(*this, &Self::OnCleanCache);
  Listen(*this, &Self::OnClick);
}

void StudioRequests::OnAddUrl(const WebviewEvent::AddUrlFromMainUrl& e) {
  // A path can't follow a query, so the version is cut out first: with "/Creation/7", an address
  // ending in "/?version=3" would otherwise carry the path inside the version.
  std::string address = StudioAddress(), version = "?version=" + Settings::Text("appVersion");
  if (size_t at = address.find(version); at != address.npos) address.erase(at, version.size());
  Page().Load(address + e.url);
}

void StudioRequests::OnAlert(const WebviewEvent::AddAlertInWeb& e) {
  // The message becomes part of a script, so it has to be quoted; a quotation mark in it would
  // otherwise end the text early.
  Page().Evaluate("window.alert(" + Quoted(e.message) + ")");
}

}  // namespace Mokura::Web
