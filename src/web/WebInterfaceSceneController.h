#pragma once
#include <string>

#include "core/Engine.h"
#include "core/events/WebInterfaceEvents.h"
#include "core/events/WebviewEvents.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "web/IQRMarkerGenerator.h"

namespace Mokura::Web {

class WebInterface;

// Runs the home screen: has the shell show the home page, which it keeps while other screens are open. The
// first time a page of the app's own stands in until the web application can be loaded.
class WebInterfaceSceneController final : public Component {
 public:
  std::string mainHostAddress;                                          // as last read
  Wired<SceneObject> _loadingAnimatorParent{"_loadingAnimatorParent"};  // seen while a project opens
  Ref<UIRect> AppLogo;                                                  // until the first page is there
  Wired<Button> _reloadButton{"_reloadButton"};
  Ref<Label> AppVersionText;
  Ref<Button> scanMarkerButton;                 // none without a scanner
  Wired<SceneObject> ErrorPanel{"ErrorPanel"};  // there is no connection
  Ref<IQRMarkerGenerator> qrMarkerGenerator;

  void ShowAppInfo();
  void HideAppInfo();
  void ShowWebInterface();
  void ScanMarkerButton_OnClick();
  void ReloadButton();
  void Reload();     // from the beginning, as somebody new
  void ReloadApp();  // with all of its start-up
  Routine UnloadAppLogo(float delay);

  void OnFirstFrame() override;
  static void DescribeOperations(OperationTable& table);

 private:
  void AddListeners();
  Routine LoadPage();
  void LoadFirstPage(WebInterface& shell);
  void ReturnToPage(WebInterface& shell);
  Routine ReOpenWebinterface();
  Routine IELoaderPageOpenedTriggered();
  Routine ForceScreenOrientation();

  void OnStartLoading(const WebInterfaceEvents::StartLoadingEvent& e);
  void OnFirstPageOpened(const WebInterfaceEvents::FirstPageOpenedEvent& e);
  void OnPageError(const WebInterfaceEvents::PageErrorEvent& e);
  void OnPageFinish(const WebInterfaceEvents::PageFinishedEvent& e);
  void OnShowAgain(const WebviewEvent::ShowWebViewEvent& e);
  void LoaderPageOpenedTriggered(const WebInterfaceEvents::LoaderPageOpenedEvent& e);
  void LoaderMainUrlTriggered(const WebInterfaceEvents::LoaderMainUrlEvent& e);
};

// On the rectangle that the home page follows: tells the shell of each change of its size.
class WebRectRefferenceController final : public Component {
 public:
  void OnComponentCreated() override;
};

}  // namespace Mokura::Web
