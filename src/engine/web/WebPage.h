#pragma once
#include <functional>
#include <string>

#include "engine/images/Picture.h"
#include "engine/math/Color.h"
#include "engine/math/Geometry.h"

namespace Engine {

// The outcome of a script: the code is "0" and the data its value as text, or another code and the error.
struct WebScriptResult {
  std::string code = "0";
  std::string data = "";
  bool IsSuccess() const { return code == "0"; }
};

enum class WebPermission { Grant, Ask, Deny };

struct WebPageSettings {
  bool canZoom = true;
  bool hasCallouts = true;  // the menu of a long press or a right click
  bool hasScrollBars = true;
  std::string userAgent = "";       // empty: the default one
  Color background = Color::White;  // with alpha 0 the app's picture shows through
  bool sharesInput = false;         // the app gets mouse and keys, too
};

// The code of a failure: the browser's process for the page has ended twice. The first time the page is
// loaded again by itself.
constexpr int pageCrashed = -2;

// What a page reports, on the main thread, also while the app is in the middle of a frame.
class WebPageListener {
 public:
  virtual ~WebPageListener() = default;
  virtual void OnPageStarted(const std::string& address) = 0;
  virtual void OnPageFinished(int status, const std::string& address) = 0;
  virtual void OnPageFailed(int code, const std::string& message) = 0;
  // `page`: where it comes from. False: it was a message, nothing is to be loaded.
  virtual bool OnNavigation(const std::string& address, const std::string& page) = 0;
  virtual WebPermission OnMediaCapture(const std::string& host) = 0;
  virtual void OnBackPressed() = 0;  // a key that the page had no use for
};

// The browser's side of a web view. `WebEngine` makes them.
class WebPage {
 public:
  virtual ~WebPage() = default;

  virtual void Load(const std::string& address) = 0;
  virtual void Reload() = 0;
  virtual void Stop() = 0;
  virtual bool CanGoBack() const = 0;  // not to the app's own pages, which only lead to others
  virtual void GoBack() = 0;
  virtual std::string Address() const = 0;
  virtual void Evaluate(const std::string& script, std::function<void(WebScriptResult)> done) = 0;
  virtual void Apply(const WebPageSettings& settings) = 0;
  // In pixels of the screen. A page with an opacity of 0 is hidden and goes on running.
  virtual void Place(Rect area, float opacity) = 0;
  // Of what it shows; see-through where the page is. Empty when there is none.
  virtual void TakePicture(std::function<void(Picture)> done) = 0;
};

}  // namespace Engine
