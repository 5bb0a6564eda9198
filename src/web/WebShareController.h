#pragma once
#include <string>

#include "core/Engine.h"
#include "core/state/MokuraRuntimeSettings.h"
#include "engine/ui/Button.h"
#include "web/WebCore.h"

namespace Mokura::Web {

// The page on which a project is published, in a place of the editor's share menu. The first opening makes
// its web view; closing only hides it.
class WebShareController final : public Component {
 public:
  Wired<UIRect> rectReference{"rectReference"};   // what the page fills
  Wired<SceneObject> failureView{"failureView"};  // after an error, with the next one
  Wired<Button> refreshButton{"refreshButton"};
  Wired<SceneObject> loadingView{"loadingView"};  // until the page is there

  void OpenPage();
  void ClosePage();
  void RefreshPage();
  void RefreshThumbnail();  // the home page's shell has handed over a new one
  void SendMessageToPWA(const std::string& domId, const std::string& message);
  void TriggerPWADom(const std::string& domId);
  void LoadUrl(const std::string& url);
  std::string AddMessageToUrl(const std::string& stringUrl) const { return stringUrl + "/" + shownProject_; }

  void OnMessageReceived(WebView& view, const WebMessage& message);
  void OnPageFinished(WebView& view, int statusCode, const std::string& url);
  void OnPageErrorReceived(WebView& view, int errorCode, const std::string& message);

  void OnFirstFrame() override;
  void OnComponentDestroyed() override;
  static void DescribeOperations(OperationTable& table) {
    table.Add("RefreshPage", &WebShareController::RefreshPage);
  }

 private:
  friend struct PublishMessages;

  void CreateWebView();
  void LoadFromStart();
  void Run(const std::string& script, const std::string& domId);

  Ref<WebView> webViewComponent;
  bool isVisible = false;
  std::shared_ptr<MokuraRuntimeSettings> runtimeSettings;
  std::string defaultUrl;
  std::string currentUrl;  // of the last page that was loaded
  std::string baseUrl;     // the web application's, as pages name their targets
  std::string shownProject_;  // of which the page tells
};

}  // namespace Mokura::Web
