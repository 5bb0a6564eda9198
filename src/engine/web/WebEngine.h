#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/events/Subscription.h"
#include "engine/web/WebPage.h"

namespace Engine {

class App;
class WebView;

// What all web views share. An app service. This one works without a display: see HeadlessWebPage for what
// its pages can do. A host with a window puts a real browser in its place.
class WebEngine {
 public:
  explicit WebEngine(App& app);
  virtual ~WebEngine();

  // The app's own pages. They are loaded by their file address; no page can see any other local file.
  std::string pagesFolder;
  // The site to which they belong. A browser has another process for each site, which takes long to start.
  std::string pagesHost;
  bool allowsDebugging = false;  // counts for web views that are made afterwards

  // Pages that may give the app orders. No others are loaded into their frames.
  std::function<bool(const std::string& address)> IsOwnPage;

  // Called before a browser loads a page, whoever wants it: cookies are lost when the process that keeps them
  // ends.
  std::function<void()> BeforeLoading;

  // Pages lie over the app's picture. While this holds, as for a popup, they are hidden.
  std::function<bool()> HasSomethingAbove;

  virtual std::string DefaultUserAgent() const;
  virtual void ClearCache() {}
  virtual void ClearCookies() { cookies_.clear(); }
  virtual void SetCookie(const std::string& address, const std::string& cookie) {
    cookies_[address] = cookie;
  }
  // For an app whose pages all come from this computer. Desktops have proxies of their own, which may answer
  // for it, too.
  virtual void AvoidProxies() {}

  // A page on its own over the whole window, with a bar that shows the address and a button that closes it.
  // It shares nothing with the app's web views.
  virtual void OpenSafeBrowsing(const std::string& address, std::function<void()> closed);
  virtual void CloseSafeBrowsing();

  // For tests without a display: what a server would answer.
  void Serve(std::string address, std::string html) { served_[std::move(address)] = std::move(html); }
  const std::string* Served(const std::string& address) const;
  const std::string& SafeBrowsingAddress() const { return safeBrowsingAddress_; }

  // The path of one of the app's own pages; empty for all other addresses.
  std::string PageFile(const std::string& address) const;
  std::string PageFolder() const;  // as it begins those paths

 protected:
  friend class WebView;
  virtual std::unique_ptr<WebPage> MakePage(WebPageListener& listener);

  App& app_;

 private:
  std::vector<WebView*> views_;
  std::map<std::string, std::string> served_, cookies_;
  std::string safeBrowsingAddress_;
  std::function<void()> safeBrowsingClosed_;
  Subscription frame_;
};

}  // namespace Engine
