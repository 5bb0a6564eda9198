#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "backend/upload/ISyncProgress.h"
#include "core/events/UIEvents.h"
#include "core/events/WebInterfaceEvents.h"
#include "core/state/MokuraRuntimeSettings.h"
#include "engine/base/Bytes.h"
#include "engine/ui/Button.h"
#include "engine/ui/UIRect.h"
#include "web/IQRMarkerGenerator.h"
#include "web/PlaceARFramework.h"
#include "web/WebCore.h"

namespace Mokura::Web {

// The home page: one web view that shows the web application and lives as long as the app, under all app
// scenes. Those only show and hide it. Main thread only.
//
// What the page tells the app is in HomeMessages.cpp, what the app tells the page in PageCalls.cpp, tokens
// and the user in PageUser.cpp.
class WebInterface final : public Component, public ISyncProgress {
 public:
  enum class ScreenState { View, Scan, Edit, Home };
  using Done = std::function<void()>;
  using OnText = std::function<void(const std::string&)>;

  static WebInterface& Instance();  // made when first asked for; not while an app scene is being built

  // --- What it shows
  void Init(const std::string& url);        // loads it, unless it is empty
  void SetMainUrl(const std::string& url);  // loads nothing
  void LoadUrl(const std::string& url);
  void LoadPwaUrl(const std::string& path = "") { LoadUrl(pwaUrl + path); }
  void Reload();
  Routine ReloadWeb(float seconds);
  void CleanCache();
  void Clear();  // as before the first page
  bool IsInitialized() const { return isInitialized; }
  bool IsFirstPageOpened() const { return isFirstPageOpened; }
  const std::string& PWAUrl() const { return pwaUrl; }
  std::string GetCurrentUrl();
  // Why the last page that was asked for isn't there; none when it is.
  const std::optional<WebInterfaceEvents::PageErrorEvent>& Failure() const { return failure_; }

  // --- Whether it is seen
  void Show();
  void ForceShow();  // also when it counts as shown already
  void Hide();
  void ForceHide();
  void ShowWebPanel();  // without the ground behind it
  Routine DelayShowWebview(float seconds);
  Routine RefreshWebview(float seconds);
  void UpdateFrameWebView();  // fits it into its place; it follows that by itself
  bool IsVisible() const { return isVisible; }
  void ShowCustomHeeaderWebview();
  void CloseCustomHeader();

  // --- Ways from and to the home page
  void SetScreenState(ScreenState state);  // the home screen says `Home` when it starts
  ScreenState LastOpenedState() const { return lastOpenedState; }
  void SetQRGenerator(Ref<IQRMarkerGenerator> generator) { qRMarkerGenerator = generator; }
  void OpenScanScene();
  void ForceBackToEditor();  // from a viewer's page to the one before
  void ShowSafeBrowsingView(const std::string& url, Done closed = {});
  Routine OpenExternalScheme();  // hands the present address to the system

  // --- Calls into the page
  void EvaluateJavaScript(const std::string& js, WebView::ScriptDone onResult = {});
  Routine TriggerPWADom(std::string domId, int counter = 0);  // clicks an element, with patience
  void TriggerPWADomFuction(const std::string& domId) { StartRoutine(TriggerPWADom(domId)); }
  void ShowLoadingPWAPanel() { TriggerPWADomFuction("loading-panel"); }
  void ShowInvalidAccessToken() { TriggerPWADomFuction("invalid-access-token"); }
  void RefreshProfile();
  Routine ShowEduAds(float seconds);
  Routine SetNativeVersionToPWA(int counter, bool forceSendVersion);
  void StartPWAViewer();
  void HidePWAMainLoader();
  Routine GetListOfflineProjectData();
  Routine SendDbroomToPWA(std::string dbroomData, Done OnFinished, Done OnError, int counter = 0);
  // In pieces; one picture after the other.
  void SendSplitData(const Bytes& captureThumbnailData, const std::string& projectID, Done OnSuccess,
                     OnText OnError);
  static std::vector<std::string> splitData(const std::string& data, int splitLength, int dataLength);

  // --- Saving the user's files: the page shows how it goes
  void ShowSyncProgress(const std::string& message = "") override;  // also starts it
  void HideSyncProgress() override;

  // --- The user, who signs in on the page
  void RequestJWT(OnText payload);  // the web application's token
  void GetToken(const std::string& authKey);
  void SignInWithCustomToken(const std::string& token);
  Routine GetCurrentUIDfromPWA(OnText onFinished, Done onFailed, int counter = 0);
  Routine GetTokenFromJavascript(OnText onFinished, Done onFailed, int itteration = 0);
  Routine GetCurrentTokenFromPwa(OnText onFinished, Done onFailed);
  Routine LoginFacebook(std::string facebookToken);
  void TestToken();

  // --- The page's own AR
  void AddAccessCamera();

  void OnMessageReceived(WebView& view, const WebMessage& message);

  // Set by its template.
  Wired<UIRect> defaultReferenceTransformWithHeader{"defaultReferenceTransformWithHeader"};
  Wired<UIRect> customReferenceTransformWithHeader{"customReferenceTransformWithHeader"};
  Wired<SceneObject> canvasObject{"canvasObject"};
  Wired<SceneObject> customHeaderWebview{"customHeaderWebview"};
  Wired<Button> closeHeaderButton{"closeHeaderButton"};
  bool refreshProfile = true;  // the page's profile is asked for anew when the user comes back

  void OnComponentCreated() override;

 private:
  friend struct HomeMessages;

  void Preload();
  void SetUserAgent();
  void AddTrustedDomains();
  void OnPageFinished(int status, const std::string& address);
  void OpenFirstPage();
  void OnRectRefferenceDimensionsChangeTriggered(const UIEvents::OnRectTransformDimensionsChangeEvent& e);
  Routine RecalculatePWAScreen();
  void HideCustomHeader();
  bool ShowsViewer();
  Routine IEHideSyncProgress();
  Routine IESendSplitData(std::string data, std::string projectID, RoutineHandle before, Done OnSuccess,
                          OnText OnError);
  Routine AskPage(std::string function, std::string call, OnText onFinished, Done onFailed, int counter);
  bool StoreToken(const std::string& token);  // false when it is known
  void AnswerJWTRequests();

  Ref<WebView> webView;
  PageCamera pageCamera;
  Ref<SceneObject> uploaderObject;  // while files are saved
  Ref<IQRMarkerGenerator> qRMarkerGenerator;
  Ref<UIRect> referenceTransform;  // where it lies
  std::shared_ptr<MokuraRuntimeSettings> runtimeSettings;
  ScreenState lastOpenedState = ScreenState::Home;
  std::string pwaUrl;
  bool isInitialized = false, isFirstPageOpened = false, isVisible = false;
  bool isPendingHideCustomHeader = false;
  bool _isOnOpenProject = false;  // further taps on projects don't count
  RoutineHandle openGuard_, sending_;
  std::optional<WebInterfaceEvents::PageErrorEvent> failure_;

  std::string pwaUID;
  bool setUserMessagingToken = false;
  std::string tmpJWT;
  double lastRequestedJWTTime = 0;  // of the real clock
  bool isRequestingJWT = true;
  std::vector<OnText> jwtCallbacks;
};

}  // namespace Mokura::Web
