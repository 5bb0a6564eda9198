#pragma once
#include <functional>
#include <string>

#include "core/Engine.h"
#include "core/events/WebInterfaceEvents.h"
#include "core/events/WebviewEvents.h"
#include "engine/ui/Button.h"
#include "web/PlaceARFramework.h"
#include "web/WebCore.h"

namespace Mokura::Web {

class DeviceSpec final : public Component {
 public:
  enum class DeviceLevel { low, med, high };
  DeviceLevel CurrentDeviceLevel = DeviceLevel::low;
  DeviceLevel CheckDeviceLevel();  // the studio treats all devices as fast ones
};

// The other home: the studio's page over a 3D picture. It lives with its app scene; what must outlast that,
// such as the page that the user left for the viewer, is in GameStatic.
//
// What the page tells the app is in StudioMessages.cpp.
class WebviewManager final : public Component {
 public:
  static constexpr const char *URL_SCHEME_VIEWER = "mokuraviewer", *URL_SCHEME = "mokura",
                              *USER_AGENT = "MokuraReactJS";

  Wired<SceneObject> cam3D{"cam3D"};  // off while the page shows the room
  Ref<DeviceSpec> deviceSpec;
  Ref<WebView> webView;
  Wired<Button> reloadButton{"reloadButton"};
  Wired<SceneObject> errorPanel{"errorPanel"};
  Ref<SceneObject> startUpPanel;  // until there is a page
  Ref<SceneObject> loadingPanel;  // while a project opens
  bool isVisible = false;
  bool webpageLoaded = false;  // the first one

  void Show();
  void Hide();  // when it is visible
  void ForceShow();
  void ForceHide();
  void LoadUrl(const std::string& address);  // "/..." is a page of the studio
  void ReloadWebview();                      // from the beginning
  Routine RefreshWebview();                  // has it drawn anew
  void CleanCache();

  using OnText = std::function<void(const std::string&)>;
  Routine TriggerPWADom(std::string domId, int counter);
  Routine SetNativeVersionToPWA(int counter);
  Routine GetAuthFromPWA(int iteration, OnText OnFinished);  // "": the page has none
  Routine TakeUserId();                                      // from the page, into GameStatic::UserID
  void RequestCameraPermission();

  void ResetPlayerPrefsSettings();
  void OpenScanScene() { StartRoutine(IEOpenScanScene()); }

  void OnMessageReceive(WebView& view, const WebMessage& message);

  void OnComponentCreated() override;
  void OnFirstFrame() override;

 private:
  friend struct StudioMessages;

  Routine Begin();
  void AddListeners();
  void SetUserAgent();
  void LoadFirstPage();
  void OnPageFinish();
  void OnErrorReceived(int code, const std::string& message);
  void ShowPlain();
  Routine IELoadScanScene();
  Routine IEOpenScanScene();

  void OnShow(const WebviewEvent::ShowWebViewEvent&) { ShowPlain(); }
  void OnLoad(const WebviewEvent::LoadCustomUrl& e) { LoadUrl(e.url); }
  void OnStartLoading(const WebInterfaceEvents::StartLoadingEvent&);

  PageCamera pageCamera_;
};

}  // namespace Mokura::Web
