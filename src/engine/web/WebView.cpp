/*
 * Stands between the app and the browser's page: calls go down to a WebPage that is made on first
 * use, and what the page reports comes back through Events. Reports and script results are posted
 * to the main thread as functions and run later, while the questions about navigation and capture
 * are answered at once. Place moves the page a step nearer to its target, which Show and Hide set
 * through Move.
 */
#include "engine/web/WebView.h"

#include <algorithm>
#include <optional>
#include <utility>

#include "engine/device/Screen.h"
#include "engine/input/Input.h"
#include "engine/scene/App.h"
#include "engine/web/WebEngine.h"

namespace Engine {

// Held by the queue in scripts_ and by the browser's callback together, so a result that comes
// late still has a place to go.
struct WebView::PendingScript {
  ScriptDone done;
  std::optional<WebScriptResult> result;
};

// Brings what the page reports into the next frame.
class WebView::Events : public WebPageListener {
 public:
  explicit Events(WebView& view) : view_(view) {}

  void OnPageStarted(const std::string& address) override {
    view_.Report([=](WebView& view) { view.PageStarted.Raise(view, address); });
  }
  void OnPageFinished(int status, const std::string& address) override {
    view_.Report([=](WebView& view) { view.PageFinished.Raise(view, status, address); });
  }
  void OnPageFailed(int code, const std::string& message) override {
    view_.Report([=](WebView& view) { view.PageFailed.Raise(view, code, message); });
  }
  bool OnNavigation(const std::string& address, const std::string& page) override {
    // Without a colon the whole address is compared. A scheme that isn't registered is left to the
    // browser.
    if (!view_.schemes_.contains(address.substr(0, address.find(':')))) return true;
    auto message = WebMessage::Parse(address);
    message.page = page;
    view_.Report([message](WebView& view) { view.MessageReceived.Raise(view, message); });
    return false;
  }
  WebPermission OnMediaCapture(const std::string& host) override { return view_.MayCapture(host); }
  void OnBackPressed() override {
    view_.Report([](WebView& view) {
      if (view.HasPageBefore()) return view.GoBack();
      if (view.settings_.sharesInput) return;  // it has heard it already
      auto& input = view.GetApp().Service<Input>();
      for (bool isDown : {true, false}) input.PostKey({.key = "Escape"}, isDown);
    });
  }

