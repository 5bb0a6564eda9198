/*
 * Runs the one web view that shows the app's home page and keeps it across scenes. Instance()
 * builds the shell on demand; Preload then sets up the view and its callbacks before a page is
 * loaded. Page events come back through OnPageFinished, which closes a pending header and, for the
 * first page, tells the page about the app. The visibility methods switch the canvas and the view
 * together, and UpdateFrameWebView ties the view to whichever area is the current reference.
 */
#include "web/WebInterface.h"

#include "core/events/EventManager.h"
#include "core/events/WebInterfaceEvents.h"
#include "core/state/GameStatic.h"
#include "core/state/Settings.h"
#include "engine/base/ReplaceAll.h"
#include "engine/device/AddressOpener.h"
#include "engine/scene/App.h"
#include "engine/storage/Preferences.h"
#include "engine/web/WebEngine.h"
#include "project/MokInterface.h"

namespace Mokura::Web {

namespace {

constexpr float fadeInSeconds = 0.5f, fadeOutSeconds = 0.2f;

// Takes off slashes of both kinds, however many there are, so that addresses with and without them
// compare as equal.
std::string WithoutEnd(std::string address) {
  while (address.ends_with('/') || address.ends_with('\\')) address.pop_back();
  return address;
}

std::string VersionQuery() { return "?version=" + Settings::Text("appVersion"); }

bool Contains(const std::string& text, std::initializer_list<const char*> parts) {
  return std::any_of(parts.begin(), parts.end(),
                     [&](const char* part) { return text.find(part) != text.npos; });
}

}  // namespace

// The Ref is empty at first and again when the shell has been destroyed; the next call then builds
// a new one. The template has to be registered by that time.
WebInterface& WebInterface::Instance() {
  static Ref<WebInterface> instance;
  if (!instance) {
    App& app = App::Current();
    instance = Instantiate(*app.LoadTemplate("MokuraWebInterface")).GetComponent<WebInterface>();
  }
  return *instance;
}

void WebInterface::OnComponentCreated() {
  GetApp().KeepAcrossScenes(Owner());
  // Comes before the subscriptions, since the handler for changed dimensions uses the view and the
  // reference area that are set in there.
  Preload();
  closeHeaderButton->Clicked.Subscribe(*this, [this] { CloseCustomHeader(); });
  Listen(*this, &WebInterface::OnRectRefferenceDimensionsChangeTriggered);
}

void WebInterface::Preload() {
  runtimeSettings = MokuraRuntimeSettings::Load();
  GetApp().Service<WebEngine>().pagesHost = WithoutPort(HostOf(MainAddress()));
  webView = Owner().GetOrAddComponent<WebView>();
  // Has to be set before UpdateFrameWebView is called below, which hands this area to the view.
  referenceTransform = *defaultReferenceTransformWithHeader;
  SetUserAgent();
  AddTrustedDomains();
  webView->SetZoom(false);
  webView->SetCallouts(false);
  webView->SetScrollBars(false);
  if (runtimeSettings) webView->AddScheme(runtimeSettings->UrlScheme);
  webView->AddScheme("mokuraviewer");
  UpdateFrameWebView();

  webView->MessageReceived.Subscribe(
      *this, [this](WebView& view, const WebMessage& message) { OnMessageReceived(view, message); });
  webView->PageFinished.Subscribe(
      *this, [this](WebView&, int status, const std::string& address) { OnPageFinished(status, address); });
  // A failure is remembered only until another page starts.
  webView->PageStarted.Subscribe(*this, [this](auto&&...) { failure_.reset(); });
  webView->PageFailed.Subscribe(*this, [this](WebView& view, int code, const std::string& message) {
    failure_ = {&view, code, message};
    Raise(*failure_);
  });
  // The home page is the end of the way back.
  webView->IsFirstPage = [](const std::string& address) {
    // The query goes first, then the slashes: "host/?version=2" becomes "host/" and then "host".
    // The other way round the slash would stay and the home page wouldn't be recognized.
    return WithoutEnd(WithoutQuery(address)) == WithoutEnd(MainAddress());
  };
  webView->ShouldClose = [](WebView& view) {
    view.GetApp().RequestQuit();
    // The view isn't to close itself; the app is asked to quit in its place.
    return false;
  };
}

// Adds to the agent that the view already has, so a second call for the same view would add
// everything twice.
void WebInterface::SetUserAgent() {
  IntroduceApp(*webView, " MokuraReactJS" + PlatformName() + "AppNewEditor",
               GetApp().Service<Preferences>().GetInt("DeviceLevel"));
}

void WebInterface::AddTrustedDomains() {
  // The view gets hosts without ports, whereas IsTrustedPage compares them with their ports. The
  // line after the loop adds the hosts below the main one.
  for (auto& host : TrustedHosts()) webView->AddTrustedDomain(WithoutPort(host));
  webView->AddTrustedDomain("*." + WithoutPort(HostOf(MainAddress())));
  webView->MediaCaptureRule = [](const std::string& host) {
    // The addresses are read when a page asks for the camera, so later changes to them count.
    return MayCapture(host, {MainAddress(), GameStatic::dynamicStorageServerPath});
  };
}

// This machine's system asks for nothing more than the page's own permission.
void WebInterface::AddAccessCamera() {
  // Takes the place of the rule from AddTrustedDomains, so it has to be set after that one. Pages
  // of the storage server then have to ask the user, unless they are also at or below the main
  // host.
  webView->MediaCaptureRule = [](const std::string& host) { return MayCapture(host, {MainAddress()}); };
}

// --- What it shows

void WebInterface::Init(const std::string& url) {
  if (!url.empty()) LoadUrl(url);
  isInitialized = true;
}

void WebInterface::SetMainUrl(const std::string& url) {
  // "host?version=2/" loses its slash first and then the query, which leaves "host". Only a query
  // with this app's own version is removed.
  pwaUrl = ReplaceAll(WithoutEnd(url), VersionQuery(), "");
}

void WebInterface::LoadUrl(const std::string& url) { webView->Load(url); }

void WebInterface::Reload() { webView->Reload(); }

Routine WebInterface::ReloadWeb(float seconds) {
  co_await Seconds(seconds);
  Reload();
}

// Cache and cookies are cleared before the reload, which follows half a second later. The version
// is sent again because the reloaded page starts without it.
void WebInterface::CleanCache() {
  auto& engine = GetApp().Service<WebEngine>();
  engine.ClearCache();
  engine.ClearCookies();
  StartRoutine(ReloadWeb(0.5f));
  StartRoutine(SetNativeVersionToPWA(0, false));
}

void WebInterface::Clear() {
  // Lets the next finished page count as the first again, so OpenFirstPage repeats its work.
  isFirstPageOpened = false;
  webView->Stop();
  auto& engine = GetApp().Service<WebEngine>();
  engine.ClearCookies();
  engine.SetCookie(pwaUrl, "");
}

std::string WebInterface::GetCurrentUrl() { return webView->Address(); }

void WebInterface::OnPageFinished(int status, const std::string& address) {
  // The exchange clears the flag as it is read, so one request hides the header once.
  if (std::exchange(isPendingHideCustomHeader, false)) HideCustomHeader();
  OpenFirstPage();
  Raise(WebInterfaceEvents::PageFinishedEvent{webView.Get(), status, address});
  // Defined anew for each page, since a page's functions are gone when another one loads.
  EvaluateJavaScript("function setInfo(info) {document.getElementById('info').value = info; }");
  EvaluateJavaScript("function showAlert(message) {alert(message)}");
  UpdateFrameWebView();
  StartRoutine(IEHideSyncProgress());
}

void WebInterface::OpenFirstPage() {
  // The flag is up before the event is raised, so a listener that leads back here does nothing
  // more.
  if (std::exchange(isFirstPageOpened, true)) return;
  Raise(WebInterfaceEvents::FirstPageOpenedEvent{});
  StartRoutine(SetNativeVersionToPWA(0, false));
  TellWhetherARWorks(*this, *webView);
}

// --- Whether it is seen

void WebInterface::Show() {
  // A shell that is already visible only gets its frame set again, without another fade.
  if (isVisible) return UpdateFrameWebView();
  canvasObject->SetActive(true);
  ShowWebPanel();
  if (ShowsViewer()) StartPWAViewer();
}

void WebInterface::ForceShow() {
  // With the flag down, Show takes its full way even if the shell counts as visible.
  isVisible = false;
  Show();
}

void WebInterface::ShowWebPanel() {
  webView->SetEnabled(true);
  webView->Show(true, WebEdge::None, fadeInSeconds);
  UpdateFrameWebView();
  isVisible = true;
}

void WebInterface::Hide() {
  if (isVisible) ForceHide();
}

// Works whatever isVisible says; Hide is the variant that does nothing when the flag is down.
void WebInterface::ForceHide() {
  canvasObject->SetActive(false);
  webView->Hide(true, WebEdge::Bottom, fadeOutSeconds);
  webView->SetEnabled(false);
  isVisible = false;
}

Routine WebInterface::DelayShowWebview(float seconds) {
  webView->SetEnabled(true);
  // With 0 there is no wait, and the page is shown at once.
  if (seconds > 0) co_await Seconds(seconds);
  canvasObject->SetActive(true);
  webView->Show(true, WebEdge::None, fadeInSeconds);
  UpdateFrameWebView();
}

Routine WebInterface::RefreshWebview(float seconds) {
  if (seconds > 0) co_await Seconds(seconds);
  canvasObject->SetActive(false);
  // The canvas has to stay off up to the end of a frame; switched off and on at once, it would
  // never be drawn without its content.
  co_await EndOfFrame();
  canvasObject->SetActive(true);
  UpdateFrameWebView();
}

void WebInterface::UpdateFrameWebView() {
  // The function asks for the area anew each time it is called, but it holds the place that was
  // current when it was made. After a change of referenceTransform this method therefore has to
  // run again.
  webView->Follow([place = referenceTransform] { return place->ScreenArea(); });
}

bool WebInterface::ShowsViewer() { return Contains(GetCurrentUrl(), {"/Viewer/", "/Preview/"}); }

void WebInterface::OnRectRefferenceDimensionsChangeTriggered(
    const UIEvents::OnRectTransformDimensionsChangeEvent&) {
  // Editor pages are recalculated as well, though they don't count as viewer pages.
  if (ShowsViewer() || Contains(GetCurrentUrl(), {"/Editor/"})) StartRoutine(RecalculatePWAScreen());
  UpdateFrameWebView();
}

void WebInterface::ShowCustomHeeaderWebview() {
  customHeaderWebview->SetActive(true);
  referenceTransform = *customReferenceTransformWithHeader;
  UpdateFrameWebView();
}

// The header stays until the main page is there.
void WebInterface::CloseCustomHeader() {
  // Set before the event, as a listener may start loading at once. OnPageFinished then hides the
  // header.
  isPendingHideCustomHeader = true;
  Raise(WebInterfaceEvents::LoaderMainUrlEvent{});
}

void WebInterface::HideCustomHeader() {
  referenceTransform = *defaultReferenceTransformWithHeader;
  customHeaderWebview->SetActive(false);
  UpdateFrameWebView();
}

// --- Ways from and to the home page

void WebInterface::SetScreenState(ScreenState state) {
  lastOpenedState = state;
  // Other states are only noted; a return home also stops openGuard_ and ends the state of opening
  // a project.
  if (state != ScreenState::Home) return;
  openGuard_.Stop();
  _isOnOpenProject = false;
}

void WebInterface::OpenScanScene() {
  lastOpenedState = ScreenState::Scan;
  ForceHide();
  // Half a second is longer than the 0.2 seconds of the fade, so the page has gone from view when
  // the scanner opens.
  After(0.5, [] { MokInterface::OpenScanner(); });
}

void WebInterface::ForceBackToEditor() {
  if (ShowsViewer()) webView->GoBack();
}

void WebInterface::ShowSafeBrowsingView(const std::string& url, Done closed) {
  GetApp().Service<WebEngine>().OpenSafeBrowsing(url, std::move(closed));
}

Routine WebInterface::OpenExternalScheme() {
  co_await Seconds(0.1);
  auto opened = GetApp().Service<AddressOpener>().Open(GetCurrentUrl());
  if (!opened) Logger::Warning(opened.Error());
  // Goes back whether or not the address could be opened, so the view doesn't stay on it.
  webView->GoBack();
}

}  // namespace Mokura::Web
