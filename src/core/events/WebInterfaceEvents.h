#pragma once
#include <string>
#include <utility>

#include "core/events/Event.h"

namespace Engine {
class WebView;
}

// The home web view's page life cycle and the loading animation.
namespace WebInterfaceEvents {

enum class LoadingTypeAnim { LiftBox, Multiplayer };

struct CloseCustomHeaderWebview : Qvx::Events::Event {};
struct FBFinishLinkEvent : Qvx::Events::Event {};
struct FBFinishLoginEvent : Qvx::Events::Event {};
struct FBStartLinkEvent : Qvx::Events::Event {};
struct FBStartLoginEvent : Qvx::Events::Event {};
struct FirstPageOpenedEvent : Qvx::Events::Event {};
struct LoaderMainUrlEvent : Qvx::Events::Event {};
struct LoaderPageOpenedEvent : Qvx::Events::Event {};
struct MainUrlLoadedEvent : Qvx::Events::Event {};
struct PageErrorEvent : Qvx::Events::Event {
  Engine::WebView* WebView;
  int ErrorCode;
  std::string ErrorMessage;

  PageErrorEvent(Engine::WebView* WebView, int ErrorCode, std::string ErrorMessage)
      : WebView(WebView), ErrorCode(ErrorCode), ErrorMessage(std::move(ErrorMessage)) {}
};

struct PageFinishedEvent : Qvx::Events::Event {
  Engine::WebView* WebView;
  int StatusCode;
  std::string Url;

  PageFinishedEvent(Engine::WebView* WebView, int StatusCode, std::string Url)
      : WebView(WebView), StatusCode(StatusCode), Url(std::move(Url)) {}
};

struct StartLoadingEvent : Qvx::Events::Event {
  LoadingTypeAnim loadingTypeAnim;

  explicit StartLoadingEvent(LoadingTypeAnim loadingTypeAnim) : loadingTypeAnim(loadingTypeAnim) {}
  // The state that the loading animation plays.
  std::string LoadingType() const {
    return loadingTypeAnim == LoadingTypeAnim::Multiplayer ? "multiplayer" : "liftbox";
  }
};

struct StopLoadingEvent : Qvx::Events::Event {};

}  // namespace WebInterfaceEvents
