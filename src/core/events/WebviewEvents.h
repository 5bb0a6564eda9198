#pragma once
#include <functional>
#include <string>
#include <utility>

#include "core/events/Event.h"

// Requests to the studio's web view. Without one they have no effect.
namespace WebviewEvent {

struct ShowWebViewEvent : Qvx::Events::Event {};
struct HideWebviewEvent : Qvx::Events::Event {};
struct ReloadWebview : Qvx::Events::Event {};
struct CleanCache : Qvx::Events::Event {};

struct AddUrlFromMainUrl : Qvx::Events::Event {
  std::string url;  // what follows the studio's root address

  explicit AddUrlFromMainUrl(std::string url) : url(std::move(url)) {}
};

struct LoadCustomUrl : Qvx::Events::Event {
  std::string url;

  explicit LoadCustomUrl(std::string url) : url(std::move(url)) {}
};

struct TriggerPWADom : Qvx::Events::Event {
  std::string url;  // the id of the page's element that is to be clicked

  explicit TriggerPWADom(std::string url) : url(std::move(url)) {}
};

struct AddAlertInWeb : Qvx::Events::Event {
  std::string message;

  explicit AddAlertInWeb(std::string message) : message(std::move(message)) {}
};

struct CustomEvaluateJS : Qvx::Events::Event {
  std::string message;  // JavaScript

  explicit CustomEvaluateJS(std::string message) : message(std::move(message)) {}
};

struct GetCurrentUIDfromPWA : Qvx::Events::Event {
  std::function<void(std::string)> onFinished;
  std::function<void()> onFailed;
  std::string message;

  GetCurrentUIDfromPWA(std::function<void(std::string)> onFinished, std::function<void()> onFailed)
      : onFinished(std::move(onFinished)), onFailed(std::move(onFailed)) {}
};

}  // namespace WebviewEvent
