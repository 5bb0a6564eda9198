/*
 * Brings the home page up in the shared web view and switches between the page, the logo and the
 * error panel. A first start loads the app's own loader page, whose events then make the
 * controller load the web application's address; a later start finds the web view in use and shows
 * it again. From then on events drive the screen: an error that means a lost page hides it and
 * opens the panel, and the next finished page closes the panel and shows the page. Whether the
 * panel is active is state that several handlers share and decide by.
 */
#include "web/WebInterfaceSceneController.h"

#include "core/device/TabletDetector.h"
#include "core/events/EventManager.h"
#include "core/events/GraphicSettingEvents.h"
#include "core/events/UIEvents.h"
#include "core/state/AppScenes.h"
#include "core/state/GameStatic.h"
#include "core/state/Settings.h"
#include "core/utilities/MokuraUtility.h"
#include "engine/base/Logger.h"
#include "engine/device/Screen.h"
#include "engine/scene/App.h"
#include "engine/storage/Preferences.h"
#include "ui/popups/WidgetProxy.h"
#include "web/WebInterface.h"

namespace Mokura::Web {

namespace {

constexpr float fadeSeconds = 0.5f;  // of the page

// A lost connection or a page that has ended, in place of one that is missing or broken.
bool IsPageLost(int code, const std::string& message) {
  // Both are codes of Apple's URL loading system. Other systems number their errors differently,
  // so the message text is searched as well.
  constexpr int noNetwork = -1009, unknownHost = -1003;
  // The text counts whatever the code is, and its case matters: "net::ERR_INTERNET_DISCONNECTED"
  // is a lost page even with a code that isn't listed here.
  return code == noNetwork || code == unknownHost || code == pageCrashed ||
         message.find("DISCONNECTED") != std::string::npos ||
         message.find("Could not connect to the server") != std::string::npos;
}

}  // namespace

void WebInterfaceSceneController::OnFirstFrame() {
  // The exchange sets the flag and hands back what it was before, so one line both asks and
  // remembers.
  bool isReturn = std::exchange(GameStatic::WebInterfaceSceneFirstOpened, true);
  if (isReturn) MokuraUtility::CleanManagedHeap();
  WebInterface& shell = WebInterface::Instance();
  shell.SetScreenState(WebInterface::ScreenState::Home);
  shell.SetQRGenerator(qrMarkerGenerator);
  // LoadPage waits a moment before it turns to the shell. The listeners added on the next line are
  // therefore in place before the loader page can report.
  StartRoutine(LoadPage());
  AddListeners();
  isReturn ? HideAppInfo() : ShowAppInfo();
  StartRoutine(ForceScreenOrientation());
}

void WebInterfaceSceneController::AddListeners() {
  using Self = WebInterfaceSceneController;
  // No event is named here: the parameter type of each handler decides which one it hears.
  Listen(*this, &Self::OnStartLoading);
  Listen(*this, &Self::OnFirstPageOpened);
  Listen(*this, &Self::OnPageError);
  Listen(*this, &Self::OnPageFinish);
  Listen(*this, &Self::OnShowAgain);
  Listen(*this, &Self::LoaderPageOpenedTriggered);
  Listen(*this, &Self::LoaderMainUrlTriggered);
  _reloadButton->Clicked.Subscribe(*this, [this] { ReloadButton(); });
  if (scanMarkerButton) scanMarkerButton->Clicked.Subscribe(*this, [this] { ScanMarkerButton_OnClick(); });
}

// --- The page

Routine WebInterfaceSceneController::LoadPage() {
  mainHostAddress = MainAddress();
  co_await Seconds(0.1);
  WebInterface& shell = WebInterface::Instance();
  // An initialized shell still holds its page, so that page is shown again instead of being loaded
  // anew.
  shell.IsInitialized() ? ReturnToPage(shell) : LoadFirstPage(shell);
  // With no page opened yet the logo stays, and LoaderPageOpenedTriggered shows the web view
  // later.
  if (!shell.IsFirstPageOpened()) {
    WidgetProxy::Root().HidePopup();
    co_return;
  }
  ShowWebInterface();
  StartRoutine(ReOpenWebinterface());
  // Must come after ShowWebInterface, which closes the error panel. The panel opened here also
  // keeps ReOpenWebinterface from showing the page half a second later.
  if (auto& failure = shell.Failure()) OnPageError(*failure);  // while another screen was there
}

// It isn't shown before it says that it is there: pages lie over the logo.
void WebInterfaceSceneController::LoadFirstPage(WebInterface& shell) {
  Raise(GraphicSettingEvent::AdjustDefaultGraphicSetting());
  // The query passes the flag on to the loader page: "?edu" when it is set, "?app" when not.
  shell.LoadUrl(AppPage(Settings::Flag("IsEducation") ? "Loader.html?edu" : "Loader.html?app"));
}

void WebInterfaceSceneController::ReturnToPage(WebInterface& shell) {
  shell.RefreshProfile();
  shell.Show();
  shell.EvaluateJavaScript("window.isFocus = true");
  auto& preferences = GetApp().Service<Preferences>();
  if (preferences.GetInt("BackToEditor") != 1) return;
  // Reset before going back, so that one request leads to the editor once and not again on the
  // next return.
  preferences.SetInt("BackToEditor", 0);
  shell.ForceBackToEditor();
}

// Shows the page once more after half a second, even if it counts as shown. The conditions are
// read after the wait, because a project may have started to open or an error may have come in
// meanwhile.
Routine WebInterfaceSceneController::ReOpenWebinterface() {
  co_await Seconds(0.5);
  bool isOpeningProject = _loadingAnimatorParent->IsActive();
  if (!isOpeningProject && !ErrorPanel->IsActive()) WebInterface::Instance().ForceShow();
}

// Puts the web application in place of the loader page. The address is read anew, and with app
// version 2.1 it ends in "?version=2.1". SetMainUrl only records it; Init does the loading.
Routine WebInterfaceSceneController::IELoaderPageOpenedTriggered() {
  co_await Seconds(0.1);
  mainHostAddress = MainAddress();
  std::string address = mainHostAddress + "?version=" + Settings::Text("appVersion");
  WebInterface& shell = WebInterface::Instance();
  shell.Init(address);
  shell.SetMainUrl(address);
}

// Closes the error panel without asking, so a caller that wants to keep it has to check first, as
// OnShowAgain does.
void WebInterfaceSceneController::ShowWebInterface() {
  ErrorPanel->SetActive(false);
  WidgetProxy::Root().HidePopup();
  WidgetProxy::Root().HideSpinner();
  WebInterface::Instance().Show();
  After(fadeSeconds, [this] { HideAppInfo(); });  // the page fades in over it
}

// The panel stays until there is a page: the site may need some seconds, or fail again.
void WebInterfaceSceneController::ReloadButton() {
  // Both OnPageFinish and OnPageError take the spinner away, so it ends whether the reload works
  // or fails.
  WidgetProxy::Root().ShowSpinner(0, 0, "Trying again", false);
  WebInterface::Instance().Reload();
}

void WebInterfaceSceneController::Reload() {
  WidgetProxy::Root().HidePopup();
  mainHostAddress = MainAddress();
  WebInterface& shell = WebInterface::Instance();
  // Cleared before the new address is loaded; the other way round, the fresh load would be
  // affected too.
  shell.Clear();
  shell.LoadUrl(mainHostAddress);
  StartRoutine(shell.ReloadWeb(0.5f));
}

// --- The screen around it

void WebInterfaceSceneController::ShowAppInfo() {
  if (AppLogo) AppLogo->Owner().SetActive(true);
  if (AppVersionText) AppVersionText->text = "APP VERSION " + Settings::Text("appVersion");
}

void WebInterfaceSceneController::HideAppInfo() {
  if (AppLogo) AppLogo->Owner().SetActive(false);
  if (AppVersionText) AppVersionText->Owner().SetActive(false);
}

// Once the logo is destroyed, ShowAppInfo and HideAppInfo have nothing to switch, which is why
// they test the reference.
Routine WebInterfaceSceneController::UnloadAppLogo(float delay) {
  co_await Seconds(delay);
  if (AppLogo) Destroy(AppLogo->Owner());
}

void WebInterfaceSceneController::ScanMarkerButton_OnClick() {
  WebInterface& shell = WebInterface::Instance();
  shell.ForceHide();  // the scanner would open below the page
  shell.OpenScanScene();
  GameStatic::SetPreviousScene("loading screen");
}

void WebInterfaceSceneController::ReloadApp() { GetApp().LoadScene(AppScenes::Start); }

// Changes the allowed orientations on tablets only; on other devices the setting stays as it was.
Routine WebInterfaceSceneController::ForceScreenOrientation() {
  co_await Seconds(2);
  if (TabletDetector::TabletDevice()) GetApp().Service<Screen>().AllowOrientations({});
}

// --- What it hears

void WebInterfaceSceneController::OnStartLoading(const WebInterfaceEvents::StartLoadingEvent&) {
  _loadingAnimatorParent->SetActive(true);
}

void WebInterfaceSceneController::OnFirstPageOpened(const WebInterfaceEvents::FirstPageOpenedEvent&) {
  WebInterface::Instance().UpdateFrameWebView();
}

// Every error is logged, without the queries of addresses, and ends the spinner. Only a lost page
// is hidden behind the panel; after other errors the page stays as it is.
void WebInterfaceSceneController::OnPageError(const WebInterfaceEvents::PageErrorEvent& e) {
  Logger::Error("page error " + std::to_string(e.ErrorCode) + ": " + WithoutQuery(e.ErrorMessage));
  WidgetProxy::Root().HideSpinner();
  if (!IsPageLost(e.ErrorCode, e.ErrorMessage)) return;
  WebInterface::Instance().ForceHide();
  ErrorPanel->SetActive(true);
}

void WebInterfaceSceneController::OnPageFinish(const WebInterfaceEvents::PageFinishedEvent&) {
  WidgetProxy::Root().HideSpinner();
  // An open panel means that an error has hidden the page. Without one, a finished page changes
  // nothing but the spinner.
  if (!ErrorPanel->IsActive()) return;
  ErrorPanel->SetActive(false);
  WebInterface::Instance().ForceShow();
}

// What was chosen on the page can't be opened.
void WebInterfaceSceneController::OnShowAgain(const WebviewEvent::ShowWebViewEvent&) {
  WebInterface::Instance().SetScreenState(WebInterface::ScreenState::Home);
  // ShowWebInterface would close the panel and uncover a page that isn't there.
  if (!ErrorPanel->IsActive()) ShowWebInterface();
}

// Only the first time: the loader's page may report again.
void WebInterfaceSceneController::LoaderPageOpenedTriggered(
    const WebInterfaceEvents::LoaderPageOpenedEvent&) {
  StopListening(*this, &WebInterfaceSceneController::LoaderPageOpenedTriggered);
  ShowWebInterface();
  StartRoutine(IELoaderPageOpenedTriggered());
}

// Unlike the handler above, this one keeps listening, so each such event loads the application's
// address again.
void WebInterfaceSceneController::LoaderMainUrlTriggered(const WebInterfaceEvents::LoaderMainUrlEvent&) {
  StartRoutine(IELoaderPageOpenedTriggered());
}

void WebInterfaceSceneController::DescribeOperations(OperationTable& table) {
  // The names are plain text and don't follow when a method is renamed.
  table.Add("Reload", &WebInterfaceSceneController::Reload);
  table.Add("ReloadApp", &WebInterfaceSceneController::ReloadApp);
}

void WebRectRefferenceController::OnComponentCreated() {
  // Needs a UIRect on the same object. The event is raised without values, so a listener has to
  // read the new size itself.
  GetComponent<UIRect>()->Resized.Subscribe(*this,
                                            [] { Raise(UIEvents::OnRectTransformDimensionsChangeEvent()); });
}

}  // namespace Mokura::Web
