#pragma once
#include <deque>
#include <functional>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "engine/events/Signal.h"
#include "engine/scene/Component.h"
#include "engine/web/WebMessage.h"
#include "engine/web/WebPage.h"

namespace Engine {

enum class WebEdge { None, Top, Left, Bottom, Right };

// A web page over the app's picture; hidden at first. The page lives as long as this component and goes on
// running while it is hidden. All reports come at the start of a frame, in the order in which things
// happened.
class WebView : public Component {
 public:
  Signal<WebView&, const WebMessage&> MessageReceived;
  Signal<WebView&, const std::string& /*address*/> PageStarted;  // its first data has come
  Signal<WebView&, int /*HTTP status*/, const std::string& /*address*/> PageFinished;
  // Code -1009: no network; -1003: unknown host; -1004: "Could not connect to the server"; `pageCrashed`;
  // others: -1.
  Signal<WebView&, int /*code*/, const std::string& /*message*/> PageFailed;
  // The device's "back" was pressed on the first page, or back navigation is off. True ends the view.
  std::function<bool(WebView&)> ShouldClose;

  // "https://..." or, for the app's own pages, "file://...".
  void Load(const std::string& address);
  void Reload();
  void Stop();
  bool CanGoBack();
  void GoBack();
  std::string Address();

  // Results come in the order of the calls, never inside the call.
  using ScriptDone = std::function<void(const WebScriptResult&)>;
  void Evaluate(const std::string& script, ScriptDone done = {});

  // Addresses of this scheme become messages.
  void AddScheme(std::string scheme) { schemes_.insert(std::move(scheme)); }
  // Pages of these hosts get camera and microphone without a question; "*.example.org" means all below it.
  void AddTrustedDomain(std::string host) { trustedDomains_.push_back(std::move(host)); }
  std::function<WebPermission(const std::string& host)> MediaCaptureRule;  // goes before them
  WebPermission MayCapture(const std::string& host) const;

  std::string UserAgent();
  void SetUserAgent(std::string userAgent);
  void SetBackground(Color color);
  void ShareInput(bool isShared);  // the app hears the mouse and keys that the page gets
  void SetZoom(bool isAllowed);
  void SetCallouts(bool areAllowed);
  void SetScrollBars(bool areVisible);
  bool goesBack = true;                                         // "back" goes to the page before
  std::function<bool(const std::string& address)> IsFirstPage;  // "back" ends there, whatever came before
  // Of the device. A desktop has none: Escape goes back a page; without one the app hears it.
  void PressBack();

  void Show(bool fades = false, WebEdge edge = WebEdge::None, float seconds = 0.4f,
            std::function<void()> done = {});
  void Hide(bool fades = false, WebEdge edge = WebEdge::None, float seconds = 0.4f,
            std::function<void()> done = {});
  bool IsShown() const { return isShown_; }

  // Where it is, in pixels of the screen; asked once a frame, after the layout. Without it the view fills the
  // screen.
  void Follow(std::function<Rect()> area);
  Rect Area() const;  // where it comes to rest

  // Of what the page shows, a little later; empty when there is none.
  void TakePicture(std::function<void(Picture)> done) { Page().TakePicture(std::move(done)); }

  void OnComponentCreated() override;
  void OnComponentDestroyed() override;

 private:
  friend class WebEngine;
  class Events;
  struct PendingScript;

  WebPage& Page();  // made when first needed
  bool HasPageBefore();
  void Place(float seconds, bool stepsAside);
  void Move(bool isShown, bool fades, WebEdge edge, float seconds, std::function<void()> done);
  void Report(std::function<void(WebView&)> report);
  void DeliverScripts();

  WebPageSettings settings_;
  std::set<std::string> schemes_;
  std::vector<std::string> trustedDomains_;
  std::function<Rect()> area_;
  bool isShown_ = false;
  bool fades_ = false;
  WebEdge edge_ = WebEdge::None;
  float presence_ = 0;  // 0 hidden to 1 shown
  float seconds_ = 0;
  PerLife<std::function<void()>> moved_;
  PerLife<std::deque<std::shared_ptr<PendingScript>>> scripts_;
  PerLife<std::shared_ptr<Events>> events_;
  PerLife<std::shared_ptr<WebPage>> page_;
};

}  // namespace Engine
