#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/web/WebPage.h"

typedef struct _JSCContext JSCContext;

namespace Engine {

class App;
class WebEngine;

// A page without a display. It runs the page's scripts for real, in the browser's script engine, but has no
// layout and no network: pages come from the app's own files and from what the test serves. A script finds
// the elements that have an id, their values and click handlers, timers and the address; not the tree, styles
// or requests.
class HeadlessWebPage : public WebPage {
 public:
  HeadlessWebPage(App& app, WebEngine& engine, WebPageListener& listener);
  ~HeadlessWebPage() override;

  void Load(const std::string& address) override;
  void Reload() override;
  void Stop() override;
  bool CanGoBack() const override {
    return history_.size() > 1 && !history_[history_.size() - 2].starts_with("file:");
  }
  void GoBack() override;
  std::string Address() const override { return history_.empty() ? "" : history_.back(); }
  void Evaluate(const std::string& script, std::function<void(WebScriptResult)> done) override;
  void Apply(const WebPageSettings& settings) override { settings_ = settings; }
  void Place(Rect area, float opacity) override;
  void TakePicture(std::function<void(Picture)> done) override { done({}); }

 private:
  void Navigate(const std::string& address);  // by a script or a link
  void Open(const std::string& address, const std::string& html);
  void AddFunction(const char* name, void (*function)(), size_t resultType);
  void Call(const char* function, const std::vector<std::string>& arguments);
  WebScriptResult Run(const std::string& script);
  std::optional<std::string> TakeError();

  App& app_;
  WebEngine& engine_;
  WebPageListener& listener_;
  WebPageSettings settings_;
  std::vector<std::string> history_;
  JSCContext* scripts_ = nullptr;
  std::shared_ptr<int> loading_;  // ends a load that was stopped
};

}  // namespace Engine
