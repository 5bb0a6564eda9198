/*
 * Connects events with a web view that it doesn't own: each handler looks up the WebviewManager on
 * the same object and acts on that or on its page.
 */
#pragma once
#include "core/Engine.h"
#include "core/resting/WebviewEvents.h"
#include "web/WebviewManager.h"

namespace Mokura::Web {

// Beside a WebviewManager: answers what links and further app scenes ask of its page.
class StudioRequests final : public Component {
 public:
  void OnFirstFrame() override;

 private:
  // There is no test for null: the manager must be on the same object, and its webView must be set
  // before the first event arrives.
  WebviewManager& Studio() const { return *GetComponent<WebviewManager>(); }
  WebView& Page() const { return *Studio().webView; }

  void OnHide(const WebviewEvent::HideWebviewEvent&) { Page().Hide(); }
  void OnReload(const WebviewEvent::ReloadWebview&) { Page().Reload(); }
  void OnAddUrl(const WebviewEvent::AddUrlFromMainUrl& e);
  void OnAlert(const WebviewEvent::AddAlertInWeb& e);
  void OnScript(const WebviewEvent::CustomEvaluateJS& e) { Page().Evaluate(e.message); }
  void OnCleanCache(const WebviewEvent::CleanCache&) { Studio().CleanCache(); }
  void OnClick(const WebviewEvent::TriggerPWADom& e) { StartRoutine(Studio().TriggerPWADom(e.url, 0)); }
};

}  // namespace Mokura::Web
