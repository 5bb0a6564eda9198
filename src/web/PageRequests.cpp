/*
 * Carries out requests that reach the app from its pages. The functions keep no state of their
 * own: they take the sent texts apart and pass the result on as an address, an event or a call to
 * the backend, or leave it in GameStatic. Arguments that are missing mostly end a request quietly.
 */
#include "web/PageRequests.h"

#include "backend/Backend.h"
#include "core/events/EventManager.h"
#include "core/events/GraphicSettingEvents.h"
#include "core/state/AppScenes.h"
#include "core/state/GameStatic.h"
#include "engine/base/Logger.h"
#include "engine/base/LowerCase.h"
#include "engine/device/AddressOpener.h"
#include "engine/scene/App.h"
#include "web/WebCore.h"

namespace Mokura::Web {

void PageRequests::OpenOutside(const std::string& address) {
  auto opened = App::Current().Service<AddressOpener>().Open(address);
  if (!opened) Logger::Warning(opened.Error());
}

void PageRequests::OpenMail(const TextArguments& sent) {
  if (sent.contains("email")) OpenOutside("mailto:" + sent.at("email") + "?subject= &body= ");
}

std::string PageRequests::WebAddress(const std::string& sent) {
  if (sent.starts_with("https://") || sent.starts_with("http://")) return sent;
  if (sent.starts_with("httpwww")) return WithSeparator(sent);
  for (std::string scheme : {"https", "http"}) {
    if (sent.starts_with(scheme)) return "https://" + sent.substr(scheme.size());
  }
  return "https://" + sent;
}

bool PageRequests::IsMarkerPage(const std::string& address) {
  // Compares what follows the scheme, so http and https count alike. The address must contain
  // "://".
  return address.substr(address.find("://") + 3).starts_with(HostOf(WebViewerAddress()) + "/Marker/");
}

std::string PageRequests::WithArgument(const std::string& address, const std::string& argument) {
  // "page" becomes "page?y=2", and "page?x=1" becomes "page?x=1&y=2".
  return address + (address.find('?') == address.npos ? "?" : "&") + argument;
}

void PageRequests::AdjustQuality(const TextArguments& sent) {
  int values[4] = {};
  const char* names[] = {"quality", "shadow", "texture", "antiAlias"};
  for (int i = 0; i < 4; ++i) {
    // All or nothing: one missing or unreadable value and no event is raised, so the settings
    // don't change by halves.
    if (!sent.contains(names[i]) || !ReadArgument(sent, names[i], values[i])) return;
  }
  Raise(GraphicSettingEvent::AdjustGraphicSetting{values[0], values[1], values[2], values[3]});
}

bool PageRequests::TakeEnterprise(std::string address, const std::string& home) {
  // With the home address cut off, "/enterprise/abc" is left. Its slashes are at 0 and 11, the
  // part between them is compared regardless of case, and "abc" becomes the id. This needs a home
  // without a slash at its end, and "/enterprise" alone is refused for want of a second slash.
  if (size_t main = address.find(home); main != address.npos) address.erase(main, home.size());
  size_t first = address.find('/'), second = address.find('/', first + 1);
  if (first == address.npos || second == address.npos) return false;
  if (LowerCase(address.substr(first + 1, second - first - 1)) != "enterprise") return false;
  GameStatic::deeplinkId = address.substr(address.rfind('/') + 1);
  return true;
}

void PageRequests::TakeScanLink(const TextArguments& sent, int type) {
  GameStatic::deeplinkData = TextArgument(sent, "data");
  GameStatic::depplinkType = type;
  // Cleared because TakeEnterprise may have left the id of a customer, which doesn't belong to
  // this link.
  GameStatic::deeplinkId = "";
  GameStatic::deeplinkUser = TextArgument(sent, "user");
}

void PageRequests::DownloadAndShare(const TextArguments& sent) {
  if (sent.contains("path")) Backend::Instance().DownloadAndShare(WithSeparator(sent.at("path")));
}

void PageRequests::OpenEndpoints() {
  App& app = App::Current();
  if (!app.HasScene(AppScenes::Addresses)) return Logger::Error("there is no screen for endpoints");
  app.LoadScene(AppScenes::Addresses);
}

}  // namespace Mokura::Web
