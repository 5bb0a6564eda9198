// Who uses the home page, and the token by which the servers know that.
#include "backend/Backend.h"
#include "core/state/Settings.h"
#include "engine/base/Logger.h"
#include "engine/net/Http.h"
#include "engine/scene/App.h"
#include "web/WebInterface.h"

namespace Mokura::Web {

namespace {

// 15000 seconds, counted from the moment StoreToken took the token over. After that RequestJWT
// asks the page for a new one.
constexpr double tokenSeconds = 250 * 60;

// Script text for a function that clicks the element and returns its value in one call. It only
// defines the function; a second script has to call it.
std::string FunctionOf(const char* name, const char* element) {
  std::string find = "document.getElementById('" + std::string(element) + "')";
  return "function " + std::string(name) + "() {" + find + ".click();return " + find + ".value; }";
}

}  // namespace

// A fresh token is handed over before this returns. Otherwise the callback waits in jwtCallbacks
// until AnswerJWTRequests runs, so callers must be ready for both.
void WebInterface::RequestJWT(OnText payload) {
  bool isFresh = GetApp().Time().RealNow() - lastRequestedJWTTime < tokenSeconds;
  if (isFresh && !tmpJWT.empty()) {
    isRequestingJWT = false;
    if (payload) payload(tmpJWT);
    return;
  }
  isRequestingJWT = true;
  jwtCallbacks.push_back(std::move(payload));
  LoadPwaUrl("/unity?auth=jwt");  // that page answers with the message "auth"
}

// True only when the token is news. During a request even the same token counts, which renews its
// time; outside of one, a repeated token changes nothing. An empty token is refused and leaves the
// request open.
bool WebInterface::StoreToken(const std::string& token) {
  bool isNews = isRequestingJWT || tmpJWT.empty() || tmpJWT != token;
  if (token.empty() || !isNews) return false;
  isRequestingJWT = false;
  lastRequestedJWTTime = GetApp().Time().RealNow();
  tmpJWT = token;
  return true;
}

void WebInterface::AnswerJWTRequests() {
  while (!jwtCallbacks.empty()) {
    // Taken off the list before it is called, so a callback may itself call RequestJWT without
    // disturbing the loop. The latest request is answered first.
    OnText callback = std::move(jwtCallbacks.back());
    jwtCallbacks.pop_back();
    if (callback) callback(tmpJWT);
  }
}

void WebInterface::GetToken(const std::string& authKey) {
  // The answer may come when this component is gone. The Ref is then empty, and only the error is
  // still logged.
  auto fail = [self = Ref(*this)](const std::string& error) {
    Logger::Error("custom sign-in: " + error);
    if (self) self->ShowWebPanel();
  };
  auto finish = [self = Ref(*this)](const std::string& token) {
    if (self) self->SignInWithCustomToken(token);
  };
  Backend::Instance().MokuraAPI->GetGeneratedToken(authKey, finish, fail);
}

void WebInterface::SignInWithCustomToken(const std::string&) {}  // the page does the rest

void WebInterface::TestToken() {
  Backend::Instance().MokuraAPI->GetGeneratedToken(
      Settings::Text("tokenTestKey"), [](auto&) { Logger::Info("a token came back"); },
      [](auto&) { Logger::Info("no token came back"); });
}

// --- Reading them from the page

Routine WebInterface::GetCurrentUIDfromPWA(OnText onFinished, Done onFailed, int counter) {
  return AskPage(FunctionOf("getUID", "get-uid"), "getUID();", std::move(onFinished), std::move(onFailed),
                 counter);
}

Routine WebInterface::GetTokenFromJavascript(OnText onFinished, Done onFailed, int itteration) {
  return AskPage(FunctionOf("getToken", "get-token"), "getToken();", std::move(onFinished),
                 std::move(onFailed), itteration);
}

Routine WebInterface::AskPage(std::string function, std::string call, OnText onFinished, Done onFailed,
                              int counter) {
  WebScriptResult result;
  auto take = [&result](const WebScriptResult& answer) { result = answer; };
  // The address is tested before each round, because the page can change while the routine waits.
  // The counter starts at what the caller has used up; if it has reached mostTries already, only
  // onFailed is called.
  for (; counter < mostTries && IsTrustedPage(GetCurrentUrl()); ++counter) {
    co_await RunScript(webView, function, {}, take);
    // When even the definition fails, asking again is given up. A failed call, an empty value or
    // the text "error" leads to another round, which defines the function anew.
    if (!result.IsSuccess()) break;
    co_await RunScript(webView, call, {1, 0.5}, take);
    if (!result.IsSuccess() || result.data.empty() || result.data == "error") continue;
    if (onFinished) onFinished(result.data);
    co_return;
  }
  if (onFailed) onFailed();
}

Routine WebInterface::GetCurrentTokenFromPwa(OnText onFinished, Done onFailed) {
  WebScriptResult result;
  auto take = [&result](const WebScriptResult& answer) { result = answer; };
  co_await RunScript(webView, FunctionOf("getTokenPwa", "floating-button"), {}, take);
  // Here the function is defined once, before the loop. A script that fails therefore ends the
  // loop through its condition, and only an empty answer is asked for again.
  for (int i = 0; i < mostTries && result.IsSuccess() && IsTrustedPage(GetCurrentUrl()); ++i) {
    co_await RunScript(webView, "getTokenPwa()", {1, 0.5}, take);
    if (!result.IsSuccess() || result.data.empty()) continue;
    if (onFinished) onFinished(result.data);
    co_return;
  }
  Logger::Warning("the page gave no token");
  if (onFailed) onFailed();
}

Routine WebInterface::LoginFacebook(std::string facebookToken) {
  co_await Seconds(2);
  // Encoded because characters such as "&" or "+" in the token would change the meaning of the
  // query.
  LoadPwaUrl("/Auth/Login/?token=" + UrlEncode(facebookToken) + "&provider=facebook");
  ShowWebPanel();
  StartRoutine(RefreshWebview(1));
  StartRoutine(DelayShowWebview(2));
  co_await Seconds(1);
  // Comes about 3 seconds after the start: 2 before the page is loaded and 1 after it, while the
  // two routines started above run alongside.
  ForceShow();
}

}  // namespace Mokura::Web
