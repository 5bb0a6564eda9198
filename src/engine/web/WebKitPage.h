#pragma once
#include <webkit/webkit.h>

#include <string>

#include "engine/device/Screen.h"
#include "engine/web/WebEngine.h"

namespace Engine {

// Pages of the app's own folder are served under this scheme, so that no page needs a right to read files.
constexpr const char* appPagesScheme = "app-pages";

// Set on the widgets of views whose mouse and keys the app hears, too.
constexpr const char* inputIsShared = "input-is-shared";

// When the view's own controllers of a kind hear of events; GTK_PHASE_NONE: never.
void SetPhase(WebKitWebView* view, GType kind, GtkPropagationPhase phase);

struct LoadFailure {
  int code;  // of WebView::PageFailed
  std::string message;
};

class WebKitPage : public WebPage {
 public:
  WebKitPage(App& app, WebEngine& engine, WebPageListener& listener, WebKitWebView* view,
             GtkOverlay* overlay);  // takes the reference to the view
  ~WebKitPage() override;

  void Load(const std::string& address) override;
  void Reload() override;
  void Stop() override;
  bool CanGoBack() const override;
  void GoBack() override;
  std::string Address() const override;
  void Evaluate(const std::string& script, std::function<void(WebScriptResult)> done) override;
  void Apply(const WebPageSettings& settings) override;
  void Place(Rect area, float opacity) override;
  void TakePicture(std::function<void(Picture)> done) override;

 private:
  void Connect();
  void OnLoad(WebKitLoadEvent event);
  bool OnFailure(const char* address, const GError* error);
  void OnCrash();
  void Fail(const std::string& address, const LoadFailure& failure);
  bool OnDecision(WebKitPolicyDecision* decision, WebKitPolicyDecisionType type);
  bool IsForeignFrame(WebKitResponsePolicyDecision* decision) const;
  bool MayNavigate(const std::string& address);
  bool HasFocus() const;
  void ShowFailure();
  std::string Outside(const char* address) const;

  App& app_;
  WebEngine& engine_;
  WebPageListener& listener_;
  WebKitWebView* view_;
  GtkOverlay* overlay_;
  GdkRectangle place_{0, 0, 1, 1};  // in the overlay's own units
  float opacity_ = 0;
  bool hasCallouts_ = true;
  bool isRevived_ = false;    // after a crash
  bool isLost_ = false;       // by a crash, and not revived yet
  std::string shownAddress_;  // `Address` is already that of the next page while it loads
  GtkEventController* keys_ = nullptr;
  // Of the present load. After a failure we load a page of our own that tells about it: that is no news.
  std::string requestedAddress_, failedAddress_, failure_;
  bool isStopped_ = false, isFailureNext_ = false, isShowingFailure_ = false;
};

}  // namespace Engine