 private:
  WebView& view_;
};

void WebView::OnComponentCreated() { GetApp().Service<WebEngine>().views_.push_back(this); }

void WebView::OnComponentDestroyed() {
  std::erase(GetApp().Service<WebEngine>().views_, this);
  *page_ = nullptr;
}

WebPage& WebView::Page() {
  if (!*page_) {
    *events_ = std::make_shared<Events>(*this);
    *page_ = GetApp().Service<WebEngine>().MakePage(**events_);
    (*page_)->Apply(settings_);
  }
  return **page_;
}

void WebView::Report(std::function<void(WebView&)> report) {
  // The view may be destroyed before the function runs; the Ref is then empty and the report is
  // dropped.
  GetApp().GetMainThread()->Post([view = Ref<WebView>(this), report = std::move(report)] {
    if (view) report(*view);
  });
}

void WebView::Load(const std::string& address) { Page().Load(address); }
void WebView::Reload() { Page().Reload(); }
void WebView::Stop() { Page().Stop(); }
bool WebView::CanGoBack() { return Page().CanGoBack(); }
void WebView::GoBack() { Page().GoBack(); }
std::string WebView::Address() { return Page().Address(); }

void WebView::Evaluate(const std::string& script, ScriptDone done) {
  auto pending = std::make_shared<PendingScript>();
  pending->done = std::move(done);
  scripts_->push_back(pending);
  Page().Evaluate(script, [view = Ref<WebView>(this), pending](WebScriptResult result) {
    pending->result = std::move(result);
    if (view) view->Report([](WebView& self) { self.DeliverScripts(); });
  });
}

void WebView::DeliverScripts() {
  // If the second script ends first, its result waits here until the first has one; then both are
  // delivered in one go. Each is taken off the queue before its callback, which may itself call
  // Evaluate.
  while (!scripts_->empty() && scripts_->front()->result) {
    auto script = scripts_->front();
    scripts_->pop_front();
    if (script->done) script->done(*script->result);
  }
}

std::string WebView::UserAgent() {
  return settings_.userAgent.empty() ? GetApp().Service<WebEngine>().DefaultUserAgent() : settings_.userAgent;
}

void WebView::SetUserAgent(std::string userAgent) {
  settings_.userAgent = std::move(userAgent);
  Page().Apply(settings_);
}

void WebView::SetBackground(Color color) {
  settings_.background = color;
  Page().Apply(settings_);
}

void WebView::ShareInput(bool isShared) {
  settings_.sharesInput = isShared;
  Page().Apply(settings_);
}

void WebView::SetZoom(bool isAllowed) {
  settings_.canZoom = isAllowed;
  Page().Apply(settings_);
}

void WebView::SetCallouts(bool areAllowed) {
  settings_.hasCallouts = areAllowed;
  Page().Apply(settings_);
}

void WebView::SetScrollBars(bool areVisible) {
  settings_.hasScrollBars = areVisible;
  Page().Apply(settings_);
}

void WebView::Follow(std::function<Rect()> area) { area_ = std::move(area); }

void WebView::Show(bool fades, WebEdge edge, float seconds, std::function<void()> done) {
  Move(true, fades, edge, seconds, std::move(done));
}

void WebView::Hide(bool fades, WebEdge edge, float seconds, std::function<void()> done) {
  Move(false, fades, edge, seconds, std::move(done));
}

// A new movement goes on from the present state and replaces the callback of one that hasn't
// ended, which is then not called.
void WebView::Move(bool isShown, bool fades, WebEdge edge, float seconds, std::function<void()> done) {
  // Place does nothing without a page, so `done` would never be called.
  Page();
  isShown_ = isShown;
  fades_ = fades;
  edge_ = edge;
  seconds_ = fades || edge != WebEdge::None ? seconds : 0;
  *moved_ = std::move(done);
}

Rect WebView::Area() const {
  Vec2 screen = GetApp().Service<Screen>().Size();
  return area_ ? area_() : Rect{0, 0, screen.x, screen.y};
}

// Once a frame. A view that is disabled while it moves out of sight finishes that movement.
void WebView::Place(float seconds, bool stepsAside) {
  if (!*page_) return;
  bool isOn = IsActiveAndEnabled();
  float target = isShown_ && isOn ? 1 : 0;
  // With 0.4 seconds and a frame of 0.1, a step is 0.25, so the movement takes about four frames.
  // A shown view that gets disabled takes a step of 1 and is gone at once.
  float step = seconds_ > 0 && (isOn || !isShown_) ? seconds / seconds_ : 1;
  presence_ = std::clamp(target, presence_ - step, presence_ + step);

  const Screen& screen = GetApp().Service<Screen>();
  Rect area = Area();
  float away = (1 - presence_) * (1 - presence_);  // slows down towards its place
  // Halfway, a quarter of the distance is left. At `away` 1 the area's y is minus its height, just
  // below the screen, as y counts from the bottom.
  if (edge_ == WebEdge::Bottom) area.y -= away * (area.y + area.height);
  if (edge_ == WebEdge::Top) area.y += away * (screen.Size().y - area.y);
  if (edge_ == WebEdge::Left) area.x -= away * (area.x + area.width);
  if (edge_ == WebEdge::Right) area.x += away * (screen.Size().x - area.x);
  // Without a fade the page stays opaque while it slides and is hidden only when its presence is
  // 0.
  float opacity = fades_ || presence_ == 0 ? presence_ : 1;
  (*page_)->Place(area, stepsAside ? 0 : opacity);

  if (presence_ != target) return;
  // Emptied before the call, so that a callback that starts another movement doesn't have its own
  // callback wiped.
  if (auto moved = std::exchange(*moved_, nullptr)) moved();
}

bool WebView::HasPageBefore() { return goesBack && CanGoBack() && !(IsFirstPage && IsFirstPage(Address())); }

void WebView::PressBack() {
  if (HasPageBefore()) return GoBack();
  if (ShouldClose && ShouldClose(*this)) Destroy(*this);
}

WebPermission WebView::MayCapture(const std::string& host) const {
  auto answer = MediaCaptureRule ? MediaCaptureRule(host) : WebPermission::Ask;
  if (answer != WebPermission::Ask) return answer;
  for (const std::string& domain : trustedDomains_) {
    // "*.example.org" is compared as ".example.org": "a.example.org" ends with it, "example.org"
    // and "myexample.org" don't.
    bool isTrusted = domain.starts_with("*.") ? host.ends_with(domain.substr(1)) : host == domain;
    if (isTrusted) return WebPermission::Grant;
  }
  return WebPermission::Ask;
}

}  // namespace Engine
