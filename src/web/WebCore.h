#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "core/Engine.h"
#include "core/utilities/TextArguments.h"
#include "engine/web/WebView.h"

// What the home page, the publish page and the studio page have in common.
namespace Mokura::Web {

// --- Addresses

std::string MainAddress();       // the web application's; developers may have set another one
std::string StudioAddress();     // of the other home page
std::string WebViewerAddress();  // the pages that show projects without this app
std::string AppPage(const std::string& nameAndQuery);  // "Loader.html?app": it comes with the app
std::string PlatformName();                            // "android" or "ios", in user agents

// The same host or one below it: "play.example.org" is below "example.org".
bool IsAtOrBelow(const std::string& host, const std::string& domain);
std::string HostOf(const std::string& address);  // "127.0.0.1:8080"; "" when there is none
std::string WithoutPort(const std::string& host);
std::vector<std::string> TrustedHosts();  // the web application's, with their ports; the main one first
// Whether the page belongs to the web application or came with the app: others may not act for the user.
bool IsTrustedPage(const std::string& address);

// Addresses arrive in messages without their "://": "httpswww.example.org" becomes "https://www.example.org".
// Others stay as they are.
std::string WithSeparator(const std::string& address);
// For the log: queries may hold tokens.
std::string WithoutQuery(const std::string& address);

// --- Messages

// What each message of a page does, by its name: {"reloadpwa", [](WebInterface& shell, auto&) { ... }}
template <class Shell>
using MessageTable = std::map<std::string, void (*)(Shell& shell, const TextArguments& sent)>;

// --- Calls into a page

std::string Quoted(const std::string& text);  // a JavaScript string, in single quotes
std::string ClickScript(const std::string& elementId);
// A page gets a value by an element that holds it and is clicked.
std::string PokeScript(const std::string& elementId, const std::string& value);

struct Tries {
  int tries = 1;
  double wait = 0;  // seconds before each try
};
// Runs the script until it succeeds. `done` is called once, with the last result. A page that doesn't answer
// in time has failed. Start it on the component that owns the view, or wait for it in another routine.
Routine RunScript(Ref<WebView> view, std::string script, Tries tries, WebView::ScriptDone done = {});
void Report(const std::string& what, const WebScriptResult& result);  // how such a call went, to the log

inline constexpr int mostTries = 25;  // of calls for which a page may not be ready

// --- What both home pages do. `triesBefore` count, too.

// Adds the app, its version and the device's level (0 to 2) to the user agent. `name` comes as it is, with
// its space.
void IntroduceApp(WebView& view, const std::string& name, int deviceLevel);
void TellWhetherARWorks(Component& shell,
                        WebView& view);  // the pages, by the user agent; and the preferences
// Pages at or below the hosts of these addresses may use the camera; others have to ask the user.
WebPermission MayCapture(const std::string& host, const std::vector<std::string>& addresses);
Routine ClickElement(Ref<WebView> view, std::string elementId, int triesBefore,
                     WebView::ScriptDone done = {});
Routine SendAppVersion(Ref<WebView> view, int triesBefore);

}  // namespace Mokura::Web
