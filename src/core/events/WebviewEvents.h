#pragma once
#include <functional>
#include <string>
#include <utility>

namespace Mokura {

// Requests to the studio's web view. Without one they have no effect.
namespace WebviewEvent {

struct ShowWebViewEvent {};  // the home screen shows its page, too
struct HideWebviewEvent {};
struct ReloadWebview {};
struct CleanCache {};

struct AddUrlFromMainUrl {
  std::string url;  // what follows the studio's root address
};

struct LoadCustomUrl {
  std::string url;
};

struct TriggerPWADom {
  std::string url;  // the id of the page's element that is to be clicked
};

struct AddAlertInWeb {
  std::string message;
};

struct CustomEvaluateJS {
  std::string message;  // JavaScript
};

struct GetCurrentUIDfromPWA {
  std::function<void(std::string)> onFinished;
  std::function<void()> onFailed;
  std::string message;

  GetCurrentUIDfromPWA(std::function<void(std::string)> onFinished, std::function<void()> onFailed)
      : onFinished(std::move(onFinished)), onFailed(std::move(onFailed)) {}
};

}  // namespace WebviewEvent

}  // namespace Mokura
