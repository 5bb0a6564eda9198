#pragma once
#include <functional>
#include <string>

namespace Mokura {

// Further requests to the studio's web view; `Web::StudioRequests` answers them.
namespace WebviewEvent {

struct HideWebviewEvent {};
struct ReloadWebview {};
struct CleanCache {};

struct AddUrlFromMainUrl {
  std::string url;  // what follows the studio's root address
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

// Not answered: the home page's shell has an operation of this name.
struct GetCurrentUIDfromPWA {
  std::function<void(std::string)> onFinished;
  std::function<void()> onFailed;
  std::string message = "";
};

}  // namespace WebviewEvent

}  // namespace Mokura
