/*
 * Holds what the web shells share: which addresses belong to the app, how scripts are run in a
 * page, and what a page learns about the device. The trust checks all rest on HostOf, which cuts
 * the host with its port out of an address, and on IsAtOrBelow, which compares hosts. Calls into a
 * page are built as text, with Quoted around the values, and go through RunScript, which repeats
 * them until the page has answered with success or the tries are used up.
 */
#include "web/WebCore.h"

#include <algorithm>
#include <memory>
#include <optional>
#include <sstream>

#include "backend/Backend.h"
#include "core/state/Resources.h"
#include "core/state/Settings.h"
#include "engine/base/Logger.h"
#include "engine/device/Device.h"
#include "engine/net/Http.h"
#include "engine/scene/App.h"
#include "engine/storage/Preferences.h"
#include "engine/web/WebEngine.h"
#include "viewer/ar/ARSupport.h"

namespace Mokura::Web {

// --- Addresses

std::string MainAddress() {
  // Read anew at each call, so a change of "LocalEndpoint" also changes which pages are trusted
  // from then on.
  auto& preferences = App::Current().Service<Preferences>();
  return preferences.Has("LocalEndpoint") ? preferences.GetText("LocalEndpoint")
                                          : Backend::Instance().Config.mainHostAddress;
}

std::string StudioAddress() { return Settings::Text("studioSite"); }

std::string WebViewerAddress() { return Settings::Text("webViewer"); }

std::string AppPage(const std::string& nameAndQuery) {
  // Only the folder is encoded. The rest goes in as it is, or the "?" before a query would become
  // part of the file's name.
  return "file://" + UrlEncodePath(Resources::Path("Html")) + "/" + nameAndQuery;
}

std::string PlatformName() {
  return App::Current().Service<Device>().platform == Platform::Android ? "android" : "ios";
}

std::string HostOf(const std::string& address) {
  size_t start = address.find_first_of(":/?#\\");  // the end of the scheme; another address may follow later
  if (start == address.npos || address.compare(start, 3, "://") != 0) return "";
  std::string host = address.substr(start + 3, address.find_first_of("/?#\\", start + 3) - start - 3);
  // Without an "@" rfind gives npos, and npos + 1 is 0: the whole host stays.
  return host.substr(host.rfind('@') + 1);
}

std::string WithoutPort(const std::string& host) {
  size_t port = host.rfind(':');
  // The bracket test keeps "[::1]" whole, whose last colon belongs to the address; "[::1]:80" is
  // cut to "[::1]".
  return port == host.npos || host.ends_with(']') ? host : host.substr(0, port);
}

bool IsAtOrBelow(const std::string& host, const std::string& domain) {
  // The dot keeps "myexample.org" from passing as a part of "example.org". An empty domain matches
  // nothing, not even an empty host.
  return !domain.empty() && (host == domain || host.ends_with("." + domain));
}

std::vector<std::string> TrustedHosts() {
  std::vector<std::string> hosts;
  for (auto& address : {MainAddress(), Settings::Text("productSite"), StudioAddress(), WebViewerAddress()}) {
    // Empty hosts are left out: a page without a host would equal them in IsTrustedPage.
    if (std::string host = HostOf(address); !host.empty()) hosts.push_back(host);
  }
  std::istringstream further(Settings::Text("furtherWebHosts"));
  for (std::string host; further >> host;) hosts.push_back(host);
  return hosts;
}

bool IsTrustedPage(const std::string& address) {
  // For files the engine decides: a page counts if PageFile has an answer for it.
  if (address.starts_with("file:")) return !App::Current().Service<WebEngine>().PageFile(address).empty();
  std::string host = HostOf(address);
  auto trusted = TrustedHosts();
  for (auto& other : trusted) {
    if (host == other) return true;
  }
  // Only the main host also vouches for hosts below it. The port is still part of both, so it has
  // to be the same.
  return IsAtOrBelow(host, HostOf(MainAddress()));
}

std::string WithSeparator(const std::string& address) {
  for (std::string scheme : {"https", "http"}) {
    if (!address.starts_with(scheme)) continue;
    if (address.starts_with(scheme + "://")) return address;
    return scheme + "://" + address.substr(scheme.size());
  }
  return address;
}

std::string WithoutQuery(const std::string& address) {
  return address.substr(0, address.find_first_of("?#"));
}

// --- Calls into a page

std::string Quoted(const std::string& text) {
  std::string quoted = "'";
  for (char letter : text) {
    if (letter == '\n') {
      quoted += "\\n";
    } else if (letter == '\r') {
      quoted += "\\r";
    } else {
      // Without the backslash a quote in the text would end the string, and the rest would run as
      // script.
      if (letter == '\\' || letter == '\'') quoted += '\\';
      quoted += letter;
    }
  }
  return quoted + "'";
}

std::string ClickScript(const std::string& elementId) {
  return "document.getElementById(" + Quoted(elementId) + ").click();";
}

// Value and click are one script, so the page's click handler finds the new value. If the element
// isn't there yet, the script throws.
std::string PokeScript(const std::string& elementId, const std::string& value) {
  return "document.getElementById(" + Quoted(elementId) + ").value = " + Quoted(value) + "; " +
         ClickScript(elementId);
}

void Report(const std::string& what, const WebScriptResult& result) {
  result.IsSuccess() ? Logger::Info(what + ": done") : Logger::Warning(what + ": " + result.data);
}

Routine RunScript(Ref<WebView> view, std::string script, Tries tries, WebView::ScriptDone done) {
  constexpr double answerSeconds = 10;
  auto now = [] { return App::Current().Time().RealNow(); };
  // The result if no try is allowed or the view goes before the first one.
  WebScriptResult last{"none", "the page has gone"};
  for (int i = 0; i < tries.tries; ++i) {
    if (tries.wait > 0) co_await Seconds(tries.wait);
    if (!view) break;
    // Each try has its own place for the answer, which the callback keeps alive. An answer that
    // comes too late therefore can't pass for that of a later try.
    auto answer = std::make_shared<std::optional<WebScriptResult>>();
    view->Evaluate(script, [answer](const WebScriptResult& result) { *answer = result; });
    double latest = now() + answerSeconds;
    co_await Until([=] { return *answer || now() > latest; });
    last = answer->value_or(WebScriptResult{"none", "the page doesn't answer"});
    if (last.IsSuccess()) break;
  }
  if (done) done(last);
}

// --- What both home pages do

void IntroduceApp(WebView& view, const std::string& name, int deviceLevel) {
  const char* levels[] = {"low", "med", "high"};
  // Levels outside 0 to 2 count as "low".
  const char* level = levels[deviceLevel == 1 || deviceLevel == 2 ? deviceLevel : 0];
  view.SetUserAgent(view.UserAgent() + name + " AppVersion/" + Settings::Text("appVersion") + " spec/" +
                    level);
}

void TellWhetherARWorks(Component& shell, WebView& view) {
  auto& checker = shell.Owner().AddComponent<Viewer::ARCoreSupportChecker>();
  // The checker runs its own routine and is destroyed once the answer is there. The page may have
  // gone by then, so both are tested.
  checker.StartRoutine(
      checker.CheckARCoreSupport([view = Ref(view), checker = Ref(checker)](bool isSupported) {
        if (isSupported && view) {
          view->SetUserAgent(view->UserAgent() + " UnityAR");
          view->GetApp().Service<Preferences>().SetInt("isSupportARCore", 1);
        }
        if (checker) Destroy(*checker);
      }));
}

WebPermission MayCapture(const std::string& host, const std::vector<std::string>& addresses) {
  bool isOurs = std::ranges::any_of(
      addresses, [&](const std::string& address) { return IsAtOrBelow(host, WithoutPort(HostOf(address))); });
  return isOurs ? WebPermission::Grant : WebPermission::Ask;
}

Routine ClickElement(Ref<WebView> view, std::string elementId, int triesBefore, WebView::ScriptDone done) {
  // Capturing by reference works because this routine stays suspended, with its arguments, until
  // RunScript has called back. After 5 earlier tries 20 are left.
  co_await RunScript(view, ClickScript(elementId), {mostTries - triesBefore, 0.1},
                     [&](const WebScriptResult& result) {
                       Report("click on " + elementId, result);
                       if (done) done(result);
                     });
}

Routine SendAppVersion(Ref<WebView> view, int triesBefore) {
  // For a page that never answers, 25 tries of 3 seconds' wait and 10 seconds' patience end after
  // about 325 seconds.
  co_await RunScript(view, PokeScript("unity-version", Settings::Text("appVersion")),
                     {mostTries - triesBefore, 3},
                     [](const WebScriptResult& result) { Report("unity-version", result); });
}

}  // namespace Mokura::Web
