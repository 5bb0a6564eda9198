#pragma once
#include "engine/web/WebEngine.h"

typedef struct _GtkOverlay GtkOverlay;
typedef struct _GtkWidget GtkWidget;

namespace Engine {

// Whether the widget belongs to a page whose mouse and keys the app hears, too.
bool SharesInput(GtkWidget* widget);

// Real web views, in a window: they lie over the first child of the overlay, which shows the app's picture.
class WebKitEngine : public WebEngine {
 public:
  // Tells the browser and its processes how to run. Before the toolkit starts, since other threads read
  // variables too.
  static void SetVariables();
  // `remembersPages`: cookies and caches are kept in "pages" below the app's own folder.
  WebKitEngine(App& app, GtkOverlay* overlay, bool remembersPages);
  ~WebKitEngine() override;

  // Starts what shows pages, which the first one then finds running.
  void PrepareFirstPage();

  std::string DefaultUserAgent() const override;
  void ClearCache() override;
  void ClearCookies() override;
  void SetCookie(const std::string& address, const std::string& cookie) override;
  void AvoidProxies() override;
  void OpenSafeBrowsing(const std::string& address, std::function<void()> closed) override;
  void CloseSafeBrowsing() override;

 protected:
  std::unique_ptr<WebPage> MakePage(WebPageListener& listener) override;

 private:
  struct Browser;
  std::unique_ptr<Browser> browser_;
};

}  // namespace Engine
