/*
 * Runs the studio's page inside the app: it sets up the web view, loads the first page and swaps
 * the start and error panels as pages finish or fail. Begin starts on the first frame and
 * configures the web view after that frame has ended; from then on page signals and app events
 * drive the rest. A finished page sets GameStatic::WebviewReady, which routines elsewhere wait for
 * before they ask for an address. What is seen depends on the web view's own state, while
 * isVisible only records what Show and ForceHide did.
 */
#include "web/WebviewManager.h"

#include "core/state/GameStatic.h"
#include "core/state/Settings.h"
#include "core/utilities/MokuraUtility.h"
#include "engine/base/Logger.h"
#include "engine/scene/App.h"
#include "engine/storage/Preferences.h"
#include "engine/web/WebEngine.h"

namespace Mokura::Web {

DeviceSpec::DeviceLevel DeviceSpec::CheckDeviceLevel() {
  CurrentDeviceLevel = DeviceLevel::high;
  GetApp().Service<Preferences>().SetInt("SpecScore", 40);
  return CurrentDeviceLevel;
}

void WebviewManager::OnComponentCreated() {
  if (GameStatic::WebviewReady && startUpPanel) startUpPanel->SetActive(false);
  auto& engine = GetApp().Service<WebEngine>();
  std::string debugSwitch = MokuraUtility::MD5Encryption("activatedebuglog");
  if (GetApp().Service<Preferences>().GetInt(debugSwitch) == 1) engine.allowsDebugging = true;
  webView = Owner().GetOrAddComponent<WebView>();
}

void WebviewManager::OnFirstFrame() { StartRoutine(Begin()); }

Routine WebviewManager::Begin() {
  reloadButton->Clicked.Subscribe(*this, [this] { ReloadWebview(); });
  AddListeners();
  RequestCameraPermission();
  co_await EndOfFrame();
  SetUserAgent();
  webView->AddScheme(URL_SCHEME_VIEWER);
  webView->AddScheme(URL_SCHEME);
  webView->SetBackground(Color::Clear);
  webView->SetCallouts(false);
  webView->goesBack = false;
  // The list is put together at each request, so a later change of dynamicStorageServerPath counts
  // without setting the rule again.
  webView->MediaCaptureRule = [](const std::string& host) {
    return MayCapture(
        host, {Settings::Text("productSite"), WebViewerAddress(), GameStatic::dynamicStorageServerPath});
  };
  LoadFirstPage();
  ShowPlain();
  // The background is opaque after a page has shown the room.
  webView->PageStarted.Subscribe(*this, [](WebView& view, const std::string& address) {
    if (address.starts_with(StudioAddress())) view.SetBackground(Color::Clear);
  });
  webView->PageFinished.Subscribe(*this, [this](auto&&...) { OnPageFinish(); });
  webView->PageFailed.Subscribe(
      *this, [this](WebView&, int code, const std::string& message) { OnErrorReceived(code, message); });
  webView->MessageReceived.Subscribe(
      *this, [this](WebView& view, const WebMessage& message) { OnMessageReceive(view, message); });
}

void WebviewManager::AddListeners() {
  using Self = WebviewManager;
  Listen(*this, &Self::OnShow);
  Listen(*this, &Self::OnLoad);
  Listen(*this, &Self::OnStartLoading);
}

void WebviewManager::SetUserAgent() {
  IntroduceApp(*webView, USER_AGENT + PlatformName(), deviceSpec ? int(deviceSpec->CheckDeviceLevel()) : 0);
}

// The user comes back to the page that was left.
void WebviewManager::LoadFirstPage() {
  GameStatic::MainUrl = StudioAddress();
  // The exchange empties the stored address, so it leads back only once; the next start without a
  // new one loads MainUrl.
  std::string last = std::exchange(GameStatic::LastPageUrl, "");
  webView->Load(last.empty() ? GameStatic::MainUrl : last);
}

// --- The page

void WebviewManager::OnPageFinish() {
  GameStatic::WebviewReady = true;
  if (startUpPanel) Destroy(*startUpPanel);
  // OnErrorReceived hid the web view when it put up this panel, so taking the panel away isn't
  // enough: the web view has to be shown again.
  if (errorPanel->IsActive()) {
    errorPanel->SetActive(false);
    ShowPlain();
  }
  // The exchange returns the old value: false for the first page, which gets the report about AR,
  // and true for later ones, which don't.
  if (!std::exchange(webpageLoaded, true)) TellWhetherARWorks(*this, *webView);
}

void WebviewManager::OnErrorReceived(int code, const std::string& message) {
  // An error without a text changes nothing on the screen.
  if (message.empty()) return;
  Logger::Error("page error " + std::to_string(code) + ": " + WithoutQuery(message));
  webView->Hide();
  errorPanel->SetActive(true);
}

void WebviewManager::LoadUrl(const std::string& address) {
  // "/Creation/7" gets the studio's address in front; an address that starts otherwise is loaded
  // as it is.
  webView->Load(address.starts_with('/') ? StudioAddress() + address : address);
}

void WebviewManager::ReloadWebview() {
  errorPanel->SetActive(false);
  ShowPlain();
  webView->Load(StudioAddress());
}

void WebviewManager::CleanCache() {
  auto& engine = GetApp().Service<WebEngine>();
  engine.ClearCache();
  engine.ClearCookies();
  After(0.5, [this] { webView->Reload(); });
}

// --- Whether it is seen

// Also after it was switched off for a project that then didn't open.
void WebviewManager::ShowPlain() {
  webView->SetEnabled(true);
  webView->Show();
}

void WebviewManager::Show() {
  if (isVisible) return;  // it fills the screen by itself
  ShowPlain();
  isVisible = true;
}

void WebviewManager::ForceShow() {
  // Clearing the flag gets Show past its early return, so the web view is enabled and shown even
  // if isVisible was already true.
  isVisible = false;
  Show();
}

void WebviewManager::Hide() {
  // ShowPlain doesn't set isVisible, so after it alone this does nothing, while ForceHide still
  // hides.
  if (isVisible) ForceHide();
}

void WebviewManager::ForceHide() {
  webView->Hide(true, WebEdge::Bottom, 0.2f);
  webView->SetEnabled(false);
  isVisible = false;
}

// Ends with the web view shown, after two pauses of 0.3 seconds; isVisible stays as it was.
Routine WebviewManager::RefreshWebview() {
  webView->Show();
  co_await Seconds(0.3);
  webView->Hide();
  co_await Seconds(0.3);
  webView->Show();
}

// --- Calls into the page

Routine WebviewManager::TriggerPWADom(std::string domId, int counter) {
  co_await ClickElement(webView, domId, counter);
}

Routine WebviewManager::SetNativeVersionToPWA(int counter) { co_await SendAppVersion(webView, counter); }

Routine WebviewManager::GetAuthFromPWA(int iteration, OnText OnFinished) {
  std::string token;
  // Both ends count: from 0 there are up to 16 tries, from 15 one and from 16 none. The address is
  // tested before each try, so the asking stops when the user moves to a page that IsTrustedPage
  // refuses. OnFinished, if there is one, is called in each of these cases, with an empty text
  // when no token came.
  for (; iteration <= 15 && token.empty() && IsTrustedPage(webView->Address()); ++iteration) {
    co_await RunScript(webView, ClickScript("get-token"), {});
    co_await RunScript(webView, "document.getElementById('get-token').value", {1, 1},
                       [&token](const WebScriptResult& result) {
                         if (result.IsSuccess()) token = result.data;
                       });
  }
  if (OnFinished) OnFinished(token);
}

Routine WebviewManager::TakeUserId() {
  if (!IsTrustedPage(webView->Address())) co_return;
  // The script turns a missing entry into an empty text; that and "<null>" leave the UserID that
  // was there before.
  co_await RunScript(webView, "localStorage.getItem('UUID') || ''", {}, [](const WebScriptResult& result) {
    if (result.IsSuccess() && !result.data.empty() && result.data != "<null>")
      GameStatic::UserID = result.data;
  });
}

void WebviewManager::RequestCameraPermission() {
  Logger::Info("the camera: this system asks for nothing but the page's own permission");
}

// --- What it hears

void WebviewManager::OnStartLoading(const WebInterfaceEvents::StartLoadingEvent&) {
  if (loadingPanel) loadingPanel->SetActive(true);
}

}  // namespace Mokura::Web
